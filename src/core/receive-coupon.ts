import { showToast } from '@/platform/feedback'
import type { Asker } from '@/platform/page'
import { api } from './api'
import type { ShareCoupon } from './records'
import { submit } from './request'
import { central } from './store'
import { listOf, type Figure, type List } from './values'

/** Takes a coupon that the mall or a merchant offers, one at a time. The popup over the page shows what the shopper got. */
export async function receiveCoupon(asker: Asker, id: Figure): Promise<void> {
  const end = await submit<{ list?: List<ShareCoupon> }>(asker, {
    url: api.coupon.receive, data: { id }, changes: ['coupons'], once: '我的优惠券',
  }, '')
  if (typeof end === 'string') return
  if (end.code === 0) central.get_coupon_list = listOf(end.data.list)
  else showToast({ title: end.msg })
}
