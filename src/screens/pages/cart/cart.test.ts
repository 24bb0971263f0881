// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { cartOf, putIntoCart, removeFromCart } from '../../../../demo/cart.ts'
import { shop } from '../../../../demo/shop.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { changed } from '@/core/changes'
import { enter } from '@/core/login'
import { openTab } from '@/core/navigation'
import { central } from '@/core/store'
import { logIn, logOut } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { callHook, currentPage, goBack, navigateBack, navigateTo, pages, reLaunch } from '@/platform/stack'

const opens = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('@/screens/screen', async original => {
  const { screen } = await original<typeof import('@/screens/screen')>()
  return { screen: async (route: string) => {
    if (route === 'pages/new-order-submit/new-order-submit') await opens()
    return screen(route)
  } }
})

const lin = shoppers[0]!
const filled = [...cartOf(lin)]
const posted: string[] = []
/** Whether the last save outlives the client. */
let keptAlive: boolean | undefined
beforeEach(async () => {
  removeFromCart(lin, cartOf(lin).map(({ cart_id }) => cart_id))
  for (const line of filled) putIntoCart(lin, line)
  await openClient('/pages/login/login')
  logIn(openSession(lin))
  await openClient('/pages/index/index')
  central.__currentPage = '/pages/cart/cart'
  await soon(() => expect(document.querySelector('.cart .line')).toBeTruthy())
  await settled()
  posted.length = 0
  globalThis.fetch = (input, init) => {
    const route = /r=api\/([\w/-]+)/.exec(String(input))![1]!
    if (route.startsWith('cart/') && route !== 'cart/list') posted.push(route)
    if (route === 'cart/cart-edit') keptAlive = init?.keepalive
    return shop(new URL(String(input), 'http://localhost'), { ...init, signal: null })
  }
})
const tap = (label: string) => document.querySelector<HTMLElement>(`.cart [aria-label="${label}"]`)!.click()

const press = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('.cart button')].find(({ textContent }) => textContent === text)!.click()

/** Shows the cart again, whose answer waits until the test lets it go. All else arrives. */
async function showAgain() {
  const shop = globalThis.fetch
  const lists = holdAnswers('cart/list')
  callHook(pages.at(-1)!, 'onHide')
  callHook(pages.at(-1)!, 'onShow')
  await soon(() => expect(lists).toHaveLength(1))
  globalThis.fetch = shop
  return lists[0]!
}

test('a changed quantity is kept when the cart is left, and goods added elsewhere stay', async () => {
  const { num, attr, goods_id } = cartOf(lin)[0]!
  tap('增加')
  await settled()
  expect(posted).toEqual([])
  await navigateTo({ url: '/pages/address/address' })
  await soon(() => expect(posted).toEqual(['cart/cart-edit']))
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(num + 1)

  putIntoCart(lin, { goods_id, attr, num: 1 })
  await navigateBack()
  await settled()
  expect(posted).toHaveLength(1)
  expect(cartOf(lin)[0]!.num).toBe(num + 2)
  expect(document.querySelector('.cart .stepper b')!.textContent).toBe(String(num + 2))
})

test('whoever comes back buys: what was ticked to be deleted is neither deleted nor bought', async () => {
  const button = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('.cart button')].find(({ textContent }) => textContent === text)
  button('编辑')!.click()
  await settled()
  document.querySelector<HTMLElement>('.cart .line [role=checkbox]')!.click()
  await settled()
  expect(button('删除')).toBeDefined()
  await navigateTo({ url: '/pages/address/address' })
  await settled(100)
  await navigateBack()
  await settled(100)
  expect(button('结算')).toBeDefined()
  expect(document.querySelector('.cart .line [aria-checked=true]')).toBeNull()
})

test('what is tapped while the cart is on its way stays, counts on the tab, and undoes nothing that was added elsewhere', async () => {
  const numbers = () => [...document.querySelectorAll('.cart .stepper b')].map(({ textContent }) => Number(textContent))
  const sum = (list: number[]) => list.reduce((all, each) => all + each, 0)
  const before = numbers()
  await navigateTo({ url: '/pages/address/address' })
  const { goods_id, attr } = cartOf(lin).at(-1)!
  putIntoCart(lin, { goods_id, attr, num: 1 })
  const lists = holdAnswers('cart/list')
  await navigateBack()
  await soon(() => expect(lists).toHaveLength(1))
  tap('增加')
  tap('增加')
  await settled()
  expect(numbers()[0]).toBe(before[0]! + 2)
  expect(document.querySelector('.navbar .number')!.textContent).toBe(String(sum(numbers())))
  central.__currentPage = '/pages/user/user' // the shopper doesn't wait for it
  await settled()
  await lists[0]!.answer()
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(before[0]! + 2)
  expect(sum(cartOf(lin).map(({ num }) => num))).toBe(sum(before) + 3)
})

