import { centsOf, figureOf, isNone, numberOf, yuan, type Figure, type List } from '@/core/values'
import type { CheckoutGoods, Coupon, Points } from './records'

/** Goods of another seller in the same order. */
export interface SellerPart {
  id?: Figure
  name?: string
  list?: List<CheckoutGoods>
  total_price?: Figure
  express_price?: Figure
  cart_id_list?: unknown
  /** What the shopper tells that seller. */
  content?: string
}

/** Whether a preview tells an amount that it may leave out: then nothing is due, as where it says so. Other words tell no amount. */
export const isTold = (amount: Figure | null | undefined): boolean =>
  !amount || figureOf(amount) !== undefined || /包邮|免/.test(String(amount))

/** Whether a preview tells what some goods cost. Where it leaves out their own prices, too, they cost nothing. */
export const isCostTold = (amount: Figure | null | undefined, goods: CheckoutGoods[]): boolean =>
  goods.length > 0 && (figureOf(amount) !== undefined || (!amount && goods.every(({ price }) => isNone(price))))

interface Order {
  total_price: Figure
  goods_list: CheckoutGoods[]
  mch_list?: SellerPart[]
  picker_coupon?: Coupon | false
  integral?: Points | null
  integral_radio: number
  /** In tenths of the price. */
  discount?: Figure
  /** What delivery costs; none where the order is fetched. */
  freight: Figure
}

/** What an order costs. Coupon, points and discount only lower the price of the shop's own goods, down to a cent. */
export function totalOf(
  { total_price, goods_list, mch_list = [], picker_coupon, integral, integral_radio, discount, freight }: Order,
): string {
  let cents = centsOf(total_price)
  if (goods_list.length) {
    if (picker_coupon) cents -= centsOf(picker_coupon.sub_price)
    if (integral_radio === 1) cents -= centsOf(integral?.forehead)
    if (numberOf(discount) > 0) cents = Math.round(cents * numberOf(discount) / 10)
    cents = Math.max(1, cents) + centsOf(freight)
  }
  for (const { total_price, express_price } of mch_list) cents += centsOf(total_price) + centsOf(express_price)
  return yuan(cents)
}
