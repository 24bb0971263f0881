// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { closeSession, openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { central } from '@/core/store'
import { logIn, logOut } from '@/core/session'
import { getUser } from '@/core/user'
import { feedback } from '@/platform/feedback'
import { currentPage, depth, goBack, navigateTo, pages } from '@/platform/stack'
import { storage } from '@/platform/storage'

const [lin, somebody] = shoppers as [typeof shoppers[0], typeof shoppers[0]]
const at = (route: string) => soon(() => expect(currentPage()!.route).toBe(route))
const field = (name: string) => currentPage()!.$el.querySelector(`[placeholder="${name}"]`) as HTMLInputElement
const tap = (text: string) => [...currentPage()!.$el.querySelectorAll('button')].find(({ textContent }) => textContent === text)!.click()

function type(name: string, text: string): void {
  field(name).value = text
  field(name).dispatchEvent(new Event('input'))
}

async function logInAs({ username }: { username: string }): Promise<void> {
  await at('pages/login/login')
  type('用户名/手机号', username)
  type('密码', '123456')
  tap('登 录')
  await settled()
}

beforeEach(async () => {
  await openClient('/pages/test/test')
  logOut()
  central.__currentPage = '/pages/index/index'
  feedback.modals.length = 0
})

test('a session that ends in the middle of something is taken up where it ended', async () => {
  logIn(openSession(lin))
  await openClient('/pages/address-edit/address-edit')
  await soon(() => expect(storage.get('DISTRICT')).toBeTruthy())
  type('收货人姓名', '林外婆')
  type('联系电话', '13800000009')
  closeSession(getUser()!.access_token)
  tap('保存')
  await at('pages/login/login')
  goBack()
  await at('pages/address-edit/address-edit')
  tap('保存')
  await logInAs(lin)
  await at('pages/address-edit/address-edit')
  expect(field('收货人姓名').value).toBe('林外婆')
})

test('a page that asks for the login by itself doesn\'t ask again when the shopper has said no', async () => {
  logIn(openSession(lin))
  await openClient('/pages/user/user')
  await soon(() => expect(currentPage()!.$el.textContent).toContain('林小满'))
  closeSession(getUser()!.access_token)
  await navigateTo({ url: '/pages/test/test' })
  goBack()
  await at('pages/login/login')
  goBack()
  await at('pages/user/user')
  await settled()
  expect(currentPage()!.route).toBe('pages/user/user')
})

test('whoever logs in for something gets it, with a way back home', async () => {
  await openClient()
  await navigateTo({ url: '/pages/order/order?status=1' })
  await logInAs(lin)
  await at('pages/order/order')
  expect(currentPage()!.options).toEqual({ status: '1' })
  goBack()
  await at('pages/index/index')

  logOut()
  central.__currentPage = '/pages/cart/cart'
  await logInAs(lin)
  await at('pages/index/index')
  expect([central.__currentPage, depth.value]).toEqual(['/pages/cart/cart', 1])
})

test('another shopper finds nothing of the last one, also behind a second home page', async () => {
  logIn(openSession(lin))
  await openClient()
  for (const url of ['/pages/order/order', '/pages/index/index', '/pages/favorite/favorite']) await navigateTo({ url })
  closeSession(getUser()!.access_token)
  await navigateTo({ url: '/pages/address/address' })
  await logInAs(somebody)
  await at('pages/index/index')
  expect([pages.length, depth.value, getUser()?.nickname]).toEqual([1, 1, somebody.nickname])
})

test('two presses of Enter log in once', async () => {
  await openClient('/pages/login/login')
  const held = holdAnswers('user/login')
  type('用户名/手机号', 'lin')
  type('密码', '123456')
  for (let press = 0; press < 2; press++) {
    currentPage()!.$el.dispatchEvent(new Event('submit'))
    await settled(0)
  }
  expect(held).toHaveLength(1)
  await held[0]!.answer()
  await at('pages/index/index')
})
