// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { openClient, settled } from '../../../../../tests/client'
import { logIn } from '@/core/session'
import type { OrderListPage } from '@/buying/orders/order-list'

// Asks for more by hand although the first answer was complete. A list that fetched again would
// get the same two orders and show four.
test('one answer holds all orders of a tab: nothing more is asked for, and none shows twice', async () => {
  logIn(openSession(shoppers[0]!))
  const page = await openClient('/pages/integral-mall/order/order?status=3') as unknown as OrderListPage
  page.order_list.more!()
  await settled()
  expect(document.querySelectorAll('article')).toHaveLength(2)
})
