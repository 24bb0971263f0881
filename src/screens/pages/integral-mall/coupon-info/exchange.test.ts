/*
 * Checks the reason that keeps a shopper from exchanging a coupon, and the words for its cost,
 * with figures given as numbers and as text. Reasons have an order: a coupon that is sold out and
 * too dear is refused for the points.
 */
import { expect, test } from 'vitest'
import { costOf, refusal } from './exchange'

const coupon = { integral: '200', price: '0.00', total_num: 5, num: 0, user_num: 2 }

// Figures are cut to whole numbers, so 199.90 points count as 199 and miss 200. An unknown figure
// compares as NaN and refuses nothing.
test.each([
  [coupon, 200, undefined],
  [coupon, '199.90', '当前积分不足'],
  [coupon, undefined, undefined],
  [{ ...coupon, total_num: '0' }, 100, '当前积分不足'],
  [{ ...coupon, total_num: '0' }, 200, '已领完,来晚一步'],
  [{ ...coupon, num: '2', user_num: '2' }, 200, '兑换次数已达上限'],
  [{ ...coupon, user_num: 0 }, 200, '兑换次数已达上限'],
  [{ integral: '1,200', price: 0 }, 1000, '当前积分不足'],
  [{ integral: 0, price: 0 }, 0, undefined],
  [{ ...coupon, price: '' }, 200, undefined],
  [{ total_num: 5, user_num: 2 }, 200, undefined],
])('%j with %j points: %s', (coupon, points, words) => {
  expect(refusal(coupon, points)).toBe(words)
})

test.each([['0.00', '需要200积分'], ['9.50', '需要200积分+￥9.5'], ['￥10.00', '需要200积分+￥10']])('a price of %s: %s', (price, words) => {
  expect(costOf({ ...coupon, price })).toBe(words)
})
