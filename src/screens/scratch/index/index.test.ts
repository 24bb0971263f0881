// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled } from '../../../../tests/client'
import { feedback } from '@/platform/feedback'
import { reLaunch } from '@/platform/stack'
import { storage } from '@/platform/storage'

/** What the game answers instead of the sample shop. */
let answers: Record<string, object | undefined>

/**
 * An answer with one card worth points, and two chances left. The same shape serves the first card
 * and the one that follows a claim.
 */
const card = (id: number, num: number) => ({ list: { id, type: 3, num }, oppty: 2 })

// Each test starts from a logged-in shopper and a card of 50 points. The answers are built anew,
// so what one test puts in or takes out doesn't reach the next.
beforeEach(() => {
  feedback.modals.length = 0
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
  answers = { setting: { code: 0, data: { setting: { deplete_register: '0' } } }, index: { code: 0, data: card(1, 50) } }
})

const asked: string[] = []
/**
 * The client opens on another page first, because the stub has to wrap the fetch that is there
 * once the client runs. Only then is the game launched, so its first questions already meet the
 * answers above.
 */
async function openGame(): Promise<void> {
  await openClient('/pages/test/test')
  const shop = globalThis.fetch
  asked.length = 0
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    // The slash may be encoded: both scratch/receive and scratch%2Freceive give "receive". Other
    // addresses give an empty name, which no answer has, and go to the sample shop.
    const [, name = ''] = /scratch(?:%2F|\/)([a-z-]+)/.exec(input) ?? []
    if (!(name in answers)) return shop(input, init)
    asked.push(name)
    // A name that is listed with undefined stands for a lost connection, whereas a name that isn't
    // listed is left to the shop. That is why the check above uses "in" and not the value.
    const answer = answers[name]
    if (!answer) throw new TypeError('connection lost')
    return Response.json(answer)
  })
  await reLaunch({ url: '/scratch/index/index' })
  await vi.waitFor(() => expect(foil()).not.toBeNull(), 20_000)
}

/**
 * A foil that is fading out may still be in the document; it must not be taken for the one that
 * can be scratched. For the same reason the helpers below take the last match.
 */
const foil = () => document.querySelector('canvas:not(.lift-leave-active)')
const text = () => [...document.querySelectorAll('.prize p')].at(-1)?.textContent
const button = (label: string) => [...document.querySelectorAll('button')].findLast(({ textContent }) => textContent === label)

async function scratch(): Promise<void> {
  // The foil can be opened by keyboard too, which spares the test drawing strokes on a canvas.
  foil()!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await settled()
}

test('a claimed card shows its own prize, and the next one waits under a new foil', async () => {
  await openGame()
  // The answer to a claim already brings the next card. The dialog must still name the 50 points
  // of the claimed one; the 70 show after it is closed.
  answers.receive = { code: 0, data: card(2, 70) }
  await scratch()
  expect(document.querySelector('[role=dialog]')!.textContent).toContain('恭喜获得50积分')
  expect(foil()).toBeNull()
  button('再刮一次')!.click()
  await settled()
  expect(text()).toBe('70积分')
  expect(foil()).not.toBeNull()
})

test.each([
  [{ type: 3, num: 50 }, '奖品已放入您的账号'],
  [{ type: '4', gift: '手冲壶' }, '请到“我的中奖记录”填写收货地址领取'],
])('whoever wins %o reads where it is', async (prize, words) => {
  answers.index = { code: 0, data: { list: { id: 1, ...prize }, oppty: 2 } }
  await openGame()
  answers.receive = { code: 0, data: card(2, 70) }
  await scratch()
  expect(document.querySelector('[role=dialog] small')!.textContent).toBe(words)
})

// A plain refusal leaves the card as it was. An empty message from the server is replaced by a
// general one, so that the modal is never blank here.
test.each([
  ['人太多了，请再试一次', '人太多了，请再试一次'], ['', '网络异常，请稍后重试'],
])('a claim refused with "%s" says "%s" and keeps the card for another try', async (msg, words) => {
  await openGame()
  answers.receive = { code: 1, msg }
  await scratch()
  expect(feedback.modals.map(({ content }) => content)).toEqual([words])
  expect(text()).toBe('50积分')
  expect(foil()).not.toBeNull()
  expect(document.body.textContent).not.toContain('恭喜获得')
})

test.each([
  ['was lost', undefined, '没有收到结果，可能已经提交。请先核对我的中奖记录，避免重复提交'],
  ['was refused, since the card is used', { code: 1, msg: '这张卡已经刮过了' }, '这张卡已经刮过了'],
])('after a claim that %s the shop is asked which card counts', async (_, claim, words) => {
  await openGame()
  answers.receive = claim
  // The shop now holds another card than the page does. Seeing 70 instead of 50 proves that the
  // page asked again after the claim failed.
  answers.index = { code: 0, data: card(2, 70) }
  await scratch()
  expect(text()).toBe('70积分')
  expect(feedback.modals.map(({ content }) => content)).toEqual([words])
  expect(feedback.loading).toBeNull()
})

test.each([
  ['the claim', {}], ['the claim and what counts now', { index: undefined }],
])('where %s got lost, the card lies under a new foil', async (_, lost) => {
  await openGame()
  const rubbed = foil()
  // Assigning undefined keeps the name in answers, so these requests fail instead of reaching the
  // sample shop.
  Object.assign(answers, { receive: undefined }, lost)
  await scratch()
  expect(foil()).not.toBeNull()
  // The canvas must be a new element, since the old one has been rubbed.
  expect(foil()).not.toBe(rubbed)
  expect(text()).toBe('50积分')
})

test('the last card is shown; the one after it can\'t be scratched', async () => {
  await openGame()
  answers.receive = { code: 0, msg: '', data: { list: '', oppty: '0' } }
  await scratch()
  button('再刮一次')!.click()
  await settled()
  // Forgets the requests so far, the claim of the last card among them, so that the list shows
  // whether the scratch below sends another. With no chance left it must not.
  asked.length = 0
  await scratch()
  expect(text()).toBe('谢谢参与')
  expect(feedback.modals.map(({ content }) => content)).toEqual(['机会已用完'])
  expect(asked).toEqual([])
})
