// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openClient, settled, soon } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { central } from '@/core/store'
import { feedback } from '@/platform/feedback'
import { callHook, currentPage, navigateTo, pages } from '@/platform/stack'
import { storage } from '@/platform/storage'

const shown = () => document.body.textContent!
/**
 * Takes the first button inside .page that contains the text, so a part of its label is enough.
 */
const tap = async (text: string) => {
  [...document.querySelectorAll<HTMLElement>('.page button')].find(({ textContent }) => textContent!.includes(text))!.click()
  await settled()
}
const reachBottom = async () => {
  // Nothing is scrolled: the hook is called directly on the last page of the stack.
  callHook(pages.at(-1)!, 'onReachBottom')
  await settled()
}

test('a shop that was seen before shows its header while its goods are on their way', async () => {
  await openClient('/mch/shop/shop?mch_id=1')
  // The first visit has to be answered before this, since it is what makes the header known to the
  // second.
  const held = holdAnswers('mch/shop')
  await tap('全部商品')
  await soon(() => expect(held).toHaveLength(1))
  expect(held[0]!.fields).toMatchObject({ mch_id: '1', tab: '2', sort: '1', page: '1', cat_id: '' })
  expect(shown()).toContain('山野果园')
  // The goods and the 客服 button depend on the answer, so they must be missing until it is given.
  expect(shown()).not.toMatch(/赣南脐橙|客服/)
  await held[0]!.answer()
  // The s flag lets the dot match line breaks between the two texts.
  expect(shown()).toMatch(/客服.*赣南脐橙/s)
})

test('goods come page by page until there are no more', async () => {
  await openClient('/mch/shop/shop?mch_id=1&tab=2')
  const held = holdAnswers('mch/shop')
  await reachBottom()
  await reachBottom()
  // The second reach comes while page 2 is still on its way and must not ask again.
  expect(held.map(({ fields }) => fields.page)).toEqual(['2'])
  await held[0]!.answer()
  expect(document.querySelectorAll('.goods')).toHaveLength(7)
  await reachBottom()
  await held[1]!.answer()
  await reachBottom()
  // The second held answer ends the list, so the last reach asks for nothing and the count stays
  // at two.
  expect(held).toHaveLength(2)
  expect(shown()).toContain('没有商品了~')
})

// 价格 leads from 0 to 3, then switches between 3 and 4; 销量 gives 2.
test.each([
  ['sort=0&cat_id=101', '价格', { sort: '3' }],
  ['sort=3', '价格', { sort: '4' }],
  ['sort=4', '价格', { sort: '3' }],
  ['sort=4', '销量', { sort: '2' }],
])('with %s a tap on %s asks for another order, of all goods', async (query, text, options) => {
  await openClient('/mch/shop/shop?mch_id=1&tab=2&' + query)
  await tap(text)
  // The options are compared as a whole, so a cat_id left over from the first row would fail here.
  expect(currentPage()!.options).toEqual({ mch_id: '1', tab: '2', ...options })
})

test('a category shows its own goods', async () => {
  await openClient('/mch/shop-cat/shop-cat?mch_id=1')
  await tap('柑橘柠檬')
  // The list is compared in full and in order, so goods of another category would fail it.
  await soon(() => expect([...document.querySelectorAll('.goods .name')].map(({ textContent }) => textContent)).toEqual([
    expect.stringContaining('脐橙'), expect.stringContaining('柠檬'),
  ]))
  expect(document.querySelector('.list-header .active')!.textContent).toContain('分类')
})

test('a scanned code names its shop; one that has closed leads home', async () => {
  // The scene decodes to mch_id:99, which has to win over the mch_id=1 beside it.
  await openClient('/mch/shop/shop?scene=mch_id%3A99&mch_id=1')
  expect(feedback.modals.map(({ content }) => content)).toEqual(['店铺不存在或已关闭'])
  feedback.modals[0]!.answer(true)
  await soon(() => expect(currentPage()!.route).toBe('pages/index/index'))
})

test('a tap on a coupon receives it', async () => {
  // The token is stored before the client opens, so that the page starts with a shopper who is
  // logged in.
  storage.set('ACCESS_TOKEN', openSession(shoppers[1]!).access_token)
  await openClient('/mch/shop/shop?mch_id=1')
  await tap('立即领取')
  // Receiving shows in two places: the shared store gets the coupon, and the page marks its own as
  // received.
  expect(central.get_coupon_list).toMatchObject([{ sub_price: '8' }])
  expect(document.querySelector('.coupons')!.textContent).toContain('已领取')
})

test('shoppers are given the number of the shop\'s service, not the merchant\'s own', async () => {
  await openClient('/mch/shop/shop?mch_id=1')
  await tap('客服')
  expect(shown()).toContain('店家电话: 021-59240316')
  expect(shown()).not.toContain('13816620417')
})

test('a coupon by rate shows its rate', async () => {
  // The client opens elsewhere first, so that fetch can be wrapped before the shop is asked for.
  await openClient()
  const shop = globalThis.fetch
  globalThis.fetch = async (input, init) => {
    const answer = await shop(input, init)
    if (!String(input).includes('mch/shop')) return answer
    const { data } = await answer.json()
    // A body can be read only once, so a new response is built. With an amount of 0.00 the 8.5 can
    // only come from discount.
    return Response.json({ code: 0, data: { ...data, coupon_list: [{ id: 1, discount_type: '1', discount: 8.5, sub_price: '0.00' }] } })
  }
  await navigateTo({ url: '/mch/shop/shop?mch_id=1' })
  await soon(() => expect(shown()).toContain('8.5折'))
})
