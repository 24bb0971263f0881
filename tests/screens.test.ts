// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { offersIn, runningSlot, saleFigures } from '../demo/flash-sale.ts'
import { shop } from '../demo/shop.ts'
import { orders } from '../demo/order-book.ts'
import { openSession, shoppers } from '../demo/shoppers.ts'
import { setDisorder } from '../demo/untidy.ts'
import { openClient } from './client'
import { address } from '@/core/address'
import { tapped } from '@/core/ask-login'
import { changed } from '@/core/changes'
import { getStoreData } from '@/core/config'
import { central } from '@/core/store'
import { logIn, logOut } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { callHook, currentPage, pages, reLaunch } from '@/platform/stack'
import { routes, type Route } from '@/routes'

/**
 * The clock stands, from before the shop's samples are made: a little after a full second, where every countdown keeps its figure
 * while a timer runs.
 */
const now = vi.hoisted(() => {
  const second = Math.floor(Date.now() / 1000) * 1000
  // Hoisted code runs before the imports, so the samples are made at the full second. Only `Date`
  // is faked so far: loading modules needs real timers. Started at 12:00:00.730, the samples get
  // 12:00:00.000 and the tests 12:00:00.200.
  vi.useFakeTimers({ now: second, toFake: ['Date'] })
  return second + 200
})

/**
 * Opens every screen on the untidy shop. `SEEDS="4 5 6" npx vitest run tests/screens.test.ts` looks for further faults,
 * `SCREENS=pages/order` opens only those whose route begins so.
 */
const seeds = (process.env.SEEDS ?? '1 2 3').split(' ').map(Number)
const wanted = process.env.SCREENS?.split(' ')

/** There are many: `screens-2.test.ts` and the others open a share each, side by side with this file. */
const shares = Object.keys(import.meta.glob('./screens-*.test.ts')).length + 1
/**
 * The path is that of the file being run, even when it only imports this one: `screens-8.test.ts`
 * gives 8, this file 1. The numbers have to run from 2 without a gap, or some screens are opened
 * by nobody. With eight shares, number 8 takes the screens at 7, 15, 23 and so on.
 */
const share = Number(/screens-(\d+)/.exec(expect.getState().testPath ?? '')?.[1] ?? 1)

const files = import.meta.glob('../src/screens/*/**/*.vue')
/**
 * Routes without a screen file drop out before the rest are numbered. With SCREENS set, the first
 * share opens all that is wanted and the others nothing.
 */
const screens = (Object.keys(routes) as Route[]).filter(route => files[`../src/screens/${route}.vue`])
  .filter((route, at) => wanted ? share === 1 && wanted.some(start => route.startsWith(start)) : at % shares === share - 1)

/**
 * An offer without figures gives NaN, which fails the comparison. Should no offer have more than
 * two left, loading this file throws.
 */
const flash_id = offersIn(runningSlot()).find(offer => Number(saleFigures(offer)?.rest_num) > 2)!.id

