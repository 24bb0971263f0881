import { noticeFailure } from '@/platform/feedback'
import { withQuery } from '@/platform/http'
import type { Page } from '@/platform/page'
import { share, type ShareOptions } from '@/platform/share'
import { callHook, currentPage, pages } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { api } from './api'
import { changed } from './changes'
import type { ShareCoupon } from './records'
import { request } from './request'
import { central } from './store'
import { after } from './timers'
import { getUser } from './user'
import { listOf, type List } from './values'

/** Asks for the coupons that sharing earns; the popup shows them over whatever page is open. Strangers don't have to log in for them. */
function shareSendCoupon(page: Page): void {
  request<{ list?: List<ShareCoupon> }>(storage.get('ACCESS_TOKEN') ? page : 'client', {
    url: api.coupon.share_send,
    loading: { mask: true },
    careful: true,
    success: ({ code, data }) => { if (code === 0) central.get_coupon_list = listOf(data.list) },
    complete: () => changed('coupons'), // the option of that name would earn nothing for whoever has to log in again
  })
}

const shared = new WeakSet<Page>()

/** What the page on screen offers to be shared, if anything. Its link names who shares, unless it leads out of the shop. */
export function pageRecord(): ShareOptions | undefined {
  const top = pages.at(-1)
  const record = top && callHook(top, 'onShareAppMessage')
  if (!record) return
  const { route, navigation_bar } = top.vm!
  const path = route === 'pages/web/web' ? record.path : withQuery(record.path, { user_id: getUser()?.id })
  return { ...record, path, title: record.title || navigation_bar.title || central.store?.name || '' }
}

/** Phones cut off what a client asks while another app is in front. */
const inFront = () => new Promise<void>(done => {
  if (document.hidden) document.addEventListener('visibilitychange', () => done(), { once: true })
  else done()
})

const sharing = new WeakSet<Page>()

/**
 * Shares the page on screen the way it wants to be shared. That earns coupons whatever comes of it, since who stays in WeChat
 * afterwards gives no answer.
 */
export function sharePage(): void {
  const page = currentPage()
  const record = pageRecord()
  if (!page || !record || sharing.has(page)) return
  sharing.add(page)
  share({ ...record, fail: noticeFailure })
  after(page, 1000, async () => {
    sharing.delete(page)
    if (page.$options.shareCouponsOnce && shared.has(page)) return
    shared.add(page)
    await inFront()
    shareSendCoupon(page)
  })
}
