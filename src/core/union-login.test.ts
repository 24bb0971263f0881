// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../tests/client'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateTo, pages, placeIds } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { openLogin } from './ask-login'
import { goBack } from './navigation'
import { logIn, logOut } from './session'
import { central } from './store'
import { getUser } from './user'

const at = (route: string) => soon(() => expect(currentPage()!.route).toBe(route))
const fill = (fields: Record<string, string>) => {
  for (const [name, text] of Object.entries(fields)) {
    // Fields are found by their placeholder, so the keys given to fill must match the text on the
    // page exactly.
    const field: HTMLInputElement = currentPage()!.$el.querySelector(`[placeholder="${name}"]`)
    field.value = text
    // Setting a value from code fires no event, and without this one the page wouldn't learn of
    // the text.
    field.dispatchEvent(new Event('input'))
  }
}
const byWeChat = () => currentPage()!.$el.querySelector('[aria-label=微信登录]').click()

beforeEach(async () => {
  await openClient('/pages/login/login')
  logOut()
  storage.set('PARENT_ID', 3)
  // The last test compares the whole list of modals, so what earlier ones have shown must be gone.
  feedback.modals.length = 0
})

test('a WeChat account that the shop doesn\'t know joins an account, and logs in by itself from then on', async () => {
  byWeChat()
  await at('pages/login/register')
  const inviter: HTMLInputElement = currentPage()!.$el.querySelector('[placeholder=您的邀请人]')
  expect(inviter.value).toBe('高远山')

  await tap('已有账号直接登录')
  await at('pages/login/login')
  fill({ '用户名/手机号': 'new', '密码': '123456' })
  currentPage()!.$el.dispatchEvent(new Event('submit'))
  await at('pages/index/index')
  // The password login has tied the WeChat identity to this account, which is what lets the second
  // WeChat login below skip registering.
  expect(shoppers[1]!.openid).toBe('wx-guest')

  logOut()
  await openClient('/pages/login/login')
  byWeChat()
  await soon(() => expect(getUser()?.nickname).toBe('新朋友'))
  await at('pages/index/index')
})

test('an identity that somebody has left behind doesn\'t join the account of whoever logs in next', async () => {
  // Without the openid that joining has left here, the identity is unknown again and the login
  // leads to the register page.
  shoppers[1]!.openid = ''
  byWeChat()
  await at('pages/login/register')
  goBack()
  await at('pages/index/index')
  openLogin(currentPage()!)
  await at('pages/login/login')
  // unionLogin kept the identity under this key before it went to register; opening the login anew
  // must have dropped it.
  expect(storage.get('reg_data')).toBe('')
})

test.each([
  ['with a page that waits with all that was chosen', '/pages/goods/goods?id=1', '13900000001', false],
  ['with a page that has given way to the login', '/pages/order/order?status=1', '13900000002', false],
  ['also when the answer is lost', '/pages/order/order?status=1', '13900000003', true],
])('where a phone must be bound after the login, the shopper gets on %s', async (_, url, phone, lost) => {
  // The openid is known, so no registration comes between, while the empty phone and binding make
  // the login lead to the binding page.
  Object.assign(shoppers[1]!, { openid: 'wx-guest', phone: '', binding: '' })
  await openClient('/pages/index/index')
  central.store!.option!.phone_auth = '1'
  await navigateTo({ url })
  await settled(100)
  openLogin(currentPage()!)
  await at('pages/login/login')
  byWeChat()
  await at('pages/bangding/bangding')
  await soon(() => expect(currentPage()!.$el.textContent).toContain('获取验证码'))
  // The verification code is printed to the console; the spy catches it there, and the first four
  // digits in a row are typed in below.
  const sent = vi.spyOn(console, 'log').mockImplementation(() => {})
  fill({ 输入手机号: phone })
  await settled()
  await tap('获取验证码')
  await soon(() => expect(sent).toHaveBeenCalled())
  fill({ 输入验证码: /\d{4}/.exec(sent.mock.calls[0]![0])![0] })
  sent.mockRestore()
  const answering = globalThis.fetch
  // The request is answered in full before the error is thrown, so the phone is bound on the
  // server although the client sees a failure.
  if (lost) globalThis.fetch = async (input, init) => {
    const answer = await answering(input, init)
    if (String(input).includes('user-empower')) throw new TypeError('Failed to fetch')
    return answer
  }
  await tap('确认')
  await at(url.slice(1).split('?')[0]!)
  // The real fetch comes back before the checks, so that a failed one doesn't leave the
  // replacement to later tests.
  globalThis.fetch = answering
  expect(getUser()?.binding).toBe(phone)
  // The binding page must have left the stack, or going back would lead to it again.
  expect(pages.map(({ url }) => url)).not.toContain('/pages/bangding/bangding?login=1')
})

test('another shopper who must bind a phone can go back to the home page', async () => {
  Object.assign(shoppers[1]!, { openid: 'wx-guest', binding: '' })
  logIn(openSession(shoppers[0]!))
  // Only the token goes: the first shopper's details stay stored while the second logs in through
  // WeChat.
  storage.remove('ACCESS_TOKEN') // the session has ended
  central.store!.option!.phone_auth = '1'
  byWeChat()
  await at('pages/bangding/bangding')
  expect(placeIds()).toHaveLength(2)
  goBack()
  await at('pages/index/index')
  expect(getUser()?.id).toBe(2)
})

test('an answer of WeChat that comes after the login page has gone logs nobody in', async () => {
  // Does nothing until the login request arrives; from then on, calling it lets that request go
  // out.
  let answer = () => {}
  const answering = globalThis.fetch
  globalThis.fetch = async (input, init) => {
    if (String(input).includes('sample/login')) await new Promise<void>(done => { answer = done })
    return answering(input, init)
  }
  byWeChat()
  goBack()
  await at('pages/index/index')
  answer()
  await settled(200)
  globalThis.fetch = answering
  // Neither a shopper nor an identity waiting to be registered may be left, since unionLogin would
  // store the latter for an unknown account.
  expect([getUser(), storage.get('reg_data')]).toEqual([null, ''])
})

test('where there is no WeChat the shopper is told so, and stays', async () => {
  vi.stubEnv('VITE_SITE_ROOT', 'https://mall.example')
  byWeChat()
  await settled()
  // The variables are restored before the checks, which may throw.
  vi.unstubAllEnvs()
  expect(feedback.modals.map(({ content }) => content)).toEqual(['浏览器里不能打开微信，请在手机应用里操作'])
  expect(currentPage()!.route).toBe('pages/login/login')
})
