import type { ParcelStep } from '@/buying/orders/parcel-timeline.vue'
import { isLeaving } from '@/buying/orders/progress'
import { typedNumber } from '@/core/typed'
import { centsOf, isOn, yuan, type Figure, type Flag, type List } from '@/core/values'
import type { SoldGoods } from '../order/merchant-order'

/** One order in full, as its merchant sees it. */
export interface MerchantOrderDetail {
  id?: Figure
  status_text?: string
  order_no?: string
  addtime?: string
  goods_list?: List<SoldGoods>
  express_price?: Figure
  pay_price?: Figure
  is_pay?: Flag
  is_send?: Flag
  is_confirm?: Flag
  /** Some servers tell that the shopper wants the money back. */
  apply_delete?: Flag
  /** The most that can still be taken off the price. */
  max_sub_price?: Figure
  /** How the order is delivered, in the server's words. */
  express_type?: string
  name?: string
  mobile?: string
  address?: string
  is_express?: Flag
  express?: string
  express_no?: string
  express_data?: { data?: { list?: List<ParcelStep> } | null } | null
  default_express?: string
  express_list?: List<{ express?: string }>
  /** What the merchant says to the shopper. */
  words?: string
}

/**
 * Whether an order waits for its merchant to send it. One that was cancelled or whose money is asked back stays paid, and one that is
 * paid on delivery isn't yet: there only the server's words tell. Where the money was refused, the goods are due again.
 */
export function awaitsSending(order: MerchantOrderDetail): boolean {
  const says = (words: RegExp) => words.test(order.status_text ?? '')
  if (isOn(order.is_send) || isLeaving(order)) return false
  return says(/[待未](卖家|商家)?(配送|发货)/) || (isOn(order.is_pay) && (says(/拒绝|驳回/) || !says(/取消|退款|退货|售后|关闭/)))
}

/** An amount as it is sent once it has been typed; empty where there is none. */
export function typedAmount(text: string): string {
  const cents = centsOf(typedNumber(text))
  return cents > 0 ? yuan(cents) : ''
}
