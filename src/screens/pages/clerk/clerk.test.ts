// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { orders, state } from '../../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, soon } from '../../../../tests/client'
import { logIn } from '@/core/session'
import { navigateTo } from '@/platform/stack'

test.each([
  ['mall', '/pages/clerk/clerk', 'order_no'],
  ['group', '/pt/clerk/clerk', 'id'],
] as const)('a clerk learns that an order (%s) is yet to be paid before he hands it out', async (sold, page, scene) => {
  // Takes an order from the demo book that counts as paid and has no address to be sent to. Its
  // payment is then set to cash on delivery, so the state alone would mislead the clerk.
  const order = orders.find(({ kind, state: now, address }) => kind === sold && now === state.paid && !address)!
  order.pay_type = 'HUODAO_PAY'
  logIn(openSession(shoppers.find(({ username }) => username === 'clerk')!))
  // The scene carries the order number for the mall but the id for a group order.
  await openClient(`${page}?scene=${order[scene]}`)
  await soon(() => expect(document.querySelector('.page')!.textContent).toContain('支付方式：货到付款'))
})

test('a clerk isn\'t told that an order is unpaid where the mall has no words for its payment', async () => {
  await openClient()
  // Every request gets this order, whose pay_type is 0 and which has no words for the payment. The
  // page must not make 未支付 out of that.
  globalThis.fetch = () => Promise.resolve(Response.json({ code: 0, data: { order_no: '1', name: '林小满', pay_type: 0 } }))
  await navigateTo({ url: '/pages/clerk/clerk?scene=1' })
  await soon(() => expect(document.body.textContent).toContain('林小满'))
  expect(document.body.textContent).not.toContain('未支付')
})
