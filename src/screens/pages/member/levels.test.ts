/*
 * Checks that a level costs the sum of the steps up to it, without rounding noise, and nothing
 * known from a missing price on.
 */
import { expect, test } from 'vitest'
import { priceTo } from './levels'

test.each([
  [['10.00', '20.00', '30.00'], ['10', '30', '60']],
  [['0.10', '0.20'], ['0.1', '0.3']],
  [[9.9, '￥29.90', '1,068.00'], ['9.9', '39.8', '1107.8']],
  [['10.00', '', '30.00'], ['10', undefined, undefined]],
])('levels for %j each cost %j in all', (prices, sums) => {
  const levels = prices.map((price, id) => ({ id, price }))
  expect(levels.map((_, place) => priceTo(levels, place))).toEqual(sums)
})
