// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { signInRules } from '../../../../../demo/sign-ins.ts'
import { openClient, settled, soon } from '../../../../../tests/client'
import { holdAnswers } from '../../../../../tests/held-shop'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'

const text = () => currentPage()!.$el.textContent
/**
 * Matches the beginning of the label, so a day is found with or without the note that follows it
 * once it is signed in. The closing 日 keeps the 1st from matching the 10th.
 */
const tap = async (label: string) => {
  document.querySelector<HTMLElement>(`[aria-label^="${label}"]`)!.click()
  await settled()
}
const result = () => document.querySelector('[role=dialog][aria-label=签到成功]')!.textContent
const label = (date: Date) => `${date.getMonth() + 1}月${date.getDate()}日`
const today = new Date()
/**
 * The 1st of this month, or the 2nd when today is the 1st, so the day lies in the month on
 * display.
 */
const otherDay = new Date(today.getFullYear(), today.getMonth(), today.getDate() === 1 ? 2 : 1)

beforeEach(() => { storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token) })

test('nobody signs in for another day', async () => {
  await openClient('/pages/integral-mall/register/index')
  await tap(label(otherDay))
  await tap('签到')
  expect(feedback.toast?.title).toBe('日期不对哦')
  expect(shoppers[0]!.integral).toBe(3260)
})

test('a sign-in counts at once, also when the calendar answers late', async () => {
  await openClient()
  // Has to be in place before the page opens, or its request for the calendar would be answered at
  // once.
  const held = holdAnswers('integral/explain')
  void navigateTo({ url: '/pages/integral-mall/register/index' })
  await soon(() => expect(held).toHaveLength(1))
  await tap(label(today))
  await tap('签到')
  expect(result()).toBe('连续签到7天知道咯')
  await held[0]!.answer()
  // The same dialog gains the points when the calendar arrives; until then it names the days
  // alone.
  expect(result()).toBe('连续签到7天今日获得10+20积分知道咯')
  expect(text()).toContain('已连续签到7天')
  expect(document.querySelector(`[aria-label="${label(today)}，已签到"]`)).not.toBeNull()
  // 10 for the day and 20 for the seventh in a row: 3260 + 30.
  expect(shoppers[0]!.integral).toBe(3290)
})

test('a calendar that didn\'t come isn\'t a month without sign-ins, and a sign-in that the shop knows ends the offer', async () => {
  await openClient()
  const held = holdAnswers('integral/explain')
  void navigateTo({ url: '/pages/integral-mall/register/index' })
  await soon(() => expect(held).toHaveLength(1))
  await held[0]!.lose()
  await soon(() => expect(text()).toContain('签到记录没有加载出来'))
  // No label for this day at all: a calendar of unsigned days would claim something that nobody
  // knows yet.
  expect(document.querySelector(`[aria-label^="${label(otherDay)}"]`)).toBeNull()

  // Relies on the test before, which signed in the same shopper; run alone, this tap would
  // succeed.
  await tap('签到') // already signed in on another phone
  expect(feedback.toast?.title).toBe('今天已经签到过了')
  await soon(() => expect(held).toHaveLength(2))
  await held[1]!.answer()
  expect(text()).toContain('已连续签到7天')
})

test.each([
  [1, { register_continuation: '0' }],
  [2, { register_continuation: 1, register_reward: 0 }],
])('a shop without a reward for many days in a row promises none: %i', async (shopper, rules) => {
  // Changes the rules of the shop in place and doesn't put them back, so the second row builds on
  // the first. Each row takes its own shopper because each signs in for today.
  Object.assign(signInRules, rules)
  storage.set('ACCESS_TOKEN', openSession(shoppers[shopper]!).access_token)
  await openClient('/pages/integral-mall/register/index')
  await soon(() => expect(text()).toContain('今日签到获得10积分'))
  expect(text()).not.toContain('惊喜')
  await tap('签到')
  expect(result()).toBe('连续签到1天今日获得10积分知道咯')
})
