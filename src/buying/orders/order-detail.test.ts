/*
 * Checks that refundStep offers a refund for a paid, unsent order until one is asked for, with
 * flags as numbers or texts.
 */
import { expect, test } from 'vitest'
import { refundStep, type OrderRecord } from './order-detail'

test.each<[OrderRecord, ReturnType<typeof refundStep>]>([
  [{ is_pay: 0, is_send: 0, apply_delete: 0 }, undefined],
  [{ is_pay: '1', is_send: '0', apply_delete: '0' }, 'possible'],
  [{ is_pay: 1, is_send: 0, apply_delete: 1 }, 'asked'],
  [{ is_pay: 1, is_send: 1, apply_delete: 0 }, undefined],
])('a refund of the whole order: %o', (order, step) => {
  expect(refundStep(order)).toBe(step)
})
