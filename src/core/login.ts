import { hideLoading, showLoading, showModal } from '@/platform/feedback'
import { currentPage, navigateTo, redirectTo } from '@/platform/stack'
import { storage } from '@/platform/storage'
import type { Fields } from '@/platform/http'
import { sameAddress } from './address'
import { api } from './api'
import type { PendingIdentity, User } from './records'
import { request } from './request'
import { central } from './store'
import { trigger } from './trigger'
import { logIn } from './user'

/** Whether a shopper who has just logged in still has to bind a phone number. */
export const phoneBindingDue = ({ binding }: User): boolean => !binding && Number(central.store?.option?.phone_auth ?? 0) !== 0

/** The page of the operator's mini program that binds WeChat to an account. */
export const wechatBinding = (access_token: string): string => '/pages/binding-wechat/binding-wechat?access_token=' + access_token

/** Replaces the page on screen by a fresh copy of itself, now with the shopper logged in. */
export function loadRoute(): Promise<void> {
  const page = currentPage()
  if (!page) return Promise.resolve()
  if (page.route.includes('pages/index/index')) central.__currentPage = '/pages/index/index'
  return redirectTo({ url: sameAddress(page) })
}

/** Logs in with an identity that the phone's platform has confirmed. */
export function unionLogin(fields: Fields): void {
  showLoading({ title: '正在登录', mask: true })
  request<User & PendingIdentity>({
    url: api.passport.login,
    method: 'POST',
    data: fields,
    success: async ({ code, msg, data }) => {
      if (code === 3) {
        storage.set('reg_data', data)
        return redirectTo({ url: '/pages/login/register' })
      }
      if (code !== 0) return showModal({ title: '提示', content: msg, showCancel: false })
      logIn(data)
      trigger.run('login')
      await loadRoute()
      if (phoneBindingDue(data)) await navigateTo({ url: '/pages/bangding/bangding' })
    },
    complete: hideLoading,
  })
}
