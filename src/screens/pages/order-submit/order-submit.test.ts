// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { ordersOf } from '../../../../demo/order-book.ts'
import { prizesOf } from '../../../../demo/prizes.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, soon, tap } from '../../../../tests/client'
import { address } from '@/core/address'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateTo } from '@/platform/stack'

/**
 * Asks for the current page at each call, so it stays right after a navigation.
 */
const text = () => currentPage()!.$el.textContent as string

test('a prize that is fetched costs nothing, whatever payment was chosen for its delivery', async () => {
  const lin = shoppers[0]!
  // Needs a prize in the sample data that hasn't been claimed yet; without one the test stops
  // here.
  const { id, prize } = prizesOf(lin, 'pond').find(({ claimed }) => !claimed)!
  // Only a prize of type 4 brings goods along; for others goods_info is false.
  const goods_info = prize.type === 4 && { ...prize.gift, num: 1 }
  await openClient('/pages/login/login')
  logIn(openSession(lin))
  await openClient(address('/pages/order-submit/order-submit', { pond_id: id, goods_info }))
  await soon(() => expect(text()).toContain('运费￥10.00'))
  // Payment is chosen while the prize is still to be delivered, and only then does the shopper
  // switch to pickup. The choice of balance must not outlive that switch.
  await tap('提交')
  await tap('余额支付')
  await tap('到店自提')
  expect(text()).not.toContain('支付方式')
  // Wrapped just before the last tap, so that the first recorded call is the one that posts the
  // order.
  const posted = globalThis.fetch = vi.fn(globalThis.fetch)
  await tap('提交')
  await soon(() => expect(feedback.toast).toMatchObject({ title: '提交成功', icon: 'success' }))
  expect(ordersOf(lin)[0]).toMatchObject({ total: 0, express_price: 0, contact: { name: '林小满' } })
  expect(String(posted.mock.calls[0]![1]!.body)).toContain('use_integral=2') // nobody was asked for points
})

/**
 * A seller without goods whose delivery still costs 8.00: a price alone must not make an order
 * possible.
 */
const gone = { id: 1, list: [], total_price: '0.00', express_price: '8.00' }

test.each([
  ['for a cent where the total got lost on its way', { total_price: undefined }],
  ['for their delivery alone where they have gone', { list: [], total_price: '0.00', mch_list: [gone] }],
])('goods are never ordered %s', async (_, told) => {
  await openClient('/pages/test/test')
  logIn(openSession(shoppers[0]!))
  const answering = globalThis.fetch
  // Only the preview is altered; other requests get the sample shop's answer as it is.
  globalThis.fetch = async (input, init) => {
    const answer = await answering(input, init)
    if (!String(input).includes('submit-preview')) return answer
    const { data, ...rest } = await answer.json() as { data: object }
    // The altered fields come last and win. An undefined total_price vanishes in the JSON, so the
    // page gets a preview without that field.
    return Response.json({ ...rest, data: { ...data, ...told } })
  }
  // The checkout is opened only now, from another page, so that its first preview already passes
  // through the altered fetch.
  await navigateTo({ url: address('/pages/order-submit/order-submit', { goods_info: { goods_id: 1, num: 1, attr: [] } }) })
  await soon(() => expect(text()).toContain('结算信息没有加载出来'))
})
