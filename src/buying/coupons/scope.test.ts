/*
 * Checks how a coupon's scope reads in words and where it links to, and how its minimum amount is
 * written.
 */
import { expect, test } from 'vitest'
import { minimumOf, scopeOf, type Scoped } from './scope'

const cat = ['餐厨', '家居', '家纺'].map(name => ({ name }))
const goods = [{ id: 12 }, { id: '15' }]

test.each<[string, Scoped, string | undefined]>([
  ['no type', { cat, goods }, '全场通用'],
  ['two categories', { appoint_type: '1', cat: cat.slice(1) }, '仅限家居、家纺、产品使用'],
  ['categories, but none', { appoint_type: 1, cat: '' }, '全场通用'],
  ['goods, but none', { appoint_type: 2 }, '全场通用'],
  ['a type of its own', { appoint_type: 3, cat }, undefined],
])('a coupon with %s', (_, coupon, text) => {
  expect(scopeOf(coupon)?.text).toBe(text)
})

test('a coupon for some goods leads to them', () => {
  // The ids, a number and a text alike, are joined with a comma, which the address carries escaped
  // as %2C.
  expect(scopeOf({ appoint_type: 2, goods })?.url).toBe('/pages/list/list?goods_id=12%2C15')
})

test.each([['￥99', '99'], [0, '0'], ['', '0'], [undefined, '0']])('the minimum %j reads %s', (min_price, amount) => {
  expect(minimumOf({ min_price })).toBe(amount)
})
