// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../tests/client'
import { holdAnswers } from '../../../tests/held-shop'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateBack, navigateTo } from '@/platform/stack'

/** Whether the shopper lets the client read steps, and lets it after a look into the settings. */
const phone = { allowed: true, later: true }
// Stands in for the phone's permissions. The functions look at phone when they are called, so a
// test can change its mind halfway. Asking for leave directly fails at all times; once refused,
// the settings are the one way in.
vi.mock('@/platform/permissions', () => {
  const scope = (allowed: boolean) => ({ authSetting: { 'scope.steps': allowed } })
  return {
    getSetting: ({ success }: { success(settings: object): void }) => success(scope(phone.allowed)),
    authorize: ({ fail }: { fail(): void }) => fail(),
    openSetting: ({ success }: { success(settings: object): void }) => success(scope(phone.later)),
  }
})

const text = () => currentPage()!.$el.textContent as string
/**
 * Presses the first button whose label contains the words; an aria-label goes before the visible
 * text. A missing button throws here.
 */
async function tap(label: string): Promise<void> {
  [...document.querySelectorAll('button')].find(button => (button.ariaLabel || button.textContent!).includes(label))!.click()
  await settled()
}
/**
 * Confirms the modal that waits first, after checking that it is the expected one. Without the
 * check, a wrong question would be answered with yes.
 */
async function answer(content: string): Promise<void> {
  expect(feedback.modals[0]?.content).toContain(content)
  feedback.modals[0]!.answer(true)
  await settled()
}

beforeEach(() => {
  Object.assign(phone, { allowed: true, later: true })
  feedback.modals.length = 0
  logIn(openSession(shoppers[0]!))
})
// Several tests fake Date. Real time has to be back before the next one logs in and opens a page.
afterEach(() => { vi.useRealTimers() })

test('exchanging takes today\'s steps and fills the purse, once', async () => {
  vi.useFakeTimers({ toFake: ['Date'] }) // nobody walks on meanwhile
  await openClient('/step/index/index')
  await soon(() => expect(text()).toContain('总邀请17人'))
  // The sum depends on the sample shop, so the test reads the purse beforehand and the gain from
  // the question itself, and then expects their total.
  const before = Number(/我的活力币([\d.]+)/.exec(text())![1])
  await tap('点击兑换')
  const [, amount] = /兑换为([\d.]+)活力币/.exec(feedback.modals[0]!.content)!
  await answer('确认把')
  expect(text()).toContain('我的活力币' + (before + Number(amount)).toFixed(2))
  expect(text()).toContain('今日可兑步数0')
  // All of today's steps are used up by now, so the second try ends in a message and not in
  // another question.
  await tap('点击兑换')
  await answer('步数不足')
  expect(feedback.loading).toBeNull()
})

test('without the shopper\'s leave nothing is read; the settings open the page', async () => {
  // The first look into the settings changes nothing and must leave the page shut. After the
  // second one the page has to load without being opened anew.
  Object.assign(phone, { allowed: false, later: false })
  await openClient('/step/index/index')
  await soon(() => expect(text()).toContain('请完善授权操作'))
  expect(feedback.loading).toBeNull()
  await tap('确认')
  expect(text()).not.toContain('点击兑换')
  phone.later = true
  await tap('确认')
  await soon(() => expect(text()).toContain('总邀请17人'))
})

test('further goods come with the steps that were read before', async () => {
  await openClient('/step/index/index')
  await soon(() => expect(text()).toContain('总邀请17人'))
  const shop = globalThis.fetch
  const asked: URLSearchParams[] = []
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) => {
    // Query and body are read as one, so the test needn't know in which of them a field travels.
    asked.push(new URLSearchParams(input.split('?')[1] + '&' + String(init?.body ?? '')))
    return shop(input, init)
  })
  // Calls the page's own hook, since this document has no real scrolling that could reach the
  // bottom.
  currentPage()!.$options.onReachBottom!.call(currentPage())
  expect(text()).not.toContain('黑巧克力')
  await soon(() => expect(text()).toContain('黑巧克力'))
  // The sample phone's steps are read through fetch as well, so a new reading would show up as a
  // second request. One request that carries encrypted_data means that the earlier reading was
  // used again.
  expect(asked).toHaveLength(1)
  expect(asked[0]!.get('encrypted_data')).toBeTruthy()
})

test('whoever leaves while the steps are awaited hears no more of them', async () => {
  await openClient('/step/rules/rules')
  // The answer is held back, so the page can be left while its loading sign still shows. Leaving
  // must take the sign away, and the late answer must not bring it back.
  const settings = holdAnswers('step/setting')
  await navigateTo({ url: '/step/index/index' })
  expect(feedback.loading).not.toBeNull()
  await navigateBack()
  expect(feedback.loading).toBeNull()
  await settings.at(-1)!.answer()
  await settled()
  expect(feedback.loading).toBeNull()
})

test('a deposit is taken once, however often the shopper taps, and the list below knows of it', async () => {
  await openClient('/step/dare/dare')
  await soon(() => expect(text()).toContain('参与比赛'))
  await tap('参与比赛')
  await soon(() => expect(text()).toContain('参赛步骤'))
  // With the answer held back, both taps fall into the time when the first request is still under
  // way, which is when a second deposit could be taken.
  const joins = holdAnswers('step/activity-join')
  await tap('立即报名')
  await tap('立即报名')
  expect(joins).toHaveLength(1)
  await joins[0]!.answer()
  await soon(() => expect(currentPage()!.route).toBe('step/dare/dare'))
  expect(currentPage()!.options.join).toBe('true')
  await navigateBack()
  // After going back, the pattern wants the words twice: the page that lay below must have learnt
  // of the new entry beside the one that was there before.
  await soon(() => expect(text()).toMatch(/已参赛,邀请好友.*已参赛,邀请好友/))
})

