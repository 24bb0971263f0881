import type { Attribute } from '@/buying/orders/goods-row.vue'
import type { MoneyLine } from '@/buying/orders/money-lines.vue'

type Flag = number | string
type Amount = number | string

/** One mall order in full. */
export interface OrderRecord {
  order_id?: number | string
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
  shop?: { name?: string, mobile?: string, address?: string, latitude?: number | string, longitude?: number | string } | null
  goods_total_price?: Amount
  num?: number | string
  user_coupon_id?: Flag
  coupon_sub_price?: Amount
  integral?: { forehead?: Amount } | null
  /** In tenths of the price. */
  discount?: Amount
  /** Names a price that the seller changed, `money`. */
  before_update?: string
  money?: Amount
  colonel?: Amount
  express_price?: Amount
  content?: string
  words?: string
  pay_price?: Amount
  goods_list?: OrderedGoods[]
}

interface OrderedGoods {
  order_detail_id?: number | string
  goods_id?: number | string
  goods_pic?: string
  name?: string
  attr?: Attribute[]
  num?: number | string
  total_price?: Amount
  /** 1: the member discount was taken off. */
  is_level?: Flag
  order_refund_enable?: Flag
  is_order_refund?: Flag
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
