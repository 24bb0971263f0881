import type { CheckoutGoods, Coupon } from '@/buying/checkout/records'
import { centsOf, isOn, isSame, listOf, yuan, type Figure, type List } from '@/core/values'
import type { CheckoutMerchant, OfferRule } from './merchant'

const holds = (list: List<Figure> | undefined, ids: (Figure | undefined)[]): boolean =>
  listOf(list).some(known => ids.some(id => isSame(known, id)))

/** Whether a coupon is limited to some goods, and this is one of them. */
function isNamed({ appoint_type, cat_id_list, goods_id_list }: Coupon, { goods_id, cat_id }: CheckoutGoods): boolean {
  if (Number(appoint_type) === 1) return holds(cat_id_list, listOf(cat_id))
  return Number(appoint_type) === 2 && holds(goods_id_list, [goods_id])
}

/** What the coupon takes off, in cents: one for some goods no more than they cost. */
function couponOff({ picker_coupon: coupon, goods_list }: CheckoutMerchant): number {
  if (!coupon) return 0
  const worth = Math.max(0, centsOf(coupon.sub_price))
  const named = goods_list.filter(goods => isNamed(coupon, goods)).reduce((sum, { price }) => sum + centsOf(price), 0)
  return named > 0 ? Math.min(worth, named) : worth
}

export interface Price {
  new_total_price: string
  /** What speaks against ordering. */
  offer_rule: OfferRule
  /** 1: a seller has nothing for the shopper's area. */
  is_area: 0 | 1
}

/** What the shopper pays for everything together. */
export function priceOf(mch_list: CheckoutMerchant[], integral_radio: number): Price {
  const amounts = mch_list.map(merchant => {
    const { level_price, integral, offline, express_price } = merchant
    const points = integral_radio === 1 ? Math.max(0, centsOf(integral?.forehead)) : 0
    return centsOf(level_price) - couponOff(merchant) - points + (offline === 1 ? 0 : centsOf(express_price))
  })
  const delivered = mch_list.filter(({ offline }) => offline !== 1)
  return {
    new_total_price: yuan(Math.max(0, amounts.reduce((sum, amount) => sum + amount, 0))),
    offer_rule: delivered.findLast(({ offer_rule }) => isOn(offer_rule?.is_allowed))?.offer_rule ?? {},
    is_area: delivered.some(({ is_area }) => isOn(is_area)) ? 1 : 0,
  }
}
