/*
 * Checks which state a points order shows and which actions it offers, from flags that come as
 * numbers or as text. Each sample builds on the one before, so a row names only what differs.
 */
import { expect, test } from 'vitest'
import { actionsOf, stateOf, type PointsOrder } from './order-row'

const unpaid: PointsOrder = { id: 1, is_pay: 0, pay_type: 0, is_send: 0, is_confirm: 0, is_comment: 0, is_offline: 0, apply_delete: 0 }
const paid = { ...unpaid, is_pay: '1' }
const sent = { ...paid, is_send: 1, express: '顺丰速运' }

// The last column joins the button texts with spaces. Being sent outweighs being unpaid for the
// state, yet payment is still offered; without a carrier there is no tracking, and a requested
// cancellation leaves no action.
test.each<[string, PointsOrder, string, string]>([
  ['unpaid', unpaid, '待付款', '取消 付款'],
  ['unpaid, and not to be paid here', { ...unpaid, pay_type: '1' }, '待付款', '取消'],
  ['paid', paid, '待配送', '取消'],
  ['paid, fetched', { ...paid, is_offline: '2' }, '待自提', '取消 核销码'],
  ['fetched, but not wanted any more', { ...paid, is_offline: 2, apply_delete: 1 }, '取消申请中', ''],
  ['sent', sent, '待收货', '物流 确认收货'],
  ['sent before it was paid, without a carrier', { ...sent, is_pay: 0, express: '' }, '待收货', '付款 确认收货'],
  ['received', { ...sent, is_confirm: 1 }, '已完成', '评价'],
  ['commented', { ...sent, is_confirm: 1, is_comment: 1 }, '已完成', ''],
  ['an empty record', {}, '待付款', ''],
])('%s', (_, order, state, actions) => {
  expect(stateOf(order).text).toBe(state)
  expect(actionsOf(order, true).map(({ text }) => text).join(' ')).toBe(actions)
})
