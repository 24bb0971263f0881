// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../tests/client'
import { holdAnswers } from '../../tests/held-shop'
import { currentPage, navigateBack, navigateTo } from '@/platform/stack'
import { logIn, logOut } from './session'
import { pageRecord, sharePage } from './share'
import { central } from './store'

test('a coupon that was earned by sharing stands among the shopper\'s own on the page below', async () => {
  logIn(openSession(shoppers.find(({ username }) => username === 'new')!))
  await openClient('/pages/coupon/coupon')
  // Counts on the lowest page alone, which stays in the document while another lies over it.
  const shown = () => document.querySelectorAll('.screen:first-child article').length
  await soon(() => expect(shown()).toBe(1))
  await navigateTo({ url: '/pages/goods/goods?id=1' })
  // Until the page has something to share, `sharePage` returns without doing anything.
  await soon(() => expect(pageRecord()).toBeTruthy())
  sharePage()
  // The coupons are asked for a second after sharing, so the way back has to wait for them.
  await soon(() => expect(central.get_coupon_list).toHaveLength(1))
  await navigateBack()
  await soon(() => expect(shown()).toBe(2))
})

test('whoever shares without a login stays on the page', async () => {
  logOut()
  await openClient('/pages/goods/goods?id=1')
  await soon(() => expect(pageRecord()).toBeTruthy())
  // Without a token the question is asked as 'client', for which a refusal opens no login. Holding
  // the answer lets the test choose when it comes, and the wait afterwards leaves time for a page
  // to open wrongly.
  const held = holdAnswers('coupon/share-send')
  sharePage()
  await soon(() => expect(held).toHaveLength(1))
  await held[0]!.answer()
  await settled(300)
  expect(currentPage()!.route).toBe('pages/goods/goods')
})
