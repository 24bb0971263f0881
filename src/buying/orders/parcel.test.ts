// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { orders, state } from '../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, soon } from '../../../tests/client'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'

test('a parcel that has arrived meanwhile shows so', async () => {
  // Needs an order in the demo data that is sent but not yet received, so that the page has an
  // earlier state to show first.
  const order = orders.find(({ kind, shopper, state: now }) => kind === 'mall' && shopper === shoppers[0]!.id && now === state.sent)!
  logIn(openSession(shoppers[0]!))
  await openClient('/pages/express-detail/express-detail?id=' + order.id)
  const told = () => document.querySelector('.page')!.textContent
  await soon(() => expect(told()).toContain('物流状态：'))
  expect(told()).not.toContain('已签收')
  // The order changes behind the page's back; only changed('meanwhile') gives the page a reason to
  // ask again.
  order.state = state.received
  changed('meanwhile')
  await soon(() => expect(told()).toContain('物流状态：已签收'))
})
