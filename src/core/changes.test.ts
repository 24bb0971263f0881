// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { end } from '@/platform/endings'
import { navigateBack, navigateTo } from '@/platform/stack'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../tests/client'
import { fakePage } from '../../tests/fake-page'
import { holdAnswers } from '../../tests/held-shop'
import { changed, follow } from './changes'
import { logIn } from './session'

test('a page loads again after changes once it is seen, and only while it is there', async () => {
  const page = reactive(fakePage({ covered: true }))
  const load = vi.fn()
  // The watcher takes the sum of the followed counters as known at this call, so only what is
  // raised afterwards counts as a change.
  follow(page, ['orders', 'money'], load)
  changed('orders')
  changed('money')
  await nextTick()
  expect(load).not.toHaveBeenCalled()
  // The two changes raised the sum by 2 while the page was covered. Uncovering it compares the
  // sums once, so both together cost one load.
  page.covered = false
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
  changed('coupons')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
  changed('orders')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(2)
  // The subjects given above don't name 'line'; follow adds it itself for whoever follows
  // anything.
  changed('line')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(3)
  // Ending the page runs the watcher's stop function, which follow handed to stopWith. Without
  // that the change below would load for a page that is gone.
  end(page)
  changed('orders', 'line')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(3)
})

test('what changes by itself is loaded whenever the shopper is back, and then once', async () => {
  const page = reactive(fakePage({ covered: false }))
  const load = vi.fn()
  follow(page, ['orders'], load, { onReturn: true })
  page.covered = true
  await nextTick()
  // With onReturn, coming back is reason enough to load, and the raised counter is a second one.
  // Both are met in a single run of the watcher, hence one load.
  changed('orders')
  await nextTick()
  page.covered = false
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
})

// The goods page stands here twice because it sends more than one question, and each must be
// repeated when its own answer is lost.
test.each([
  ['lin', '/pond/pond/pond', 'pond/index'],
  ['lin', '/scratch/index/index', 'scratch/setting'],
  ['lin', '/pages/fxhb/open/open', 'fxhb/open'],
  ['lin', '/pages/goods/goods?id=1', 'default/comment-list'],
  ['lin', '/pages/goods/goods?id=1', 'default/goods-recommend'],
  ['lin', '/pages/user/user', 'user/index'],
  ['lin', '/pages/integral-mall/index/index', 'integral/index'],
  ['gao', '/pages/share/index', 'share/get-info'],
  ['gao', '/mch/m/account/account', 'mch/user/account'],
])('once the network is back, %s\'s %s asks again for %s, and once', async (name, url, question) => {
  logIn(openSession(shoppers.find(({ username }) => username === name)!))
  await openClient('/pages/test/test')
  const asked = holdAnswers(question)
  await navigateTo({ url })
  await soon(() => expect(asked).toHaveLength(1))
  await asked[0]!.lose()
  await settled()
  changed('line')
  await settled()
  // One entry is the lost question, the other its repeat; a third would be a needless request.
  expect(asked).toHaveLength(2)
})

test.each([
  ['/pages/address/address', 'user/address-list'],
  ['/pages/address-picker/address-picker', 'user/address-list'],
  ['/pond/pond/pond', 'pond/index'],
  ['/scratch/index/index', 'scratch/index'],
])('what shows on %s is asked for again, and once, where the last answer was lost', async (url, question) => {
  logIn(openSession(shoppers[0]!))
  await openClient('/pages/test/test')
  const asked = holdAnswers(question)
  await navigateTo({ url })
  await soon(() => expect(asked).toHaveLength(1))
  await asked[0]!.answer()
  // Leaving and returning makes the page ask a second time, so the answer lost below follows one
  // that did arrive.
  await navigateTo({ url: '/pages/test/test' })
  await navigateBack()
  await soon(() => expect(asked).toHaveLength(2))
  await asked[1]!.lose()
  await settled()
  changed('line')
  await settled()
  expect(asked).toHaveLength(3)
  await asked[2]!.answer()
  // The third answer has come, so the network's return finds nothing left to repeat.
  changed('line')
  await settled()
  expect(asked).toHaveLength(3)
})
