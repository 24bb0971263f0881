// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, settled, soon, tap } from '../../tests/client'
import { showStored } from '@/core/config'
import { central } from '@/core/store'
import { currentPage, goBack, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'

/**
 * Sets the tab bar through storage, and `showStored` brings it to the running client. Two entries
 * without text, whose addresses are null and a number, come before the given ones, so each test
 * that calls this also runs with such entries in the list.
 */
const tabs = async (...entries: [text: string, new_url: string][]) => {
  const gaps = [null, 7].map(new_url => ({ text: '', new_url: new_url as never }))
  storage.set('_navbar', { navs: [...gaps, ...entries.map(([text, new_url]) => ({ text, new_url }))] })
  showStored()
  await settled()
}
const signIn = '/pages/integral-mall/register/index'
/**
 * Takes the route without the leading slash that the addresses have.
 */
const at = (route: string) => soon(() => expect(currentPage()!.route).toBe(route))
/** The tabs that are lit. */
const bar = () =>
  [...currentPage()!.$el.closest('.screen').querySelectorAll('.navbar [aria-current=page]')]
    .map(({ textContent }) => textContent)

test('a page stays under the tab bar that has opened it, and only there', async () => {
  await openClient()
  await tabs(['首页', '/pages/index/index'], ['点单', '/pages/quick-purchase/index/index'], ['签到', signIn])
  await tap('点单')
  await at('pages/quick-purchase/index/index')
  expect(bar()).toEqual(['点单'])
  await tap('签到')
  await at('pages/integral-mall/register/index')
  expect(bar()).toEqual(['签到'])
  // The tab tapped before this one was the order page, yet "back" goes to the home view: tabs
  // don't pile up on each other.
  goBack()
  await at('pages/index/index')
  expect(bar()).toEqual(['首页'])

  // The same address as the tab's, but now opened from a page over the tabs: no tab may light up
  // for it.
  await navigateTo({ url: '/pages/integral-mall/index/index' })
  await navigateTo({ url: signIn })
  await at('pages/integral-mall/register/index')
  expect(bar()).toEqual([])
})

test('"back" leads from another tab to the home view first, also where a friend\'s link was a tab', async () => {
  await openClient()
  await tabs(['首页', '/pages/index/index'], ['分类', '/pages/cat/cat'])
  await tap('分类')
  await navigateTo({ url: '/pages/search/search' })
  // Closes only the search page, so the tab beneath it is lit again.
  goBack()
  await soon(() => expect(bar()).toEqual(['分类']))
  expect(goBack()).toBe(true)
  await soon(() => expect(bar()).toEqual(['首页']))
  // At the home view nothing is left to go back to; `main.ts` minimizes the app on this false.
  expect(goBack()).toBe(false)

  // Here the client starts on a page that is also a tab. "Back" from the next tab still leads
  // home, not to that first page.
  await openClient('/pages/quick-purchase/index/index')
  await tabs(['首页', '/pages/index/index'], ['点单', '/pages/quick-purchase/index/index'], ['签到', signIn])
  await tap('签到')
  await at('pages/integral-mall/register/index')
  expect(bar()).toEqual(['签到'])
  expect(goBack()).toBe(true)
  await soon(() => expect(bar()).toEqual(['首页']))
})

test('a tab is told by its whole address, whoever has shared it', async () => {
  await openClient('/pages/list/list?cat_id=3&user_id=7')
  await tabs(['餐厨', '/pages/list/list?cat_id=3'])
  // `user_id` doesn't count in the comparison, but `cat_id` does: with 4 instead of 3 the same
  // route lights nothing.
  expect(bar()).toEqual(['餐厨'])
  await tabs(['餐厨', '/pages/list/list?cat_id=4'])
  expect(bar()).toEqual([])
})

test('two goods lists as tabs each show their own goods', async () => {
  const page = await openClient()
  await tabs(['首页', '/pages/index/index'], ['餐厨', '/pages/list/list?cat_id=1'], ['家居', '/pages/list/list?cat_id=2'])
  // The views of the tabs stand side by side in one page element, and those out of use are hidden
  // by `display`, so only the visible one may be read.
  const goods = () => [...page.$el.children].find(({ style }) => style.display !== 'none').querySelector('.name')?.textContent
  await tap('餐厨')
  await soon(() => expect(goods()).toBeTruthy())
  const first = goods()
  await tap('家居')
  await soon(() => expect(goods()).toBeTruthy())
  expect([bar(), page.navigation_bar.title]).toEqual([['家居'], 'Tessamo 生活馆'])
  expect(goods()).not.toBe(first)
})

test('a tab bar that was refused at the start comes with the next page', async () => {
  await openClient()
  storage.remove('_navbar')
  showStored()
  // Kept before the stub takes its place, as the stub passes every request but the tab bar's on to
  // it.
  const shop = globalThis.fetch
  const refusal = { code: 1, msg: '' }
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) =>
    input.includes('navbar') ? Response.json(refusal) : shop(input, init))
  await navigateTo({ url: '/pages/search/search' })
  await settled()
  // The refusal leaves an empty list, which must not keep the client from asking again on the way
  // back.
  expect(central._navbar!.navs).toEqual([])
  vi.stubGlobal('fetch', shop)
  goBack()
  await soon(() => expect(bar()).toEqual(['首页']))
})

test('the operator\'s title names the home page, too, but no design that somebody shared', async () => {
  const page = await openClient()
  central.titles.push({ url: 'pages/index/index', title: '慢生活' })
  // Leaves the home tab and returns, so that its title is set anew with the operator's entry in
  // place.
  await tap('分类')
  await soon(() => expect(page.navigation_bar.title).toBe('分类'))
  await tap('首页')
  await soon(() => expect(page.navigation_bar.title).toBe('慢生活'))
  // Same route as the entry, but with a `page_id` of its own: the design's title wins.
  await navigateTo({ url: '/pages/index/index?page_id=1' })
  await soon(() => expect(currentPage()!.navigation_bar.title).toBe('送礼不费心'))
})
