import { time } from '../answers.ts'
import type { Shopper } from '../shoppers.ts'
import { categories, findGoods, goodsNamed } from './goods.ts'
import { merchants } from './merchants.ts'

/** A coupon of the shop. Without categories and goods it holds for everything that its seller offers. */
export interface Coupon {
  id: number
  name: string
  sub_price: number
  min_price: number
  /** A merchant's coupon; 0 is the shop's own. */
  mch_id: number
  /** Categories of the first level. */
  cats?: number[]
  goods?: number[]
  /** How long it holds after it was received. */
  days: number
  /** The last day on which it holds at all. */
  until?: Date
}

const day = 24 * 3_600_000
const ids = (...slugs: string[]) => slugs.map(slug => goodsNamed(slug).id)

export const coupons: Coupon[] = [
  { id: 1, name: '新朋友见面礼', sub_price: 20, min_price: 99, mch_id: 0, days: 30 },
  { id: 2, name: '餐厨焕新券', sub_price: 30, min_price: 168, mch_id: 0, cats: [1], days: 15 },
  { id: 3, name: '香气时刻', sub_price: 15, min_price: 100, mch_id: 0, goods: ids('candle', 'diffuser', 'perfume'), days: 15 },
  { id: 4, name: '山野果园尝鲜券', sub_price: 8, min_price: 59, mch_id: 1, days: 7 },
  { id: 5, name: '家居满减券', sub_price: 50, min_price: 399, mch_id: 0, cats: [2, 3], days: 30 },
  { id: 6, name: '一杯好茶券', sub_price: 12, min_price: 128, mch_id: 2, days: 20 },
  { id: 7, name: '居家焕新季', sub_price: 80, min_price: 699, mch_id: 0, cats: [1, 2, 3, 5], days: 60, until: new Date(Date.now() + 25 * day) },
  { id: 8, name: '开学文具券', sub_price: 10, min_price: 76, mch_id: 0, goods: ids('notebook', 'pencils'), days: 15 },
  { id: 9, name: '果园满减券', sub_price: 20, min_price: 158, mch_id: 1, days: 15 },
  { id: 10, name: '听风新客券', sub_price: 30, min_price: 299, mch_id: 3, days: 30 },
]

/** What sharing earns; the shop offers it nowhere else. */
export const forSharing: Coupon = { id: 11, name: '分享有礼', sub_price: 10, min_price: 99, mch_id: 0, days: 7 }

/** A coupon that a shopper holds. */
export interface HeldCoupon { user_coupon_id: number, shopper: number, coupon: Coupon, from: Date, until: Date, used: boolean }

const held: HeldCoupon[] = []

/** The last second of a day in China. */
const endOfDay = (date: Date): Date => new Date((Math.floor(date.getTime() / day + 1 / 3) + 2 / 3) * day - 1000)

export function giveCoupon(shopper: number, coupon: Coupon, from = new Date()): HeldCoupon {
  const until = endOfDay(coupon.until ?? new Date(from.getTime() + coupon.days * day))
  const given = { user_coupon_id: held.length + 1, shopper, coupon, from, until, used: false }
  held.push(given)
  return given
}
for (const coupon of coupons.slice(0, 5)) giveCoupon(1, coupon, new Date(Date.now() - 2 * day))
giveCoupon(1, coupons[0]!, new Date(Date.now() - 50 * day)).used = true
giveCoupon(1, coupons[5]!, new Date(Date.now() - 40 * day))
giveCoupon(1, coupons[6]!)
giveCoupon(2, coupons[0]!)

export const couponsOf = (shopper: Shopper): HeldCoupon[] => held.filter(({ shopper: holder }) => holder === shopper.id)

/** 0: can be used, 1: has been used, 2: has run out. */
export const couponStatus = ({ used, until }: HeldCoupon): 0 | 1 | 2 => used ? 1 : until.getTime() < Date.now() ? 2 : 0

