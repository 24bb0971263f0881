/*
 * Checks the total that is shown for an order, from goods, coupon, points, discount and postage.
 */
import { expect, test } from 'vitest'
import { totalOf } from './total'

const order = { total_price: '100.00', goods_list: [{}], mch_list: [], integral_radio: 1, freight: 0 }

// In the fourth row 100 − 10 − 5.50 = 84.50, and 95 % of that is 80.275, shown as 80.28.
test.each([
  [{}, '100.00'],
  [{ freight: '6' }, '106.00'],
  [{ picker_coupon: { sub_price: '120' }, freight: 6 }, '6.01'],
  [{ picker_coupon: { sub_price: '10' }, integral: { forehead: '5.50' }, discount: 9.5 }, '80.28'],
  [{ integral: { forehead: 5 }, integral_radio: 2 }, '100.00'],
  [{ discount: 10 }, '100.00'],
  [{ discount: '' }, '100.00'],
  [{ goods_list: [], total_price: 0, freight: 6, mch_list: [{ total_price: '30', express_price: '8.00' }] }, '38.00'],
])('an order with %o costs %s', (more, total) => {
  expect(totalOf({ ...order, ...more })).toBe(total)
})
