// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { findGroup, groupGoods } from '../../../../demo/groups.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, soon, tap } from '../../../../tests/client'
import { address, readRecord } from '@/core/address'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'

// Before each test, since the order page that most of them lead to belongs to a shopper.
beforeEach(() => logIn(openSession(shoppers[0]!)))

const price = () => document.querySelector('.picker .price')!.textContent
const invitation = { oid: 902, group_id: 241 }

// The taps open the picker and choose; the button then confirms. 单独购买 is therefore tapped twice:
// the first tap changes the price to ￥39.90, the second buys. Buying alone also drops the friend's
// group, so group_id and parent_id become 0.
test.each([
  ['opens a group of five', {}, ['拼团', '5人团', '5斤装'], '拼团', '￥24.90', { type: 'GROUP_BUY', group_id: 241, parent_id: 0 }],
  ['joins a friend', invitation, ['参团', '5斤装'], '参团', '￥24.90', { type: 'GROUP_BUY_C', group_id: 241, parent_id: '902' }],
  ['buys alone after all', invitation, ['参团', '5斤装', '单独购买'], '单独购买', '￥39.90', { type: 'ONLY_BUY', group_id: 0, parent_id: 0 }],
])('a shopper who %s pays the price that the picker shows', async (_, query, taps, button, shown, bought) => {
  await openClient(address('/pt/details/details', { gid: 24, ...query }))
  await soon(() => expect(document.querySelector('h1')).not.toBeNull())
  // The offer has to show the price of the invited group before anything is chosen: 24.90 is 15.00
  // less than the 39.90 for one alone.
  if ('oid' in query) expect(document.querySelector('.prices')!.parentElement!.textContent).toMatch(/^￥24\.90.*5人拼团拼团立省¥15\.00/)
  for (const words of taps) await tap(words)
  expect(price()).toBe(shown)
  // The choices alone must not leave the page; only the last tap does.
  expect(currentPage()!.route).toBe('pt/details/details')
  await tap(button)
  await soon(() => expect(currentPage()!.route).toBe('pt/order-submit/order-submit'))
  expect(readRecord(currentPage()!.options.goods_info)).toMatchObject({ goods_id: 24, num: 1, ...bought })
  // The order page works out its price from goods_info, and it has to agree with the picker.
  await soon(() => expect(currentPage()!.$el.querySelector('.goods .price').textContent).toBe(shown))
})

test('an invitation holds where the server doesn\'t tell about the group', async () => {
  // Not awaited yet: the page asks for the group while it opens, so the refusal has to be in place
  // before that.
  const opened = openClient(address('/pt/details/details', { gid: 24, ...invitation }))
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) =>
    input.includes('group-info') ? Promise.resolve(Response.json({ code: 1, msg: '没有权限' })) : shop(input, init))
  await opened
  await soon(() => expect(document.querySelector('h1')).not.toBeNull())
  for (const words of ['参团', '5斤装']) await tap(words)
  expect(price()).toBe('￥24.90')
  await tap('参团')
  await soon(() => expect(currentPage()!.route).toBe('pt/order-submit/order-submit'))
  // Without the group's data both ids are taken from the address and so are strings, unlike the
  // number 241 above.
  expect(readRecord(currentPage()!.options.goods_info)).toMatchObject({ type: 'GROUP_BUY_C', group_id: '241', parent_id: '902' })
})

test('the page says how many buy together at the price that it shows, and what that saves', async () => {
  await openClient('/pt/details/details?gid=24')
  await soon(() => expect(document.querySelector('h1')).not.toBeNull())
  const offer = () => document.querySelector('.prices')!.parentElement!.textContent
  for (const words of ['拼团', '5人团']) await tap(words)
  // The saving is measured against buying alone in the chosen size: 29.90 + 10.00 and 24.90 +
  // 15.00 both make 39.90, and 52.90 + 15.00 makes 67.90. Choosing a goods size has to change both
  // prices while the group of five stays chosen.
  expect(offer()).toMatch(/^￥29\.90.*2人拼团拼团立省¥10\.00/)
  await tap('5斤装')
  expect(offer()).toMatch(/^￥24\.90.*5人拼团拼团立省¥15\.00/)
  await tap('9斤装')
  expect(offer()).toMatch(/^￥52\.90￥67\.90.*5人拼团拼团立省¥15\.00/)
})

test('a goods with one size of groups can be bought together', async () => {
  // Taken from the demo data by its one size of groups, so there is no number of people to choose
  // from.
  await openClient('/pt/details/details?gid=' + groupGoods.find(({ sizes }) => sizes.length === 1)!.goods.id)
  await soon(() => expect(document.querySelector('h1')).not.toBeNull())
  await tap('拼团')
  // Takes the first button in each group that isn't chosen yet. The first 拼团 opens the picker, the
  // second confirms.
  for (const group of document.querySelectorAll('.groups > *')) group.querySelector<HTMLElement>('button:not(.checked)')?.click()
  await tap('拼团')
  await soon(() => expect(currentPage()!.route).toBe('pt/order-submit/order-submit'))
})

test('whoever comes too late for a group is offered a new one', async () => {
  // This group is already complete, so the invitation can't be taken up any more.
  await openClient(address('/pt/details/details', { gid: 24, oid: 20251997, group_id: 241 }))
  await soon(() => expect(document.querySelector('.bar-bottom')!.textContent).toContain('拼团'))
})

test('whoever has joined the friend\'s group is offered one of their own at its price, without a warning', async () => {
  await openClient(address('/pt/details/details', { gid: 24, oid: 903, group_id: 241 }))
  const offer = () => document.querySelector('.bar-bottom')!.textContent
  await soon(() => expect(offer()).toContain('¥24.90参团'))
  const { id, nickname, avatar_url } = shoppers[0]!
  // The shopper enters the group behind the page's back, as if the order had been made elsewhere;
  // changed() then makes the page load the group again.
  findGroup(903)!.members.push({ shopper: id, nickname, avatar_url })
  // Cleared so that a toast found below can only come from the reload.
  feedback.toast = null
  changed('orders')
  await soon(() => expect(offer()).toContain('¥29.90拼团'))
  expect(feedback.toast).toBeNull()
})
