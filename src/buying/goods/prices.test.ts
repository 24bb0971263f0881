import { expect, test } from 'vitest'
import type { PageType } from './page-types'
import { choicePrice, goodsPrices, type Amount, type Viewer } from './prices'
import type { GoodsRecord } from './records'

const goods: GoodsRecord = {
  id: 1, cover_pic: '', pic_list: [], attr: [], price: '59', min_price: '49', original_price: '79', sales: 12, unit: '只', integral: 300, group_num: 3, group_price: '39', single_price: '59',
}
const guest: Viewer = { member: false, memberPrices: true, sales: true, stepUnit: '活力币' }
const member = { ...guest, member: true }
const forMembers = { min_member_price: '45', is_level: true }

const amount = ({ points, unit, money }: Amount) => [unit && `${points}${unit}`, money].filter(Boolean).join(' + ')

test.each<[PageType, string, Partial<GoodsRecord>, Viewer, string]>([
  ['STORE', 'the lowest price', {}, guest, '49 / ￥79 / 销量：12 只'],
  ['STORE', 'one price for all', { min_price: 0 }, guest, '59 / ￥79 / 销量：12 只'],
  ['STORE', 'sales are kept quiet', {}, { ...guest, sales: false }, '49 / ￥79'],
  ['STORE', 'a guest sees what members pay', forMembers, guest, '49 / 会员价￥45 / 销量：12 只'],
  ['STORE', 'a member pays it', forMembers, member, '45 会员 / ￥79 / 销量：12 只'],
  ['STORE', 'the store shows no member prices', forMembers, { ...member, memberPrices: false }, '49 / ￥79 / 销量：12 只'],
  ['STORE', 'a merchant has no member prices', { ...forMembers, mch: { id: 3 } }, member, '49 / ￥79 / 销量：12 只'],
  ['STORE', 'a merchant names its own price beside the lowest', { ...forMembers, mch: { id: 3 } }, guest, '49 / ￥59 / 销量：12 只'],
  ['STORE', 'a price on request', { is_negotiable: '1', min_price: '价格面议' }, guest, '价格面议'],
  ['MIAOSHA', 'a flash sale', {}, guest, '49 / ￥79 / 已抢：12 只'],
  ['BOOK', 'a free booking', { price: '免费预约', min_price: '免费预约', original_price: 0 }, guest, '免费预约 / 销量：12 只'],
  ['PINTUAN', 'group buying', {}, guest, '49 / ￥79 / 3人拼团 / 拼团立省¥20.00'],
  ['INTEGRAL', 'points and money', { min_price: '300积分 ￥59' }, guest, '300积分 + 59 / ￥79'],
  ['INTEGRAL', 'points alone', { price: 0, min_price: '300积分' }, guest, '300积分 / ￥79'],
  ['STEP', 'steps', {}, guest, '59活力币 / 原价：79'],
])('%s: %s', (pageType, _, more, viewer, text) => {
  const prices = goodsPrices({ ...goods, ...more }, { pageType, reduce_price: '20.00' }, viewer)
  const { beside } = prices
  expect([amount(prices.amount) + (prices.member ? ' 会员' : ''), beside && (beside.label ?? '') + beside.text, prices.sold, ...prices.group].filter(Boolean).join(' / ')).toBe(text)
})

test.each<[PageType, Parameters<typeof choicePrice>[1], string]>([
  ['STORE', { pageType: 'STORE' }, '59'],
  ['PINTUAN', { pageType: 'PINTUAN', groupNum: true }, '39'],
  ['PINTUAN', { pageType: 'PINTUAN', groupNum: false }, '59'],
  ['INTEGRAL', { pageType: 'INTEGRAL' }, '300积分 + 59'],
  ['INTEGRAL', { pageType: 'INTEGRAL', attr_integral: 500, attr_price: '0' }, '500积分'],
  ['STEP', { pageType: 'STEP' }, '59活力币'],
])('the picker of %s with %j', (_, page, text) => {
  expect(amount(choicePrice(goods, page, guest))).toBe(text)
})

test.each<[string, Partial<GoodsRecord>, string]>([
  ['the lowest price for members', {}, '45'],
  ['the price of the choice', { is_member_price: true, price: '48' }, '48'],
])('the picker shows a member %s', (_, more, text) => {
  expect(amount(choicePrice({ ...goods, ...forMembers, ...more }, { pageType: 'STORE' }, member))).toBe(text)
})
