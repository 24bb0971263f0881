// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, soon, tap } from '../../tests/client'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { callHook, pages, reLaunch } from '@/platform/stack'

/**
 * A refusal comes with HTTP status 200; only `code: 1` marks it, and `msg` holds the shop's
 * reason.
 */
const off = () => Response.json({ code: 1, msg: '功能未开启' })
/**
 * Thrown inside the async `fetch` below, this becomes a rejected promise, as with a connection
 * that fails.
 */
const lost = () => { throw new TypeError('Failed to fetch') }

/** What becomes of a question, by its endpoint. */
let answers: Record<string, () => Response> = {}
beforeEach(() => logIn(openSession(shoppers[0]!)))

/** Opens a page to which the shop answers otherwise. */
async function open(url: string): Promise<void> {
  // The replacement goes in between the client's start and `reLaunch`, so that the first questions
  // of the page at `url` already meet `answers`.
  await openClient('/pages/test/test')
  const shop = globalThis.fetch
  globalThis.fetch = async (input, init) => {
    const { searchParams } = new URL(String(input), 'http://localhost')
    // The key is the parameter `r` without "api/", so "api/coupon/index" finds
    // `answers['coupon/index']`. The record is read at each request, which lets a test change the
    // answer while the page stays open. An endpoint without an entry goes on to the demo shop.
    return answers[searchParams.get('r')!.replace('api/', '')]?.() ?? shop(input, init)
  }
  await reLaunch({ url })
  await soon(() => expect(told().length).toBeGreaterThan(0))
}
const told = () => [...document.querySelectorAll('.no-data-tip p')].map(({ textContent }) => textContent)

test.each<[endpoint: string, url: string, otherwise: string]>([
  ['coupon/index', '/pages/coupon/coupon', '优惠券没有加载出来'],
  ['step/activity', '/step/dare/dare', '挑战没有加载出来'],
])('a page tells why the shop has refused what it lacks, as long as that is the last answer (%s)', async (endpoint, url, otherwise) => {
  answers = { [endpoint]: off }
  await open(url)
  expect(told()).toEqual(['功能未开启'])
  const trouble = () => Response.json({ code: 500, msg: 'SQLSTATE[HY000]' }, { status: 500 })
  // A refusal precedes each of the other answers, so its words are on screen and have to give way.
  // An empty `msg` and a failure with status 500 both bring the page's own sentence, not the
  // server's text.
  for (const answer of [lost, off, () => Response.json({ code: 1, msg: '' }), off, trouble]) {
    answers = { [endpoint]: answer }
    await tap('重新加载')
    expect(told()).toEqual([answer === off ? '功能未开启' : otherwise])
  }
  feedback.modals = []
  answers = {}
  await tap('重新加载')
  expect(told()).toEqual([])
})

test('what the shop has said goes, too, once the page has asked by itself without an answer', async () => {
  answers = { 'default/index': off }
  await open('/pages/diy/index?page_id=2')
  expect(told()).toEqual(['功能未开启'])
  answers = { 'default/index': lost }
  // Hiding and showing the page makes it ask again without a tap.
  for (const hook of ['onHide', 'onShow'] as const) callHook(pages.at(-1)!, hook)
  await soon(() => expect(told()).toEqual(['页面没有加载出来']))
})

test.each([
  ['refused', off, ['功能未开启', '功能未开启']],
  ['lost', lost, ['商品没有加载出来', '专题没有加载出来']],
  ['answered', undefined, ['功能未开启']],
])('no refusal stands for a question that it doesn\'t belong to: the other one is %s', async (_, other, words) => {
  // In the case "answered", `other` is undefined and spreads nothing, so the demo shop answers the
  // second question and one notice remains.
  answers = { 'user/favorite-list': off, ...other && { 'user/topic-favorite-list': other } }
  await open('/pages/favorite/favorite')
  await soon(() => expect(told()).toEqual(words))
})
