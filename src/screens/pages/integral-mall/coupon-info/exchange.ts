import { figureOf, numberOf, withSign, type Figure } from '@/core/values'
import type { PointsCoupon } from '../records'

/** The whole number that a figure begins with. What is no number is never too much or too little: the server decides then. */
const whole = (figure: Figure | undefined): number => Math.trunc(figureOf(figure) ?? NaN)

/** Why somebody with so many points can't exchange a coupon. */
export function refusal(coupon: PointsCoupon, points: Figure | undefined): string | undefined {
  const { integral, total_num, num, user_num } = coupon
  if (whole(integral) > whole(points)) return '当前积分不足'
  if (whole(total_num) <= 0) return '已领完,来晚一步'
  if (whole(num) >= whole(user_num)) return '兑换次数已达上限'
}

/** What tells a paid exchange from the shopper's next one of the same coupon: the shop has counted it as soon as it has heard of it. */
export const exchangeOf = ({ id, num }: PointsCoupon): string => `${id} ${numberOf(num)}`

export const isPaid = ({ price }: PointsCoupon): boolean => numberOf(price) > 0

export const costOf = (coupon: PointsCoupon): string =>
  `需要${coupon.integral || 0}积分${isPaid(coupon) ? '+' + withSign(numberOf(coupon.price)) : ''}`
