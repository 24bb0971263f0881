// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { store } from '../../../../demo/api/store.ts'
import { holdAnswers } from '../../../../tests/held-shop'
import { openClient, settled, soon } from '../../../../tests/client'
import { central } from '@/core/store'
import type { Page } from '@/platform/page'
import { callHook, currentPage, pages } from '@/platform/stack'
import { storage } from '@/platform/storage'

// The tests share the demo shop's store, so the layout that one of them sets has to be put back,
// or the next would open in it.
afterEach(() => { store.cat_style = 4 })
const names = (selector: string) => [...document.querySelectorAll(selector)].map(({ textContent }) => textContent)
/**
 * The text must match exactly. The click isn't waited for, so two taps can follow each other
 * before an answer to the first has come.
 */
const tap = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('.cat button')].find(({ textContent }) => textContent === text)!.click()

test.each([
  [5, '.strip .active'], [6, '.cat-item.active'],
])('layout %i starts with the first category, and late goods of an earlier one stay out', async (layout, active) => {
  store.cat_style = layout
  await openClient('/pages/cat/cat')
  expect(names(active)).toEqual(['餐厨'])
  expect(names('.goods .name')[0]).toContain('咖啡杯')
  // Goods are held back from here on, one entry for each request in the order of asking: held[0]
  // belongs to 家纺 and held[1] to 食品. The later one is answered first, so the answer for 家纺 arrives
  // last and must not replace the goods of 食品.
  const held = holdAnswers('default/goods-list')
  tap('家纺')
  tap('食品')
  await settled()
  await held[1]!.answer()
  await held[0]!.answer()
  expect(names(active)).toEqual(['食品'])
  expect(names('.goods .name')[0]).toContain('脐橙')
})

test('categories kept on the phone lead to their goods before the server has sent newer ones', async () => {
  store.cat_style = 3
  // This visit is there to leave the categories on the phone. The layout changes only afterwards,
  // so the second visit has to combine kept categories with a layout that asks for goods.
  await openClient('/pages/cat/cat')
  store.cat_style = 5
  const page = await openClient('/pages/search/search') // the home page would prepare categories of its own
  // With this answer held, the active tab can only come from the kept categories, and the goods
  // must be asked for on their strength.
  holdAnswers('default/cat-list')
  await page.navigateTo({ url: '/pages/cat/cat' })
  await settled()
  expect(names('.strip .active')).toEqual(['餐厨'])
  expect(names('.goods .name')[0]).toContain('咖啡杯')
})

test('a tab leads back from one of its parts to all its goods', async () => {
  store.cat_style = 5
  await openClient('/pages/cat/cat')
  const all = names('.goods .name')
  tap('厨房小物')
  await settled()
  expect(names('.goods .name')).toHaveLength(1)
  tap('餐厨')
  await settled()
  expect(names('.goods .name')).toEqual(all)
})

// Three cases in turn: category 2 has parts to tap, 21 has goods but no parts and so an empty
// strip, and 12345 has nothing at all.
test('a page for one category shows its goods, and its parts where it has some', async () => {
  const page = await openClient('/pages/cat/cat?cat_id=2')
  expect(page.navigation_bar.title).toBe('家居')
  tap('灯具')
  await settled()
  expect(names('.goods .name')).toEqual(['陶瓷底座亚麻罩台灯', '北欧圆顶餐厅吊灯'])
  await openClient('/pages/cat/cat?cat_id=21')
  expect(names('.strip button')).toEqual([])
  expect(names('.goods .name')).toHaveLength(2)
  await openClient('/pages/cat/cat?cat_id=12345')
  expect(document.body.textContent).toContain('该类目暂无内容')
})

test('as a view of the home page the categories load by themselves, also after a failure', async () => {
  // Categories left by an earlier test would hide the failure, as the page shows kept ones before
  // the server has answered.
  storage.remove('CAT_LIST')
  const page = await openClient('/pages/search/search')
  const reachable = globalThis.fetch
  globalThis.fetch = () => Promise.reject(new Error('offline'))
  await page.navigateTo({ url: '/pages/index/index' }) // which prepares its views soon after
  central.__currentPage = '/pages/cat/cat'
  await soon(() => expect(document.querySelector('.cat')).toBeTruthy())
  await settled()
  expect(names('.cat-item')).toEqual([])
  globalThis.fetch = reachable
  // Leaving the view and entering it again is all that happens once the network is back, so this
  // alone has to bring about the second load.
  central.__currentPage = '/pages/index/index'
  await settled()
  central.__currentPage = '/pages/cat/cat'
  await settled()
  expect(names('.cat-item')).toHaveLength(7)
  expect(names('.cat .icons button')[0]).toBe('杯壶')
})

test('an empty category stays one when it is tapped again without a network', async () => {
  await openClient('/pages/cat/cat?cat_id=12345')
  const page = currentPage() as Page & { list(cat_id: string): void }
  globalThis.fetch = () => Promise.reject(new TypeError('Failed to fetch'))
  // The category is asked for again directly on the page. The failed request must leave the words
  // for an empty category standing.
  page.list('12345')
  await settled()
  expect(page.$el.textContent).toContain('该类目暂无内容')
})

test.each([
  ['/pages/cat/cat', 4, ['default/cat-list']],
  ['/pages/cat/cat', 6, ['default/cat-list', 'default/goods-list']],
  ['/pages/cat/cat?cat_id=2', 4, ['default/cat-list', 'default/goods-list']],
  ['/pages/list/list', 4, ['default/goods-list']],
])('whoever pulls a tab down gets it anew: %s in layout %i', async (url, layout, wanted) => {
  store.cat_style = layout
  await openClient()
  // The page becomes the single tab of the home page and is then made the current one, so it is
  // tested as a view and not as a page of its own.
  central._navbar = { navs: [{ new_url: url, text: '' }] }
  central.__currentPage = url
  await soon(() => expect(document.querySelector('.page.cat, .page.list')?.textContent).toMatch(/杯壶|咖啡杯|灯具/))
  await settled()
  // Only what is asked after the pull may count, so calls noted before it are cleared.
  const ask = vi.spyOn(globalThis, 'fetch').mockClear()
  callHook(pages.at(-1)!, 'onPullDownRefresh')
  await settled()
  // The endpoint stands in the parameter r. Further requests and another order are allowed; only
  // the wanted ones must be among them.
  expect(ask.mock.calls.map(([url]) => new URL(String(url), 'http://localhost').searchParams.get('r')))
    .toEqual(expect.arrayContaining(wanted.map(route => 'api/' + route)))
})
