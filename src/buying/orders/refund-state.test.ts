/*
 * Pins down the words and decisions that follow from the state of an after-sales request. The
 * tables go through returns and exchanges, on the card of a list and on the request's own page.
 * Numbers and strings are mixed on purpose of coverage, since both forms must give the same
 * result, and a missing refund_status must count as 0.
 */
import { expect, test } from 'vitest'
import { awaitsParcel, isReturnable, progressText, requestState, type RefundProgress } from './refund-state'

test.each<[RefundProgress, string]>([
  [{ refund_status: 0, refund_type: 1, is_agree: 0 }, '等待处理'],
  [{ refund_status: '0', refund_type: '1', is_agree: '1', is_user_send: '0' }, '待买家配送'],
  [{ refund_status: 0, refund_type: 1, is_agree: 1, is_user_send: 1 }, '等卖家待处理'],
  [{ refund_status: 0, refund_type: 2, is_agree: 0 }, '等卖家待处理'],
  [{ refund_status: 1, refund_type: 1 }, '已同意并退款'],
  [{ refund_status: 2, refund_type: 2 }, '已同意换货'],
  [{ refund_status: 3, refund_type: 1 }, '已拒绝退货退款'],
  [{ refund_status: 3, refund_type: 2 }, '已拒绝换货'],
  [{ refund_type: 1 }, '等待处理'],
])('an after-sales request %o: %s', (request, text) => {
  expect(requestState(request).text).toBe(text)
})

// Text and address are decided apart. An exchange with status 0 and is_agree 1 still reads as
// waiting, yet is returnable, because awaitsParcel doesn't look at the type. A refunded return
// stops being returnable once is_user_send is 1.
test.each<[RefundProgress, text: string, returnable: boolean]>([
  [{ refund_type: 1, refund_status: 0, is_agree: 0 }, '等待审核中', false],
  [{ refund_type: '1', refund_status: '0', is_agree: '1', is_user_send: '0' }, '已同意退货，请及时配送', true],
  [{ refund_type: 1, refund_status: 0, is_agree: 1, is_user_send: 1 }, '已配送，待平台确认', true],
  [{ refund_type: 1, refund_status: 1, is_agree: 1 }, '已同意退货并已退款', true],
  [{ refund_type: 1, refund_status: 1, is_agree: 1, is_user_send: 1 }, '已同意退货并已退款', false],
  [{ refund_type: 1, refund_status: 3, is_agree: 1 }, '已拒绝退货', false],
  [{ refund_type: 2, refund_status: 0, is_agree: 1 }, '等待审核中', true],
  [{ refund_type: 2, refund_status: 2 }, '已同意换货', true],
  [{ refund_type: 2, refund_status: 3 }, '已拒绝换货', false],
  [{ refund_type: 1 }, '等待审核中', false],
  [{ refund_type: 1, is_agree: 1 }, '已同意退货，请及时配送', true],
])('the page of a request %o says %s', (refund, text, returnable) => {
  expect([progressText(refund), isReturnable(refund)]).toEqual([text, returnable])
})

test('no parcel is asked for once the shop has refused after all', () => {
  // is_agree stays 1 in both cases, so status 3 alone must turn the answer to false.
  expect([0, 3].map(refund_status => awaitsParcel({ refund_type: 1, refund_status, is_agree: 1 }))).toEqual([true, false])
})
