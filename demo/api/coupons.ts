import { forShopper, ok, refuse, type Endpoints } from '../answers.ts'
import { coupons, couponsOf, couponStatus, giveCoupon } from '../data/coupons.ts'

export const endpoints: Endpoints = {
  'coupon/receive': forShopper((shopper, { id }) => {
    const coupon = coupons.find(coupon => coupon.id === Number(id))
    if (!coupon) return refuse('优惠券已经领完了')
    if (couponsOf(shopper).some(own => own.coupon === coupon && couponStatus(own) === 0)) return refuse('您已经领过这张券了')
    giveCoupon(shopper.id, coupon)
    const { sub_price, min_price, name, days } = coupon
    const desc = `${name}，${days} 天内有效`
    return ok({ list: [{ sub_price: String(sub_price), min_price: String(min_price), desc, url: '/pages/list/list', type: 2 }] })
  }),
}
