/*
 * Checks the arithmetic and the merging rules of cart lines without a page or a server. The carts
 * are built from a default line with a stock of three, or read by `readCart` from loosely typed
 * records, and are then stepped, summed up, handed over or merged. `step` and `keepOwn` change the
 * lines they are given, so the tests look at the same objects afterwards.
 */
import { expect, test } from 'vitest'
import { choicesOf, handOff, isAllChecked, keepOwn, readCart, step, totalOf, type CartItem } from './lines'

const line = (more: Partial<CartItem> = {}): CartItem => ({ cart_id: 1, unitPrice: 0.1, price: 0.1, num: 1, max_num: 3, ...more })

test.each<[string, CartItem, 1 | -1, number]>([
  ['one more', line(), 1, 2], ['one less', line({ num: '2' }), -1, 1],
  ['not below one', line(), -1, 1], ['not above the stock', line({ num: 3 }), 1, 3],
  ['less than too many', line({ num: 5 }), -1, 4], ['no more than too many', line({ num: 5 }), 1, 5],
])('%s', (_, item, by, num) => {
  step(item, by)
  expect(Number(item.num)).toBe(num)
})

test('ticked lines are summed up and handed over by seller', () => {
  const on = { checked: true }
  const cart = {
    cart_list: [line(on), line({ cart_id: 2 })],
    mch_list: [{ id: 4, list: [line({ cart_id: 3 })] }, { id: 5, list: [line({ cart_id: 4, ...on }), line({ cart_id: 5, ...on })] }],
  }
  // The ids 1, 4 and 5 are ticked at 0.1: 10 + 10 + 10 cents, where a sum of the plain prices
  // would be 0.30000000000000004.
  expect(totalOf(cart)).toBe('0.30')
  // Seller 4 has nothing ticked and drops out; the shop's own lines go under the id 0.
  expect(handOff(cart)).toEqual([{ mch_id: 0, goods_list: [{ cart_id: 1 }] }, { mch_id: 5, goods_list: [{ cart_id: 4 }, { cart_id: 5 }] }])
})

test('amounts with signs and commas add up', () => {
  const sofa = line({ checked: true, unitPrice: '￥1,299.00', price: '1,299.00' })
  expect(totalOf({ cart_list: [sofa], mch_list: [] })).toBe('1299.00')
  step(sofa, 1)
  expect(totalOf({ cart_list: [sofa], mch_list: [] })).toBe('2598.00')
})

test('what is sold out counts only where lines are deleted', () => {
  const list = [line({ checked: true }), line({ disabled: true })]
  // Without editing, the disabled line is left out and the ticked one decides; with editing it
  // counts and is unticked. An empty list is never all ticked.
  expect([isAllChecked(list, false), isAllChecked(list, true), isAllChecked([], false)]).toEqual([true, false, false])
})

test('a cart with gaps, flags as texts and prices with signs is read and added up', () => {
  const sent = (cart_id: number, more = {}) => ({ cart_id, price: '￥1,200.50', checked: '1', disabled: '0', ...more })
  const cart = readCart({
    list: { 0: sent(1), 2: sent(2, { disabled: '1' }), 3: null },
    mch_list: { 7: { id: '7', list: { 4: sent(3, { checked: '0' }) } } },
  })
  // Id 2 was sent ticked but is disabled, so it is read as unticked; the null is dropped and id 3
  // has the flag '0'. One price is left.
  expect(totalOf(cart)).toBe('1200.50')
  expect(handOff(cart)).toEqual([{ mch_id: 0, goods_list: [{ cart_id: 1 }] }])
  expect(readCart({ list: '', mch_list: null })).toEqual({ cart_list: [], mch_list: [] })
})

test.each([
  ['to be bought', false, [[3, true], [5, false], [1, false], [1, true]]],
  ['to be deleted', true, [[3, true], [5, false], [1, true], [1, false]]],
])('a cart that comes late leaves what the shopper has changed meanwhile, and ticks %s', (_, editing, expected) => {
  const cart = (...lines: Partial<CartItem>[]) =>
    readCart({ list: lines.map((more, index) => line({ cart_id: index + 1, ...more })) })
  const known = choicesOf(cart({}, {}, {}))
  const own = choicesOf(cart({ num: 3, checked: true }, {}, { checked: true }))
  const arrived = cart({}, { num: 5 }, { disabled: true }, { checked: true })
  // Id 1 was raised from 1 to 3, so two steps are repeated on the arrived 1. Id 2 was not touched
  // and takes the 5. Id 3 is sold out, so its tick survives only when deleting. Id 4 is new: its
  // sent tick counts only when buying.
  keepOwn(arrived, own, known, [], editing)
  expect(arrived.cart_list.map(({ num, checked }) => [num, checked])).toEqual(expected)
  expect(arrived.cart_list[0]!.price).toBeCloseTo(0.3)
})
