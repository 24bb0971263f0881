import type { Attribute } from '@/buying/attribute-list.vue'
import type { MoneyLine } from '@/buying/orders/money-lines.vue'
import { isOn, numberOf, withoutSign, type Figure, type Flag, type List } from '@/core/values'

/** One mall order in full. */
export interface OrderRecord {
  order_id?: Figure
  order_no?: string
  order_type?: string
  /** Where the order stands, as the server words it. */
  status?: string
  addtime?: string
  pay_type_text?: string
  is_pay?: Flag
  is_send?: Flag
  apply_delete?: Flag
  is_cancel?: Flag
  express?: string
  express_no?: string
  /** 1: the shopper fetches the order. */
  is_offline?: Flag
  name?: string
  mobile?: string
  address?: string
  shop?: { name?: string, mobile?: string, address?: string, latitude?: Figure, longitude?: Figure } | null
  goods_total_price?: Figure
  num?: Figure
  user_coupon_id?: Figure
  coupon_sub_price?: Figure
  integral?: { forehead?: Figure } | null
  /** In tenths of the price. */
  discount?: Figure
  /** Names a price that the seller changed, `money`. */
  before_update?: string
  money?: Figure
  colonel?: Figure
  express_price?: Figure
  content?: string
  words?: string
  pay_price?: Figure
  goods_list?: List<OrderedGoods>
}

export interface OrderedGoods {
  order_detail_id?: Figure
  goods_id?: Figure
  goods_pic?: string
  name?: string
  attr?: List<Attribute>
  num?: Figure
  total_price?: Figure
  /** 1: the member discount was taken off. */
  is_level?: Flag
  order_refund_enable?: Flag
  is_order_refund?: Flag
}

const money = (amount: Figure | undefined): string => '￥' + (withoutSign(amount) || '0.00')

/** How the order's amount came about, and what buyer and seller told one another. */
export function moneyLines(order: OrderRecord): MoneyLine[] {
  const points = order.integral?.forehead
  const discount = numberOf(order.discount)
  const lines: (MoneyLine | false)[] = [
    { label: '商品总额', value: money(order.goods_total_price) },
    { label: '商品数量', value: '×' + (order.num ?? 0) },
    numberOf(order.user_coupon_id) > 0 && { label: '优惠券优惠', value: '-' + money(order.coupon_sub_price) },
    numberOf(points) > 0 && { label: '积分抵扣', value: '-' + money(points) },
    discount > 0 && discount < 10 && { label: '会员折扣', value: discount + '折' },
    Boolean(order.before_update) && { label: order.before_update!, value: money(order.money) },
    numberOf(order.colonel) > 0 && { label: '团长优惠', value: money(order.colonel) },
    { label: '运费', value: money(order.express_price) },
    Boolean(order.content) && { label: '买家留言', text: order.content },
    Boolean(order.words) && { label: '商家留言', text: order.words },
  ]
  return lines.filter(line => line !== false)
}

/** What the foot of the page offers for an order that isn't sent. */
export function refundStep({ is_send, is_pay, apply_delete, is_cancel }: OrderRecord): 'asked' | 'possible' | undefined {
  if (isOn(is_send) || isOn(is_cancel)) return
  if (isOn(apply_delete)) return 'asked'
  if (isOn(is_pay)) return 'possible'
}
