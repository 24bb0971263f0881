/*
 * Checks what a goods costs on its page and in its attribute picker, with neither page nor server.
 * Each row spreads its few changes over one sample record, so rows don't affect one another, and
 * prices it for a guest or a member. The result is flattened into one text and compared whole, so
 * a line too many fails as well.
 */
import { expect, test } from 'vitest'
import type { GoodsKind } from './pages'
import { choicePrice, goodsPrices, type Amount, type Viewer } from './prices'
import type { GoodsRecord } from './records'

const goods: GoodsRecord = {
  id: 1, cover_pic: '', pic_list: [], service_list: [], attr: [], price: '59', min_price: '49', original_price: '79',
  sales: 12, unit: '只', integral: 300, group_num: 3, group_price: '39', single_price: '59',
}
const guest: Viewer = { member: false, memberPrices: true, sales: true, stepUnit: '活力币' }
const member = { ...guest, member: true }
/**
 * The positive 45 makes a member pay it; is_level decides whether it is marked as a member's.
 */
const forMembers = { min_member_price: '45', is_level: true }

/**
 * Empty parts drop out, so points without money leave no dangling plus.
 */
const amount = ({ points, unit, money, words }: Amount) => [unit && `${points}${unit}`, money, words].filter(Boolean).join(' + ')

// A min_price of 0 isn't positive, so 59 shows instead. For a merchant's goods a guest sees the
// price of 59 beside the lowest, 49, because 59 is higher; were they equal, the original 79 would
// stand there.
test.each<[GoodsKind, string, Partial<GoodsRecord>, Viewer, string]>([
  ['mall', 'the lowest price', {}, guest, '49 / ￥79 / 销量：12 只'],
  ['mall', 'one price for all', { min_price: 0 }, guest, '59 / ￥79 / 销量：12 只'],
  ['mall', 'sales are kept quiet', {}, { ...guest, sales: false }, '49 / ￥79'],
  ['mall', 'a guest sees what members pay', forMembers, guest, '49 / 会员价￥45 / 销量：12 只'],
  ['mall', 'a member pays it', forMembers, member, '45 会员 / ￥79 / 销量：12 只'],
  ['mall', 'the store shows no member prices', forMembers, { ...member, memberPrices: false }, '49 / ￥79 / 销量：12 只'],
  ['mall', 'a merchant has no member prices', { ...forMembers, mch: { id: 3 } }, member, '49 / ￥79 / 销量：12 只'],
  ['mall', 'a merchant names its own price beside the lowest', { ...forMembers, mch: { id: 3 } }, guest, '49 / ￥59 / 销量：12 只'],
  ['mall', 'a price on request', { is_negotiable: '1', min_price: '价格面议' }, guest, '价格面议'],
  ['mall', 'a price on request that reads as none', { is_negotiable: 1, min_price: '0.00' }, guest, '价格面议'],
  ['flash', 'a flash sale', {}, guest, '49 / ￥79 / 已抢：12 只'],
  ['booking', 'a free booking', { price: '免费预约', min_price: '免费预约', original_price: 0 }, guest, '免费预约 / 销量：12 只'],
  ['group', 'group buying', {}, guest, '49 / ￥79 / 3人拼团 / 拼团立省¥20.00'],
  ['points', 'points and money', { min_price: '300积分 ￥59' }, guest, '300积分 + 59 / ￥79'],
  ['points', 'points alone', { price: 0, min_price: '300积分' }, guest, '300积分 / ￥79'],
  ['step', 'steps', {}, guest, '59活力币 / 原价：79'],
])('%s: %s', (kind, _, more, viewer, text) => {
  // Only group buying reads reduce_price, and only while no other group size is priced.
  const prices = goodsPrices({ ...goods, ...more }, { kind, reduce_price: '20.00' }, viewer)
  const { beside, member, sold, group } = prices
  const lines = [amount(prices.amount) + (member ? ' 会员' : ''), beside && (beside.label ?? '') + beside.text, sold, ...group]
  expect(lines.filter(Boolean).join(' / ')).toBe(text)
})

// Before the server has told a price, the mall picker gives a guest the record's 59, but a flash
// sale falls back on the page's 49. The chosen 500 points replace the record's 300, and an
// attr_price of '0' leaves no money part.
test.each<[GoodsKind, Parameters<typeof choicePrice>[1], string]>([
  ['mall', { kind: 'mall' }, '59'],
  ['group', { kind: 'group', groupNum: true }, '39'],
  ['group', { kind: 'group', groupNum: false }, '59'],
  ['flash', { kind: 'flash' }, '49'],
  ['points', { kind: 'points' }, '300积分 + 59'],
  ['points', { kind: 'points', attr_integral: 500, attr_price: '0' }, '500积分'],
  ['step', { kind: 'step' }, '59活力币'],
])('the picker of %s with %j', (_, page, text) => {
  expect(amount(choicePrice(goods, page, guest))).toBe(text)
})

// Once is_member_price is set, the told 48 wins over the lowest member price, 45.
test.each<[GoodsKind, string, Partial<GoodsRecord>, string]>([
  ['mall', 'the lowest price for members', {}, '45'],
  ['booking', 'the lowest price for members', {}, '45'],
  ['mall', 'the price of the choice', { is_member_price: true, price: '48' }, '48'],
])('the picker of %s shows a member %s', (kind, _, more, text) => {
  expect(amount(choicePrice({ ...goods, ...forMembers, ...more }, { kind }, member))).toBe(text)
})
