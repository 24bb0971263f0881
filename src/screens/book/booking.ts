import type { Attribute } from '@/buying/attribute-list.vue'
import { offeredOf, type Action } from '@/buying/orders/actions'
import type { OrderRow } from '@/buying/orders/order-row'
import { isRevocable, stateName, type Progress } from '@/buying/orders/progress'
import { isOn, numberOf, type Figure, type List } from '@/core/values'
import type { BookingStore } from './stores-card.vue'

/** A booking in the shopper's list. */
export interface BookingRow extends Progress, Pick<OrderRow, 'id' | 'order_no' | 'pay_price' | 'is_comment' | 'offline_qrcode'> {
  goods_name?: string
  cover_pic?: string
  original_price?: Figure
  /** What became of a refund that was asked for: 1 the money is back, 2 the shop refused. */
  is_refund?: Figure
}

/** A booking on a page of its own. */
export interface Booking extends Omit<BookingRow, 'goods_name'> {
  goods_id?: Figure
  name?: string
  attr?: List<Attribute>
  addtime?: string
  /** What the shopper told the shop. The value of a picture is its address. */
  orderForm?: List<{ key?: string, value?: Figure, type?: string }>
  shopList?: List<BookingStore>
  shopListNum?: Figure
  shop_id?: Figure
}

/** The shop has refused to pay back: the booking holds as before, but for asking again. */
const isRefused = ({ apply_delete, is_refund }: BookingRow): boolean => isOn(apply_delete) && Number(is_refund) === 2

const waitsForUse = (booking: BookingRow): boolean =>
  isOn(booking.is_pay) && isRevocable(isRefused(booking) ? { ...booking, apply_delete: 0 } : booking)
const waitsForPayment = (booking: BookingRow): boolean => !isOn(booking.is_pay) && isRevocable(booking)

/** Where a booking stands. */
export function stateOf(booking: BookingRow): string {
  const { apply_delete, is_refund, is_cancel, is_use, is_pay } = booking
  if (Number(is_refund) === 1) return '已退款'
  if (isOn(is_cancel)) return '已取消'
  if (isRefused(booking)) return '拒退款'
  if (isOn(apply_delete)) return '退款申请中'
  return stateName('booking', isOn(is_use) ? 2 : isOn(is_pay) ? 1 : 0)
}

export type BookingAction = 'refund' | 'code' | 'cancel' | 'pay' | 'comment'

/** What a shopper can do with a booking, from left to right. */
export function actionsOf(booking: BookingRow, comments: boolean): Action<BookingAction>[] {
  const { id, apply_delete, is_refund, is_comment, is_use, pay_price } = booking
  const refused = isRefused(booking)
  if (!id || (isOn(apply_delete) && !refused) || Number(is_refund) === 1 || isOn(is_comment)) return []
  const [usable, payable] = [waitsForUse(booking), waitsForPayment(booking)]
  return offeredOf<BookingAction>([
    ['refund', '申请退款', usable && !refused && numberOf(pay_price) > 0],
    ['code', '立即使用', usable],
    ['cancel', '取消', payable],
    ['pay', '支付', payable],
    ['comment', '评价', isOn(is_use) && comments],
  ])
}
