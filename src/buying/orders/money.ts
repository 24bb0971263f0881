import { numberOf, withSign, type Figure } from '@/core/values'
import type { MoneyLine } from './money-lines.vue'
import type { OrderContents, OrderedGoods } from './order-contents.vue'

/** An order with all that went into its amount. */
export interface PricedOrder<Goods extends OrderedGoods = OrderedGoods> extends OrderContents<Goods> {
  goods_total_price?: Figure
  num?: Figure
  user_coupon_id?: Figure
  coupon_sub_price?: Figure
  integral?: { forehead?: Figure } | null
  /** In tenths of the price. */
  discount?: Figure
  /** 0: isn't paid, 1: online, 2: cash on delivery. */
  pay_type?: Figure
  /** Names a price that the seller changed, `money`. */
  before_update?: string
  money?: Figure
  /** What the leader of a group got off. */
  colonel?: Figure
  express_price?: Figure
  content?: string
  words?: string
}

/**
 * How the order is paid, for who hands it out. Without words only cash on delivery is certain: the mall's 0 may stand for what was paid
 * in the app.
 */
export const paymentAtStore = ({ pay_type_text, pay_type }: PricedOrder): string | undefined =>
  pay_type_text || (Number(pay_type) === 2 ? '支付方式：货到付款' : undefined)

const money = (amount: Figure | undefined): string => withSign(amount) || withSign('0.00')

/** How the order's amount came about, and what buyer and seller told one another. */
export function moneyLines(order: PricedOrder): MoneyLine[] {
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
