import { notice, noticeFailure } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { isSeen, type Page } from '@/platform/page'
import { storage } from '@/platform/storage'
import { login } from '@/platform/wechat'
import { api } from './api'
import { enter, identify, loginRefusal } from './login'
import { referrer } from './referrer'

/** Logs in with an identity from outside. One that the server sees for the first time registers, or joins an account that there is. */
async function unionLogin(page: Page, fields: Fields): Promise<void> {
  const end = await identify(page, { url: api.passport.login, data: fields }, '正在登录')
  if (typeof end === 'string') return
  if (end.code === 3) {
    storage.set('reg_data', end.data)
    return page.redirectTo({ url: '/pages/login/register' })
  }
  const refusal = loginRefusal(end)
  if (refusal) await notice(refusal)
  else enter(page, end.data)
}

/** Logs in with the shopper's WeChat account, or says why that can't be. Whoever has logged in otherwise meanwhile stays. */
export function getUserInfo(page: Page): void {
  login({
    success: ({ code }) => { if (isSeen(page)) void unionLogin(page, { code, referrer_id: referrer() || undefined }) },
    fail: noticeFailure,
  })
}
