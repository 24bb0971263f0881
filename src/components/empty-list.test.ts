// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, soon, tap } from '../../tests/client'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { reLaunch } from '@/platform/stack'

const off = () => Response.json({ code: 1, msg: '功能未开启' })
const lost = () => { throw new TypeError('Failed to fetch') }

/** What becomes of a question, by its endpoint. */
let answers: Record<string, () => Response> = {}
beforeEach(() => logIn(openSession(shoppers[0]!)))

/** Opens a page to which the shop answers otherwise. */
async function open(url: string): Promise<void> {
  await openClient('/pages/test/test')
  const shop = globalThis.fetch
  globalThis.fetch = async (input, init) => {
    const { searchParams } = new URL(String(input), 'http://localhost')
    return answers[searchParams.get('r')!.replace('api/', '')]?.() ?? shop(input, init)
  }
  await reLaunch({ url })
  await soon(() => expect(told().length).toBeGreaterThan(0))
}
const told = () => [...document.querySelectorAll('.no-data-tip p')].map(({ textContent }) => textContent)

test('a page tells why the shop has refused what it lacks, as long as that is the last answer', async () => {
  answers = { 'coupon/index': off }
  await open('/pages/coupon/coupon')
  expect(told()).toEqual(['功能未开启'])
  const trouble = () => Response.json({ code: 500, msg: 'SQLSTATE[HY000]' }, { status: 500 })
  for (const answer of [lost, off, () => Response.json({ code: 1, msg: '' }), off, trouble]) {
    answers = { 'coupon/index': answer }
    await tap('重新加载')
    expect(told()).toEqual([answer === off ? '功能未开启' : '优惠券没有加载出来'])
  }
  feedback.modals = []
  answers = {}
  await tap('重新加载')
  expect(told()).toEqual([])
})

test.each([
  ['refused', off, ['功能未开启', '功能未开启']],
  ['lost', lost, ['商品没有加载出来', '专题没有加载出来']],
  ['answered', undefined, ['功能未开启']],
])('no refusal stands for a question that it doesn\'t belong to: the other one is %s', async (_, other, words) => {
  answers = { 'user/favorite-list': off, ...other && { 'user/topic-favorite-list': other } }
  await open('/pages/favorite/favorite')
  await soon(() => expect(told()).toEqual(words))
})
