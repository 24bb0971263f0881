// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { orders, payableUntil, state } from '../../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../../tests/client'
import { logIn } from '@/core/session'
import { pageRecord } from '@/core/share'
import { feedback } from '@/platform/feedback'

test('an order is done once the shopper has said that the goods are there', async () => {
  // This is the sample shop's own object, not a copy, so a state changed through the page can be
  // read from it afterwards.
  const order = orders.find(({ kind, shopper, state: at }) => kind === 'group' && shopper === shoppers[0]!.id && at === state.sent)!
  logIn(openSession(shoppers[0]!))
  await openClient('/pt/order-details/order-details?id=' + order.id)
  // Declining comes first and must leave the order as sent. The same button then has to ask again,
  // and agreeing moves the order on to received.
  for (const agrees of [false, true]) {
    await tap('确认收货')
    expect(feedback.modals[0]?.content).toBe('是否确认已收到货？')
    feedback.modals[0]!.answer(agrees)
    await settled(100)
    expect(order.state).toBe(agrees ? state.received : state.sent)
  }
  // The tests of this file share the list, so it is emptied in place.
  feedback.modals.length = 0
})

test('an order whose time to be paid runs out while the shopper looks at it isn\'t offered for payment any more', async () => {
  const order = orders.find(({ kind, shopper, state: at }) => kind === 'group' && shopper === shoppers[0]!.id && at === state.unpaid)!
  // Just Date is faked: real timers keep the polling of soon and the page's own timers going. The
  // clock starts one minute before the payment is due.
  vi.useFakeTimers({ toFake: ['Date'], now: payableUntil(order).getTime() - 60_000 })
  logIn(openSession(shoppers[0]!))
  await openClient('/pt/order/order')
  const text = () => document.querySelector('.page')!.textContent
  expect(text()).toContain('去支付')
  // Nothing reloads the page after this jump to one second past the end; it has to withdraw the
  // payment by itself.
  vi.setSystemTime(payableUntil(order).getTime() + 1000)
  await soon(() => expect(text()).not.toContain('去支付'))
  expect(text()).toContain('订单已取消')
})

test('an order offers friends its group and names who shares it, unless it was bought alone', async () => {
  const order = orders.find(({ kind, shopper, state: at }) => kind === 'group' && shopper === shoppers[0]!.id && at === state.paid)!
  // The copy differs in its id alone. It keeps order_no, so the wait for that number below works
  // for both orders.
  const alone = { ...order, id: 1 }
  orders.push(alone)
  logIn(openSession(shoppers[0]!))
  for (const [{ id }, path] of [[order, `/pt/group/details?oid=${order.id}&user_id=1`], [alone, undefined]] as const) {
    await openClient('/pt/order-details/order-details?id=' + id)
    await soon(() => expect(document.querySelector('.page')!.textContent).toContain(order.order_no))
    expect(pageRecord()?.path).toBe(path)
    expect(document.querySelectorAll('header [aria-label=分享]')).toHaveLength(path ? 1 : 0)
  }
})
