import type { Page } from '@/platform/page'
import { leaveLogin } from './ask-login'
import type { User } from './records'
import type { Envelope } from './request'
import { logIn } from './session'
import { central } from './store'
import { trigger } from './trigger'

/** Whether a shopper who has just logged in still has to bind a phone number. */
const phoneBindingDue = ({ binding }: User): boolean => !binding && Number(central.store?.option?.phone_auth ?? 0) !== 0

/** Why a login or a registration hasn't brought the shopper's record; empty where it has. */
export const loginRefusal = ({ code, msg, data }: Envelope<Partial<User>>): string =>
  code === 0 && data.access_token ? '' : msg || '登录没有成功，请稍后重试'

/** Takes in a shopper who has just registered or come with an identity from outside. */
export function enter(page: Page, user: User): void {
  logIn(user)
  trigger.run('login')
  if (phoneBindingDue(user)) void page.reLaunch({ url: '/pages/bangding/bangding', below: '/pages/index/index' })
  else leaveLogin(page)
}

/** The page of the operator's mini program that binds WeChat to an account. */
export const wechatBinding = (access_token: string): string => '/pages/binding-wechat/binding-wechat?access_token=' + access_token
