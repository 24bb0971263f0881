/*
 * Checks how the flags of a booking combine into its state and the buttons offered, one row for
 * each situation. Each row changes a few flags of a common base and names the expected texts.
 */
import { expect, test } from 'vitest'
import { actionsOf, stateOf, type BookingRow } from './booking'

const fresh = { id: 1, pay_price: '30.00', is_pay: 0, is_use: 0, is_cancel: 0, apply_delete: 0, is_refund: 0, is_comment: 0 }
/**
 * The flag is a string here and a number elsewhere, since both forms have to count as on.
 */
const paid = { ...fresh, is_pay: '1' }

// Actions are joined by a space, from left to right, and an empty text means none. A refused
// refund still allows use, but not a second request.
test.each<[name: string, booking: BookingRow, state: string, actions: string]>([
  ['to be paid', fresh, '待支付', '取消 支付'],
  ['cancelled', { ...fresh, is_cancel: 1 }, '已取消', ''],
  ['cancelled by the shop, which pays back', { ...paid, is_cancel: 1 }, '已取消', ''],
  ['paid', paid, '待使用', '申请退款 立即使用'],
  ['free', { ...paid, pay_price: '0.00' }, '待使用', '立即使用'],
  ['used', { ...paid, is_use: 1 }, '已使用', '评价'],
  ['used and commented', { ...paid, is_use: 1, is_comment: '1' }, '已使用', ''],
  ['to be refunded', { ...paid, apply_delete: 1 }, '退款申请中', ''],
  ['refunded', { ...paid, apply_delete: '1', is_refund: '1' }, '已退款', ''],
  ['refunded and cancelled with that', { ...paid, apply_delete: 1, is_refund: 1, is_cancel: 1 }, '已退款', ''],
  ['not refunded', { ...paid, apply_delete: '1', is_refund: '2' }, '拒退款', '立即使用'],
  ['not refunded, and used then', { ...paid, apply_delete: 1, is_refund: 2, is_use: 1 }, '拒退款', '评价'],
])('a booking that is %s', (_, booking, state, actions) => {
  expect(stateOf(booking)).toBe(state)
  expect(actionsOf(booking, true).map(({ text }) => text).join(' ')).toBe(actions)
})
