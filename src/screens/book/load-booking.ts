import type { Address } from '@/core/address'
import { redirectTo } from '@/core/navigation'
import { request, type RequestOptions } from '@/core/request'
import { hideLoading, showLoading, showModal } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import type { Booking } from './booking'

/** What a page holds that shows one booking. */
export const bookingState = () => ({ goods: null as Booking | null, failed: false })

/** Asks for the booking, as its shopper or as a clerk. Where it can't be shown, the shop's words lead elsewhere. */
export function loadBooking(
  page: Page & ReturnType<typeof bookingState>, ask: Pick<RequestOptions, 'url' | 'data'>, elsewhere: Address,
): void {
  page.failed = false
  showLoading({ title: '正在加载', mask: true })
  request<Booking>(page, {
    ...ask,
    complete: () => {
      hideLoading()
      page.failed = !page.goods
    },
    success: ({ code, msg, data }) => {
      if (code === 0) page.goods = data
      else showModal({ title: '提示', content: msg, showCancel: false, success: () => void redirectTo(page, { url: elsewhere }) })
    },
  })
}
