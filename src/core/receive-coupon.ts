import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import type { Asker } from '@/platform/page'
import { api } from './api'
import type { ShareCoupon } from './records'
import { request } from './request'
import { central } from './store'
import { listOf, type Figure, type List } from './values'

let receiving = false

/** Takes a coupon that the mall or a merchant offers, one at a time. The popup over the page shows what the shopper got. */
export function receiveCoupon<Data>(asker: Asker, id: Figure, received: (data: Data) => void): void {
  if (receiving) return
  receiving = true
  showLoading({ mask: true })
  request<Data & { list?: List<ShareCoupon> }>(asker, {
    url: api.coupon.receive,
    data: { id },
    complete: () => {
      receiving = false
      hideLoading()
    },
    success: ({ code, msg, data }) => {
      if (code !== 0) return showToast({ title: msg })
      central.get_coupon_list = listOf(data.list)
      received(data)
    },
  })
}
