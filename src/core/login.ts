import { isSeen, type Page } from '@/platform/page'
import { backTo, depth } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { wechatInstalled } from '@/platform/wechat'
import { leaveLogin } from './ask-login'
import { redirectTo, reLaunch } from './navigation'
import type { PendingIdentity, User } from './records'
import { submit, type End, type Envelope } from './request'
import { logIn } from './session'
import { central } from './store'
import { trigger } from './trigger'

/** Whether a shopper who has just logged in still has to bind a phone number. */
const phoneBindingDue = ({ binding }: User): boolean => !binding && Number(central.store?.option?.phone_auth ?? 0) !== 0

/** Sends a login or a registration. Whoever has logged in before the answer comes stays. */
export async function identify(page: Page, options: Parameters<typeof submit>[1], title?: string): Promise<End<User & PendingIdentity>> {
  const before = storage.get('ACCESS_TOKEN')
  const end = await submit<User & PendingIdentity>(page, { ...options, method: 'POST' }, title)
  return storage.get('ACCESS_TOKEN') === before ? end : 'handled'
}

/** Why a login or a registration hasn't brought the shopper's record; empty where it has. */
export const loginRefusal = ({ code, msg, data }: Envelope<Partial<User>>): string =>
  code === 0 && data.access_token ? '' : msg || '登录没有成功，请稍后重试'

/** Takes in a shopper who has just registered or come with an identity from outside. A phone that is due is bound in the login's place. */
export function enter(page: Page, user: User): void {
  logIn(user)
  trigger.run('login')
  if (!phoneBindingDue(user)) return leaveLogin(page)
  if (!isSeen(page)) return
  backTo(route => route === 'pages/login/login') // from the registration above it
  const url = '/pages/bangding/bangding?login=1'
  if (depth.value > 1) void redirectTo('client', { url })
  else void reLaunch('client', { url, below: '/pages/index/index' }) // another shopper's pages have gone
}

/** Whether an account without a WeChat identity can get one here. Where it can't, the user centre offers the binding later. */
export const canBindWeChat = async ({ openid, g_id }: User): Promise<boolean> => !openid && Boolean(g_id) && await wechatInstalled()

/** The page of the operator's mini program that binds WeChat to an account. */
export const wechatBinding = (access_token: string): string => '/pages/binding-wechat/binding-wechat?access_token=' + access_token