/** What a screen has to be told; the others open without. */
const queries: Partial<Record<Route, Record<string, unknown>>> = {
  'pages/diy/index': { page_id: 2 },
  'pages/goods/goods': { id: 1 },
  'pages/list/list': { cat_id: 1 },
  'pages/address-edit/address-edit': { id: 1 },
  'pages/order/order': { status: -1 },
  'pages/order-detail/order-detail': { id: 20250994 },
  'pages/express-detail/express-detail': { id: 20250996 },
  'pages/order-comment/order-comment': { id: 20250994 },
  'pages/order-refund/order-refund': { id: 2025099400 },
  'pages/order-refund-detail/order-refund-detail': { id: 308 },
  'pages/order-group/details': { oid: 20251998 },
  'pt/details/details': { gid: 24 },
  'pt/group/details': { oid: 901 },
  'pt/comment/comment': { id: 1 },
  'pt/order-submit/order-submit': { goods_info: { goods_id: 1, num: 1, attr: [], type: 'GROUP_BUY', deliver_type: 3 } },
  'pt/order-details/order-details': { id: 20251997 },
  'pt/clerk/clerk': { scene: 20251997 },
  'pt/express-detail/express-detail': { id: 20251996 },
  'pt/order-comment/order-comment': { id: 20251995 },
  'pt/order-refund/order-refund': { id: 20251995 },
  'pt/order-refund-detail/order-refund-detail': { id: 390 },
  'pages/clerk/clerk': { scene: orders.find(({ contact, shop_id }) => contact ?? shop_id)!.order_no },
  'mch/shop/shop': { mch_id: 1 },
  'mch/shop-cat/shop-cat': { mch_id: 1 },
  'mch/shop-summary/shop-summary': { mch_id: 1 },
  'pages/balance/detail': { order_type: 'r', id: 2 },
  'pages/order-submit/order-submit': { scratch_id: 1, goods_info: { goods_id: 1, num: 1, attr: [] } },
  'pages/integral-mall/coupon-info/index': { coupon_id: 101 },
  'pages/integral-mall/goods-info/index': { goods_id: 1, integral: 3260 },
  'pages/coupon-detail/coupon-detail': { coupon_id: 8 },
  'mch/m/order/order': { status: 5 },
  'mch/m/order-detail/order-detail': { id: 20239985 },
  'mch/m/order-send/order-send': { id: 20239998 },
  'mch/m/order-refund/order-refund': { id: 600 },
  'pages/topic/topic': { id: 1 },
  'pages/article-detail/article-detail': { id: 1 },
  'pages/shop-detail/shop-detail': { shop_id: 1 },
  'pages/integral-mall/order-submit/index': { goods_info: { goods_id: 35, attr: [] } },
  'pages/integral-mall/clerk/clerk': { id: orders.find(({ kind }) => kind === 'points')!.order_no },
  'pages/card-detail/card-detail': { user_card_id: 703 },
  'pages/card-clerk/card-clerk': { scene: 702 },
  'bargain/goods/goods': { goods_id: 9 },
  'bargain/activity/activity': { order_id: 703 },
  'book/details/details': { id: 301 },
  'book/submit/submit': { goods_info: [{ id: 302, attr: [] }] },
  'book/shop/shop': { ids: '1,4' },
  'book/order/details': { oid: 20253899 },
  'book/clerk/clerk': { scene: 20253899 },
  'book/order-comment/order-comment': { id: 20253895 },
  'book/comment/comment': { id: 301 },
  'pages/new-order-submit/new-order-submit': { mch_list: [{ mch_id: 0, goods_list: [{ goods_id: 1, num: 1, attr: [] }] }] },
  'pages/fxhb/detail/detail': { id: 802 },
  'miaosha/details/details': { id: flash_id },
  'miaosha/order-submit/order-submit': { goods_info: { goods_id: flash_id, num: 1, attr: [] } },
  'miaosha/order-detail/order-detail': { id: 20250983 },
  'miaosha/express-detail/express-detail': { id: 20250984 },
  'miaosha/order-comment/order-comment': { id: 20250983 },
  'miaosha/order-refund/order-refund': { id: 20250983 },
  'miaosha/order-refund-detail/order-refund-detail': { id: 318 },
  'lottery/goods/goods': { id: 2 },
  'step/goods/goods': { goods_id: 406 },
  'step/join/join': { id: 20_900 },
  'step/rules/rules': { rules: 'rules' },
  'step/share/share': { todayStep: 8200 },
  'lottery/detail/detail': { id: 5003 },
  'lottery/lucky-code/lucky-code': { id: 5002 },
}

/**
 * Up to 30 characters on either side tell where it stood. A ￥ has to be followed by an amount or
 * by the hint 输入 ("enter"). The lookahead needs its `\s`: otherwise "￥ 5" would match by giving
 * the space back.
 */
const nonsense = /.{0,30}(undefined|\bnull\b|NaN|\[object \w+\]|Invalid Date|￥\s*(?![-\s\d.]|输入)).{0,30}/

/** What went wrong, and where. */
let faults: string[] = []
/**
 * A fault that comes late is put down to whatever is open at that moment.
 */
let place = ''
const blame = (fault: unknown): void => {
  // Of an error the message and its nearest callers are kept, so the same fault from the same spot
  // gives the same text.
  const text = fault instanceof Error ? String(fault.stack).split('\n').slice(0, 4).join('\n') : String(fault)
  // Each text is listed once, with the place where it first came up; the prefix differs, hence
  // `endsWith`.
  if (!faults.some(known => known.endsWith(text))) faults.push(`${place}: ${text}`)
}

/** Answers that are on their way. */
let waiting = 0
/** In place of the shop's answers. */
let instead: (() => Response) | undefined
/** Milliseconds that pass at once while answers are on their way. */
let stride = 50
/** All that ever heard a tap. */
let tappable = new Set<HTMLElement>()

