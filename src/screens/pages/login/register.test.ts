// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, soon, there } from '../../../../tests/client'
import { getUser } from '@/core/user'
import { feedback } from '@/platform/feedback'
import { currentPage, depth, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'

test('a shopper registers with a code from the shop and is logged in', async () => {
  await openClient('/pages/login/login')
  await navigateTo({ url: '/pages/login/register' })
  const { $el } = currentPage()!
  // The demo shop writes the code to the console; the spy keeps it quiet and lets the test read
  // the code below.
  const sent = vi.spyOn(console, 'log').mockImplementation(() => {})
  const type = (placeholder: string, text: string) => {
    const input: HTMLInputElement = $el.querySelector(`[placeholder=${placeholder}]`)
    input.value = text
    input.dispatchEvent(new Event('input'))
  }
  // Watches without replacing: the requests still reach the shop.
  const ask = vi.spyOn(globalThis, 'fetch')
  const submit = async (words: string) => {
    $el.dispatchEvent(new Event('submit'))
    await soon(() => expect(feedback.toast?.title).toBe(words))
  }
  type('手机号', '\u202d+86 139 1234 5678\u202c') // as contacts give it
  // Twelve characters, one more than allowed. The seven of the next password pass, so the
  // following complaint is about the code, which is still empty.
  type('登录密码', 'secret-12345')
  await submit('密码最多11位')
  type('登录密码', 'secret1')
  await submit('验证码不正确')

  $el.querySelector('.ask').click()
  await soon(() => expect(feedback.toast?.title).toBe('请注意查收'))
  // Takes the first four digits in a row from what was logged. The space at the end has to be
  // dropped before the code is compared.
  type('验证码', /\d{4}/.exec(sent.mock.calls[0]![0])![0] + ' ')
  await submit('注册成功')
  await submit('注册成功') // a second tap doesn't register again
  expect(ask.mock.calls.filter(([url]) => String(url).includes('user-reg'))).toHaveLength(1)
  // The direction marks, the country code and the spaces of the typed number are gone, leaving
  // eleven digits.
  expect(getUser()?.binding).toBe('13912345678')
  await soon(() => expect([currentPage()!.route, depth.value]).toEqual(['pages/index/index', 1]))
})

test('login and registration lead to one another without piling up', async () => {
  await openClient('/pages/login/login')
  const tap = async (text: string, route: string) => {
    [...currentPage()!.$el.querySelectorAll('button')].find(({ textContent }) => textContent === text)!.click()
    await soon(() => expect(currentPage()!.route).toBe(route))
  }
  for (let turn = 0; turn < 2; turn++) {
    await tap('注册账号', 'pages/login/register')
    await tap('已有账号直接登录', 'pages/login/login')
  }
  // Four changes between the two pages leave one on the stack, so each takes the place of the
  // other.
  expect(depth.value).toBe(1)
})

test('an invite code that was typed goes along with an identity from outside that brings none', async () => {
  await openClient('/pages/login/login')
  // Stored before the page opens, as the page has to find the identity there. No code is typed in
  // this test, and the registration is sent all the same.
  storage.set('reg_data', { openId: 'wx-9', is_ver_code: 0, referrer_no: '' })
  await navigateTo({ url: '/pages/login/register' })
  const { $el } = currentPage()!
  for (const [placeholder, text] of [['请输入邀请码', '810001'], ['手机号', '13912345679'], ['登录密码', 'secret1']]) {
    const input: HTMLInputElement = $el.querySelector(`[placeholder=${placeholder}]`)
    input.value = text!
    input.dispatchEvent(new Event('input'))
  }
  // An earlier test may have left its spy with calls in it; without clearing, the search below
  // could find that registration first.
  const ask = vi.spyOn(globalThis, 'fetch').mockClear()
  $el.dispatchEvent(new Event('submit'))
  const [, request] = await soon(() => there(ask.mock.calls.find(([url]) => String(url).includes('user-reg')), 'registration'))
  const sent = new URLSearchParams(String(request!.body))
  // The typed code fills the gap, and the identity from outside still goes along.
  expect(Object.fromEntries(sent)).toMatchObject({ openId: 'wx-9', referrer_no: '810001' })
})
