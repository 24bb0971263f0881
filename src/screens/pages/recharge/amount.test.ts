/*
 * Pins down how a recharge is settled from a chosen option or a typed amount, where an object
 * means that it can go ahead and a text says why not.
 */
import { expect, test } from 'vitest'
import { rechargeOf } from './amount'

test.each([
  ['0.01', '0.01'], ['88.8', '88.8'], ['0.009', ''], ['', ''], ['-5', ''], ['abc', ''], ['12元', '12'], ['12,5', '12.5'],
])('an own amount of "%s" is recharged as "%s"', (typed, pay_price) => {
  // An empty second column stands for a refusal: 0.009 is a number, but below the minimum of 0.01.
  expect(rechargeOf(undefined, typed)).toEqual(pay_price ? { pay_price, send_price: 0 } : '充值金额不能小于0.01')
})

test.each(['1e3', '1,234'])('an amount of "%s" is asked for again, not called too small', typed => {
  expect(rechargeOf(undefined, typed)).toContain('请只用数字和小数点')
})

// Options are compared as numbers, so a typed 1000 finds "1,000" and its 150 on top, while 999
// finds none and gets 0.
test('a typed amount brings what the option of the same amount does', () => {
  const options = [{ pay_price: '100.00' }, { pay_price: '1,000', send_price: '150' }]
  expect(['100', '1000', '999'].map(typed => rechargeOf(undefined, typed, options))).toEqual([
    { pay_price: '100', send_price: 0 }, { pay_price: '1000', send_price: '150' }, { pay_price: '999', send_price: 0 },
  ])
})

test('a chosen option counts, whatever was typed', () => {
  expect(rechargeOf({ pay_price: '100', send_price: '5' }, '3')).toEqual({ pay_price: '100', send_price: '5' })
  expect(rechargeOf({ pay_price: '0' }, '3')).toBe('请选择充值金额')
})
