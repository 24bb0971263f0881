// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from 'vitest'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../tests/client'
import { holdAnswers } from '../../tests/held-shop'
import { changed } from '@/core/changes'
import { openTab } from '@/core/navigation'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { callHook, navigateBack, navigateTo, pages } from '@/platform/stack'
import { storage } from '@/platform/storage'

test.each<[string, () => Promise<void>]>([
  ['another page', async () => {
    await navigateTo({ url: '/pages/test/test' })
    await navigateBack()
  }],
  ['another page, while the network came back', async () => {
    await navigateTo({ url: '/pages/test/test' })
    // Tells the hidden home page that the network is back, so that this and the return are two
    // reasons to ask, yet only one request may follow.
    changed('line')
    await navigateBack()
  }],
  ['another tab', async () => {
    openTab('client', '/pages/cart/cart')
    await settled()
    openTab('client', '/pages/index/index')
  }],
])('whoever returns to the home page from %s sees what was lost before, asked for once', async (_, leaveAndReturn) => {
  // Opens elsewhere first, so that holdAnswers is in place before the home page asks for the first
  // time.
  await openClient('/pages/test/test')
  storage.remove('PAGE_INDEX_INDEX')
  const asked = holdAnswers('default/index')
  await navigateTo({ url: '/pages/index/index' })
  await soon(() => expect(asked).toHaveLength(1))
  await asked[0]!.lose()
  await leaveAndReturn()
  await settled()
  expect(asked).toHaveLength(2)
  await asked[1]!.answer()
  await settled()
  expect(document.querySelector('.home')!.textContent).toContain('整点秒杀')
})

/** Turns once more to the page on screen, whose clock is the test's from then on. */
function showAgain(): void {
  callHook(pages.at(-1)!, 'onHide')
  // The fake clock has to come between hiding and showing: timers that the page starts in onShow
  // then belong to it, and advancing it runs them.
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  callHook(pages.at(-1)!, 'onShow')
}

test.each([
  ['/pages/index/index', 'default/index', { outdated: true }],
  ['/miaosha/miaosha', 'miaosha/list', { turns: 0 }],
])('once a sale on %s is over, a server in trouble is asked ever more rarely for the next one, and not by all phones at once', async (
  url, endpoint, over,
) => {
  Object.assign(await openClient(url), over)
  const asked: number[] = []
  // Replaced only after the page has opened, so that the failures begin with what it asks for by
  // itself.
  globalThis.fetch = async input => {
    if (String(input).includes('api/' + endpoint)) asked.push(Date.now())
    return new Response('', { status: 503 })
  }
  showAgain()
  await vi.advanceTimersByTimeAsync(600_000)
  // slice(1) shifts the places by one, so asked[place] is the request before this moment.
  const pauses = asked.slice(1).map((moment, place) => moment - asked[place]!)
  expect(pauses.length).toBeGreaterThan(9)
  expect(pauses.length).toBeLessThan(24)
  // A fixed pause would leave a single value in the set.
  expect(new Set(pauses).size).toBeGreaterThan(5)
})

test('what follows a sale on the home page is asked for soon, and not by all phones at once', async () => {
  const page = await openClient() as Page & { renewed: number, renewDesign(): void }
  showAgain()
  const asked: number[] = []
  globalThis.fetch = async input => {
    if (String(input).includes('api/default/index')) asked.push(Date.now())
    return Response.json({ code: 0, data: {} })
  }
  const pauses: number[] = []
  // One page plays twenty phones one after the other; setting renewed back to 0 starts each
  // afresh.
  for (let phone = 0; phone < 20; phone++) {
    const over = Date.now()
    page.renewed = 0
    page.renewDesign()
    await vi.advanceTimersByTimeAsync(10_000)
    pauses.push(asked.at(-1)! - over)
  }
  expect(asked).toHaveLength(20)
  expect(Math.min(...pauses)).toBeGreaterThanOrEqual(1000)
  // The same delay for all would make this difference 0.
  expect(Math.max(...pauses) - Math.min(...pauses)).toBeGreaterThan(3000)
})

test.each([
  ['/pages/index/index', 'default/buy-data', 0],
  ['/scratch/index/index', 'scratch/log', 1],
])('what %s tells of others is asked for again only after the last answer', async (url, endpoint, atOnce) => {
  logIn(openSession(shoppers[0]!))
  await openClient(url)
  const asked = holdAnswers(endpoint)
  showAgain()
  await vi.advanceTimersByTimeAsync(29_000)
  // The answers are held back, so nothing more may be asked in 29 seconds. atOnce counts the
  // request that goes out as soon as the page shows: the scratch page has 2 by now, and 3 once the
  // last one is answered.
  expect(asked).toHaveLength(atOnce + 1)
  void asked.at(-1)!.answer()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(asked).toHaveLength(atOnce + 2)
})

test.each([
  ['/pages/index/index', 'default/buy-data', {}],
  ['/miaosha/miaosha', 'miaosha/list', { turns: 0 }],
  ['/scratch/index/index', 'scratch/log', {}],
])('no dialog tells whoever looks at %s that the client asks a server in trouble by itself', async (url, endpoint, over) => {
  logIn(openSession(shoppers[0]!))
  Object.assign(await openClient(url), over)
  const { fetch } = globalThis
  let asked = 0
  globalThis.fetch = async (input, init) => {
    // Other requests go on to the fetch from before, so that only this endpoint is in trouble.
    if (!String(input).includes('api/' + endpoint)) return fetch(input, init)
    asked++
    return Response.json({ code: 500, msg: '系统错误' }, { status: 500 })
  }
  showAgain()
  await vi.advanceTimersByTimeAsync(15_000)
  // Without a request there would be no failure to keep quiet about, and the empty list below
  // would prove nothing.
  expect(asked).toBeGreaterThan(0)
  expect(feedback.modals).toEqual([])
})
