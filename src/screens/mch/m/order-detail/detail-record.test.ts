/*
 * Checks with tables of typed texts and order records how an amount becomes what is sent and which
 * orders still wait for their merchant.
 */
import { expect, test } from 'vitest'
import { awaitsSending, typedAmount, type MerchantOrderDetail } from './detail-record'

// 3.456 rounds to 346 cents and is sent as 3.46, while 0.001 comes to 0 cents and stays empty like
// a negative amount.
test.each([
  ['5', '5.00'], ['12.5', '12.50'], ['1,5', '1.50'], ['3.456', '3.46'],
  ['8元', '8.00'], ['0', ''], ['0.001', ''], ['-3', ''], ['abc', ''], ['', ''],
])('"%s" is sent as "%s"', (typed, sent) => {
  expect(typedAmount(typed)).toBe(sent)
})

// 退款申请已拒绝 also contains 退款, but a paid order still waits because 拒绝 is looked for first.
test.each<[MerchantOrderDetail, waits: boolean]>([
  [{ is_pay: 1, is_send: 0, status_text: '待配送' }, true],
  [{ is_pay: '1', status_text: '已付款' }, true],
  [{ is_pay: 0, is_send: 0, status_text: '待发货' }, true],
  [{ is_pay: 1, status_text: '待发货（已部分退款）' }, true],
  [{ is_pay: 1, status_text: '退款申请已拒绝' }, true],
  [{ is_pay: 0, status_text: '等待卖家发货' }, true],
  [{ is_pay: 1, status_text: '待发货', apply_delete: '1' }, false],
  [{ is_pay: 0, is_send: 0, status_text: '待付款' }, false],
  [{ is_pay: 1, is_send: 0, status_text: '已取消' }, false],
  [{ is_pay: 1, is_send: '0', status_text: '退款申请中' }, false],
  [{ is_pay: 1, is_send: 1, status_text: '待收货' }, false],
])('an order %o waits to be sent: %s', (order, waits) => {
  expect(awaitsSending(order)).toBe(waits)
})
