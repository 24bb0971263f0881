// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, soon } from '../../../../tests/client'
import { logIn } from '@/core/session'
import { navigateTo } from '@/platform/stack'

// Each row starts from a freshly opened client on a page that none of the rows tests, so the page
// under test loads only after its answer has been replaced.
beforeEach(async () => {
  await openClient('/pages/test/test')
  // The session itself claims 5.00. A page that fell back on it when the answer holds null would
  // show 5.00, and the pattern for 0.00 would fail.
  logIn({ ...openSession(shoppers.find(({ username }) => username === 'gao')!), money: '5.00' })
})

/** What servers send that sum up nothing, and that have words for no limit. */
test.each([
  ['/pages/cash/cash', 'share/get-price', { price: { price: null }, cash_max_day: '不限' }, /账户剩余金额：0\.00元/],
  ['/pages/share-money/share-money', 'share/get-price', { price: null }, /(0\.00元.*){4}/],
  ['/pages/share-team/share-team', 'share/get-team', { first: null, list: [] }, /\(0\).*\(0\)/],
  ['/pages/share-month-order/share-month-order', 'share/', { list: [] }, /全部\(0\.00元\)/],
  ['/mch/m/account/account', 'mch/user/account', { account_money: null }, /\(元\)0\.00提现.*￥0\.00.*￥0\.00/],
  ['/mch/m/cash/cash', 'mch/user/cash-preview', {}, /可提现金额0\.00元/],
  ['/mch/m/myshop/myshop', 'mch/user/myshop', { data1: null }, /（元）0\.00浏览人数0/],
  ['/pages/balance/balance', 'recharge/index', { setting: {} }, /\(元\)0\.00充值/],
])('an empty purse shows as such on %s', async (url, route, data, words) => {
  const answer = globalThis.fetch
  // Only addresses that contain the route get the empty data; all other requests go on to the
  // fetch that was there before.
  globalThis.fetch = async (input, init) => String(input).includes(route) ? Response.json({ code: 0, data }) : answer(input, init)
  await navigateTo({ url })
  // White space is dropped so that a pattern can run across neighbouring elements, as in
  // (元)0.00提现.
  const text = () => document.body.textContent.replace(/\s/g, '')
  await soon(() => expect(text()).toMatch(words))
  expect(text()).not.toMatch(/没有加载出来|今日剩余/)
})
