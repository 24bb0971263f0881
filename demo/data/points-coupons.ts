/*
 * Keeps the coupons that can be had for points, together with a record in memory of who has
 * exchanged which. exchangeCoupon writes to both the stock and the record, and the other functions
 * work out from them what a shopper has used and may still take. Both start again from the values
 * below when the module is loaded anew.
 */
import { giveCoupon, type Coupon, type HeldCoupon } from './coupons.ts'
import { categories, findGoods, goodsNamed, money } from './goods.ts'
import type { Shopper } from '../shoppers.ts'

/** A coupon that costs points, and sometimes money. */
export interface PointsCoupon extends Coupon {
  /**
   * The cost in points; price is the money due on top, 0 where points are enough.
   */
  integral: number
  price: number
  /** How many there are left, and how many each shopper may have. */
  left: number
  each: number
}

/**
 * Runs during loading, and an unknown slug throws there, since goodsNamed then returns undefined.
 * The three scents below become 17, 18 and 38.
 */
const ids = (...slugs: string[]) => slugs.map(slug => goodsNamed(slug).id)

export const pointsCoupons: PointsCoupon[] = [
  { id: 101, name: '全场通用券', sub_price: 10, min_price: 99, mch_id: 0, days: 30, integral: 200, price: 0, left: 860, each: 5 },
  { id: 102, name: '餐厨专享券', sub_price: 25, min_price: 128, mch_id: 0, cats: [1], days: 15, integral: 350, price: 0, left: 216, each: 2 },
  {
    id: 103, name: '家居焕新大额券', sub_price: 60, min_price: 299, mch_id: 0, cats: [2, 3], days: 30,
    integral: 500, price: 9.9, left: 74, each: 2,
  },
  {
    id: 104, name: '香气时刻券', sub_price: 30, min_price: 149, mch_id: 0, goods: ids('candle', 'diffuser', 'perfume'), days: 15,
    integral: 400, price: 0, left: 0, each: 1,
  },
  { id: 105, name: '全场大额券', sub_price: 120, min_price: 599, mch_id: 0, days: 60, integral: 6000, price: 0, left: 30, each: 1 },
]

/**
 * Returns the listed object itself, not a copy. exchangeCoupon counts down its stock, and
 * exchangesLeft compares by identity, so a copy would break both.
 */
export const findPointsCoupon = (id: string | undefined): PointsCoupon | undefined => pointsCoupons.find(coupon => coupon.id === Number(id))

/** What shoppers have exchanged. */
const exchanged: { coupon: PointsCoupon, held: HeldCoupon }[] = []

/**
 * Tests neither the stock nor the shopper's limit and takes no points itself, so the caller has to
 * settle these first.
 */
export function exchangeCoupon(shopper: number, coupon: PointsCoupon, from?: Date): void {
  coupon.left--
  exchanged.unshift({ coupon, held: giveCoupon(shopper, coupon, from) })
}

export const exchangedBy = (shopper: Shopper | undefined) => exchanged.filter(({ held }) => held.shopper === shopper?.id)
/**
 * Looks only at the shopper's own limit, not at the stock: with each at 2 and one exchanged, 1
 * remains even if left is 0.
 */
export const exchangesLeft = (shopper: Shopper | undefined, coupon: PointsCoupon): number =>
  coupon.each - exchangedBy(shopper).filter(own => own.coupon === coupon).length

export const pointsCouponRecord = (shopper: Shopper | undefined, coupon: PointsCoupon) => {
  const { id, name, sub_price, min_price, integral, price, left, each, days } = coupon
  const rest = exchangesLeft(shopper, coupon)
  // total_num is the stock that remains, and num is how many this shopper has already exchanged.
  // type turns to 1 once the limit is used up: with each at 2 and two exchanged, rest is 0, num 2
  // and type 1.
  return {
    id, name, sub_price: String(sub_price), min_price: String(min_price), integral, price: money(price),
    total_num: left, user_num: each, num: each - rest, type: Number(rest <= 0),
    expire_type: 1, expire_day: days, begin_time: '', end_time: '',
  }
}

/** What a coupon is limited to; nothing means the whole shop. */
export const scopeOf = ({ cats = [], goods = [] }: Coupon): { name: string }[] => [
  ...categories.filter(({ id }) => cats.includes(id)).map(({ name }) => ({ name })), ...goods.map(id => ({ name: findGoods(id)!.name })),
]
