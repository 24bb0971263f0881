/*
 * Checks how many steps can still be exchanged and what they turn into, with rounding always going
 * down.
 */
import { expect, test } from 'vitest'
import { amountFor, stepsLeft } from './exchange'

// Friends add tenths of a percent: 999 * 1005 / 1000 = 1003.995 counts as 1003. A limit of -1 is
// none, like 0.
test.each([
  [{ todayStep: 1000, now_ratio: 50 }, 1050], [{ todayStep: 100, now_ratio: '130' }, 113], [{ todayStep: 999, now_ratio: 5 }, 1003],
  [{ todayStep: 20_000, convert_max: 10_000 }, 10_000], [{ todayStep: 20_000, convert_max: 10_000, useStep: 10_000 }, 0],
  [{ todayStep: 5000, convert_max: -1, useStep: 1200 }, 3800], [{ todayStep: 100, useStep: 400 }, 0],
])('of %j %i steps can be exchanged', (walked, left) => {
  expect(stepsLeft({ useStep: 0, convert_max: 0, ...walked })).toBe(left)
})

// 0.29 * 100 is slightly less than 29 in floating point, so multiplying and flooring would lose a
// hundredth here.
test.each([
  [1234, 1000, '1.23'], [1239, 1000, '1.23'], [290, 1000, '0.29'], [5000, 1000, '5'], [10, 1000, '0.01'],
  [5, 1000, undefined], [0, 1000, undefined], [1000, 0, undefined], [0, 0, undefined],
])('%i steps, %i for one: %s', (steps, ratio, amount) => { expect(amountFor(steps, ratio)).toBe(amount) })
