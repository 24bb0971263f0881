// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from 'vitest'
import { openClient, settled, soon } from '../../../tests/client'
import { holdAnswers } from '../../../tests/held-shop'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'

const text = () => document.querySelector('.page')!.textContent!
const cells = () => [...document.querySelectorAll<HTMLElement>('.bar button')]
const names = () => [...document.querySelectorAll('.name')].map(({ textContent }) => textContent)

/** Opens the sale on a day that the test makes up, and may change. */
let today: object
/**
 * The page's list requests get the object in today, and all else goes to the shop. The wrapper
 * reads today at each request, so a test that assigns it later changes the next answer without
 * opening the page again.
 */
async function openOn(day: object): Promise<void> {
  today = day
  feedback.modals.length = 0
  // openClient is awaited only after fetch has been wrapped, so requests that the page makes while
  // it opens can already meet the made-up day.
  const open = openClient('/miaosha/miaosha')
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) =>
    input.includes('miaosha/list') ? Promise.resolve(Response.json({ code: 0, msg: '', data: today })) : shop(input, init))
  await open
  await settled()
}

test('goods show in the slot that they belong to, and nowhere else', async () => {
  const now = new Date('2026-03-10T12:05+08:00') // no slot begins or ends meanwhile, and none of those that are tapped runs
  // Only Date is faked and it moves on with real time, so timers, and the waits built on them,
  // still run.
  vi.useFakeTimers({ toFake: ['Date'], now, shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  await openClient('/miaosha/miaosha')
  await soon(() => expect(names().length).toBeGreaterThan(0))
  const held = holdAnswers('miaosha/goods-list')
  // Two slots are tapped before either has its goods, and the answers then come in reverse order.
  // The late answer belongs to a slot that was left, so it must not replace the goods that show.
  cells()[3]!.click()
  cells()[4]!.click()
  const [third, fourth] = held
  await fourth!.answer()
  const shown = names()
  expect(shown.length).toBeGreaterThan(0)
  await third!.answer()
  expect(names()).toEqual(shown)

  cells().at(-1)!.click() // the next day shows after a moment, unless the shopper turns back
  cells()[4]!.click()
  await soon(() => expect(held).toHaveLength(3))
  await held[2]!.answer()
  await settled(600)
  expect(names()).toEqual(shown)
  // Still three requests: turning back in time has cancelled the next day, which neither asked for
  // goods nor replaced those on the page.
  expect(held).toHaveLength(3)
})

test('countdowns follow the server\'s clock, whatever the phone\'s says', async () => {
  // In seconds this lies in January 1970, so a countdown taken from the device's own clock would
  // find both slots long over.
  const now_time = 1_000_000
  await openOn({ next_list: '', list: [
    { title: '10:00', status: 1, begin_time: now_time - 60, end_time: now_time + 25 * 3600 + 61, now_time, start_time: 10 },
    { title: '12:00', status: '2', active: 1, begin_time: now_time + 90, end_time: now_time + 3600, now_time, start_time: 12 },
  ] })
  // 90 seconds to the beginning are 00:01:30; the pattern leaves two seconds for the page to open.
  expect(text()).toMatch(/距离本场开始\s*00:01:(30|29|28)/)
  cells()[0]!.click()
  await settled()
  // 25 * 3600 + 61 seconds are 25:01:01, so the hours go on past 24 instead of starting again.
  expect(text()).toMatch(/距离本场结束\s*25:01:0[01]/)
})

test('without a slot left the next day shows, and without any sale the home page', async () => {
  await openOn({ list: [], next_list: { time: '明日 10:00', list: [{ id: 5, name: '咖啡杯', sell_num: 0, miaosha_num: 5, status: 2 }] } })
  expect(text()).toContain('下一场于明日 10:00开始')
  expect(names()).toEqual(['咖啡杯'])
  await openOn({ list: [], next_list: [] })
  expect(feedback.modals[0]?.content).toBe('暂无秒杀活动')
  feedback.modals[0]!.answer(true)
  await soon(() => expect(currentPage()!.route).toBe('pages/index/index'))
})

test('when a slot ends the next one shows, but a slot that the shopper has chosen stays', async () => {
  // Math.sign turns a slot's place into its stage: with running = 1 the three get 0, 1 and 2,
  // which is ended, running and not begun. The first slot ends the given number of seconds from
  // now, or has ended if that is negative.
  const day = (running: number, ends: number) => {
    const now_time = Math.floor(Date.now() / 1000)
    return { next_list: '', list: [10, 12, 14].map((start_time, at) => ({
      title: start_time + ':00', start_time, active: at === running, status: Math.sign(at - running) + 1,
      begin_time: now_time - 60 + at * 3600, end_time: now_time + ends + at * 3600, now_time,
    })) }
  }
  const shown = () => document.querySelector('.bar .active b')!.textContent
  await openOn(day(0, 1))
  expect(shown()).toBe('10:00')
  today = day(1, -1)
  await soon(() => expect(shown()).toBe('12:00'))
  await openOn(day(0, 1))
  // This slot shows already, yet the tap counts as a choice, so its end must not turn the page to
  // 12:00.
  cells()[0]!.click()
  today = day(1, -1)
  await soon(() => expect(text()).toContain('本场秒杀已结束'))
  expect(shown()).toBe('10:00')
})
