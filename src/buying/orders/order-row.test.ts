/*
 * Pins down the state and the buttons that an order shows in its list, for the mall, flash sales
 * and the points mall. The tables pair an order with the text expected from stateOf and the
 * buttons from actionsOf, joined from left to right. Only the mall's table also checks which
 * button stands out.
 */
import { expect, test } from 'vitest'
import { actionsOf, stateOf, type OrderRow } from './order-row'

const unpaid: OrderRow = { order_id: 1, is_pay: 0, pay_type: 1, is_send: 0, is_confirm: 0, is_comment: 0, is_offline: 0, apply_delete: 0 }
const paid = { ...unpaid, is_pay: 1 }
const sent = { ...paid, is_send: 1, express: '顺丰速运' }
const received = { ...sent, is_confirm: 1 }

/** The brackets mark what stands out. */
test.each<[string, OrderRow, string, string]>([
  ['unpaid', unpaid, '待付款', '取消 [付款]'],
  ['unpaid, without any field that is 0', { order_id: 1 }, '待付款', '取消 [付款]'],
  ['flags as texts', { ...unpaid, is_pay: '0', is_send: '0', apply_delete: '0' }, '待付款', '取消 [付款]'],
  ['cash on delivery', { ...unpaid, pay_type: 2 }, '待发货', '取消'],
  ['cash on delivery, fetched', { ...unpaid, pay_type: 2, is_offline: 1 }, '待自提', '取消 [核销码]'],
  ['paid', paid, '待发货', '退款'],
  ['paid, fetched, with others', { ...paid, is_offline: 1, group_order_id: 5 }, '待自提', '拼单详情 退款 [核销码]'],
  ['refund asked for', { ...paid, is_offline: 1, group_order_id: 5, apply_delete: 1 }, '退款申请中', ''],
  ['sent', sent, '待收货', '物流 [确认收货]'],
  ['sent without a carrier', { ...sent, express: '' }, '待收货', '[确认收货]'],
  ['received, and not paid', { ...received, is_pay: null }, '已完成', '[付款] 评价'],
  ['received', received, '已完成', '[评价]'],
  ['commented, with a request', { ...received, is_comment: 1, refund: 1 }, '已完成', '售后详情'],
  ['cancelled', { ...unpaid, is_cancel: 1 }, '已取消', ''],
  ['an empty record', {}, '待付款', ''],
])('%s', (_, order, state, actions) => {
  expect(stateOf(order).text).toBe(state)
  // Of the buttons offered, the one that foremost names first stands out. An order received but
  // unpaid offers both pay and comment; pay comes earlier there, hence '[付款] 评价'.
  expect(actionsOf(order, true).map(({ text, look }) => look === 'btn-default' ? text : `[${text}]`).join(' ')).toBe(actions)
})

// The last row has a group and a request, yet neither button appears, because this kind's list
// doesn't lead on to them.
test.each<[string, OrderRow, string, string]>([
  ['paid', paid, '待配送', '取消'],
  ['cancelled by the shopper', { ...paid, apply_delete: '1', is_offline: 1 }, '取消申请中', ''],
  ['received, with what only the mall has', { ...received, refund: 1, group_order_id: 5 }, '已完成', '评价'],
])('of a flash sale, %s', (_, order, state, actions) => {
  expect(stateOf(order, 'flash').text).toBe(state)
  expect(actionsOf(order, true, 'flash').map(({ text }) => text).join(' ')).toBe(actions)
})

// Pay types and the mark for fetching have other numbers here: 2 isn't cash on delivery, and
// is_offline is 2 for an order to be fetched.
test.each<[string, OrderRow, string, string]>([
  ['unpaid', {}, '待付款', '取消 付款'],
  ['unpaid, and not to be paid here', { pay_type: '1' }, '待付款', '取消'],
  ['unpaid, with what is cash on delivery elsewhere', { pay_type: 2 }, '待付款', '取消 付款'],
  ['paid', { is_pay: '1' }, '待配送', '取消'],
  ['paid, fetched', { is_pay: 1, is_offline: '2' }, '待自提', '取消 核销码'],
  ['sent before it was paid, without a carrier', { is_send: 1 }, '待收货', '付款 确认收货'],
  ['cancelled', { is_cancel: 1 }, '已取消', ''],
])('of the points mall, %s', (_, more, state, actions) => {
  // This kind is known by id; without it actionsOf would offer nothing.
  const order = { ...unpaid, order_id: undefined, id: 1, pay_type: 0, ...more }
  expect(stateOf(order, 'points').text).toBe(state)
  expect(actionsOf(order, true, 'points').map(({ text }) => text).join(' ')).toBe(actions)
})

// Comment is the only button a received order has left, so the list ends up empty.
test('a shop without comments offers none', () => {
  expect(actionsOf(received, false)).toEqual([])
})
