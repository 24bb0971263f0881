/*
 * Lists a shopper's coupons, explains single ones and hands out new ones, on request or for
 * sharing. The endpoints share one rule: a coupon that is held with status 0 isn't given a second
 * time.
 */
import { forShopper, ok, refuse, type Endpoints } from '../answers.ts'
import {
  couponDetail, couponOffers, couponRecord, coupons, couponsOf, couponStatus, forSharing, giveCoupon, gotCoupon,
} from '../data/coupons.ts'
import { shopperOf } from '../shoppers.ts'

export const endpoints: Endpoints = {
  'coupon/index': forShopper((shopper, { status }) =>
    ok({ list: couponsOf(shopper).filter(own => couponStatus(own) === Number(status)).reverse().map(couponRecord) })),
  'default/coupon-list': ({ access_token }) => ok({ list: couponOffers(shopperOf(access_token)) }),
  /** The parameter's name is spelt as the client sends it. */
  'coupon/coupon-detail': forShopper((shopper, { coupon_id, user_conpon_id }) => {
    const list = couponDetail(shopper, Number(coupon_id), Number(user_conpon_id))
    return list ? ok({ list }) : refuse('没有找到这张优惠券')
  }),
  'coupon/receive': forShopper((shopper, { id }) => {
    const coupon = coupons.find(coupon => coupon.id === Number(id))
    if (!coupon) return refuse('优惠券已经领完了')
    // Only a coupon with status 0 stands in the way; with any other status the same one can be
    // received again.
    if (couponsOf(shopper).some(own => own.coupon === coupon && couponStatus(own) === 0)) return refuse('您已经领过这张券了')
    // The coupon is given before the offers are listed, so they are drawn up with it already held.
    return ok({ list: [gotCoupon(giveCoupon(shopper.id, coupon))], coupon_list: couponOffers(shopper) })
  }),
  /** Sharing earns the next coupon once the last one is spent. */
  'coupon/share-send': forShopper(shopper => {
    // A coupon still held gives an empty list instead of a refusal.
    const held = couponsOf(shopper).some(own => own.coupon === forSharing && couponStatus(own) === 0)
    return ok({ list: held ? [] : [{ ...gotCoupon(giveCoupon(shopper.id, forSharing)), type: 1 }] })
  }),
}
