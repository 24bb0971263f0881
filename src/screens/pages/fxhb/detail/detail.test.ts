// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { findPacket, joinPacket } from '../../../../../demo/red-packets.ts'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../../tests/client'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { placesOf } from './packet'

beforeEach(() => { storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token) })

const text = () => currentPage()!.$el.textContent as string
/**
 * Repeated clicks hit the same button with no pause between them, as in a hasty double tap; only
 * then is the page given time.
 */
const tap = async (label: string, times = 1) => {
  const button = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === label)!
  for (let time = 0; time < times; time++) button.click()
  await settled()
}

test.each([
  ['a friend\'s', 801, ['还差2人即可瓜分20元红包', '一起拆红包'], ['手气', '邀请好友一起拆']],
  ['a split', 802, ['已成功瓜分红包', '满40可用', '手气最佳'], ['后结束', '一起拆红包']],
  ['an expired', 803, ['超过规定时间'], ['后结束', '手气', '邀请好友']],
  ['a split one of others', 804, ['已被瓜分完了', '手气最佳'], ['立即使用']],
])('%s packet', async (_, id, shown, hidden) => {
  await openClient('/pages/fxhb/detail/detail?id=' + id)
  // The first of the shown words is waited for. The hidden ones are looked for only after that,
  // since on a page still loading they would be missing anyway.
  await soon(() => expect(text()).toContain(shown[0]))
  for (const words of shown) expect(text()).toContain(words)
  for (const words of hidden) expect(text()).not.toContain(words)
})

test('whoever helps takes a place; a second time the shop says no, and the page shows what has become of the packet', async () => {
  await openClient('/pages/fxhb/detail/detail?id=801')
  await soon(() => expect(text()).toContain('一起拆红包'))
  // Two quick clicks may take one place only: 2 missing become 1. Had the second click been sent
  // as well, the shop would have said 您已经帮忙拆过了 instead.
  await tap('一起拆红包', 2)
  await soon(() => expect(text()).toContain('还差1人'))
  expect(feedback.toast?.title).toBe('拆红包成功，等小伙伴到齐')
  await tap('一起拆红包')
  expect(feedback.toast?.title).toBe('您已经帮忙拆过了')
  expect(feedback.loading).toBeNull()
  // Another shopper takes the last place without the page knowing. The next tap is therefore
  // refused as too late, and the page has to load the packet anew to show the shares.
  joinPacket(findPacket(801)!, shoppers[2]!)
  await tap('一起拆红包')
  expect(feedback.toast?.title).toContain('来晚了')
  await soon(() => expect(text()).toContain('看看大家手气'))
})

test('a new packet replaces the page that opened it, and asks for friends', async () => {
  await openClient('/pages/fxhb/open/open')
  await soon(() => expect(text()).toContain('20元红包已包好'))
  await tap('领取')
  await soon(() => expect(text()).toContain('还差4个人即可拆红包'))
  const { id } = currentPage()!.options
  await openClient('/pages/fxhb/open/open')
  // Opening a packet a second time must lead to the one that is already running, with the same id,
  // and not to another.
  await soon(() => expect(currentPage()!.options).toEqual({ id }))
})

test('free places count, however they are written', () => {
  const guest = { nickname: '大橘' }
  // One guest and four ways of writing a free place give five entries in their order, so the
  // length still tells how many places there are. An empty string instead of the list gives none.
  expect(placesOf({ hongbao_list: [guest, null, 0, '', []] })).toEqual([guest, undefined, undefined, undefined, undefined])
  expect(placesOf({ hongbao_list: '' })).toEqual([])
})
