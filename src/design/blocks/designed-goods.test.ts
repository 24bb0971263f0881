// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { cartOf } from '../../../demo/cart.ts'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../tests/client'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'
import type { Glimpse } from '@/buying/goods/glimpse'
import { canBuy, priceLines, readLayout } from './designed-goods'

/**
 * A plain goods or a book shows price_content as its amount; activities show price there, except
 * the lottery, which reads 免费 whatever the record holds.
 */
const goods = {
  price: '59.00', price_content: '￥59.00', original_price: '79.00', original_price_content: '原价',
  integral_content: '800积分', is_negotiable: 0,
}
const sale = { ...goods, price_content: '秒杀价' }

// In list style 0 the list price stands struck beside the amount, unless style 2 or 3 centres the
// card. In list styles 1 and 2 it moves below, after original_price_content: 原价 and ￥79.00 become
// 原价￥79.00. From list style 3 on an activity tells nothing, while a book keeps its amount.
test.each([
  ['goods', 4, 0, goods, { amount: '￥59.00' }],
  ['book', 3, 2, { price_content: '免费预约' }, { amount: '免费预约' }],
  ['miaosha', 0, 1, sale, { label: '秒杀价', amount: '59.00', struck: '￥79.00', below: '' }],
  ['miaosha', 0, 2, sale, { label: '秒杀价', amount: '59.00', struck: '', below: '' }],
  ['pintuan', 2, 0, sale, { label: '秒杀价', amount: '59.00', struck: '', below: '原价￥79.00' }],
  ['bargain', 3, 0, sale, {}],
  ['lottery', 1, 0, goods, { amount: '免费', struck: '', below: '原价￥79.00' }],
  ['lottery', 1, 0, {}, { amount: '免费', struck: '', below: '' }],
  ['integral', 0, 0, goods, { amount: '800积分', below: '' }],
  ['integral', 2, 0, goods, { amount: '800积分', below: '原价' }],
] as const)('a %s goods in list style %i, style %i, tells its price', (kind, list_style, style, record, lines) =>
  expect(priceLines(kind, readLayout({ list_style, style }), record)).toEqual(lines))

// Two a row leave room for the button on goods and books only, so miaosha fails there and passes
// in list style 1. is_negotiable has to say 0 outright: left out, it reads as 'undefined', which
// isOff doesn't take for a no.
test.each([
  ['goods', 0, 1, 0, true], ['goods', 0, 2, 0, false], ['goods', 1, 3, 0, true], ['goods', 2, 0, '0', true], ['goods', 3, 0, 0, false],
  ['book', 2, 1, 0, true], ['miaosha', 2, 0, 0, false], ['miaosha', 1, 0, 0, true],
  ['goods', 1, 0, 1, false], ['goods', 1, 0, undefined, false],
] as const)('%s in list style %i, style %i, negotiable %s: can be bought there %s', (kind, list_style, style, is_negotiable, expected) =>
  expect(canBuy(kind, readLayout({ list_style, style }), { buy: 1 }, { is_negotiable })).toBe(expected))

test('unknown and missing looks become two columns', () => {
  const plain = { columns: 2, framed: false, centred: false }
  // Looks are compared as texts: Number('') would be 0 and make one large card of an empty
  // list_style, while '' matches nothing and falls back to 2.
  for (const param of [{}, { list_style: '', style: '' }, { list_style: 9, style: 'fancy' }]) expect(readLayout(param)).toEqual(plain)
})

test('a campaign page shows every kind of block, and a tab the goods of its category', async () => {
  const complaints = vi.spyOn(console, 'error')
  await openClient('/pages/diy/index?page_id=2')
  const text = () => document.querySelector('.screen .body')?.textContent ?? ''
  const words = ['距离活动结束还有', '今日秒杀', '2人团', '砍到底价带回家', '免费预约', '去抽奖', '520积分', '2.1万人浏览', '山野果园', '静音桌面循环扇']
  await soon(() => { for (const word of words) expect(text()).toContain(word) })
  const tab = (name: string) => [...document.querySelectorAll<HTMLElement>('.tabs button')].find(({ textContent }) => textContent === name)!
  tab('家纺').click()
  await settled()
  expect(text()).toContain('长绒棉毛巾三条装')
  expect(text()).not.toContain('静音桌面循环扇')
  tab('器物').click()
  await settled()
  expect(text()).toContain('暂无内容')
  expect(text()).not.toMatch(/undefined|null|NaN/)
  expect(complaints).not.toHaveBeenCalled()
})

test('an invitation to buy sells the mall\'s goods over the page; those of activities open theirs', async () => {
  const page = await openClient('/pages/diy/index?page_id=2')
  logIn(openSession(shoppers[1]!))
  const invite = (name: string) => soon(() => {
    const card = [...document.querySelectorAll('.goods')].find(({ textContent }) => textContent!.includes(name))
    // The click lands inside .buy, from where tapGoods finds it by closest; on the rest of the
    // card it would open the page.
    card!.querySelector<HTMLElement>('.buy > *')!.click()
  })
  await invite('布艺便携蓝牙音箱')
  await soon(() => expect(document.querySelector('.goods-modal h2')!.textContent).toContain('布艺便携蓝牙音箱'))
  await tap('加入购物车')
  expect(feedback.toast?.title).toBe('请选择颜色')
  await tap('石墨黑')
  await tap('加入购物车')
  // Exactly one line: the first tap, without a colour, put nothing into the cart.
  expect(cartOf({ id: 2 })).toMatchObject([{ num: 1, attr: [{ attr_name: '石墨黑' }] }])
  expect(currentPage()).toBe(page)
  // This one's address isn't pages/goods/goods, so mallIdOf gives no id and buyHere opens the page
  // instead.
  await invite('每日混合坚果')
  await soon(() => expect(currentPage()!.route).toBe('pt/details/details'))
})

// The three take the three ways through priceOf: price_content for a booking, integral_content for
// points and the bare price for an activity.
test.each([
  ['新居软装一对一咨询', '免费预约'], ['原木铅笔', '520积分'], ['每日混合坚果', '85.00'],
])('the page of %s opens with the price that the card told', async (name, price) => {
  await openClient('/pages/diy/index?page_id=2')
  await soon(() => [...document.querySelectorAll<HTMLElement>('.goods')].find(({ textContent }) => textContent!.includes(name))!.click())
  await soon(() => expect((currentPage() as unknown as { glimpse: Glimpse }).glimpse.price).toBe(price))
})