/** Whether a coupon holds for a goods. */
export function covers({ mch_id, cats, goods: named }: Coupon, goods_id: number): boolean {
  const goods = findGoods(goods_id)
  return goods?.mch_id === mch_id && (!cats || cats.includes(Math.floor(goods.cat_id / 10))) && (!named || named.includes(goods_id))
}

/** What a coupon is good for. Without a type that is the whole shop; a merchant's own goods aren't listed. */
const scope = ({ mch_id, cats = [], goods = [] }: Coupon) => ({
  appoint_type: cats.length ? 1 : goods.length ? 2 : mch_id ? 3 : undefined,
  cat_id_list: cats, goods_id_list: goods,
  cat: categories.filter(({ id }) => cats.includes(id)).map(({ id, name }) => ({ id, name })),
  goods: goods.map(id => ({ id, name: findGoods(id)?.name })),
})

function inWords({ mch_id, cats, goods }: Coupon): string {
  if (mch_id) return `仅限“${merchants.find(({ id }) => id === mch_id)?.name}”的商品`
  return cats ? '仅限指定分类的自营商品' : goods ? '仅限指定商品' : '自营商品全场通用'
}

const dayOf = (date: Date): string => time(date).slice(0, 10)

/** The record that the client's coupon cards show. */
export const couponRecord = (own: HeldCoupon) => {
  const { id, name, sub_price, min_price, until } = own.coupon
  const moment = until ? time : dayOf // what belongs to a campaign is told to the second
  return {
    id, user_coupon_id: own.user_coupon_id, status: couponStatus(own),
    sub_price: String(sub_price), min_price_desc: `满${min_price}元可用`, event_desc: name,
    begin_time: moment(own.from), end_time: moment(own.until), ...scope(own.coupon),
  }
}

/** A coupon as the client tells of it when somebody has just got it. */
export const gotCoupon = ({ coupon: { sub_price, min_price, name, mch_id }, until }: HeldCoupon) => ({
  sub_price: String(sub_price), min_price: String(min_price), desc: `${name}，有效期至 ${dayOf(until)}`,
  url: mch_id ? '/mch/shop/shop?mch_id=' + mch_id : '/pages/list/list', type: 2,
})

const offer = (coupon: Coupon, taken: boolean) => {
  const { id, name, sub_price, min_price, days, until } = coupon
  return {
    id, discount_type: 2, is_receive: Number(taken), sub_price: String(sub_price), min_price: String(min_price), name,
    expire_type: until ? 2 : 1, begintime: dayOf(new Date()), endtime: until ? dayOf(until) : '', expire_day: days, ...scope(coupon),
    content: inWords(coupon),
  }
}

/** The coupons that the shop offers, those that a shopper can still take first. */
export function couponOffers(shopper?: Shopper) {
  const taken = new Set((shopper ? couponsOf(shopper) : []).filter(own => couponStatus(own) === 0).map(({ coupon }) => coupon))
  return coupons.map(coupon => offer(coupon, taken.has(coupon))).sort((one, other) => one.is_receive - other.is_receive)
}

const rule = '每笔订单可用一张，不能抵扣运费。\n取消订单后，未过期的优惠券会退回。\n不可兑换现金，不可转赠。'

/** One coupon with all that there is to know: on offer, or held by somebody, wherever it came from. */
export function couponDetail(shopper: Shopper, id: number, user_coupon_id: number) {
  const own = couponsOf(shopper).find(own => own.user_coupon_id === user_coupon_id)
  const found = own ? offer(own.coupon, true) : couponOffers(shopper).find(offer => offer.id === id)
  if (!found) return undefined
  const { begintime: begin_time, endtime: end_time, min_price, content, ...rest } = found
  return {
    ...rest, begin_time, end_time, min_price_desc: `满${min_price}元可用`, rule: `${content}。\n${rule}`,
    ...own && { status: couponStatus(own), expire_type: 2, begin_time: dayOf(own.from), end_time: dayOf(own.until) },
  }
}
