// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { closeSession, openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { openLogin } from '@/core/ask-login'
import { openTab } from '@/core/navigation'
import { central } from '@/core/store'
import { logIn, logOut } from '@/core/session'
import { getUser } from '@/core/user'
import { feedback } from '@/platform/feedback'
import { currentPage, depth, goBack, navigateTo, pages } from '@/platform/stack'
import { storage } from '@/platform/storage'

const [lin, somebody, gao] = shoppers as [typeof shoppers[0], typeof shoppers[0], typeof shoppers[0]]
/**
 * Waits for the route, as pages open and close asynchronously; a check right after a tap would see
 * the old page.
 */
const at = (route: string) => soon(() => expect(currentPage()!.route).toBe(route))
/**
 * Searches the page on top alone, so that a field of the same name on a page below isn't taken.
 */
const field = (name: string) => currentPage()!.$el.querySelector(`[placeholder="${name}"]`) as HTMLInputElement
const tap = (text: string) => [...currentPage()!.$el.querySelectorAll('button')].find(({ textContent }) => textContent === text)!.click()

/**
 * Setting the value tells Vue nothing; the input event is what carries the text into the state of
 * the page.
 */
function type(name: string, text: string): void {
  field(name).value = text
  field(name).dispatchEvent(new Event('input'))
}

/**
 * Waits for the login to open first, so a test that calls this also proves that the login was
 * asked for.
 */
async function logInAs({ username }: { username: string }): Promise<void> {
  await at('pages/login/login')
  type('用户名/手机号', username)
  type('密码', '123456')
  tap('登 录')
  await settled()
}

// The session, the view of the home page and the modals are shared by the tests, so each starts
// with them reset. The client opens first, on a page that stands for nothing in particular.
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
  await openClient('/pages/address-edit/address-edit') // from now on it has nothing to ask
  type('收货人姓名', '林外婆')
  type('联系电话', '13800000009')
  // Ends the session in the shop alone. The client still holds its token and learns of the end
  // from the answer to its next request.
  closeSession(getUser()!.access_token)
  tap('保存')
  await at('pages/login/login')
  // Declining the login leads back to the form. The second tap on save has to ask again, and what
  // was typed has to survive both rounds.
  goBack()
  await at('pages/address-edit/address-edit')
  tap('保存')
  await logInAs(lin)
  await at('pages/address-edit/address-edit')
  expect(field('收货人姓名').value).toBe('林外婆')
})

test('a shop that refuses an ended login everywhere takes the next one, and whoever doesn\'t log in for a stranger', async () => {
  logIn({ ...openSession(lin), access_token: 'ended' })
  await openClient('/pages/index/index')
  const send = globalThis.fetch
  // Refuses whatever carries the old token in its address or body, and lets the rest through. A
  // request without the token or with a new one is thus answered as usual.
  globalThis.fetch = (input, init) => [String(input), String(init?.body)].some(text => text.includes('access_token=ended'))
    ? Promise.resolve(Response.json({ code: -1, msg: '请先登录' })) : send(input, init)
  await navigateTo({ url: '/pages/goods/goods?id=1' })
  await at('pages/login/login')
  goBack()
  // The goods page that was refused is skipped on the way back; staying there would show a page
  // without content.
  await at('pages/index/index')
  await navigateTo({ url: '/pages/goods/goods?id=2' })
  // After the shopper declined, the next goods page loads as for a stranger. The order list
  // further down needs a login and asks again.
  await soon(() => expect(currentPage()!.$el.textContent).toContain('立即购买'))
  await navigateTo({ url: '/pages/order/order' })
  await logInAs(lin)
  await at('pages/order/order')
})

test('a page waits below the login however deep it lies', async () => {
  logIn(openSession(lin))
  for (let count = 0; count < 30; count++) await navigateTo({ url: '/pages/test/test' })
  await navigateTo({ url: '/pages/user/user' })
  await soon(() => expect(currentPage()!.$el.textContent).toContain('林小满'))
  closeSession(getUser()!.access_token)
  openLogin(currentPage()!)
  await logInAs(lin)
  await at('pages/user/user')
})

test('a page that asks for the login by itself doesn\'t ask again when the shopper has said no', async () => {
  logIn(openSession(lin))
  await openClient('/pages/user/user')
  await soon(() => expect(currentPage()!.$el.textContent).toContain('林小满'))
  closeSession(getUser()!.access_token)
  // Leaving and coming back shows the user page once more, and that is when it finds its session
  // ended.
  await navigateTo({ url: '/pages/test/test' })
  goBack()
  await at('pages/login/login')
  goBack()
  await at('pages/user/user')
  // Gives a repeated question time to open; without the wait the route would be right even if a
  // second login were on its way.
  await settled()
  expect(currentPage()!.route).toBe('pages/user/user')
})

test('a view of the home page stays until the login that it asks for has opened', async () => {
  await openClient()
  const on: (string | undefined)[] = []
  // Runs synchronously, so each entry holds the page that was on top at the very moment when the
  // view changed. A deferred watcher could miss the view in between.
  const stop = watch(() => central.__currentPage, view => on.push(`${view} ${currentPage()?.route}`), { flush: 'sync' })
  openTab(currentPage()!, '/pages/cart/cart')
  await at('pages/login/login')
  // The cart view is left once the login covers it; an earlier change would flash the home view
  // before the login.
  await soon(() => expect(on).toEqual(['/pages/cart/cart pages/index/index', '/pages/index/index pages/login/login']))
  stop()
})