// The day comes from the address, which anybody can write. A value that isn't a day is left out of
// the sentence, and the rest of it still shows.
test.each([['05%2F20', '记得05/20来'], ['%E5%8A%A0%E5%BE%AE%E4%BF%A1%E9%A2%86%E5%A5%96', '记得来']])(
  'whoever has joined a challenge reads its day, and no words of a link: %s', async (day, told) => {
    await openClient('/step/dare/dare?join=true&open_date=' + day)
    expect(document.querySelector('.news')!.textContent).toContain(told)
  })

test.each([
  ['/step/index/index', '点击兑换', 'step/index'], ['/step/dare/dare', '提交成绩', 'step/activity'],
] as const)('on %s yesterday\'s steps are worth nothing in the morning: the shop is asked anew', async (url, button, route) => {
  await openClient(url)
  await soon(() => expect(text()).toMatch(/总邀请|已完成/))
  const asked = holdAnswers(route)
  // The change makes the page load again, and this request is held until the date has moved on by
  // a day. The steps it brings then belong to yesterday, so the tap has to ask the shop anew and
  // open no modal.
  changed('meanwhile')
  await soon(() => expect(asked).toHaveLength(1))
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 3_600_000 })
  await asked[0]!.answer() // it tells what was walked before midnight
  await tap(button)
  await soon(() => expect(asked).toHaveLength(2))
  expect(feedback.modals).toEqual([])
})

test('a late answer from before midnight offers no step of yesterday while today\'s are awaited', async () => {
  await openClient('/step/index/index')
  await soon(() => expect(text()).toContain('总邀请17人'))
  const asked = holdAnswers('step/index')
  await tap('同步微信最新步数')
  await soon(() => expect(asked).toHaveLength(1))
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 3_600_000 })
  // This tap already notices the new day and sends a second request. The first answer arrives
  // after that and must not pass for today's: the next tap still has nothing to offer.
  await tap('点击兑换')
  await soon(() => expect(asked).toHaveLength(2))
  await asked[0]!.answer()
  await tap('点击兑换')
  expect(feedback.modals).toEqual([])
})

test.each(['/step/index/index', '/step/dare/dare'])('on %s a phone that reads steps in another app goes there once', async url => {
  await openClient(url)
  await soon(() => expect(text()).toMatch(/总邀请|已完成/))
  const hidden = vi.spyOn(document, 'hidden', 'get')
  // Plays a visit to another app: hidden, then visible, then a change that asks for a new load.
  // All of it happens in one go, before the timer in access.ts has reset its flag for being away.
  const leaveAndReturn = () => {
    for (const away of [true, false]) {
      hidden.mockReturnValue(away)
      document.dispatchEvent(new Event('visibilitychange'))
    }
    changed('meanwhile')
  }
  const shop = globalThis.fetch
  let readings = 0
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) => {
    // Each reading sends the shopper away and back. If the return from a reading loaded the page
    // again, readings would follow each other without end; the limit of 9 lets the test fail in
    // that case instead of hanging.
    if (/sample.+steps/.test(input) && ++readings < 9) leaveAndReturn()
    return shop(input, init)
  })
  // This first return doesn't come from a reading, so it has to load the page, which takes one
  // reading. The return within that reading must add none.
  leaveAndReturn()
  await soon(() => expect(readings).toBeGreaterThan(0))
  await settled()
  expect(readings).toBe(1)
})

test('steps are handed in once they reach the target, as many as there are by then', async () => {
  await openClient('/pages/test/test')
  const shop = globalThis.fetch
  const handedIn: (string | null)[] = []
  let walked: number | undefined // many servers leave out a zero
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    if (input.includes('step/activity-submit')) handedIn.push(new URLSearchParams(String(init?.body)).get('num'))
    const answer = await shop(input, init)
    // Matches the challenge's own address alone: activity-join and activity-submit go on after the
    // word and pass unchanged.
    if (!/step.activity(&|$)/.test(input)) return answer
    const { list, ...rest } = await answer.json() as { list: object }
    // JSON drops a field that is undefined, so at first the answer has no run_data at all and the
    // page must show 0.
    return Response.json({ ...rest, list: { ...list, run_data: walked } })
  })
  await navigateTo({ url: '/step/dare/dare' })
  for (const steps of [0, 4999]) {
    await soon(() => expect(text()).toContain(`已完成${steps}步`))
    // Set after the page has shown the old number. The tap is refused, but the next round waits
    // for 4999, so the tap itself must have fetched the new steps. 4999 is still short of the
    // target and is refused as well.
    walked = 4999
    await tap('提交成绩')
    await answer('步后才能提交成绩')
  }
  expect(handedIn).toEqual([])

  walked = 8123
  changed('meanwhile')
  await soon(() => expect(text()).toContain('已完成8123步'))
  await tap('提交成绩')
  await soon(() => expect(text()).toContain('已提交成绩'))
  // One request, with the steps of the latest answer and not those of an earlier one.
  expect(handedIn).toEqual(['8123'])
  await tap('我知道了')
})
