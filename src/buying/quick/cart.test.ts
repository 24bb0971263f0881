/*
 * Checks the cart's calculations on plain lines, without a page or storage. The lines come from a
 * latte with two combinations and from water without attributes. The tests fill carts with them
 * through withPieces, then read counts, totals and renewed prices.
 */
import { expect, test } from 'vitest'
import { readGoods } from '@/buying/goods/records'
import { countOf, lineOf, piecesOf, renewed, totalOf, withPieces, type QuickLine } from './cart'

const value = (attr_id: number) => ({ attr_id, attr_name: '值' + attr_id })
/**
 * The first combination has no price and takes that of the goods; the second costs 32 whatever is
 * passed.
 */
const latte = (price: string) => readGoods({
  id: '7', name: '拿铁', price, use_attr: 1,
  attr: [{ attr_list: [value(1), value(5)], num: 9 }, { attr_list: [value(2), value(5)], num: '4', price: '32' }],
})
const water = readGoods({ id: 8, name: '水', price: '0.10', use_attr: 0, num: 3 })

const [small, large] = latte('9.90').attr.map(combination => lineOf(latte('9.90'), combination)) as [QuickLine, QuickLine]
const fill = (...pieces: [QuickLine, number][]) => pieces.reduce<QuickLine[]>((lines, [line, num]) => withPieces(lines, line, num), [])

test('a goods has a line for each combination, however its ids are written', () => {
  // The third entry is the first line again, with other id types and order. Its number replaces
  // the 2 instead of adding to it.
  const lines = fill([small, 2], [large, 1], [{ ...small, goods_id: 7, attr: [value(5), { attr_id: '1' }] }, 3], [lineOf(water), 1])
  expect(lines.map(({ num }) => num)).toEqual([3, 1, 1])
  expect(piecesOf(lines, 7)).toBe(4)
  // 3 × 9.90 + 1 × 32 + 1 × 0.10 = 61.80.
  expect(totalOf(lines)).toEqual({ total_num: 5, total_price: '61.80' })
  expect(withPieces(lines, large, 0).map(line => countOf(lines, line))).toEqual([3, 1])
})

test('an older cart takes the prices and stocks of today, and keeps what the menu no longer tells', () => {
  const lines = renewed(fill([small, 3], [large, 1], [lineOf(water), 1]), [latte('12.00')])
  expect(lines.map(({ price, stock }) => [price, stock])).toEqual([['12.00', 9], ['32', '4'], ['0.10', 3]])
})

test('a cart with a price that nobody has told has no total', () => {
  expect(totalOf(fill([{ ...small, price: undefined }, 1], [large, 1]))).toEqual({ total_num: 2, total_price: undefined })
})
