/*
 * Pins down how centsOf and isFree read figures that come as numbers, as texts with signs and
 * commas, or not at all.
 */
import { expect, test } from 'vitest'
import { centsOf, isFree, type Figure } from './values'

test.each<[Figure | null | undefined, number]>([
  [12, 1200], ['12.50', 1250], ['1,299.00', 129900], ['￥12.00', 1200], ['¥ 1,299', 129900], ['-￥5.00', -500], ['99.00起', 9900],
  [19.99, 1999], ['1.1', 110], ['价格面议', 0], ['', 0], [null, 0], [undefined, 0],
])('%j is %i cents', (amount, cents) => expect(centsOf(amount)).toBe(cents))

test('a price of nothing is free, a missing one isn\'t, and a cent only where that means nothing', () => {
  // Words read as NaN, and NaN <= 0 is false, so they aren't free.
  expect([0, '￥0.00', '0.01', '价格面议', '', undefined].map(price => isFree(price))).toEqual([true, true, false, false, false, false])
  expect([0.01, '0.02'].map(price => isFree(price, 0.01))).toEqual([true, false])
})
