/*
 * Runs the quick cart's methods on fake pages, without rendering anything. The group order tests
 * put a choice into the page's state, directly or through openDialog, and read back the checkout
 * address that onGroup passes to the replaced navigateTo. The last test holds that navigation open
 * to see how long submitCart blocks the page.
 */
import { expect, test, vi } from 'vitest'
import { fakePage } from '../../../tests/fake-page'
import { openChoice } from '@/buying/goods/choice'
import { readGoods } from '@/buying/goods/records'
import { readRecord } from '@/core/address'
import { navigateTo } from '@/core/navigation'
import { feedback } from '@/platform/feedback'
import { splitAddress } from '@/platform/stack'
import { lineOf } from './cart'
import { quickParts, quickState } from './operations'

// Handing the promise through makes submitCart wait for exactly what navigateTo returns, so a test
// decides when the checkout has arrived.
vi.mock('@/core/navigation', () => ({ navigateTo: vi.fn(), shownOrLeft: (shown: Promise<void>) => shown }))

const group = { attr_group_id: 3, attr_group_name: '杯型' }
const answer = {
  id: 7, use_attr: 1, type: 2,
  attr_group_list: [{ ...group, attr_list: [{ attr_id: 31, attr_name: '大杯', checked: true }] }],
  attr: [{ attr_list: [{ attr_id: 31, attr_name: '大杯' }], num: 4 }],
}

// The oid in the page's options decides: with it the order joins that group, without it both ids
// are 0 and a new group starts.
test.each([
  [{}, { type: 'GROUP_BUY', parent_id: 0, group_id: 0 }],
  [{ oid: '55', group_id: '2' }, { type: 'GROUP_BUY_C', parent_id: '55', group_id: '2' }],
])('friends order together: a page opened with %j', (options, group) => {
  const currentGood = readGoods(answer)
  const choosing = { showModal: true, currentGood, attr_group_list: openChoice(answer.attr_group_list, currentGood.attr, false) }
  quickParts.onGroup.call(fakePage({ ...quickState(), options, choosing }))
  const { route, options: { goods_info } } = splitAddress(vi.mocked(navigateTo).mock.lastCall![1].url)
  expect(route).toBe('pt/order-submit/order-submit')
  expect(readRecord(goods_info)).toEqual({
    goods_id: 7, num: 1, deliver_type: 2, attr: [{ attr_group_id: 3, attr_group_name: '杯型', attr_id: 31, attr_name: '大杯' }], ...group,
  })
})

test('friends order a dish without variants together, too', () => {
  const page = fakePage({ ...quickState(), options: {} })
  const attr_group_list = [{ ...group, attr_list: [{ attr_id: 31, attr_name: '默认' }] }]
  // For a goods without attributes openDialog doesn't reset the checked marks after openChoice, so
  // the single value counts as chosen without a tap.
  quickParts.openDialog.call(page, { ...answer, use_attr: '0', attr_group_list })
  quickParts.onGroup.call(page)
  const { options: { goods_info } } = splitAddress(vi.mocked(navigateTo).mock.lastCall![1].url)
  expect(readRecord(goods_info)).toMatchObject({ attr: [{ attr_group_id: 3, attr_id: 31 }], type: 'GROUP_BUY' })
})

test('nothing more goes into the cart on its way to the checkout', async () => {
  let arrive = () => {}
  vi.mocked(navigateTo).mockReturnValueOnce(new Promise(done => { arrive = done }))
  // Runs up to its first await before it returns, so the loading mask can be checked at once,
  // while the navigation is still pending.
  const submitted = quickParts.submitCart.call(fakePage({ ...quickState(), carGoods: [{ ...lineOf(readGoods(answer)), num: 1 }] }))
  expect(feedback.running).toMatchObject([{ mask: true }])
  arrive()
  await submitted
  expect(feedback.running).toEqual([])
})