test('what is taken back while its save is on its way stays so', async () => {
  const { num } = cartOf(lin)[0]!
  const shop = globalThis.fetch
  const saves = holdAnswers('cart/cart-edit')
  tap('增加')
  await navigateTo({ url: '/pages/address/address' })
  await soon(() => expect(saves).toHaveLength(1))
  globalThis.fetch = shop
  await navigateBack()
  tap('减少')
  await saves[0]!.answer()
  await settled()
  expect(document.querySelector('.cart .stepper b')!.textContent).toBe(String(num))
  expect(cartOf(lin)[0]!.num).toBe(num)
})

test('the checkout waits until the server knows what was taken back, however late an earlier save reaches it', async () => {
  const { num } = cartOf(lin)[0]!
  document.querySelector<HTMLElement>('.cart .line [role=checkbox]')!.click()
  const shop = globalThis.fetch
  const arrivals: (() => void)[] = []
  const leaveAndReturn = async () => {
    await navigateTo({ url: '/pages/address/address' })
    await settled(100)
    await navigateBack()
    await settled(100)
  }
  await leaveAndReturn()
  globalThis.fetch = async (input, init) => {
    if (String(input).includes('cart/cart-edit')) await new Promise<void>(arrive => arrivals.push(arrive))
    return shop(input, init)
  }
  tap('增加')
  await leaveAndReturn()
  tap('减少')
  await settled();
  [...document.querySelectorAll<HTMLElement>('.cart button')].find(({ textContent }) => textContent === '结算')!.click()
  await settled(100)
  expect(currentPage()!.route).toBe('pages/index/index')
  await soon(() => {
    for (const arrive of arrivals.splice(0)) arrive()
    expect(currentPage()!.route).toBe('pages/new-order-submit/new-order-submit')
  })
  expect(cartOf(lin)[0]!.num).toBe(num)
})

test.each<[string, () => Promise<Response>, string]>([
  ['stays in the cart where the numbers got lost', () => Promise.reject(new TypeError('Failed to fetch')), 'pages/index/index'],
  ['stays in the cart where they met a fault', async () => Response.json({ code: 500, msg: '' }, { status: 500 }), 'pages/index/index'],
  ['goes on where the server refuses them', async () => Response.json({ code: 1, msg: '' }), 'pages/new-order-submit/new-order-submit'],
])('the checkout %s', async (_, answer, route) => {
  const shop = globalThis.fetch
  globalThis.fetch = (input, init) => String(input).includes('cart/cart-edit') ? answer() : shop(input, init)
  document.querySelector<HTMLElement>('.cart .line [role=checkbox]')!.click()
  tap('增加')
  await settled();
  [...document.querySelectorAll<HTMLElement>('.cart button')].find(({ textContent }) => textContent === '结算')!.click()
  await settled(200)
  await soon(() => expect(currentPage()!.route).toBe(route))
  expect(feedback.loading).toBeNull()
})

test('another tab of the home page also keeps the changes', async () => {
  const { num } = cartOf(lin)[0]!
  tap('减少')
  central.__currentPage = '/pages/user/user'
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(num - 1)
})

test('the last change is sent also when the client goes to the background, and outlives it', async () => {
  const { num } = cartOf(lin)[0]!
  tap('减少')
  callHook(pages.at(-1)!, 'onHide')
  await settled()
  expect([cartOf(lin)[0]!.num, keptAlive]).toEqual([num - 1, true])
})

test('a change that waits for its turn leaves at once when the client goes to the background from another page', async () => {
  const { num } = cartOf(lin)[0]!
  const list = await showAgain()
  tap('增加')
  await navigateTo({ url: '/pages/test/test' })
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(num)
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(num + 1)
  hidden.mockRestore()
  await list.answer()
})

test('what is taken back after a save that left at once stays so, also where the cart that arrives has that save in it', async () => {
  const { num } = cartOf(lin)[0]!
  const shop = globalThis.fetch
  await navigateTo({ url: '/pages/test/test' })
  let letGo = () => {}
  const held = new Promise<void>(done => { letGo = done })
  globalThis.fetch = async (input, init) => {
    if (String(input).includes('cart/list')) await held
    return shop(input, init)
  }
  await navigateBack()
  await settled()
  tap('增加')
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  callHook(pages.at(-1)!, 'onHide')
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(num + 1)
  hidden.mockRestore()
  callHook(pages.at(-1)!, 'onShow')
  tap('减少')
  letGo()
  await settled(100)
  expect(document.querySelector('.cart .stepper b')!.textContent).toBe(String(num))
  await soon(() => expect(cartOf(lin)[0]!.num).toBe(num))
})

test('a deletion that still waits for its turn shows, so that nobody asks for it twice', async () => {
  const list = await showAgain()
  const press = async (text: string) => {
    [...document.querySelectorAll<HTMLElement>('button')].filter(({ textContent }) => textContent?.trim() === text).at(-1)!.click()
    await settled()
  }
  await press('编辑')
  document.querySelector<HTMLElement>('.cart .line [role=checkbox]')!.click()
  await settled()
  await press('删除')
  feedback.modals.at(-1)!.answer(true)
  await settled()
  const sign = feedback.loading
  await list.answer()
  expect(sign).toMatchObject({ title: '正在删除', mask: true })
  await soon(() => expect(feedback.loading).toBeNull())
})

