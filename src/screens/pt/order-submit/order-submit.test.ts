// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, soon, tap } from '../../../../tests/client'
import { address } from '@/core/address'
import { logIn } from '@/core/session'

const goods_info = { goods_id: 1, num: 1, attr: [], type: 'GROUP_BUY', deliver_type: 3 }
const total = () => document.querySelector('footer .total')?.textContent

// The goods count with the level price of 59.90, not with the 70.00 of total_price. With 5 off,
// that makes 54.90 when fetched and 64.90 with 10.00 for delivery. With 60 off the goods would
// fall below zero, so they stay at 0.01, and delivery is still added in full: 10.01.
test.each([
  ['something', 5, '￥64.90', '￥54.90'],
  ['more than the goods costs', 60, '￥10.01', '￥0.01'],
])('the leader of a group gets off %s; each way of delivery has one total', async (_, colonel, sent, fetched) => {
  logIn(openSession(shoppers[0]!))
  // Not awaited until the stub below is in place, so that the page meets the changed preview while
  // it is still opening.
  const opened = openClient(address('/pt/order-submit/order-submit', { goods_info }))
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    const answer = await shop(input, init)
    if (!input.includes('submit-preview')) return answer
    const { data, ...rest } = await answer.json()
    const list = [{ ...data.list[0], level_price: '59.90' }]
    return Response.json({ ...rest, data: { ...data, list, total_price: '70.00', colonel, express_price: '10.00' } })
  })
  await opened
  await soon(() => expect(total()).toBe('总计：' + sent))
  await tap('到店自提')
  expect(total()).toBe('总计：' + fetched)
  await tap('快递配送')
  expect(total()).toBe('总计：' + sent)
})
