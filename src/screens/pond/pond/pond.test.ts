// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient } from '../../../../tests/client'
import { feedback } from '@/platform/feedback'
import { callHook, pages, reLaunch } from '@/platform/stack'
import { storage } from '@/platform/storage'

/**
 * The ids run from 1 to 8 while names and positions start at 0: id 3 is 奖品2 at position 2. Only id
 * 6, at position 5, has type 5, which the page shows as 谢谢参与.
 */
const cells = Array.from({ length: 8 }, (_, index) => ({ id: index + 1, name: '奖品' + index, type: index === 5 ? 5 : 3 }))
const board = { list: cells, oppty: 3, register: '0', integral: true, time: 1 }

/**
 * What the draw answers; undefined stands for a lost connection. It isn't reset between tests, so
 * a test that lets a draw through sets it first.
 */
let drawn: object | undefined
let draws = 0

beforeEach(async () => {
  draws = 0
  Object.assign(feedback, { modals: [], toast: null })
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
})
afterEach(() => { vi.useRealTimers() })

async function openGame(state: object = {}): Promise<void> {
  await openClient('/pages/test/test')
  const shop = globalThis.fetch
  // Only the board and the draw are answered here, and everything else goes on to the demo shop. A
  // draw is counted before it can fail.
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    if (input.includes('pond/index')) return Response.json({ code: 0, data: { ...board, ...state } })
    if (!input.includes('pond/lottery')) return shop(input, init)
    draws++
    if (!drawn) throw new TypeError('connection lost')
    return Response.json(drawn)
  })
  await reLaunch({ url: '/pond/pond/pond' })
  await vi.waitFor(() => expect(document.querySelectorAll('.award')).toHaveLength(8), 20_000)
  // The timers are faked only once all eight awards are on the screen, so loading runs in real
  // time. Afterwards the light moves just as far as the test lets it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
}

const start = () => document.querySelector<HTMLElement>('.start')!
/**
 * The position of the lit cell, or -1 where none is lit.
 */
const light = () => [...document.querySelectorAll('.board i')].findIndex(cell => cell.classList.contains('lit'))
const outcome = () => document.querySelector('.outcome')?.textContent

/**
 * The default of six seconds is enough for a whole round. The async variant also lets the answer
 * of the draw come through between the timers.
 */
async function play(milliseconds = 6000): Promise<void> {
  start().click()
  await vi.advanceTimersByTimeAsync(milliseconds)
}

test('the light runs on for two seconds, stops on what was won, and starts from there', async () => {
  await openGame()
  // The id comes as a string here and as a number below; both have to find their cell.
  drawn = { code: 0, data: { id: '3', oppty: 2 } }
  await play(1900)
  // A second click during the round must not draw again, so draws stays at 1.
  start().click()
  expect(draws).toBe(1)
  expect(outcome()).toBeUndefined()
  await vi.advanceTimersByTimeAsync(2000)
  expect(light()).toBe(2)
  expect(outcome()).toContain('抽中奖品2')
  expect(document.querySelector('.oppty')!.textContent).toBe('您还有2次抽奖机会')

  drawn = { code: 0, data: { id: 6, oppty: 1 } }
  document.querySelector<HTMLElement>('.outcome .btn')!.click()
  // The light goes on from position 2 to position 5.
  await play(2300) // from the first cell it would take longer
  expect(light()).toBe(5)
  expect(outcome()).toContain('谢谢参与')
})

test('whoever comes back during a round finds the light where it has got to', async () => {
  await openGame()
  drawn = { code: 0, data: { id: 3, oppty: 2 } }
  await play(1000)
  callHook(pages.at(-1)!, 'onHide')
  callHook(pages.at(-1)!, 'onShow')
  await vi.advanceTimersByTimeAsync(0)
  // The cell with a delay of 0ms is the one where the animation stands now: after one second,
  // position 5.
  const delays = [...document.querySelectorAll<HTMLElement>('.board i')].map(({ style }) => style.getPropertyValue('--delay'))
  expect(delays.indexOf('0ms')).toBe(5)
})

test.each([
  ['a refusal', { code: 1, msg: '今天的奖品发完了' }, '今天的奖品发完了'],
  ['a prize that isn\'t on the board', { code: 0, msg: '', data: { id: 99 } }, '奖品刚刚更新，抽中了什么请看“中奖记录”'],
  ['no answer', undefined, '没有收到结果，可能已经提交。请先核对中奖记录，避免重复提交'],
])('%s ends the round', async (_, answer, words) => {
  await openGame()
  drawn = answer
  await play()
  // The light has to stand still after the round, so its place is compared with that of a second
  // later.
  const stopped = light()
  await vi.advanceTimersByTimeAsync(1000)
  expect(light()).toBe(stopped)
  expect(feedback.modals.map(({ content }) => content)).toEqual([words])
  expect(outcome()).toBeUndefined()
  // Ten milliseconds are enough to send a draw. It shows that a round without a prize leaves the
  // start button working.
  await play(10)
  expect(draws).toBe(2)
})

// The reasons have an order. The last row lacks chances, points and time, and the time is named;
// the second lacks chances and points, and the points are named.
test.each([
  [{ oppty: 0 }, '抽奖机会不足'], [{ oppty: '0', integral: false }, '积分不足'], [{ oppty: 0, integral: 0, time: '0' }, '活动未开始或已经结束'],
])('with %o nothing is drawn', async (state, reason) => {
  await openGame(state)
  await play()
  expect(feedback.modals.map(({ content }) => content)).toEqual([reason])
  expect(draws).toBe(0)
})
