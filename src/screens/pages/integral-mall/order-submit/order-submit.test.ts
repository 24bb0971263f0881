// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { variantsOf } from '../../../../../demo/data/goods-details.ts'
import { goodsNamed } from '../../../../../demo/data/goods.ts'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../../tests/client'
import { address } from '@/core/address'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'

/**
 * Records the price handed to the payment, and shows by having no calls that none was asked for.
 */
const paid = vi.fn()
vi.mock('@/platform/payment', () => ({
  canPay: () => true,
  async requestPayment({ price }: { price: string }): Promise<object> {
    paid(price)
    // No payment succeeds in these tests, so an order that costs money stays unpaid.
    return { ending: 'cancelled' }
  },
}))

const lin = shoppers[0]!
/**
 * The form of the latest order that was sent, caught on its way to the shop.
 */
let posted: URLSearchParams
beforeEach(() => {
  Object.assign(feedback, { modals: [], toast: null })
  paid.mockClear()
  logIn(openSession(lin))
})

async function open(slug: string): Promise<void> {
  const item = goodsNamed(slug)
  const { attr } = variantsOf(item)[0]!
  // The goods and its first variant travel in the page's address, as `goods_info`.
  await openClient(address('/pages/integral-mall/order-submit/index', { goods_info: { goods_id: item.id, attr } }))
  // Wraps the fetch that is in place once the client is open. It only listens: the request goes on
  // to the sample shop, which really places the order.
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) => {
    if (input.includes('integral/submit') && init?.method === 'POST') posted = new URLSearchParams(String(init.body))
    return shop(input, init)
  })
}
async function tap(label: string): Promise<void> {
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === label)!.click()
  await settled()
}
/**
 * Route and list tab in one string, so "order 0" is the tab of unpaid orders and "order 1" the one
 * after it.
 */
const place = () => [currentPage()!.route, currentPage()!.options.status].join(' ')
const total = () => document.querySelector('footer .total')!.textContent

test('a goods for points and money: what was shown is ordered, and waits in the list where it isn\'t paid', async () => {
  await open('cup')
  expect(total()).toBe('总计：982积分 + ￥17.90')
  await tap('提交')
  const goods_info = JSON.parse(posted.get('goods_info')!)
  // The freight of 8.00 is part of the 17.90 in the total, which leaves 9.90 for the cup itself.
  expect(Object.fromEntries(posted)).toMatchObject({ offline: '1', address_id: '1', type: '2', express_price: '8.00' })
  expect(goods_info.attr[0]).toEqual({ attr_id: 1000, attr_name: '燕麦白' })
  expect(paid.mock.calls).toEqual([['17.90']])
  feedback.modals[0]!.answer(true)
  await settled()
  await soon(() => expect(place()).toBe('pages/integral-mall/order/order 0'))
  // The points are taken with the order, though the payment was cancelled: 3260 − 982 = 2278.
  expect(lin.integral).toBe(2278)
})

test('a goods for points alone that is fetched costs no money and needs no payment', async () => {
  await open('notebook')
  // Fetching the goods drops the freight, and with it the only money in this order. The payment is
  // then skipped and the order lands among the paid ones.
  await tap('到店自提')
  expect(total()).toBe('总计：760积分 + ￥0.00')
  await tap('提交')
  expect(Object.fromEntries(posted)).toMatchObject({ offline: '2', shop_id: '1', address_name: '林小满' })
  expect(paid).not.toHaveBeenCalled()
  await soon(() => expect(place()).toBe('pages/integral-mall/order/order 1'))
})

test('a goods that costs more points than there are leads back, with the shop\'s words', async () => {
  // Nothing was tapped: the refusal comes up as soon as the page opens.
  await open('speaker')
  expect(feedback.modals[0]?.content).toContain('积分不足')
})
