/*
 * Runs standing on sold, quota and stage, as numbers or text: 12 of 48 leaves 36 at 25 percent,
 * overselling stops at 0 and 100, and without a quota the goods stays open.
 */
import { expect, test } from 'vitest'
import { standing, type SlotGoods } from './slot-goods'

test.each<[SlotGoods, object]>([
  [{ sell_num: '12', miaosha_num: 48, status: '1' }, { left: 36, percent: 25, open: true }],
  [{ sell_num: 12, miaosha_num: 48, status: 2 }, { left: 36, open: false }],
  [{ sell_num: 50, miaosha_num: 48, status: 1 }, { left: 0, percent: 100, open: false }],
  [{ sell_num: 3, miaosha_num: 0, status: 1 }, { left: 0, percent: 0, open: false }],
  [{ status: 1 }, { left: undefined, percent: 0, open: true }],
] as [SlotGoods, object][])('of %o there is this left: %o', (goods, expected) => {
  expect(standing({ ...goods, id: 1 })).toMatchObject(expected)
})
