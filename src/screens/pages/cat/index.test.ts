// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, tap, there } from '../../../../tests/client'
import { readRecord } from '@/core/address'
import { logIn } from '@/core/session'
import { currentPage } from '@/platform/stack'
import { storage } from '@/platform/storage'

// The tests count from an empty cart, 4 pieces in the first and 1 in others, so nothing that an
// earlier one left under ITEM may remain.
beforeEach(() => storage.remove('ITEM'))

const row = (name: string) => [...document.querySelectorAll('.row')].find(({ textContent }) => textContent!.includes(name))!
/**
 * Opens the window of a goods and waits until its heading names that goods. Without this a
 * following tap on 加入购物车 could still hit the window of the goods chosen before.
 */
async function choose(name: string): Promise<void> {
  row(name).querySelector<HTMLElement>('.control button')!.click()
  await soon(() => expect(document.querySelector('.window h1')?.textContent).toContain(name))
  await settled(60)
}

test('goods of the menu are chosen once and ordered together, each from its seller', async () => {
  logIn(openSession(shoppers[0]!))
  await openClient('/pages/cat/index')
  await soon(() => expect(row('日式侧把急须壶')).toBeTruthy())

  await choose('316不锈钢保温杯')
  await tap('豆绿')
  await tap('加入购物车')
  await choose('日式侧把急须壶')
  await tap('加入购物车')
  row('日式侧把急须壶').querySelector<HTMLElement>('[aria-label=增加]')!.click()
  await choose('静音桌面循环扇')
  await tap('加入购物车')
  // One cup, two pots (one from the window and one from the row's own button) and one fan make 4.
  expect(document.querySelector('.held b')!.textContent).toBe('4')

  await tap('去结算')
  await soon(() => expect(currentPage()!.route).toBe('pages/new-order-submit/new-order-submit'))
  // The cart is split by seller: the cup and the pot go under 0, the fan under merchant 3. The
  // lists must have exactly these lengths, while the records in them may hold more than is named
  // here.
  expect(readRecord(currentPage()!.options.mch_list)).toMatchObject([
    { mch_id: 0, goods_list: [{ num: 1, attr: [{ attr_name: '豆绿' }] }, { goods_id: 2, num: 2 }] },
    { mch_id: 3, goods_list: [{ num: 1 }] },
  ])
})

test('a goods that the menu opens goes into the cart of the menu; where its price is told on request the shop can be asked', async () => {
  logIn(openSession(shoppers[0]!))
  await openClient('/pages/cat/index')
  await soon(() => expect(row('日式侧把急须壶')).toBeTruthy())
  row('日式侧把急须壶').querySelector<HTMLElement>('.name')!.click()
  await soon(() => expect(document.querySelector('.page .title .btn')).not.toBeNull())
  await tap('加入购物车')
  // The goods was added on its own page; that the menu then counts 1 shows that it went into the
  // cart of the menu.
  await currentPage()!.navigateBack()
  await soon(() => expect(document.querySelector('.held b')?.textContent).toBe('1'))

  row('来图定制').querySelector<HTMLElement>('.name')!.click()
  await soon(() => expect(document.querySelector('.bar-bottom .ways')?.textContent).toContain('联系电话'))
})

test('what the menu\'s search finds, and what goes with that, goes into the cart of the menu as well', async () => {
  await openClient('/pages/cat/index')
  // The option quick is what marks a goods page as opened from the menu, so it has to be there
  // along with the right id.
  const opened = async (id: number) => soon(() => expect(currentPage()!.options).toMatchObject({ id: String(id), quick: '1' }))
  // Takes the last match in the document and looks again until there is one, since the results
  // come only after the search.
  const open = async (name: string) => (await soon(() => there([...document.querySelectorAll<HTMLElement>('.goods .name')]
    .findLast(({ textContent }) => textContent!.includes(name)), name))).click()
  await tap('搜索')
  const input = await soon(() => there(document.querySelector<HTMLInputElement>('.search-box input'), 'input'))
  input.value = '急须壶'
  input.dispatchEvent(new Event('input'))
  document.querySelector('form')!.dispatchEvent(new Event('submit'))
  await open('急须壶')
  await opened(2)
  // This one is opened from the page of goods 2, not from the search, so the mark has to be handed
  // on from one goods page to the next.
  await open('双层隔热玻璃杯')
  await opened(3)
})

test('whoever turns back at the login finds the cart as it was', async () => {
  // Without user and token the visitor is a stranger, whom the checkout sends to the login.
  for (const key of ['USER_INFO', 'ACCESS_TOKEN'] as const) storage.remove(key)
  await openClient('/pages/cat/index')
  await soon(() => expect(row('日式侧把急须壶')).toBeTruthy())
  await choose('日式侧把急须壶')
  await tap('加入购物车')
  await tap('去结算')
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
  await currentPage()!.navigateBack()
  // Going back must neither empty the cart nor add to it: the one piece is still counted.
  await soon(() => expect(document.querySelector('.held b')?.textContent).toBe('1'))
})
