// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { cartOf, putIntoCart } from '../../../demo/cart.ts'
import { shop } from '../../../demo/shop.ts'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, settled } from '../../../tests/client'
import { central } from '@/core/store'
import { logIn } from '@/core/user'
import { navigateBack, navigateTo } from '@/platform/stack'
import { handOff, isAllChecked, step, totalOf, type CartItem } from './lines'

const line = (more: Partial<CartItem> = {}): CartItem => ({ cart_id: 1, unitPrice: 0.1, price: 0.1, num: 1, max_num: 3, ...more })

test.each<[string, CartItem, 1 | -1, number]>([
  ['one more', line(), 1, 2], ['one less', line({ num: '2' }), -1, 1], ['not below one', line(), -1, 1], ['not above the stock', line({ num: 3 }), 1, 3],
  ['less than too many', line({ num: 5 }), -1, 4], ['no more than too many', line({ num: 5 }), 1, 5],
])('%s', (_, item, by, num) => {
  step(item, by)
  expect(Number(item.num)).toBe(num)
})

test('ticked lines are summed up and handed over by seller', () => {
  const on = { checked: true }
  const cart = { cart_list: [line(on), line({ cart_id: 2 })], mch_list: [{ id: 4, list: [line({ cart_id: 3 })] }, { id: 5, list: [line({ cart_id: 4, ...on }), line({ cart_id: 5, ...on })] }] }
  expect(totalOf(cart)).toBe('0.30')
  expect(handOff(cart)).toEqual([{ mch_id: 0, goods_list: [{ cart_id: 1 }] }, { mch_id: 5, goods_list: [{ cart_id: 4 }, { cart_id: 5 }] }])
})

test('what is sold out counts only where lines are deleted', () => {
  const list = [line({ checked: true }), line({ disabled: true })]
  expect([isAllChecked(list, false), isAllChecked(list, true), isAllChecked([], false)]).toEqual([true, false, false])
})

const lin = shoppers[0]!
const posted: string[] = []
beforeEach(async () => {
  central.$reset()
  await openClient('/pages/login/login')
  logIn(openSession(lin))
  await openClient('/pages/index/index')
  central.__currentPage = '/pages/cart/cart'
  await vi.waitFor(() => expect(document.querySelector('.cart .line')).toBeTruthy(), 10_000)
  await settled()
  posted.length = 0
  globalThis.fetch = (input, init) => {
    const route = /r=api\/([\w/-]+)/.exec(String(input))![1]!
    if (route.startsWith('cart/')) posted.push(route)
    return shop(new URL(String(input), 'http://localhost'), { ...init, signal: null })
  }
})
const tap = (label: string) => document.querySelector<HTMLElement>(`.cart [aria-label="${label}"]`)!.click()

test('a changed quantity is kept when the cart is left, and goods added elsewhere stay', async () => {
  const { num, attr, goods_id } = cartOf(lin)[0]!
  tap('增加')
  await settled()
  expect(posted).toEqual([])
  await navigateTo({ url: '/pages/address/address' })
  await vi.waitFor(() => expect(posted).toEqual(['cart/cart-edit']))
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(num + 1)

  putIntoCart(lin, { goods_id, attr, num: 1 })
  await navigateBack()
  await settled()
  expect(posted.slice(1).every(route => route === 'cart/list')).toBe(true)
  expect(cartOf(lin)[0]!.num).toBe(num + 2)
  expect(document.querySelector('.cart .stepper b')!.textContent).toBe(String(num + 2))
})

test('another tab of the home page also keeps the changes', async () => {
  const { num } = cartOf(lin)[0]!
  tap('减少')
  central.__currentPage = '/pages/user/user'
  await settled()
  expect(cartOf(lin)[0]!.num).toBe(num - 1)
})

test('a cart that could not be loaded isn\'t called empty', async () => {
  await openClient('/pages/test/test')
  const answer = globalThis.fetch
  globalThis.fetch = async (input, init) => String(input).includes('cart/list') ? Promise.reject(new TypeError('Failed to fetch')) : answer(input, init)
  await navigateTo({ url: '/pages/index/index' })
  central.__currentPage = '/pages/cart/cart'
  await vi.waitFor(() => expect(document.querySelector('.cart')?.textContent).toContain('购物车没有加载出来'), 10_000)
  globalThis.fetch = answer
  document.querySelector<HTMLElement>('.cart .no-data-tip button')!.click()
  await vi.waitFor(() => expect(document.querySelector('.cart .line')).toBeTruthy())
})
