// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, soon } from '../../tests/client'
import { navigateBack, navigateTo } from '@/platform/stack'
import { logIn } from './session'
import { pageRecord, sharePage } from './share'
import { central } from './store'

test('a coupon that was earned by sharing stands among the shopper\'s own on the page below', async () => {
  logIn(openSession(shoppers.find(({ username }) => username === 'new')!))
  await openClient('/pages/coupon/coupon')
  const shown = () => document.querySelectorAll('.screen:first-child article').length
  await soon(() => expect(shown()).toBe(1))
  await navigateTo({ url: '/pages/goods/goods?id=1' })
  await soon(() => expect(pageRecord()).toBeTruthy())
  sharePage()
  await soon(() => expect(central.get_coupon_list).toHaveLength(1))
  await navigateBack()
  await soon(() => expect(shown()).toBe(2))
})
