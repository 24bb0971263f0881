// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { api } from '@/core/api'
import type { RequestOptions } from '@/core/request'
import { feedback } from '@/platform/feedback'
import { fakePage } from '../../../tests/fake-page'
import { askPrice } from './ask-price'
import { goodsState, type GoodsState } from './host'
import { checkChoice, goodsParts } from './operations'
import type { GoodsKind } from './pages'
import type { GoodsAnswer } from './records'

/** Requests that wait for an answer. */
let asked: RequestOptions[] = []
// Requests are only queued here. A test decides when each one ends, with answerWith or by calling
// complete alone as a failed connection would.
vi.mock('@/core/request', () => ({ request: (_: unknown, options: RequestOptions) => { asked.push(options) } }))

/**
 * The sale inside differs from the figures around it in price, stock, picture and member flag, so
 * a test can tell which of the two was shown.
 */
const answer = {
  price: '45.00', num: 8, pic: '/blue.png', is_member_price: true, single_price: '52.00',
  miaosha: { price: '19.90', miaosha_num: 3, rest_num: 2, is_member_price: false, pic: '/sale.png' },
}

const blue = { attr_id: 12, attr_name: '蓝' }
const red = { attr_id: 13, attr_name: '红' }

/**
 * The page's id 90 and the goods' id 7 differ, so that the goods_id of a request shows which one
 * was sent. Red lists a price of 0, which the tests below expect to read as the goods' own 59.00.
 */
function open(kind: GoodsKind, more: Partial<GoodsState> = {}, record: GoodsAnswer = {}) {
  asked = []
  feedback.running = []
  const page = fakePage({ ...goodsState(kind), id: 90, ...more })
  goodsParts.showGoods.call(page, {
    id: 7, price: '59.00', group_price: '39.00', single_price: '59.00', num: 20, use_attr: 1,
    attr_group_list: [{ attr_group_id: 1, attr_list: [blue, red] }],
    attr: [{ attr_list: [blue], num: 5, price: '49.00', pic: '/blue.png' }, { attr_list: [red], num: 1, price: 0 }], ...record,
  })
  return page
}

/**
 * The value has to come from the page's own list: openChoice copies the values it is given, and
 * choose compares them by identity.
 */
function tap(page: ReturnType<typeof open>, { attr_id }: typeof blue): void {
  const group = page.attr_group_list[0]!
  goodsParts.storeAttrClick.call(page, group, group.attr_list.find(value => value.attr_id === attr_id)!)
}

/**
 * Answers the request that has waited longest. The order of the two calls matters: success only
 * keeps what was told, and complete puts it on the page. Any code but 0 is a refusal.
 */
function answerWith(data: object, code = 0): void {
  const { success, complete } = asked.shift()!
  success?.({ code, msg: code ? '活动已结束' : '', data })
  complete?.({ errMsg: 'request:ok' })
}

// Only the flash sale asks by the page's id, 90. Its stock of 3 is miaosha_num, while rest_num, 2,
// stays in miaosha_data for the check of what is left.
test.each<[GoodsKind, string, object, object]>([
  ['mall', api.default.goods_attr_info, { goods_id: 7, type: '', group_checked: 0 }, { price: '45.00', num: 8, is_member_price: true }],
  ['group', api.group.goods_attr_info, { goods_id: 7, group_checked: 4 }, { group_price: '45.00', single_price: '52.00', num: 8 }],
  ['flash', api.default.goods_attr_info, { goods_id: 90, type: 'ms' }, { price: '19.90', num: 3, attr_pic: '/sale.png' }],
  ['booking', api.book.goods_attr_info, { goods_id: 7 }, { price: '45.00' }],
  ['step', api.default.goods_attr_info, { goods_id: 7, type: '' }, { price: '45.00' }],
])('%s asks for the figures of a choice and shows them', (kind, url, fields, figures) => {
  const page = open(kind, { group_checked: kind === 'group' ? 4 : undefined })
  tap(page, blue)
  expect(asked[0]).toMatchObject({ url, data: { ...fields, attr_list: [12] } })
  answerWith(answer)
  expect(page.goods).toMatchObject(figures)
  expect(page.miaosha_data?.rest_num).toBe(kind === 'flash' ? 2 : undefined)
})

// The refusal falls back to the combination that red lists. It has one unit and no picture, so
// neither the picture nor the member price of blue may stay.
test('a refused price is the one that the goods record lists', () => {
  const page = open('mall')
  tap(page, blue)
  answerWith(answer)
  tap(page, red)
  answerWith({}, 1)
  expect(page.goods).toMatchObject({ price: '59.00', num: 1, is_member_price: false })
  expect(page.goods!.attr_pic).toBeUndefined()
})

// No listed combination helps here: booking has none, and the other two don't use theirs. The
// recorded figures are copied back instead, so the stock is the goods' 20 and not the 1 that red
// lists.
test.each<[GoodsKind, GoodsAnswer]>([
  ['group', {}], ['flash', { miaosha: { buy_max: 0 } }], ['booking', { attr: [] }],
])('%s: a refusal brings back the figures of the goods\' record, and the checkout decides', (kind, record) => {
  const page = open(kind, { show_attr_picker: true }, record)
  tap(page, blue)
  answerWith(answer)
  tap(page, red)
  answerWith({}, 1)
  expect(page.goods).toMatchObject({ price: '59.00', num: 20, single_price: '59.00', group_price: '39.00' })
  expect(checkChoice(page)).toMatchObject([{ attr_id: 13 }])
})

