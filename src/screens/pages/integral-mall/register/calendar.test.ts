/*
 * Checks the month grid for different first weekdays and the step between months across year ends
 * and short months.
 */
import { expect, test } from 'vitest'
import { monthFrom, monthGrid, readDay } from './calendar'

test.each([
  ['a Sunday', '2026/3/31', 7, 31],
  ['a Monday', '2026/6/1', 1, 30],
  ['a Saturday', '2026/8/15', 6, 31],
  ['a Sunday in a leap year', '2032/2/29', 7, 29],
])('a month that begins on %s', (_, day, first, days) => {
  const grid = monthGrid(readDay(day))
  expect(grid).toHaveLength(42)
  expect(grid.filter(Boolean)).toEqual(Array.from({ length: days }, (_, at) => at + 1))
  expect(grid.indexOf(1)).toBe(first)
})

test.each([
  ['2026/1/31', -1, '2025/12'], ['2026/12/5', 1, '2027/1'], ['2026/03/31', -1, '2026/2'], ['2026/1/31', 1, '2026/2'],
])('from %s by %i months', (from, months, month) => {
  // From 31 January one month on has to be February; a day carried along would overflow into
  // March.
  expect(monthFrom(readDay(from), months)).toEqual(readDay(month + '/1'))
})
