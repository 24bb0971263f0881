import type { CheckoutGoods, Coupon } from '@/buying/checkout/records'
import { isOn, listOf } from '@/core/values'
import type { CheckoutMerchant, OfferRule } from './merchant'

/** Whether a list holds one of the ids; the server writes them as numbers or as texts. */
const holds = (list: (number | string)[], ids: (number | string | undefined)[]): boolean => {
  const known = new Set(list.map(String))
  return ids.some(id => known.has(String(id)))
}

/** What the goods cost that a coupon is limited to; 0 where it isn't limited. */
function scopeSum({ appoint_type, cat_id_list, goods_id_list }: Coupon, goods_list: CheckoutGoods[]): number {
  const type = Number(appoint_type)
  const covered = (goods: CheckoutGoods): boolean =>
    type === 1 && cat_id_list ? holds(listOf(cat_id_list), listOf(goods.cat_id)) : type === 2 && goods_id_list ? holds(listOf(goods_id_list), [goods.goods_id]) : false
  return goods_list.filter(covered).reduce((sum, { price }) => sum + Number(price ?? 0), 0)
}

/** A coupon for some goods takes off no more than they cost. */
function couponOff({ picker_coupon, goods_list }: CheckoutMerchant): number {
  const worth = Number(picker_coupon && picker_coupon.sub_price || 0)
  if (!picker_coupon || worth <= 0) return 0
  const sum = scopeSum(picker_coupon, goods_list)
  return sum > 0 ? Math.min(worth, sum) : worth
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
    const points = integral_radio === 1 ? Math.max(0, Number(integral?.forehead ?? 0)) : 0
    return Number(level_price ?? 0) - couponOff(merchant) - points + (offline === 1 ? 0 : Number(express_price || 0))
  })
  const delivered = mch_list.filter(({ offline }) => offline !== 1)
  return {
    new_total_price: Math.max(0, amounts.reduce((sum, amount) => sum + amount, 0)).toFixed(2),
    offer_rule: delivered.findLast(({ offer_rule }) => isOn(offer_rule?.is_allowed))?.offer_rule ?? {},
    is_area: delivered.some(({ is_area }) => isOn(is_area)) ? 1 : 0,
  }
}
