import { hideLoading, showLoading } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { callHook, pages } from '@/platform/stack'
import { share } from '@/platform/share'
import { api } from './api'
import { request } from './request'
import { central } from './store'
import { after } from './timers'

/** A coupon that the shopper gets for sharing. */
export interface ShareCoupon { sub_price?: string | number, min_price?: string | number, desc?: string, url?: string, type?: number | string }

/** Asks for the coupons that sharing earns; the popup shows them over whatever page is open. */
export function shareSendCoupon(): void {
  showLoading({ mask: true })
  request<{ list?: ShareCoupon[] }>({
    url: api.coupon.share_send,
    success: ({ code, data }) => { if (code === 0) central.get_coupon_list = data.list ?? [] },
    complete: hideLoading,
  })
}

const shared = new WeakSet<Page>()

/** Shares the page on screen the way it wants to be shared. */
export function sharePage(): void {
  const top = pages.at(-1)
  const page = top?.vm
  const record = top && callHook(top, 'onShareAppMessage')
  if (!page || !record) return
  share({
    ...record,
    title: record.title || page.navigation_bar.title || central.store?.name || '',
    success: () => {
      if (page.$options.shareCouponsOnce && shared.has(page)) return
      shared.add(page)
      after(page, 1000, shareSendCoupon)
    },
  })
}
