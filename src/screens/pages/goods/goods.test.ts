// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { cartOf, removeFromCart } from '../../../../demo/cart.ts'
import { goodsNamed } from '../../../../demo/data/goods.ts'
import { shop } from '../../../../demo/shop.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, there } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { readRecord } from '@/core/address'
import { openLogin, tapped } from '@/core/ask-login'
import { changed } from '@/core/changes'
import { logIn, logOut } from '@/core/session'
import { central } from '@/core/store'
import { feedback } from '@/platform/feedback'
import { currentPage, goBack } from '@/platform/stack'

/** What the page has asked of the server, by endpoint. */
let asked: Record<string, URLSearchParams>
/**
 * Opens a page as a shopper whom the demo shop knows, and from then on notes what is asked. The
 * client comes first and the noting fetch is put in after the login, so earlier requests don't
 * appear in asked. It returns once the bottom bar stands.
 */
async function open(url: string): Promise<void> {
  asked = {}
  await openClient(url)
  const login = await shop('http://localhost?r=api/user/login&username=lin&password=123456')
  logIn((await login.json()).data)
  globalThis.fetch = async (input, init) => {
    const { searchParams } = new URL(String(input), 'http://localhost')
    // A request with a body is noted by its body, any other by its query. A later request to the
    // same endpoint replaces the earlier one.
    asked[searchParams.get('r')!.replace('api/', '')] = new URLSearchParams(String(init?.body ?? searchParams))
    // Without the page's signal a request runs to its end even if the page gives it up.
    return shop(new URL(String(input), 'http://localhost'), { ...init, signal: null })
  }
  await expect.poll(() => document.querySelector('.bar-bottom')).not.toBeNull()
  await settled(60)
}

const route = () => currentPage()?.route

const tap = async (text: string) => {
  const button = [...document.querySelectorAll<HTMLElement>('button')].find(({ textContent }) => textContent?.trim() === text)
  // The text serves as the message, so a failure names the button that wasn't found.
  expect(button, text).toBeDefined()
  button!.click()
  await settled(60)
}

test('shortcuts that lead nowhere have no button', async () => {
  await open('/pages/goods/goods?id=1&page_id=-1')
  const button = () => document.querySelector('.quick-icon')
  expect(button()).not.toBeNull()
  // The shortcuts lose what they lead to while the page is open, so the button has to vanish
  // without a reload.
  Object.assign(central.store!, { dial: 0, option: {} })
  await settled()
  expect(button()).toBeNull()
})

test('a purchase opens the picker, names what is missing and hands the choice on', async () => {
  await open('/pages/goods/goods?id=1')
  await tap('立即购买')
  // The first tap only opens the picker. The second finds nothing chosen and names 釉色, the first
  // group without a choice.
  await tap('立即购买')
  expect(feedback.toast?.title).toBe('请选择釉色')
  for (const name of ['雾蓝', '350ml', '单杯']) await tap(name)
  expect(asked['default/goods-attr-info']?.get('attr_list')).toBe('[1001,1101,1200]')
  // The earlier request is forgotten, so that the wait below can only be met by a new one, made
  // because of the change in orders.
  delete asked['default/goods-attr-info']
  changed('orders') // which leave less of it
  await soon(() => expect(asked['default/goods-attr-info']).toBeDefined())
  await tap('加入购物车')
  // The same three ids as above, now each with its group, and written as JSON in the form that the
  // cart is sent.
  const attr = [{ attr_group_id: 10, attr_id: 1001 }, { attr_group_id: 11, attr_id: 1101 }, { attr_group_id: 12, attr_id: 1200 }]
  expect(Object.fromEntries(asked['cart/add-cart']!)).toMatchObject({ goods_id: '1', num: '1', attr: JSON.stringify(attr) })
})

test('a choice whose login was given up doesn\'t come up by itself after a later one', async () => {
  logOut()
  await openClient('/pages/goods/goods?id=41')
  await soon(() => expect(document.body.textContent).toContain('布艺便携蓝牙音箱'))
  // Opens the picker, chooses a colour and asks for the cart, which sends a stranger to the login.
  for (const text of ['加入购物车', '石墨黑', '加入购物车']) await tap(text)
  await soon(() => expect(route()).toBe('pages/login/login'))
  goBack()
  await soon(() => expect(route()).toBe('pages/goods/goods'))
  tapped()
  // A second login, which has nothing to do with the choice given up before. After it the goods
  // page must open without a picker.
  openLogin(currentPage()!)
  await soon(() => expect(route()).toBe('pages/login/login'))
  logIn(openSession(shoppers[1]!))
  await openClient('/pages/goods/goods?id=41')
  await soon(() => expect(document.body.textContent).toContain('布艺便携蓝牙音箱'))
  // Looked for only once the goods is shown, as before that there would be no picker in any case.
  expect(document.querySelector('.picker')).toBeNull()
})

