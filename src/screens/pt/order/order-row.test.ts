/*
 * Checks which actions an order of group buying offers, whether its time counts down and what its
 * headline says. Each row of the table lays a few fields over one quiet order and runs it through
 * actionsOf and endOf. Status and offline come as numbers and as strings, since servers may send
 * either.
 */
import { expect, test } from 'vitest'
import { actionsOf, endOf, headline, type GroupOrderRow } from './order-row'

/**
 * A time limit is set from the start, so status and flags decide whether it counts; one row takes
 * it away again.
 */
const quiet = {
  is_cancel: 0, apply_delete: 0, is_send: 0, is_confirm: 0, is_comment: 0, offline: 1, is_group: 1, limit_time_ms: [2030, 1, 1],
}

/** The brackets mark what stands out. */
test.each<[name: string, order: GroupOrderRow, actions: string, counts: boolean]>([
  ['to be paid', { ...quiet, status: 1 }, '[去支付]', false],
  ['to be paid in time', { ...quiet, status: '1', is_show_time: true }, '[去支付]', true],
  ['neither paid nor in a group', { ...quiet, status: '0' }, '取消', false],
  ['waiting for friends', { ...quiet, status: '2' }, '订单详情 [拼团详情]', true],
  ['waiting for as long as it takes', { ...quiet, status: 2, limit_time_ms: undefined }, '订单详情 [拼团详情]', false],
  ['fetched', { ...quiet, status: 3, offline: '2' }, '[核销码] 订单详情 拼团详情', false],
  ['fetched and had', { ...quiet, status: 3, offline: 2, is_send: 1, is_confirm: 1 }, '订单详情 拼团详情 [评价]', false],
  ['bought alone', { ...quiet, status: 3, is_group: 0 }, '订单详情', false],
  ['without any field that is 0', {}, '取消', false],
])('an order %s', (_, order, actions, counts) => {
  // Even an empty order can be revoked: a missing status counts as none, while Number(undefined)
  // is NaN and fails each comparison.
  expect(actionsOf(order).map(({ text, look }) => look === 'btn-default' ? text : `[${text}]`).join(' ')).toBe(actions)
  expect(endOf(order) > 0).toBe(counts)
})

test('an open group says how many friends it needs', () => {
  expect(headline({ status: 2, status_name: '拼团中', is_group: 1, surplusGruopNum: 3 })).toBe('拼团中，还差3人成团')
  expect(headline({ status: 3, status_name: '拼团成功', is_group: 1, surplusGruopNum: 0 })).toBe('拼团成功')
})
