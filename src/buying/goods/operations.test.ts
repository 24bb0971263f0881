// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { offersIn, runningSlot, saleFigures } from '../../../demo/flash-sale.ts'
import { openClient, soon, tap } from '../../../tests/client'
import { currentPage, goBack } from '@/platform/stack'

// The flash sale row looks its id up among the offers of the running slot, with more than two
// left, so it holds at whatever hour the test runs.
test.each([
  ['pages/goods/goods', 'id=1', '立即购买'],
  ['miaosha/details/details', 'id=' + offersIn(runningSlot()).find(offer => Number(saleFigures(offer)?.rest_num) > 2)!.id, '立即购买'],
  ['pt/details/details', 'gid=24', '拼团'],
  ['pt/group/details', 'oid=901', '我要参团'],
  ['book/details/details', 'id=301', '立即预约'],
])('whoever wants to buy, but not to log in, is back where a friend\'s link had led: %s', async (route, query, buy) => {
  const at = (route: string) => soon(() => expect(currentPage()!.route).toBe(route))
  await openClient(`/${route}?${query}`)
  await tap(buy)
  // Picks the first value under a heading unless it is chosen already.
  for (const value of document.querySelectorAll<HTMLElement>('h3 + [aria-pressed=false]')) value.click()
  await tap(buy)
  await at('pages/login/login')
  // Without a token, openCheckout stacks the login above the goods.
  goBack()
  await at(route)
})