test('a change that didn\'t arrive is sent again when the shopper comes back', async () => {
  const { num } = cartOf(lin)[0]!
  const answer = globalThis.fetch
  tap('增加')
  globalThis.fetch = () => Promise.reject(new TypeError('Failed to fetch'))
  await navigateTo({ url: '/pages/test/test' })
  await settled()
  globalThis.fetch = answer
  await navigateBack()
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(num + 1)
  expect(document.querySelector('.cart .stepper b')!.textContent).toBe(String(num + 1))
})

test('a cart that could not be loaded isn\'t called empty, and never overwrites the one that the server has', async () => {
  await openClient('/pages/test/test')
  const answer = globalThis.fetch
  let offline = true
  globalThis.fetch = async (input, init) => {
    posted.push(/r=api\/([\w/-]+)/.exec(String(input))![1]!)
    return offline && String(input).includes('cart/list') ? Promise.reject(new TypeError('Failed to fetch')) : answer(input, init)
  }
  await navigateTo({ url: '/pages/index/index' })
  central.__currentPage = '/pages/cart/cart'
  await soon(() => expect(document.querySelector('.cart')?.textContent).toContain('购物车没有加载出来'))
  offline = false
  tap('全选')
  document.querySelector<HTMLElement>('.cart .no-data-tip button')!.click()
  await soon(() => expect(document.querySelector('.cart .line')).toBeTruthy())
  expect(posted).not.toContain('cart/cart-edit')
})

test('what was deleted while the network went away is gone once it is back', async () => {
  const answer = globalThis.fetch
  const lines = () => document.querySelectorAll('.cart .line').length
  const before = lines()
  const press = async (text: string) => {
    [...document.querySelectorAll<HTMLElement>('.cart button')].find(({ textContent }) => textContent === text)!.click()
    await settled()
  }
  await press('编辑')
  document.querySelector<HTMLElement>('.cart .line [role=checkbox]')!.click()
  await settled()
  await press('删除')
  globalThis.fetch = async (...question) => {
    await answer(...question)
    throw new TypeError('Failed to fetch')
  }
  feedback.modals.at(-1)!.answer(true)
  await settled(100)
  expect(lines()).toBe(before)
  globalThis.fetch = answer
  changed('line')
  await settled(100)
  expect(lines()).toBe(before - 1)
  expect(posted).toEqual(['cart/delete'])
})

test('nothing changes on the way to the checkout, until it is there or the shopper has gone back', async () => {
  let arrive = () => {}
  const held = new Promise<void>(done => { arrive = done })
  opens.mockReset().mockReturnValue(held)
  document.querySelector<HTMLElement>('.cart .line [role=checkbox]')!.click()
  await settled()
  press('结算')
  await soon(() => expect(opens).toHaveBeenCalled())
  await settled()
  expect(feedback.loading).toMatchObject({ title: '正在提交', mask: true })
  goBack()
  await settled()
  expect(feedback.loading).toBeNull()

  press('结算')
  await settled(100)
  expect(feedback.loading).toMatchObject({ title: '正在提交', mask: true })
  arrive()
  await soon(() => expect(currentPage()!.route).toBe('pages/new-order-submit/new-order-submit'))
  await soon(() => expect(feedback.running).toEqual([]))
})

test('a cart that opens for the first time waits for nothing that hangs, and has what that did once it has ended', async () => {
  const { num } = cartOf(lin)[0]!
  const shop = globalThis.fetch
  const saves = holdAnswers('cart/cart-edit')
  tap('增加')
  await reLaunch({ url: '/pages/index/index' })
  await soon(() => expect(saves).toHaveLength(1))
  globalThis.fetch = shop
  const numbers = () => [...pages.at(-1)!.vm!.$el.querySelectorAll('.stepper b')].map(({ textContent }) => textContent)
  await soon(() => expect(numbers()).not.toEqual([]))
  putIntoCart(lin, { ...cartOf(lin)[0]!, num: 1 })
  await saves[0]!.answer()
  await soon(() => expect(numbers()[0]).toBe(String(num + 2)))
})

test('a stranger\'s cart is asked for only once they turn to it, and comes with their login', async () => {
  logOut()
  const asked: string[] = []
  const open = openClient()
  const shop = globalThis.fetch
  globalThis.fetch = (input, init) => {
    if (String(input).includes('cart/list')) asked.push(central.__currentPage)
    return shop(input, init)
  }
  await open
  await soon(() => expect(document.querySelector('.cart')).toBeTruthy())
  await settled(100)
  expect(asked).toEqual([])
  openTab('client', '/pages/cart/cart')
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
  enter(currentPage()!, openSession(lin))
  await soon(() => expect(document.querySelector('.cart .line')).toBeTruthy())
  expect(central.__currentPage).toBe('/pages/cart/cart')
})