beforeAll(async () => {
  const { addEventListener } = HTMLElement.prototype
  // This has to stand before the client opens, or taps bound while it mounts would be missed.
  HTMLElement.prototype.addEventListener = function (this: HTMLElement, ...listening: Parameters<typeof addEventListener>) {
    if (listening[0] === 'click') tappable.add(this)
    addEventListener.apply(this, listening)
  }
  const here = { coords: { latitude: 31.21, longitude: 121.44, accuracy: 20 } }
  const getCurrentPosition = (found: PositionCallback) => found(here as GeolocationPosition)
  vi.spyOn(navigator, 'geolocation', 'get').mockReturnValue({ getCurrentPosition } as Geolocation)
  await openClient('/pages/test/test')
  // Requests are answered in this process, without a network. The base address lets relative ones
  // be parsed.
  globalThis.fetch = async (input, init) => {
    const url = new URL(String(input), 'http://localhost')
    for (const [name, value] of [...url.searchParams, ...new URLSearchParams(String(init?.body ?? ''))]) {
      // "null" counts only as the whole value, since it may be part of a word; the others count
      // anywhere.
      if (/undefined|NaN|\[object|^null$/.test(value)) blame(`${url.searchParams.get('r')} is asked with ${name}=${value}`)
    }
    // These answers aren't counted as waiting. One that throws becomes a rejected promise, as the
    // function is async, just like a lost connection.
    if (instead) return instead()
    waiting++
    // The shop gets no abort signal, so an answer runs on when its page is gone. `finally` counts
    // down after failures too; otherwise `settle` would never end.
    return shop(url, { ...init, signal: null }).finally(() => { waiting-- })
  }
  process.on('unhandledRejection', blame)
  vi.spyOn(console, 'log').mockReturnValue()
  // Each argument is blamed by itself, so an Error keeps its stack. Warnings are joined instead,
  // as they come in pieces.
  vi.spyOn(console, 'error').mockImplementation((...words) => words.forEach(blame))
  vi.spyOn(console, 'warn').mockImplementation((...words) => { if (words[0] !== 'request') blame(words.join(' ')) })
})

/** Each test walks many screens. */
vi.setConfig({ testTimeout: 900_000 })

beforeEach(() => {
  faults = []
  // `setImmediate` stays real, because `settle` needs it to let the real event loop turn.
  vi.useFakeTimers({ now, toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
})
afterEach(() => { vi.useRealTimers() })

/**
 * Lets timers run until all answers have come, and some more. Code that is asked for meanwhile comes by the real clock; looking for it
 * takes longer than a turn.
 */
async function settle(turns: number): Promise<void> {
  // While an answer is on its way the count starts over, so the loop ends only after `turns` quiet
  // rounds: `settle(45)` lets 45 × 50 = 2250 ms of timers pass after the last answer.
  for (let left = turns; left > 0; left = waiting ? turns : left - 1) {
    // As this is slow, it is done only now and then: of 45 quiet turns at 40, 30, 20, 10, 2 and 1.
    if (!waiting && (left < 3 || left % 10 === 0)) await vi.dynamicImportSettled()
    await vi.advanceTimersByTimeAsync(waiting ? stride : 50)
    // Advancing the timers moves the faked date as well. It is put back, so that countdowns read
    // the same however many turns were needed.
    vi.setSystemTime(now)
    await new Promise(setImmediate)
  }
}

/** What the shopper reads, with amounts in one form: "5" and "5.00" are the same. */
function read(node: Node = document.body): string {
  if (node instanceof Text) return node.data
  const { style, placeholder, value } = node as HTMLInputElement
  if (style?.display === 'none') return ''
  // What a field holds is not among its child nodes, so its hint and value are added.
  const words = [placeholder, value, ...Array.from(node.childNodes, child => read(child))].filter(Boolean).join('\n')
  // "5.00" becomes "5", "5.50" becomes "5.5", and "5.05" stays. A line break before the dot goes
  // too, so decimals in an element of their own read like the rest.
  return words.replace(/\n?\.(\d*?)0*(?!\d)/g, (_, decimals: string) => decimals && '.' + decimals)
}

async function open(route: Route): Promise<string> {
  // Dialogs, the toast and the coupons of the former screen would otherwise be read as part of the
  // next.
  Object.assign(feedback, { modals: [], toast: null })
  Object.assign(central, { __currentPage: '/pages/index/index', get_coupon_list: [] })
  // Not awaited: `settle` sees this answer through together with those of the screen.
  void getStoreData()
  await reLaunch({ url: '/pages/test/test' })
  tapped() // whoever has left a login and goes on is asked again
  await reLaunch({ url: address(`/${route}`, queries[route]) })
  await settle(45)
  return check()
}

/**
 * Called once things have settled, when a loading sign should be gone. Only the first piece of
 * nonsense in a text is blamed.
 */
function check(): string {
  const text = read()
  const found = nonsense.exec(text)
  if (found) blame(found[0])
  if (feedback.loading) blame('still loading')
  return text
}

/** Of many cards or rows two are enough. */
const kindOf = ({ className, textContent }: HTMLElement): string => className || textContent

/** Behind the counter of a shop stands its merchant. */
const whose = (route: Route, name: string): string => name && route.startsWith('mch/m/') ? 'gao' : name

const enter = (name: string): void => name ? logIn(openSession(shoppers.find(({ username }) => username === name)!)) : logOut()

test.each(['', 'lin'])('screens show the same, however the server writes it (%s)', async name => {
  const tidy = new Map<Route, string>()
  // Seed 0 has to come first: its texts are what the other seeds are compared with. The empty name
  // is a visitor who hasn't logged in.
  for (const seed of [0, ...seeds]) {
    for (const route of screens) {
      setDisorder(`${seed} gaps empties figures flags zeros seconds=.3`)
      place = `${route} (${seed})`
      enter(whose(route, name))
      const text = await open(route)
      if (!seed) {
        // "没有加载出来" says that something didn't load, mostly for want of a parameter. Once there are
        // faults, these may be the cause, so the hint is left out.
        if (!faults.length) expect.soft(text, `${route} may need an entry in the table of queries`).not.toContain('没有加载出来')
        tidy.set(route, text)
      } else if (text !== tidy.get(route)) {
        expect.soft(text, place).toBe(tidy.get(route))
      }
    }
  }
  expect(faults).toEqual([])
})

/** There a refusal says that nothing can be ordered. */
const heeds = (route: Route): boolean => route.includes('order-submit')

test.each([
  ['is refused', () => Response.json({ code: 1, msg: '稍后再试', data: null })],
  ['meets a fault', () => Response.json({ code: 500, msg: 'Internal Server Error' }, { status: 500 })],
  ['gets no answer', () => { throw new TypeError('Failed to fetch') }],
])('a screen that loads again and %s stays as it is', async (_, answer) => {
  setDisorder()
  for (const route of screens.filter(route => !heeds(route))) {
    enter(whose(route, 'lin'))
    await open(route)
    // The number of dialogs is kept, since a failed reload may not add one.
    const [page, questions] = [pages.at(-1)!, feedback.modals.length]
    const text = read(page.vm!.$el)
    // Set only now, after the screen has loaded with good answers; it is taken back before the
    // next one opens.
    instead = answer
    // Everything is reported as changed, and the page then hidden and shown like one that is
    // returned to, so whatever reloads on either occasion meets the bad answer.
    changed('money', 'orders', 'coupons', 'cart', 'roles', 'merchant', 'meanwhile')
    callHook(page, 'onHide')
    callHook(page, 'onShow')
    await settle(10)
    instead = undefined
    expect.soft([currentPage()?.route, feedback.modals.length], route).toEqual([page.vm!.route, questions])
    expect.soft(read(page.vm!.$el), route).toBe(text)
  }
})

test('a fault of the server drives nobody out of a page, nor does it speak for the page', async () => {
  setDisorder()
  for (const route of screens) {
    enter(whose(route, 'lin'))
    // Unlike above, the first load already meets the fault.
    instead = () => Response.json({ code: 500, msg: 'Internal Server Error' }, { status: 500 })
    await open(route)
    // Read after opening, as a screen may lead elsewhere by itself. What counts is that answering
    // the dialogs moves nobody on.
    const own = currentPage()
    // The list is copied because an answer may change it. Dialogs with a single button are
    // confirmed, a "系统错误" (system error) that offers a choice is declined, and other questions
    // stay open.
    for (const { title, showCancel, answer } of [...feedback.modals]) if (!showCancel || title === '系统错误') answer(!showCancel)
    await settle(5)
    instead = undefined
    expect.soft(currentPage()?.route, route).toBe(own?.route)
    expect.soft(read(), route).not.toContain('Internal Server Error')
  }
})

test('screens stand and can be tapped when answers have holes or get lost', async () => {
  stride = 200 // they take up to two seconds, and no text is compared
  for (const seed of seeds) for (const route of screens) {
    const start = async () => {
      setDisorder(String(seed))
      enter(whose(route, 'lin'))
      await open(route)
      return currentPage()
    }
    place = `${route} (${seed})`
    let own = await start()
    // It outlives a fresh start of the screen, so the walk goes on with what is left instead of
    // beginning again.
    const tapped: string[] = []
    for (;;) {
      tappable = new Set([...tappable].filter(({ isConnected }) => isConnected))
      // Looked up anew after every tap, as each may change the screen. The two taps on a kind may
      // both hit the same element.
      const next = [...tappable].find(element => !element.closest('[style*="display: none"]')
        && tapped.filter(kind => kind === kindOf(element)).length < 2)
      if (!next) break
      tapped.push(kindOf(next))
      place = `${route} (${seed}), tap on ${kindOf(next)}`
      // `settle` puts the clock back, so this is needed before every tap.
      vi.setSystemTime(now + 1) // Vue ignores taps on what has just appeared
      try { next.click() } catch (fault) { blame(fault) }
      await settle(2)
      check()
      // The topmost dialog is confirmed, so what lies behind a question is run as well.
      feedback.modals.at(-1)?.answer(true)
      // Pages are compared by identity: a tap that led away, even to another page of the same
      // route, has the screen opened again.
      if (currentPage() !== own) own = await start()
    }
  }
  expect(faults).toEqual([])
})
