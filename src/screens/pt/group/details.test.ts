// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { findGroup } from '../../../../demo/groups.ts'
import { shop } from '../../../../demo/shop.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../../tests/client'
import { awaitShop } from '@/buying/payment/lock'
import { address, readRecord } from '@/core/address'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'

/**
 * The first and the third shopper: lin is a member of the groups used here, gao a stranger to
 * them.
 */
const [lin, , gao] = shoppers
beforeEach(() => { feedback.modals.length = 0 })

/**
 * Logs in before opening, because what a group offers depends on who looks. It returns once the
 * group is on the screen.
 */
async function open(shopper = lin!, oid: number, route: '/pt/group/details' | '/pages/order-group/details' = '/pt/group/details') {
  logIn(openSession(shopper))
  await openClient(address(route, { oid }))
  await soon(() => expect(document.querySelector('.group')).not.toBeNull())
}
/**
 * The labels of the group's buttons in one string, which is empty where it offers nothing.
 */
const offered = () => [...document.querySelectorAll('.group button')].map(({ textContent }) => textContent).join(' ')

// The same group is shown to a stranger and to a member: an open one can be joined by the first
// and shared by the second, while a complete one lets only the member start another.
test.each([
  ['takes friends, to a stranger', gao, 20251999, '还剩1人，仅剩', '我要参团'],
  ['takes friends, to a member', lin, 20251999, '还剩1人，仅剩', '邀请好友'],
  ['is complete, to a stranger', gao, 20251997, '拼团成功', ''],
  ['is complete, to a member', lin, 20251997, '拼团成功', '一键开团'],
  ['has run out of time', lin, 20251994, '超过有效时间，拼团失败', ''],
])('a group that %s', async (_, shopper, oid, words, buttons) => {
  await open(shopper, oid)
  expect(document.querySelector('.group p')!.textContent).toContain(words)
  expect(offered()).toBe(buttons)
})

test.each([
  ['/pt/group/details', 20251999, '我要参团'],
  ['/pages/order-group/details', 20251998, '该商品一键拼'],
] as const)('whoever joins on %s says how many; too many are cut to the limit', async (route, oid, join) => {
  await open(gao, oid, route)
  await tap(join)
  const quantity = document.querySelector<HTMLInputElement>('[aria-label=数量]')!
  quantity.value = '7'
  // Setting value from a script fires no event, so the page has to be told. The 7 is then cut to
  // 5, with a message, and 5 is what reaches the order.
  quantity.dispatchEvent(new Event('change'))
  expect(feedback.modals.map(({ content }) => content)).toEqual(['最多只允许购买5件'])
  // The first button of each group is enough, since any complete choice will do.
  for (const group of document.querySelectorAll('.groups > *')) group.querySelector('button')!.click()
  await tap('确认')
  await soon(() => expect(currentPage()!.route).toBe('pt/order-submit/order-submit'))
  expect(readRecord(currentPage()!.options.goods_info)).toMatchObject({ type: 'GROUP_BUY_C', parent_id: oid, num: 5 })
})

interface Answer { code: number, data: { goods: object } }

/** The group loads again and tells something else. */
function answering(change: (body: Answer) => object): Promise<void> {
  // Asks the demo shop itself and not the fetch that was there before, so changes don't pile up: a
  // second call starts from the plain answer again. Only the group's answer is changed.
  globalThis.fetch = async (input, init) => {
    const answer = await shop(new URL(String(input), 'http://localhost'), { ...init, signal: null })
    return String(input).includes('group-info') ? Response.json(change(await answer.json())) : answer
  }
  // Makes the open page load its group again, now through the fetch above.
  changed('orders')
  return settled(60)
}

