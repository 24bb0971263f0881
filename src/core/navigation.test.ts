// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, settled, tap } from '../../tests/client'
import { currentPage, depth, reLaunch } from '@/platform/stack'
import { goBack, navigateBack, navigateTo } from './navigation'
import { logIn } from './session'

test('an answer that comes after the shopper has left a page doesn\'t lead them elsewhere', async () => {
  const below = await openClient('/pages/login/login')
  await navigateTo(below, { url: '/pages/login/register' })
  await navigateTo('client', { url: '/pages/login/forget' })
  // `left` holds on to the topmost page, which the next step closes, while `below` stays covered
  // by the register page. Neither is on screen when it asks, so both requests lead nowhere.
  const left = currentPage()!
  await navigateBack('client')
  await below.redirectTo({ url: '/pages/test/test' }) // it lies below another page
  await left.navigateBack()
  await left.redirectTo({ url: '/pages/test/test' })
  await settled()
  expect(currentPage()!.route).toBe('pages/login/register')
  // The page on screen asks for the same thing and is heard.
  await currentPage()!.navigateBack()
  expect(currentPage()).toBe(below)
})

test('a page with nothing below it is left for the home page', async () => {
  const alone = await openClient('/pages/address-edit/address-edit')
  await alone.navigateBack()
  // With a depth of 1, navigateBack hands over to goHome, which starts the relaunch without
  // waiting for it. The home page may therefore come later than the await ends.
  await expect.poll(() => currentPage()!.route).toBe('pages/index/index')
})

test.each([
  ['/pages/goods/goods?id=41', ['立即购买', '石墨黑', '立即购买'], 'pages/new-order-submit/new-order-submit'],
  ['/pt/details/details?gid=24', ['首页'], 'pt/index/index'],
  ['/mch/shop/shop?mch_id=1', ['店铺简介'], 'mch/shop-summary/shop-summary'],
  ['/lottery/index/index', ['我的抽奖'], 'lottery/prize/prize'],
  ['/lottery/detail/detail?id=5003', ['参与更多抽奖'], 'lottery/index/index'],
])('"back" finds the page of a friend\'s link again from where it has led: %s', async (url, taps, next) => {
  logIn(openSession(shoppers[0]!))
  const alone = await openClient(url)
  for (const words of taps) await tap(words)
  await expect.poll(() => currentPage()!.route, { timeout: 60_000 }).toBe(next)
  expect(goBack()).toBe(true)
  // Comparing with the page object itself, not its route, shows that the first page was kept
  // underneath and not loaded again.
  await expect.poll(() => currentPage()).toBe(alone)
})

test('what leads further goes back to a page that lies below, but not down to the one that "back" would leave the shop from', async () => {
  const shop = (mch_id: number) => currentPage()!.leadOn({ url: `/mch/shop/shop?mch_id=${mch_id}` })
  const summary = () => currentPage()!.leadOn({ url: '/mch/shop-summary/shop-summary?mch_id=1' })
  const lowest = await openClient('/mch/shop/shop?mch_id=1&user_id=7')
  await shop(1)
  expect(currentPage()).toBe(lowest)
  await summary()
  await shop(2) // in its place
  await summary()
  // The stack holds the lowest shop and the summary. Shop 1 lies lowest, so a fresh one opens
  // above them, at depth 3 and without the friend's `user_id`. The summary then lies below and is
  // gone back to, at depth 2. A second round shows that nothing piles up.
  for (const _ of [1, 2]) {
    await shop(1)
    expect([depth.value, currentPage()!.options.user_id]).toEqual([3, undefined])
    await summary()
  }
  await tap('返回店铺首页')
  expect(currentPage()).toBe(lowest)
  await reLaunch({ url: '/mch/shop-summary/shop-summary?mch_id=1', below: '/pages/index/index' })
  // The home page lies lowest here as well, but leadOn exempts it: "back" may end there, so no
  // second one opens above.
  await currentPage()!.leadOn({ url: '/pages/index/index' })
  await expect.poll(() => [depth.value, currentPage()!.route]).toEqual([1, 'pages/index/index'])
})

test.each([
  ['/pages/address-edit/address-edit', 'pages/index/index'],
  ['/pages/store-disabled/store-disabled', undefined],
])('the phone\'s back button leads home, or out of the client where there is no home: %s', async (url, next) => {
  await openClient('/pages/test/test')
  await reLaunch({ url })
  const alone = currentPage()!
  expect(goBack()).toBe(Boolean(next))
  await expect.poll(() => currentPage()!.route).toBe(next ?? alone.route)
  // By now the home page or the disabled store is the only page, and goBack gives up at both.
  expect(goBack()).toBe(false)
})
