/*
 * Checks which payment is chosen after a preview: the earlier one if still offered, else a sole
 * one, else -1.
 */
import { expect, test } from 'vitest'
import { choosePayment, choosingPayment, paymentState } from './payment'

test.each([
  [[0, 3], 3, 3], [[0, 3], 5, -1], [['0', '3'], 0, 0], [[6], 5, 6], [[0, 3], undefined, -1], [[], 3, -1],
])('of the payments %j, %s before: %i', (offered, before, chosen) => {
  expect(choosePayment(offered.map(payment => ({ payment })), before)).toBe(chosen)
})

test('a way to pay that the client doesn\'t know can\'t be chosen, and one without a name has ours', () => {
  const page = { kind: 'group' as const, ...paymentState(), ...choosingPayment }
  // Only payment 3 is left of these entries, and being the only one it is chosen without a tap.
  page.takePayments([{ payment: 3 }, { payment: 9, name: '数字人民币' }, { name: '微信支付' } as never])
  expect([page.payment, page.hasPayment(), page.pay_type_list[0]!.name]).toEqual([3, true, '余额支付'])
})