// Both answers are possible shortly after a payment: the group isn't known yet, or it is known
// without the new member. Neither may show as an error or as an offer to join.
test.each([
  ['doesn\'t know', () => ({ code: 1, msg: '没有找到这个团' })],
  ['shows without its new member', (body: Answer) => ({ ...body, data: { ...body.data, inGroup: false } })],
])('a group that was just paid for, which the shop %s, opens by itself once it has heard of that', async (_, before) => {
  logIn(openSession(lin!))
  await openClient('/pt/index/index')
  const { fetch } = globalThis
  globalThis.fetch = async (input, init) => {
    const answer = await fetch(input, init)
    return String(input).includes('group-info') ? Response.json(before(await answer.json())) : answer
  }
  // Noted before the page opens, so that it takes the missing group for a payment on its way.
  awaitShop({ list: '/pt/order/order', ids: [20251999] }, true)
  await navigateTo({ url: '/pt/group/details?oid=20251999' })
  await soon(() => expect(currentPage()!.$el.textContent).toContain('付款正在确认，确认后显示拼团'))
  expect(feedback.modals).toEqual([])
  // From here on the shop tells the truth. Nothing reloads the page from outside: it has to ask
  // again on its own until lin is a member and can invite friends.
  globalThis.fetch = fetch
  await soon(() => expect(offered()).toBe('邀请好友'))
})

test('friends at the café save more with each one who joins', async () => {
  await open(lin, 20251998, '/pages/order-group/details')
  expect(document.querySelector('.group p')!.textContent).toContain('已参与3人')
  const saving = () => document.querySelector('.labels')!.textContent
  const before = saving()
  // At the café group_price is what the shopper saves, so 12.50 shows up unchanged in the label.
  await answering(body => ({ ...body, data: { ...body.data, goods: { ...body.data.goods, group_price: '12.50' } } }))
  expect([before, saving()]).toEqual([expect.stringMatching(/^当前省\d/), '当前省12.50'])
})

// The same awaited payment has two effects: at the café the shopper may order once more, in an
// ordinary group they have to wait.
test.each([
  ['may order again at the café', '/pages/order-group/details', 20251998, '该商品一键拼'],
  ['waits for the shop', '/pt/group/details', 20251999, '付款正在确认，确认后显示拼团'],
] as const)('whoever has just paid for a place beside a friend %s', async (_, route, oid, words) => {
  logIn(openSession(gao!))
  // The group is the second of two ids, so it has to be found anywhere in the list and not just at
  // its head.
  awaitShop({ list: '/pt/order/order', ids: [7, oid] }, true)
  await openClient(address(route, { oid }))
  await soon(() => expect(currentPage()!.$el.textContent).toContain(words))
  // The note would outlast this test and make the next ones wait for a payment.
  storage.remove('AWAITED_PAYMENTS')
})

test.each(['/pt/group/details', '/pt/details/details'] as const)('nobody joins a group twice on %s, as it was before', async route => {
  logIn(openSession(gao!))
  await openClient(address(route, { oid: 20251999, gid: findGroup(20251999)!.offer.goods.id }))
  // The payment is noted after the page has opened, so the button to join is still there. The tap
  // has to check again: it gives a toast and opens no picker.
  awaitShop({ list: '/pt/order/order', ids: [7, 20251999] }, true)
  await tap('参团')
  expect([feedback.toast?.title, document.querySelector('.picker')]).toEqual(['付款正在确认，请稍候', null])
  storage.remove('AWAITED_PAYMENTS')
})

test('a group that loads again keeps what is chosen, and all of it where the shop refuses; the last place closes the picker', async () => {
  await open(gao, 20251999)
  await tap('我要参团')
  await tap('白茶')
  // Undefined when the picker is closed or nothing in it is chosen.
  const chosen = () => document.querySelector('.picker .checked')?.textContent

  await answering(body => ({ ...body, data: { ...body.data, surplus: 7 } }))
  expect(document.querySelector('.group p')!.textContent).toContain('还剩7人')
  expect(chosen()).toBe('白茶')
  // A refusal has no data at all. The page keeps the group and the choice that it has, and shows
  // no dialog.
  await answering(() => ({ code: 1, msg: '没有找到这个团', data: null }))
  expect([chosen(), feedback.modals.length]).toEqual(['白茶', 0])
  // Despite its name, groupFail 1 is shown as a completed group: 拼团成功. Nobody can join it any
  // more, so the open picker has to close.
  await answering(body => ({ ...body, data: { ...body.data, groupFail: 1 } }))
  await soon(() => expect(currentPage()!.$data).toMatchObject({ show_attr_picker: false }))
  expect(document.querySelector('.group p')!.textContent).toContain('拼团成功')
})
