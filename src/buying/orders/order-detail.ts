import { isOn, type Figure, type Flag } from '@/core/values'
import type { PricedOrder } from './money'
import type { OrderedGoods } from './order-contents.vue'
import { isLeaving, isRevocable, type Progress } from './progress'

/** One order of the mall or of a flash sale in full. */
export interface OrderRecord extends PricedOrder<ReturnableGoods>, Progress {
  order_id?: Figure
  order_type?: string
  /** Where the order stands, as the server words it. */
  status?: string
  /** 1: the shopper fetches the order. */
  is_offline?: Flag
}

export interface ReturnableGoods extends OrderedGoods {
  order_detail_id?: Figure
  goods_id?: Figure
  /** 1: the member discount was taken off. */
  is_level?: Flag
  order_refund_enable?: Flag
  is_order_refund?: Flag
}

/** What the foot of the page offers for an order that isn't sent. */
export function refundStep(order: OrderRecord): 'asked' | 'possible' | undefined {
  if (isRevocable(order)) return isOn(order.is_pay) ? 'possible' : undefined
  if (isLeaving(order) && !isOn(order.is_send) && !isOn(order.is_cancel)) return 'asked'
}

const payments: Record<string, string> = { 0: '未支付', 1: '线上支付', 2: '货到付款' }

/** How the order was paid. The mall has words for it, flash sales only a number. */
export const paymentText = ({ pay_type_text, pay_type }: OrderRecord): string | undefined => {
  const words = payments[String(pay_type)]
  return pay_type_text || (words && '支付方式：' + words)
}
