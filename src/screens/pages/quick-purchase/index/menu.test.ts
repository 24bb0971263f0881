// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../../tests/client'
import { readRecord } from '@/core/address'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateBack } from '@/platform/stack'
import { storage } from '@/platform/storage'

/**
 * Looks up the last `.screen` in the document anew on every call, so the helpers below follow
 * navigation and don't hold on to an element of a page that was left.
 */
const screen = () => [...document.querySelectorAll<HTMLElement>('.screen')].at(-1)!
const all = (selector: string, within: ParentNode = screen()) => [...within.querySelectorAll<HTMLElement>(selector)]
const texts = (selector: string) => all(selector).map(({ textContent }) => textContent!.trim())

/** The rows of a goods; a best seller has two. */
const rows = (name: string) => all('.row').filter(({ textContent }) => textContent!.includes(name))
/**
 * Retries until a button fits, so callers need no wait of their own for a screen or window that is
 * still being built. The text has to begin with the label, while an aria-label has to equal it,
 * and the first match is clicked. Without `within`, each retry looks at the screen that is current
 * by then.
 */
async function tap(label: string, within?: ParentNode): Promise<void> {
  const button = await soon(() => {
    const found = all('button', within).find(button =>
      button.textContent!.trim().startsWith(label) || button.getAttribute('aria-label') === label)
    expect(found, label).toBeDefined()
    return found!
  })
  button.click()
  await settled(60)
}
/**
 * The count is taken over on `change`, so setting `value` alone would leave the cart as it was.
 */
async function type(text: string, within: ParentNode): Promise<void> {
  const field = within.querySelector('input')!
  field.value = text
  field.dispatchEvent(new Event('change'))
  await settled()
}
/**
 * Gives one entry per row, in page order: the value of the input where the row has one, otherwise
 * the text of its `b`.
 */
const counts = (name: string) => rows(name).map(row => row.querySelector('input')?.value ?? row.querySelector('b')?.textContent)

beforeEach(() => {
  logIn(openSession(shoppers[0]!))
  // The cart lives in storage under `ITEM`, so without this the choices of one test would be
  // counted in the next.
  storage.remove('ITEM')
  feedback.toast = null
})
async function openMenu(query = ''): Promise<void> {
  await openClient('/pages/quick-purchase/index/index' + query)
  // Two rows mean that the menu has arrived: this best seller stands in the section of best
  // sellers and again in its own category.
  await soon(() => expect(rows('燕麦拿铁')).toHaveLength(2))
}

test('a goods without attributes is counted in all its rows, up to its stock', async () => {
  await openMenu()
  expect(texts('.bar-bottom p')).toEqual(['未选购商品'])
  // One tap in each of the two rows gives 2 in both, because they show the same cart entry. The
  // sum of 60.00 is 2 × 30.00, not twice that.
  await tap('增加', rows('脏脏咖啡')[0])
  await tap('增加', rows('脏脏咖啡')[1])
  expect(counts('脏脏咖啡')).toEqual(['2', '2'])
  expect(texts('.sum')).toEqual(['￥60.00'])
  // 99 is more than the stock, so the count falls back to 36 in both rows and a toast says why.
  await type('99', rows('脏脏咖啡')[1]!)
  expect(feedback.toast?.title).toBe('商品库存不足')
  expect(counts('脏脏咖啡')).toEqual(['36', '36'])
  // An emptied field counts as zero and takes the goods out of the cart.
  await type('', rows('脏脏咖啡')[0]!)
  expect(texts('.bar-bottom p')).toEqual(['未选购商品'])
})

test('a choice goes to the checkout whole, and stays in the cart until it is ordered', async () => {
  await openMenu()
  await tap('选规格', rows('单一产地手冲')[0])
  expect(texts('.window .gone')).toEqual(['蜜处理 #蜂蜜'])
  // Tapping the sold-out value chooses nothing, which is why adding to the cart still asks for a
  // choice.
  await tap('蜜处理 #蜂蜜')
  await tap('加入购物车')
  expect(feedback.toast?.title).toBe('请选择规格')
  await tap('水洗 #柑橘')
  await tap('加入购物车')
  await tap('关闭')
  await tap('选规格', rows('单一产地手冲')[0])
  expect(texts('.window .checked')).toEqual(['水洗 #柑橘'])
  await tap('增加', screen().querySelector('.window')!)
  expect(texts('.window .price')).toEqual(['￥72.00'])
  await tap('立即购买')
  await soon(() => expect(currentPage()!.route).toBe('pages/new-order-submit/new-order-submit'))
  const { options } = currentPage()!
  expect(readRecord(options.mch_list)).toMatchObject([
    { mch_id: 0, goods_list: [{ goods_id: 204, num: 2, attr: [{ attr_group_name: '处理法 & 风味', attr_name: '水洗 #柑橘' }] }] },
  ])
  // Going to the checkout leaves the cart in storage. It is emptied at the end of this test, once
  // the order has been submitted.
  expect(storage.get('ITEM')).toMatchObject({ carGoods: [{ goods_id: 204, num: 2 }] })
  for (const [hint, value] of [['请输入联系人', '林晚'], ['请输入联系电话', '13800000000']]) {
    const field = await soon(() => screen().querySelector<HTMLInputElement>(`[placeholder=${hint}]`)!)
    field.value = value!
    field.dispatchEvent(new Event('input'))
  }
  await tap('支付方式')
  await tap('货到付款')
  await tap('提交')
  await soon(() => expect(storage.get('ITEM')).toEqual({ carGoods: [] }))
})

test('the cart follows the shopper to the page of a goods and back, and friends order together there as well', async () => {
  await openMenu('?oid=55')
  await tap('增加', rows('冷泡红茶')[0])
  await tap('脏脏咖啡')
  await tap('加入购物车')
  expect(currentPage()!.options).toMatchObject({ quick: '1', oid: '55' })
  await tap('增加')
  // One 冷泡红茶 at 24.00 and two 脏脏咖啡 at 30.00 make 84.00, so the page of the goods sums up the whole
  // cart and not just its own goods.
  expect(texts('.sum')).toEqual(['￥84.00'])
  await navigateBack()
  await settled(60)
  expect(counts('脏脏咖啡')).toEqual(['2', '2'])
  expect(texts('.sum')).toEqual(['￥84.00'])
})
