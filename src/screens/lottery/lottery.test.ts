// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { findLottery, entriesOf } from '../../../demo/lotteries.ts'
import { goodsNamed } from '../../../demo/data/goods.ts'
import { openSession, shoppers, type Shopper } from '../../../demo/shoppers.ts'
import { openClient, soon } from '../../../tests/client'
import { leaveLogin } from '@/core/ask-login'
import { changed } from '@/core/changes'
import { trigger } from '@/core/trigger'
import { logIn, logOut } from '@/core/session'
import { currentPage, goBack } from '@/platform/stack'
import { endOf, restText } from './lottery'

const [minute, hour, day] = [60, 3600, 86_400] as const

// From an hour on the minutes are dropped, and a day of 0 is still written. 59 * 60 + 7 = 3547
// seconds have neither days nor hours, so they show as minutes and seconds.
test.each([
  [day + 3 * hour + 59 * minute, '1天3小时'], [5 * hour, '0天5小时'], [59 * minute + 7, '59分7秒'], [0, '0分0秒'],
])('%i seconds are left: %s', (seconds, text) => { expect(restText(seconds)).toBe(text) })

test('a lottery whose end nobody told has none', () => {
  // '5' becomes 5 * 1000 = 5000 milliseconds. Empty text counts as 0 and a missing end as NaN, and
  // both turn into undefined.
  expect(['5', '', undefined].map(end_time => endOf({ end_time }))).toEqual([5000, undefined, undefined])
})

const text = () => currentPage()!.$el.textContent as string
const box = () => document.querySelector<HTMLElement>('[aria-label=点击参与]')

/**
 * Counts the friends who came along to a lottery. The shopper must have an entry in it already,
 * else this throws.
 */
const codesOf = (shopper: Shopper, id: number) => entriesOf(shopper).find(({ lottery }) => lottery === findLottery(id))!.friends.length

test('whoever follows an invitation joins with one tap, and the friend gets one more code', async () => {
  const [lin, friend] = shoppers
  const id = goodsNamed('candle').id
  // Counted afresh, because the tests share this lottery and each friend who joins adds one to it.
  const before = codesOf(lin!, id)
  await openClient('/pages/test/test')
  logIn(openSession(friend!))
  await openClient(`/lottery/goods/goods?id=${id}&user_id=${lin!.id}`)
  box()!.click()
  await soon(() => expect(text()).toContain('参加成功，等待开奖'))
  expect(codesOf(lin!, id)).toBe(before + 1)

  goBack()
  await soon(() => expect(text()).toContain('已参与'))
  expect(box()).toBeNull()
})

// The number is a place in `shoppers` and also picks the case: 3 arrives with a login that has
// ended, 2 with none.
test.each([['for the first time', 2], ['again', 3]])('an invitation counts also for whoever logs in %s to join', async (_, at) => {
  const [lin, friend] = [shoppers[0], shoppers[at]]
  const id = goodsNamed('candle').id
  const before = codesOf(lin!, id)
  await openClient('/pages/test/test')
  logOut()
  // The client takes this shopper for logged in, though the token is no longer good, so the login
  // page has to come up all the same.
  if (at === 3) logIn({ ...openSession(friend!), access_token: 'ended' })
  await openClient(`/lottery/goods/goods?id=${id}&user_id=${lin!.id}`)
  await soon(() => expect(text()).toContain('立即抽奖'))
  box()!.click()
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
  // The session has to be there before those who wait for the login run, since they go on with it.
  // No second tap follows: the join continues by itself.
  logIn(openSession(friend!))
  trigger.run('login')
  leaveLogin(currentPage()!)
  await soon(() => expect(text()).toContain('参加成功，等待开奖'))
  expect(codesOf(lin!, id)).toBe(before + 1)
})

test('a lottery that was drawn meanwhile has left those that run', async () => {
  const lin = shoppers[0]!
  await openClient('/pages/test/test')
  logIn(openSession(lin))
  await openClient('/lottery/prize/prize')
  await soon(() => expect(text()).toContain('查看详情'))
  // Moves the draws into the past in the demo's own records; the page learns of it only from the
  // reload below.
  for (const { lottery } of entriesOf(lin)) lottery.ends = Date.now() - 1
  changed('meanwhile')
  await soon(() => expect(text()).toContain('暂无相关记录'))
})
