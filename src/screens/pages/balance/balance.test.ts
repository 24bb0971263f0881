// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { monthAfter, monthText, readMonth } from './months'

// The year has to turn in both directions. Date.UTC takes a month index out of range, so 2019-12
// and one month is index 12 of 2019, January 2020. UTC on both sides keeps time zones from moving
// the day into another month.
test.each([['2019-12', 1, '2020-01', '2020年01月'], ['2020-01', -1, '2019-12', '2019年12月'], ['2018-03', 0, '2018-03', '2018年03月']])(
  '%s and %i months are %s', (month, months, moved, text) => {
    expect(monthAfter(month, months)).toBe(moved)
    expect(monthText(moved)).toBe(text)
  })

// The separator may be missing and a single digit gets its zero. 0 and null become text without
// four digits, so they give an empty month.
test.each([['2019-05', '2019-05'], [201905, '2019-05'], ['2019-5', '2019-05'], [0, ''], [null, '']])(
  'the month %s is read as "%s"', (sent, month) => expect(readMonth(sent)).toBe(month))

beforeEach(() => {
  feedback.modals.length = 0
  logIn(openSession(shoppers[0]!))
})

const month = () => document.querySelector('.month')!.textContent
const tap = (label: string) => document.querySelector<HTMLElement>(`[aria-label="${label}"]`)!.click()

test('a month shows once its records are there; a second tap meanwhile does nothing', async () => {
  await openClient('/pages/balance/balance')
  const now = month()
  // Held only once the page has loaded, so the first request in held is that of the tap.
  const held = holdAnswers('recharge/record')
  tap('上个月')
  tap('上个月')
  await settled()
  expect(held).toHaveLength(1)
  expect(month()).toBe(now)
  await held[0]!.answer()
  // Compared with the date that the request carried, so the month that shows is the one whose
  // records came.
  expect(month()).toBe(monthText(held[0]!.fields.date!))
  expect(feedback.loading).toBeNull()
})

test('the month that the shopper has turned to stays when the page loads again', async () => {
  await openClient('/pages/balance/balance')
  tap('上个月')
  await settled()
  const chosen = month()
  // Makes the page load again, as after a payment; the month chosen before must outlast that
  // answer.
  changed('money')
  await settled()
  expect(month()).toBe(chosen)
})

test('a refused month leaves the one that shows, and the next try works', async () => {
  await openClient('/pages/balance/balance')
  const now = month()
  const shop = globalThis.fetch
  // An answer with a code other than 0 is a refusal by the shop, not a lost connection, so its own
  // words are shown.
  globalThis.fetch = async () => Response.json({ code: 1, msg: '系统维护中' })
  tap('上个月')
  await settled()
  expect(feedback.modals[0]).toMatchObject({ title: '提示', content: '系统维护中' })
  expect(month()).toBe(now)
  globalThis.fetch = shop
  tap('上个月')
  await settled()
  expect(month()).not.toBe(now)
})

// Each row names the shopper and the money that must be stored at the end, and what happens while
// the first balance is still on its way.
test.each([
  ['for that of whoever has logged in since', 2, '7.00', () => logIn({ ...openSession(shoppers[1]!), money: '7.00' })],
  ['where a newer one is known', 1, '7.00', () => {
    shoppers[0]!.money = 7
    changed('money')
  }],
])('a late balance isn\'t taken %s', async (_, id, money, happen) => {
  await openClient()
  const held = holdAnswers('recharge/index')
  // Not awaited, because the test has to act while the page's request is still open.
  void navigateTo({ url: '/pages/balance/balance' })
  await soon(() => expect(held).toHaveLength(1))
  happen()
  await settled()
  // This request was made before happen() ran, so its answer is out of date by now and must not
  // replace what USER_INFO holds.
  await held[0]!.answer()
  expect(storage.get('USER_INFO')).toMatchObject({ id, money })
})
