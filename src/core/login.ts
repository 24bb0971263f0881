import { currentPage } from '@/platform/stack'
import { sameAddress } from './address'
import { redirectTo } from './navigation'
import type { User } from './records'
import { central } from './store'

/** Whether a shopper who has just logged in still has to bind a phone number. */
export const phoneBindingDue = ({ binding }: User): boolean => !binding && Number(central.store?.option?.phone_auth ?? 0) !== 0

/** The page of the operator's mini program that binds WeChat to an account. */
export const wechatBinding = (access_token: string): string => '/pages/binding-wechat/binding-wechat?access_token=' + access_token

/** Replaces the page on screen by a fresh copy of itself. */
export async function loadRoute(): Promise<void> {
  const page = currentPage()
  if (page) await redirectTo(page, { url: sameAddress(page) })
}
