// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../tests/client'
import { setUser } from '@/core/user'
import { feedback } from '@/platform/feedback'
import { currentPage, goBack, navigateTo, pages } from '@/platform/stack'
import { storage } from '@/platform/storage'

/**
 * Makes the named shopper the one who uses the client: the token goes to storage, the record to
 * setUser. A second call in a test replaces both. The name must be among the demo's shoppers, as
 * the lookup isn't checked.
 */
const enter = (name: string) => {
  const user = openSession(shoppers.find(({ username }) => username === name)!)
  storage.set('ACCESS_TOKEN', user.access_token)
  setUser(user)
}
// Windows are kept in a shared object, so one left open by a test would show up in the next. A
// test that needs someone other than lin calls enter again before it opens the client.
beforeEach(() => {
  feedback.modals = []
  enter('lin')
})

const buttons = (within = '') => [...document.querySelectorAll<HTMLElement>(within + ' button')]
const nameOf = (button: HTMLElement) => button.getAttribute('aria-label') ?? button.textContent?.trim()
const labels = (within: string) => buttons(within).map(nameOf)
/**
 * Takes the first button in the whole document with exactly this name, and fails the test where
 * there is none.
 */
const tap = async (text: string) => {
  buttons().find(button => nameOf(button) === text)!.click()
  await settled()
}

// Bargain 704 comes twice: its owner may only buy at the lowest price, while another shopper is
// led to a bargain of their own. The lists are compared whole and in order, so an extra button
// fails, too.
test.each([
  ['running', 703, 'lin', ['立即购买', '喊好友砍价']],
  ['at its lowest price', 704, 'lin', ['立即购买']],
  ['over', 702, 'lin', ['去砍价会场看看']],
  ['a friend\'s', 704, 'new', ['我也要砍价']],
])('a bargain that is %s leads on', async (_, id, name, ways) => {
  enter(name)
  await openClient('/bargain/activity/activity?order_id=' + id)
  await soon(() => expect(labels('.ways')).toEqual(ways))
  expect(document.querySelector('[aria-label=砍价成功]')).toBeNull()
})

test('whoever comes back sees what friends have cut meanwhile', async () => {
  await openClient('/bargain/activity/activity?order_id=703')
  const cut = () => /已砍([\d.]+)/.exec(document.querySelector('.activity')!.textContent!)?.[1]
  await soon(() => expect(cut()).toBeDefined())
  const before = cut()
  await navigateTo({ url: '/bargain/rule/rule' })
  const { access_token } = openSession(shoppers.find(({ username }) => username === 'gao')!)
  // The friend's token goes into the address, while storage keeps lin's. The price falls on the
  // server only, and the page learns of it by asking again.
  await fetch('/?r=api/bargain/bargain&order_id=703&access_token=' + access_token)
  goBack()
  await soon(() => expect(Number(cut())).toBeGreaterThan(Number(before)))
})

test('whoever helps a friend sees how much it was, once', async () => {
  const open = () => openClient('/bargain/activity/activity?order_id=705')
  const told = () => document.querySelector('[role=dialog] p')?.textContent
  await open()
  await soon(() => expect(told()).toMatch(/^你一出手就帮高远山砍了\d+\.\d\d元$/))
  await tap('关闭')
  expect(told()).toBeUndefined()
  await open()
  // The buttons must be there first: a window is also missing while the page still loads, and the
  // next check would then prove nothing.
  await soon(() => expect(labels('.ways')).toEqual(['我也要砍价']))
  expect(document.querySelector('[role=dialog]')).toBeNull()
})

test('whoever wants to bargain, too, comes back to the friend\'s bargain without the window that led on', async () => {
  enter('new')
  const friends = await openClient('/bargain/activity/activity?order_id=703')
  await soon(() => expect(labels('[role=dialog]')).toContain('我也要砍价'))
  // Searched within the window, because the page below offers a button of the same name to a
  // friend's visitor.
  buttons('[role=dialog]').find(button => nameOf(button) === '我也要砍价')!.click()
  await soon(() => expect(currentPage()!.route).toBe('bargain/goods/goods'))
  goBack()
  // Compares the page object itself, so a new page with the same address would not do.
  await soon(() => expect(currentPage()).toBe(friends))
  expect(document.querySelector('[role=dialog]')).toBeNull()
})

// Each row has its own shopper, since a second visit by the same one tells of no cut.
test.each([
  ['not at all', 'clerk', () => { throw new TypeError('Failed to fetch') }],
  ['without its record', 'new', () => Response.json({ code: 0, data: null })],
])('a cut is told although the bargain itself arrives only with the second try, and first %s', async (_, name, first) => {
  enter(name)
  await openClient('/pages/address/address')
  const answer = globalThis.fetch
  // Only the bargain's record fails. Other requests pass through, so the cut can be made while the
  // page has nothing to show yet, and must still be told after the reload.
  globalThis.fetch = async (input, init) => String(input).includes('bargain/activity') ? first() : answer(input, init)
  await navigateTo({ url: '/bargain/activity/activity?order_id=705' })
  await soon(() => expect(labels('.activity')).toContain('重新加载'))
  globalThis.fetch = answer
  await tap('重新加载')
  await soon(() => expect(document.querySelector('[role=dialog] p')?.textContent).toMatch(/^你一出手就帮高远山砍了/))
})

test('a bargain that the server refuses says why and leads to the venue', async () => {
  await openClient('/bargain/activity/activity?order_id=1')
  await soon(() => expect(document.querySelector('.activity')!.textContent).toContain('没有找到这次砍价'))
  await tap('去砍价会场看看')
  await soon(() => expect(currentPage()?.route).toBe('bargain/list/list'))
})

test('a shared goods opens above the venue, and its bargain is bought at the price that friends have reached', async () => {
  await openClient('/bargain/list/list?goods_id=9&user_id=3')
  // The way back opens the venue anew for whoever has logged in meanwhile, and must not lead here again.
  await soon(() => expect(pages.map(({ url }) => url)).toEqual(['/bargain/list/list', '/bargain/goods/goods?goods_id=9&user_id=3']))
  await soon(() => expect(labels('footer')).toEqual(['立即购买', '找人帮砍']))
  await tap('立即购买')
  // The checkout's address made by bargainCheckout carries the bargain's id and no price, so this
  // figure has to come from the server.
  await soon(() => expect(document.querySelector('.merchant')!.textContent).toContain('￥149.00'))
})
