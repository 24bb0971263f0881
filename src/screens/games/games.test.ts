/*
 * Checks which mark a won prize gets and how its attributes are read, both by calls without a
 * page.
 */
import { expect, test } from 'vitest'
import { markOf, readAttr, type Game } from './games'

// A scratch prize is done at status 2, one of the pond at 1, so status 1 reads differently in
// each.
test.each<[Game, status: number | string | undefined, type: number, string | undefined]>([
  ['scratch', 1, 4, '立即兑换'], ['scratch', '2', 4, '已兑换'], ['scratch', 2, 3, '已发放'],
  ['scratch', 1, 3, undefined], ['scratch', 0, 4, undefined],
  ['pond', '0', 4, '立即兑换'], ['pond', undefined, 4, '立即兑换'],
  ['pond', 1, 4, '已兑换'], ['pond', 1, 1, '已发放'], ['pond', 0, 1, undefined], ['pond', 2, 4, undefined],
])('a prize of %s with status %s and type %s: %s', (game, status, type, mark) => {
  expect(markOf(game, { id: 1, status, type })).toBe(mark)
})

// Text that is cut off gives undefined and not an empty list, which is what keeps `orderGift` from
// ordering.
test.each([
  ['[{"attr_id":3}]', [{ attr_id: 3 }]], ['', []], [undefined, []], [{ 0: { attr_id: 3 } }, [{ attr_id: 3 }]], ['[{"attr', undefined],
])('attributes that come as %o', (attr, read) => { expect(readAttr(attr)).toEqual(read) })