// The two rows differ in how the picker is opened, by a button of the goods page or by a card's
// own button on a designed page. From there on both go the same way.
test.each([
  ['on its own page', '/pages/goods/goods?id=41', () => tap('加入购物车')],
  ['in a window over a designed page', '/pages/diy/index?page_id=2', () => soon(() => {
    const card = [...document.querySelectorAll('.goods')].find(({ textContent }) => textContent!.includes('布艺便携蓝牙音箱'))
    there(card?.querySelector<HTMLElement>('.buy > *'), 'invitation').click()
  })],
])('what a stranger chooses %s stands ready for the cart after the login', async (_, url, begin) => {
  logOut()
  await openClient(url)
  await settled(60)
  await begin()
  // One step up from 1, so the choice to be kept is 2 pieces, as the cart shows in the end.
  await soon(() => there(document.querySelector<HTMLElement>('[aria-label=增加]'), 'more').click())
  await tap('石墨黑')
  await tap('加入购物车')
  await soon(() => expect(route()).toBe('pages/login/login'))
  const shopper = shoppers[1]!
  for (const [name, text] of [['用户名/手机号', shopper.username], ['密码', '123456']]) {
    const field = document.querySelector<HTMLInputElement>(`[placeholder="${name}"]`)!
    field.value = text!
    // Setting a value by script fires no event, so the form learns of the text only through this
    // one.
    field.dispatchEvent(new Event('input'))
  }
  await settled(0)
  await tap('登 录')
  await soon(() => expect(document.querySelector('.picker .checked')?.textContent).toBe('石墨黑'))
  // The login brings the choice back but doesn't act on it: the cart stays empty until the shopper
  // taps again.
  expect(cartOf(shopper)).toEqual([])
  await tap('加入购物车')
  expect(cartOf(shopper)).toMatchObject([{ num: 2, attr: [{ attr_name: '石墨黑' }] }])
  // The demo cart outlives a row, and the next one expects it to be empty after the login.
  removeFromCart(shopper, cartOf(shopper).map(({ cart_id }) => cart_id))
})

test('a merchant\'s goods goes to the checkout under the merchant', async () => {
  await open('/pages/goods/goods?id=25')
  await tap('立即购买')
  // No attribute is tapped in between, yet the checkout gets 25000, so the choice was already made
  // when the picker opened.
  await tap('立即购买')
  await expect.poll(route).toBe('pages/new-order-submit/new-order-submit')
  const goods_list = [{ goods_id: '25', num: 1, attr: [{ attr_group_id: 250, attr_id: 25000 }] }]
  expect(readRecord(currentPage()!.options.mch_list)).toEqual([{ mch_id: 1, goods_list }])
})

test('a goods that is gone says so, sells nothing and leads to the home page', async () => {
  // The scene decodes to uid:5,gid:999 and so names goods 999 beside the id 7 of the address.
  await open('/pages/goods/goods?id=7&scene=uid%3A5%2Cgid%3A999')
  expect(feedback.modals.map(({ content }) => content)).toEqual(['商品不存在或已下架'])
  await tap('立即购买')
  expect(document.querySelector('.picker')).toBeNull()
  // Answering the one message is what leads home; until then the page stays, and its purchase
  // button opens no picker.
  feedback.modals[0]!.answer(true)
  await expect.poll(route).toBe('pages/index/index')
})

test('a tapped card\'s goods shows what the card told until its record has come', async () => {
  await openClient('/pages/list/list')
  await soon(() => expect(document.querySelector('.goods .name')).not.toBeNull())
  // Held only after the list has loaded, so from here on the goods page has nothing but what the
  // card told.
  const held = holdAnswers('default/goods')
  const name = document.querySelector('.goods .name')!.textContent!
  document.querySelector<HTMLElement>('.goods')!.click()
  await soon(() => expect(route()).toBe('pages/goods/goods'))
  // The last screen is the page on top; the list that it was opened from may still be in the
  // document.
  const screen = () => [...document.querySelectorAll('.screen')].at(-1)!
  await soon(() => expect(screen().textContent).toContain(name))
  // The heading comes with the record. Its absence proves that the name seen so far is the card's.
  expect(screen().querySelector('h1')).toBeNull()
  await held[0]!.answer()
  await soon(() => expect(screen().querySelector('h1')?.textContent).toBe(name))
})

test('a film that can\'t be loaded says so as its window closes', async () => {
  await open('/pages/goods/goods?id=' + goodsNamed('tea').id)
  document.querySelector<HTMLElement>('[aria-label=播放视频]')!.click()
  await settled()
  // The error is raised by hand in place of a film that really fails. Both results are checked
  // together: the words are shown and the window is gone.
  document.querySelector('video')!.dispatchEvent(new Event('error'))
  await settled()
  expect([feedback.toast?.title, document.querySelector('video')]).toEqual(['视频没有加载出来', null])
})