test('going back through pages whose login has ended asks for it once', async () => {
  logIn(openSession(lin))
  await openClient('/pages/user/user')
  for (const url of ['/pages/coupon/coupon', '/pages/order/order']) await navigateTo({ url })
  await settled()
  closeSession(getUser()!.access_token)
  await navigateTo({ url: '/pages/balance/balance' })
  await at('pages/login/login')
  // The balance page isn't among the routes: declining the login leads past it to the orders. From
  // there each page comes up with its session ended and must stay without asking.
  for (const route of ['pages/order/order', 'pages/coupon/coupon', 'pages/user/user']) {
    goBack()
    await at(route)
    await settled()
    expect(currentPage()!.route).toBe(route)
  }
})

test('whoever goes back while the login still loads leaves no question open', async () => {
  logIn(openSession(lin))
  const page = await openClient('/pages/user/user')
  await soon(() => expect(page.$el.textContent).toContain('林小满'))
  closeSession(getUser()!.access_token)
  // The first change of depth is the login entering the stack, and goBack answers it at once,
  // before the login has loaded.
  watch(depth, goBack, { flush: 'sync', once: true })
  const ended = vi.fn()
  page.request({ url: page.api.order.list, complete: ended })
  // The request has to end although no login will follow; a page that waits for complete would
  // otherwise hang.
  await soon(() => expect(ended).toHaveBeenCalledOnce())
  expect([currentPage(), depth.value]).toEqual([page, 1])
})

test('what a page asked when its login ended is answered after the next one', async () => {
  logIn(openSession(gao))
  await openClient('/mch/m/tongji/tongji')
  // Looks the element up at each call, because the page may have drawn it anew by then.
  const turnover = () => currentPage()!.$el.querySelector('.main dd').textContent
  await soon(() => expect(turnover()).toMatch(/\d/))
  closeSession(getUser()!.access_token)
  currentPage()!.$el.querySelector('.month-scroll button').click()
  await logInAs(gao)
  await at('mch/m/tongji/tongji')
  // Figures appear without another tap on the month: the refused request is repeated after the
  // login.
  await soon(() => expect(turnover()).toMatch(/\d/))
})

test('a refusal that comes after the next login asks for no other one', async () => {
  logIn(openSession(lin))
  closeSession(getUser()!.access_token)
  const page = await openClient('/pages/test/test')
  const held = holdAnswers('user/index')
  const answers: number[] = []
  page.request({ url: page.api.user.index, success: ({ code }) => answers.push(code) })
  // The new login happens while the request with the ended token is still held, so its refusal
  // comes too late to mean anything.
  logIn(openSession(lin))
  await held[0]!.answer()
  await held[1]!.answer()
  // The first answer is the refusal, the second that of the repeated request. The page hears of
  // the second alone, with code 0, and no login opens.
  expect([answers, currentPage()!.route]).toEqual([[0], 'pages/test/test'])
})

test('a page that comes up over the login waits for it, too', async () => {
  logIn(openSession(lin))
  await openClient('/pages/address-edit/address-edit')
  closeSession(getUser()!.access_token)
  type('联系电话', '13800000009')
  tap('保存')
  await at('pages/login/login')
  await navigateTo({ url: '/pages/order/order?status=1' }) // as after a payment
  await logInAs(lin)
  await at('pages/order/order')
  // The address form and the order list. The login that lay between them is gone.
  expect(depth.value).toBe(2)
})

test('an answer to a login that comes too late replaces nobody', async () => {
  await openClient('/pages/login/login')
  const held = holdAnswers('user/login')
  await logInAs(lin)
  // Somebody else logs in while the answer for the first shopper is held; when it comes, it must
  // not take over.
  logIn(openSession(somebody))
  await held[0]!.answer()
  expect(getUser()?.nickname).toBe(somebody.nickname)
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
  // The home page on top turns to its cart view, which asks for a login. Afterwards that view is
  // kept and no second page lies on the stack.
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
  // Pages of the first shopper lay on both sides of the second home page. Clearing down to the
  // nearest home page would leave some of them behind.
  expect([pages.length, depth.value, getUser()?.nickname]).toEqual([1, 1, somebody.nickname])
})

test('two presses of Enter log in once', async () => {
  await openClient('/pages/login/login')
  const held = holdAnswers('user/login')
  type('用户名/手机号', 'lin')
  type('密码', '123456')
  for (let press = 0; press < 2; press++) {
    currentPage()!.$el.dispatchEvent(new Event('submit'))
    // Lets the first press take effect before the second; the held answer keeps the login pending
    // meanwhile.
    await settled(0)
  }
  expect(held).toHaveLength(1)
  await held[0]!.answer()
  await at('pages/index/index')
})

test('whoever resets the password finds the name on the login, but not the wrong password', async () => {
  await openClient('/pages/login/login')
  type('用户名/手机号', 'lin')
  type('密码', '12345')
  await settled(0)
  tap('找回密码')
  await at('pages/login/forget')
  goBack()
  await at('pages/login/login')
  expect([field('用户名/手机号').value, field('密码').value]).toEqual(['lin', ''])
})
