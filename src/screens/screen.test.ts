// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { offers } from '../../demo/bargains.ts'
import { entriesOf } from '../../demo/lotteries.ts'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../tests/client'
import { address, readAddress, type Address } from '@/core/address'
import { navigateTo } from '@/core/navigation'
import { logIn } from '@/core/session'
import { currentPage } from '@/platform/stack'
import { storage } from '@/platform/storage'

/** What is asked of one endpoint from now on. The answer may be a network that fails. */
function listen(endpoint: string, { offline = false } = {}): URLSearchParams[] {
  // The list is handed out at once and fills up as requests are made. The wrapper goes around the
  // fetch of the moment, so this has to be called after openClient.
  const asked: URLSearchParams[] = []
  const send = globalThis.fetch
  globalThis.fetch = async (input, init) => {
    const { searchParams } = new URL(String(input), 'http://localhost')
    if (searchParams.get('r') !== 'api/' + endpoint) return send(input, init)
    // Noted before the network fails, so that lost requests count as well.
    asked.push(searchParams)
    if (offline) throw new TypeError('offline')
    return send(input, init)
  }
  return asked
}

// Goods may be named by an id or by a scene, which reads uid:5,gid:2 once decoded. Both ways must
// lead to the same early question.
test.each([
  ['/pages/index/index', 'default/index'],
  ['/pages/index/index?page_id=2', 'default/index'],
  ['/pages/goods/goods?id=1', 'default/goods'],
  ['/pages/goods/goods?scene=uid%3A5%2Cgid%3A2', 'default/goods'],
])('%s asks its first question as soon as it opens, once and in the shopper\'s name', async (url, endpoint) => {
  await openClient('/pages/login/login')
  storage.set('ACCESS_TOKEN', 'lin')
  const asked = listen(endpoint)
  const opened = navigateTo('client', { url: readAddress(url) })
  // Checked before the navigation is awaited: the question has to leave within the call itself,
  // already with the shopper's token, and not after the page's code has arrived.
  expect(asked.map(fields => fields.get('access_token'))).toEqual(['lin'])
  await opened
  await settled()
  // Still one after the page has settled, so the page takes up the early answer instead of asking
  // a second time.
  expect(asked).toHaveLength(1)
})

test('a page whose first question failed early says so, and asks again when it is told to', async () => {
  await openClient('/pages/login/login')
  const asked = listen('default/goods', { offline: true })
  await navigateTo('client', { url: '/pages/goods/goods?id=1' })
  await soon(() => expect(document.body.textContent).toContain('商品没有加载出来'))
  expect(asked).toHaveLength(1)
  document.querySelector<HTMLElement>('.screen:last-child .btn')!.click()
  // The click asks again at once; a failed early answer must not be kept and served for the second
  // try.
  expect(asked).toHaveLength(2)
})

// Any plain object yields something for __proto__ although nobody put it there, so a bare lookup
// in a table of screens would seem to find one.
test('an address that leads to no screen says so, whatever it is called', async () => {
  await openClient('/__proto__')
  expect(document.body.textContent).toContain('没有找到这个页面')
})

const goods_info = { goods_id: 1, num: 1, attr: [] }
const [entry] = entriesOf(shoppers[0])

// An empty list is truthy, so a plain check for presence would take it for a record. Most patterns
// therefore name two things: the lookahead at the start forbids the text that belongs to a record,
// and the rest demands a text that proves the page has loaded.
test.each<[string, Address, string, object, RegExp]>([
  ['seller', '/pages/goods/goods?id=1', 'default/goods', { mch: [] }, /^(?!.*进店逛逛).*商品详情/],
  ['sale', '/miaosha/details/details?id=1', 'miaosha/details', { miaosha: [] }, /^(?!.*距离结束).*已抢：[1-9]/],
  ['bargain of the shopper\'s', `/bargain/goods/goods?goods_id=${offers[0]!.goods.id}`, 'bargain/goods', { bargain_info: [] }, /立即砍价/],
  ['level', address('/pages/order-submit/order-submit', { goods_info }), 'order/submit-preview', { level: [] }, /^(?!.*会员折扣).*运费/],
  ['application', '/mch/apply/apply', 'mch/apply', { apply: [] }, /^(?!.*等待审核).*提交/],
  ['entry', `/lottery/detail/detail?id=${entry!.id}`, 'lottery/detail', { list: [] }, /暂无记录/],
])('an empty list in place of a record is no %s', async (_, url, endpoint, none, shown) => {
  // A page without part in the test opens the client first, so that the changed answers are in
  // place before the page under test asks.
  await openClient('/pages/test/test')
  logIn(openSession(shoppers[0]!))
  const answering = globalThis.fetch
  globalThis.fetch = async (input, init) => {
    const answer = await answering(input, init)
    if (!String(input).includes('r=api/' + endpoint)) return answer
    const { data, ...rest } = await answer.json() as { data: object }
    // The empty list is spread last and so replaces the record the shop has sent; all other fields
    // stay.
    return Response.json({ ...rest, data: { ...data, ...none } })
  }
  await navigateTo('client', { url })
  await soon(() => expect(currentPage()!.$el.textContent).toMatch(shown))
})
