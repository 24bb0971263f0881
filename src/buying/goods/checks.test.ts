// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { fakePage } from '../../../tests/fake-page'
import { goodsState, type GoodsState } from './host'
import { checkChoice, goodsParts } from './operations'
import type { GoodsKind } from './pages'
import type { AttrValue, GoodsRecord } from './records'

/**
 * Colour comes before size, and the checks ask for the first group that is open. Both groups use
 * the ids 0 and 1, so values are chosen by name.
 */
const groups = (...chosen: string[]) => Object.entries({ 颜色: ['红', '蓝'], 尺寸: ['S', 'M'] }).map(([attr_group_name, values]) => ({
  attr_group_name,
  attr_list: values.map((attr_name, attr_id): AttrValue => ({ attr_id, attr_name, checked: chosen.includes(attr_name) })),
}))

/** A page whose shopper has chosen everything and wants two of it. */
function open(kind: GoodsKind, goods: Partial<GoodsRecord> = {}, more: Partial<GoodsState> = {}) {
  // The goods go through showGoods first and the state is laid over them afterwards, so a row can
  // replace whatever showGoods has set.
  const page = fakePage(goodsState(kind))
  goodsParts.showGoods.call(page, { id: 7, price: '59.00', integral: 100, group_price: '39.00', single_price: '59.00', num: 5, ...goods })
  return Object.assign(page, { attr_group_list: groups('红', 'S'), show_attr_picker: true, form: { number: 2 }, ...more })
}

/** What comes of a tap on a buy button. */
function buy(page: ReturnType<typeof open>, groupNum?: boolean): string {
  // A toast with an image gets '! ' in front, which tells a warning from a plain toast. 'picker'
  // stands for a tap that ended without any words.
  if (checkChoice(page, groupNum)) return 'bought'
  const { toast, modals: [modal] } = feedback
  if (toast) return (toast.image ? '! ' : '') + toast.title
  return modal ? `${modal.title} ${modal.content}` : 'picker'
}

// Feedback is shared by all tests, and buy reads whatever is left there, so an old toast would
// pass for the answer to a new tap.
beforeEach(() => Object.assign(feedback, { toast: null, modals: [] }))

const closed = { show_attr_picker: false }
const many = { form: { number: 6 } }
/**
 * The server's clock is 200 past the beginning, so the sale has begun. The row with 900 puts it
 * 100 before.
 */
const sale = { miaosha: { begin_time: 1000, now_time: '1200' } }
const few = '商品库存不足，请选择其它规格或数量'

// Rows with several faults fix the order of the checks: the mall names the stock before the
// choice, points goods the choice, then the points, then the stock. Points are compared as whole
// numbers: 99.5 counts as 99 and falls short of 100, while 100.9 counts as 100 and is covered by
// 100. '3,260' must not be read as 3. A rest_num of 0 sets no limit.
test.each<[GoodsKind, string, Partial<GoodsRecord>, Partial<GoodsState>, string]>([
  ['mall', 'with the picker closed', {}, closed, 'picker'],
  ['mall', 'with everything chosen', {}, {}, 'bought'],
  ['mall', 'with nothing chosen', {}, { attr_group_list: groups() }, '请选择颜色'],
  ['mall', 'more than there are, whatever is chosen', {}, { ...many, attr_group_list: groups() }, few],
  ['mall', 'as many as it likes where no stock is told', { num: undefined }, many, 'bought'],
  ['mall', 'without the limits of a flash sale', sale, { miaosha_data: { rest_num: 1 } }, 'bought'],
  ['group', 'more than there are', {}, many, '! ' + few],
  ['group', 'with one group open', {}, { attr_group_list: groups('红') }, '! 请选择尺寸'],
  ['flash', 'outside a sale', {}, closed, '提示 秒杀商品当前时间暂无活动'],
  ['flash', 'with the picker closed', sale, closed, 'picker'],
  ['flash', 'more than the sale has left', sale, { miaosha_data: { rest_num: '1' } }, '! ' + few],
  ['flash', 'where the server decides what is left', sale, { miaosha_data: { rest_num: 0 } }, 'bought'],
  ['flash', 'before the sale by the server\'s clock', { miaosha: { begin_time: 1000, now_time: 900 } }, many, '! 活动未开始'],
  ['booking', 'without any stock', { num: 0 }, {}, 'bought'],
  ['booking', 'with nothing chosen', {}, { attr_group_list: groups() }, '提示 请选择颜色'],
  ['points', 'without a choice and without stock', {}, { attr_num: 0, attr_group_list: groups() }, '! 请选择颜色'],
  ['points', 'with too few points', {}, { user_integral: '99.5', attr_integral: 100, attr_num: 0 }, '! 积分不足!'],
  ['points', 'with thousands of them', {}, { user_integral: '3,260', attr_integral: 500 }, 'bought'],
  ['points', 'without stock', {}, { user_integral: 100, attr_integral: '100.9', attr_num: '0' }, '! 商品库存不足!'],
  ['points', 'whose figures nobody knows', {}, { user_integral: undefined }, 'bought'],
  ['step', 'more than there are', {}, many, 'bought'],
])('%s, %s', (kind, _, goods, more, ending) => {
  expect(buy(open(kind, goods, more))).toBe(ending)
})

test('a choice that leaves nothing in the last group is named', () => {
  const page = open('mall', {}, { attr_group_list: groups('蓝') })
  // The marks are set by hand, as these goods have no combinations to work them out from.
  for (const value of page.attr_group_list[1]!.attr_list) value.attr_num_0 = true
  expect(buy(page)).toBe('蓝 已售完，请选择其它规格')
})

test('a group price is never sold as the single one, nor the other way round', () => {
  const page = open('group', {}, closed)
  goodsParts.showAttrPicker.call(page)
  // The picker is open, but not yet for buying alone, so this tap only switches it. The second tap
  // finds the same way of buying and goes through, and one for the group price has to switch
  // again.
  expect(buy(page, false)).toBe('picker')
  expect(buy(page, false)).toBe('bought')
  expect(buy(page, true)).toBe('picker')
})
