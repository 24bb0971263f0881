// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, settled, soon, tap, there } from '../../../tests/client'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateTo } from '@/platform/stack'

// The list of modals outlives a test, and the test below compares all of it.
beforeEach(() => { feedback.modals.length = 0 })

// Each row gives the HTTP status, the code in the body, the page on which the shopper ends up and
// the texts of the modals in their order.
test.each([
  ['is refused', 200, 1, 'pages/order/order', ['不能退货']],
  ['meets a fault that says so', 500, 500, 'pages/order-refund/order-refund', [
    '不能退货;\r\n请将错误内容复制发送给我们，以便进行问题追踪。', expect.stringContaining('可能已经提交'),
  ]],
  ['meets a fault that doesn\'t', 200, 500, 'pages/order-refund/order-refund', ['不能退货']],
  ['meets a fault with the code of a success', 500, 0, 'pages/order-refund/order-refund', [expect.stringContaining('可能已经提交')]],
])('a request for a return that %s', async (_, status, code, leadsTo, told) => {
  logIn(openSession(shoppers[0]!))
  await openClient('/pages/order/order')
  await navigateTo({ url: '/pages/order-detail/order-detail?id=20250994' })
  await navigateTo({ url: '/pages/order-refund/order-refund?id=2025099400' })
  const reason = () => there(document.querySelector('textarea'), 'reason')
  await soon(reason)
  reason().value = '杯口有缺'
  reason().dispatchEvent(new Event('input'))
  const shop = globalThis.fetch
  // Answers just the refund request itself; the rest still goes to the demo shop, so the pages
  // load as usual.
  globalThis.fetch = (input, init) =>
    String(input).includes('order/refund') ? Promise.resolve(Response.json({ code, msg: '不能退货' }, { status })) : shop(input, init)
  await tap('提交')
  expect(feedback.modals.map(({ content }) => content)).toEqual(told)
  // Only the plain refusal is confirmed. That leads two pages back, from the form past the order's
  // details to the list. The other modals are dismissed, so the form must stay open.
  feedback.modals[0]!.answer(code === 1)
  await settled()
  expect(currentPage()!.route).toBe(leadsTo)
  // What was typed must outlast a fault, so that the shopper can send it again.
  if (code !== 1) expect(reason().value).toBe('杯口有缺')
})
