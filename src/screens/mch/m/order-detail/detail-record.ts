import type { ParcelStep } from '@/buying/orders/parcel-timeline.vue'
import { typedNumber } from '@/core/typed'
import { centsOf, yuan, type Figure, type Flag, type List } from '@/core/values'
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

/** An amount as it is sent once it has been typed; empty where there is none. */
export function typedAmount(text: string): string {
  const cents = centsOf(typedNumber(text))
  return cents > 0 ? yuan(cents) : ''
}
