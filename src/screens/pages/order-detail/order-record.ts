import type { Attribute } from '@/buying/orders/goods-row.vue'
import type { MoneyLine } from '@/buying/orders/money-lines.vue'
import type { Figure, List } from '@/core/values'

/** One mall order in full. */
export interface OrderRecord {
  order_id?: Figure
  order_no?: string
  order_type?: string
  /** Where the order stands, as the server words it. */
  status?: string
  addtime?: string
  pay_type_text?: string
  is_pay?: Figure
  is_send?: Figure
  apply_delete?: Figure
  is_cancel?: Figure
  express?: string
  express_no?: string
  /** 1: the shopper fetches the order. */
  is_offline?: Figure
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

interface OrderedGoods {
  order_detail_id?: Figure
  goods_id?: Figure
  goods_pic?: string
  name?: string
  attr?: List<Attribute>
  num?: Figure
  total_price?: Figure
  /** 1: the member discount was taken off. */
  is_level?: Figure
  order_refund_enable?: Figure
  is_order_refund?: Figure
}

/** How the order's amount came about, and what buyer and seller told one another. */
export function moneyLines(order: OrderRecord): MoneyLine[] {
  const points = Number(order.integral?.forehead)
  const discount = Number(order.discount)
  const lines: (MoneyLine | false)[] = [
    { label: '商品总额', value: '￥' + (order.goods_total_price ?? '0.00') },
    { label: '商品数量', value: '×' + (order.num ?? 0) },
    Boolean(order.user_coupon_id) && { label: '优惠券优惠', value: '-￥' + (order.coupon_sub_price ?? '0.00') },
    points > 0 && { label: '积分抵扣', value: '-￥' + order.integral!.forehead },
    discount > 0 && discount < 10 && { label: '会员折扣', value: order.discount + '折' },
    Boolean(order.before_update) && { label: order.before_update!, value: '￥' + (order.money ?? '0.00') },
    Boolean(order.colonel) && { label: '团长优惠', value: '￥' + order.colonel },
    { label: '运费', value: '￥' + (order.express_price ?? '0.00') },
    Boolean(order.content) && { label: '买家留言', text: order.content },
    Boolean(order.words) && { label: '商家留言', text: order.words },
  ]
  return lines.filter(line => line !== false)
}

/** What the foot of the page offers for an order that isn't sent. */
export function refundStep({ is_send, is_pay, apply_delete, is_cancel }: OrderRecord): 'asked' | 'possible' | undefined {
  if (Number(is_send ?? 0) !== 0 || Number(is_cancel ?? 0) === 1) return
  if (Number(apply_delete ?? 0) === 1) return 'asked'
  if (Number(is_pay) === 1) return 'possible'
}
