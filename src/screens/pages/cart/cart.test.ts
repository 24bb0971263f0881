// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { cartOf, putIntoCart } from '../../../../demo/cart.ts'
import { shop } from '../../../../demo/shop.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { central } from '@/core/store'
import { logIn } from '@/core/session'
import { callHook, navigateBack, navigateTo, pages } from '@/platform/stack'

const lin = shoppers[0]!
const posted: string[] = []
/** Whether the last save outlives the client. */
let keptAlive: boolean | undefined
beforeEach(async () => {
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
}, 30_000) // the first one loads the screens' code
const tap = (label: string) => document.querySelector<HTMLElement>(`.cart [aria-label="${label}"]`)!.click()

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

test('what is ticked to be deleted stays so for whoever comes back', async () => {
  const ticks = () => [...document.querySelectorAll('.cart .line [role=checkbox]')].map(box => box.getAttribute('aria-checked'))
  const button = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('.cart button')].find(({ textContent }) => textContent === text)
  button('编辑')!.click()
  await settled()
  document.querySelector<HTMLElement>('.cart .line [role=checkbox]')!.click()
  await settled()
  const before = ticks()
  await navigateTo({ url: '/pages/address/address' })
  await settled(100)
  await navigateBack()
  await settled(100)
  expect(button('删除')).toBeDefined()
  expect(ticks()).toEqual(before)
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