// A missing price is filled in by kind: the group price where goods are bought in groups, 0 where
// they can be free, which then shows as words, and the goods' own price elsewhere.
test.each<[GoodsKind, boolean, object]>([
  ['mall', true, { price: '59.00' }],
  ['group', true, { group_price: '39.00' }],
  ['group', false, { single_price: '59.00' }],
  ['flash', true, { price: '59.00' }],
  ['step', true, { price: '59.00' }],
  ['booking', true, { price: '免费预约' }],
])('%s: an answer that leaves out the price leads on', (kind, groupNum, figures) => {
  const page = open(kind, { show_attr_picker: true, groupNum }, { group_price: kind === 'group' ? '39.00' : null, miaosha: { buy_max: 0 } })
  tap(page, blue)
  answerWith({ num: 8 })
  expect(page.goods).toMatchObject(figures)
  expect(checkChoice(page)).toMatchObject([{ attr_id: 12 }])
})

// Amounts are compared in cents, so 59 equals '59.00' and the list price of 79.00 stays. With no
// single price on record, 99 is measured against that list price instead, and an amount of 0 never
// replaces it.
test.each<[string, GoodsKind, GoodsAnswer, object, string]>([
  ['costs more alone', 'group', {}, { single_price: '99.00' }, '99.00'],
  ['costs less alone', 'group', {}, { single_price: '49.00' }, '49.00'],
  ['costs as much alone', 'group', {}, { single_price: 59 }, '79.00'],
  ['can\'t be bought alone', 'group', { single_price: 0 }, { single_price: '0.00' }, '79.00'],
  ['costs more alone than the list price says, which is all that is known', 'group', { single_price: null }, { single_price: '99' }, '99'],
  ['isn\'t bought in groups', 'mall', {}, { single_price: '99.00' }, '79.00'],
])('what a choice is compared with that %s', (_, kind, record, told, struck) => {
  const page = open(kind, {}, { original_price: '79.00', ...record })
  tap(page, blue)
  answerWith({ ...answer, ...told })
  expect(page.goods!.original_price).toBe(struck)
  // The refusal must bring back 79.00 from the figures recorded before the first choice was
  // priced, not what the answer for blue left on the goods.
  tap(page, red)
  answerWith({}, 1)
  expect(page.goods!.original_price).toBe('79.00')
})

test('where no answer has come, the next tap asks for the price again', () => {
  const page = open('group', { show_attr_picker: true })
  tap(page, blue)
  // Without success nothing was told, and the page is left without a price. The next check then
  // sends a new request, which the second answer serves.
  asked.shift()!.complete?.({ errMsg: 'request:fail' })
  expect(checkChoice(page)).toBeUndefined()
  answerWith(answer)
  expect(checkChoice(page)).toMatchObject([{ attr_id: 12 }])
})

test.each<GoodsKind>(['mall', 'flash', 'group'])('asked again after an order, the price of %s stays until another one comes', kind => {
  const page = open(kind)
  askPrice(page, true)
  expect(asked).toEqual([]) // nobody has chosen yet
  tap(page, blue)
  answerWith(answer)
  // A copy is needed, since later answers write into the same goods object and a comparison with
  // itself would prove nothing.
  const known = { ...page.goods! }
  askPrice(page, true)
  // Asking again shows no loading sign, because the shopper isn't waiting for this answer.
  expect(feedback.loading).toBeNull()
  answerWith({}, 1)
  askPrice(page, true)
  asked.shift()!.complete?.({ errMsg: 'request:fail' })
  expect(page.goods).toEqual(known)
  askPrice(page, true)
  answerWith({ ...answer, num: 2, miaosha: { ...answer.miaosha, miaosha_num: 2 } })
  expect(page.goods!.num).toBe(2)
})

test('an answer to an earlier choice is dropped', () => {
  const page = open('mall')
  tap(page, blue)
  tap(page, red)
  // This answers the request for blue. By then the choice is red, so complete finds another choice
  // than it asked for and shows nothing.
  answerWith({ price: '1.00' })
  expect(page.goods!.price).toBe('59.00')
  // The late answer for blue may take down only its own sign; the one for red has to stay until
  // red is answered.
  expect(feedback.loading).not.toBeNull()
  answerWith({ price: '2.00' })
  expect(page.goods!.price).toBe('2.00')
  expect(feedback.loading).toBeNull()
})

test('points goods know the figures of a choice by themselves', () => {
  const attr = [{ attr_list: [blue], num: 5, integral: 500, price: 0, pic: '/blue.png' }]
  const page = open('points', {}, { price: '9.90', integral: 300, attr })
  tap(page, blue)
  expect(asked).toEqual([])
  expect(page).toMatchObject({ attr_integral: 500, attr_price: '9.90', attr_num: 5, goods: { num: 5, attr_pic: '/blue.png' } })
  // No combination holds red, so each figure of the choice is cleared instead of keeping those of
  // blue.
  tap(page, red)
  expect(page).toMatchObject({ attr_integral: undefined, attr_price: undefined, attr_num: undefined })
})
