import type { PricedOrder } from '@/buying/orders/money'
import type { OrderedGoods } from '@/buying/orders/order-contents.vue'
import { isOn, type Figure, type Flag } from '@/core/values'

/** One mall order in full. */
export interface OrderRecord extends PricedOrder<MallGoods> {
  order_id?: Figure
  order_type?: string
  /** Where the order stands, as the server words it. */
  status?: string
  is_pay?: Flag
  apply_delete?: Flag
  is_cancel?: Flag
  /** 1: the shopper fetches the order. */
  is_offline?: Flag
}

interface MallGoods extends OrderedGoods {
  order_detail_id?: Figure
  goods_id?: Figure
  /** 1: the member discount was taken off. */
  is_level?: Flag
  order_refund_enable?: Flag
  is_order_refund?: Flag
}

/** What the foot of the page offers for an order that isn't sent. */
export function refundStep({ is_send, is_pay, apply_delete, is_cancel }: OrderRecord): 'asked' | 'possible' | undefined {
  if (isOn(is_send) || isOn(is_cancel)) return
  if (isOn(apply_delete)) return 'asked'
  if (isOn(is_pay)) return 'possible'
}
