// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { addShopper, closeSession, openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, goBack, navigateTo, pages } from '@/platform/stack'
import { storage } from '@/platform/storage'

/**
 * These two sessions are shared by the tests below. One test ends the second on the server, so
 * later tests open sessions of their own.
 */
const [lin, somebody] = shoppers.map(openSession)

test('an account shows to its own shopper alone', async () => {
  await openClient('/pages/test/test')
  logIn(lin!)
  // The same $el is read before and after the change of shopper, so the open page itself has to
  // drop the balance and the name.
  const { $el } = await openClient('/pages/user/user')
  await soon(() => expect($el.textContent).toContain('888.60'))
  logIn(somebody!)
  await soon(() => expect($el.textContent).not.toMatch(/888.60|林小满/))
})

test('a shopper can log out of a session that the server has ended before', async () => {
  await openClient('/pages/test/test')
  logIn(somebody!)
  const { $el } = await openClient('/pages/user/user')
  await soon(() => expect($el.querySelector('.leave')).toBeTruthy())
  // The session ends only after the page has loaded and offers the way out. The logout then
  // reaches a server that no longer knows the token, and the client still has to forget the
  // shopper.
  closeSession(somebody!.access_token)
  $el.querySelector('.leave').click()
  feedback.modals[0]!.answer(true)
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
  expect(storage.get('USER_INFO')).toBe('')
})

test('after logging out nobody goes back to the shopper\'s orders', async () => {
  await openClient('/pages/test/test')
  logIn(openSession(shoppers[0]!))
  // The orders lie below the account page on the stack, so there is something to go back to.
  await openClient('/pages/order/order')
  await navigateTo({ url: '/pages/user/user' })
  const { $el } = currentPage()!
  await soon(() => expect($el.querySelector('.leave')).toBeTruthy())
  $el.querySelector('.leave').click()
  feedback.modals.at(-1)!.answer(true)
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
  // The whole stack is searched, since a page left beneath the login would come up again on the
  // way back.
  expect(pages.map(({ url }) => url)).not.toContain('/pages/order/order')
})

test('whoever had invited the last shopper has brought nobody else, but a link that opens during the logout still counts', async () => {
  // Stops in the middle of a logout: the shopper has confirmed, the request is out and its answer
  // is held. The caller decides what happens before answer() is called. The user_id=3 in the
  // address is the inviter.
  const logout = async () => {
    await openClient('/pages/test/test')
    logIn(openSession(shoppers[0]!))
    const { $el } = await openClient('/pages/user/user?user_id=3')
    await soon(() => expect($el.querySelector('.leave')).toBeTruthy())
    const held = holdAnswers('user/logout')
    $el.querySelector('.leave').click()
    feedback.modals.at(-1)!.answer(true)
    await soon(() => expect(held).toHaveLength(1))
    return held[0]!
  }
  await (await logout()).answer()
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
  expect(storage.get('PARENT_ID')).toBe('')

  const end = await logout()
  // This link arrives between the request and its answer and names another inviter, uid 4.
  // Finishing the logout must clear the user but neither this page nor its inviter.
  await navigateTo({ url: '/pages/topic/topic?scene=uid:4,gid:1' })
  await end.answer()
  await soon(() => expect(storage.get('USER_INFO')).toBe(''))
  // USER_INFO may be empty before the logout has done its last step. Without this wait a late move
  // to the login page would go unnoticed.
  await settled()
  expect([currentPage()!.options.scene, storage.get('PARENT_ID')]).toEqual(['uid:4,gid:1', '4'])
})

test('the numbers at the orders follow what becomes of them', async () => {
  await openClient('/pages/test/test')
  logIn(openSession(shoppers[0]!))
  const { $el } = await openClient('/pages/user/user')
  // Without a badge this is NaN, which fails every comparison, so the wait below goes on until the
  // number is there.
  const unpaid = () => Number($el.querySelector('.cells .badge')?.textContent)
  // At least two are needed: with one unpaid order, cancelling would leave none, and no badge
  // might be left to read.
  await soon(() => expect(unpaid()).toBeGreaterThan(1))
  const before = unpaid()
  await navigateTo({ url: '/pages/order/order?status=0' })
  await soon(() => expect(currentPage()!.$el.textContent).toContain('取消'))
  await tap('取消')
  // Two dialogs follow each other: the question whether to cancel, then the notice that it is
  // done. Each must be answered before going back.
  feedback.modals.at(-1)!.answer(true)
  await settled()
  feedback.modals.at(-1)!.answer(true) // "订单已取消"
  await settled()
  goBack()
  await soon(() => expect(unpaid()).toBe(before - 1))
})

test('whoever has no name finds the way out of the account, and no way in', async () => {
  await openClient('/pages/test/test')
  // Added without a nickname, so the page has to recognise the account by something other than its
  // name. The money of 5 shows as 5.00.
  logIn(openSession(addShopper({ money: 5 })))
  const { $el } = await openClient('/pages/user/user')
  await soon(() => expect($el.textContent).toMatch(/微信用户.*5\.00.*退出登录/s))
  expect($el.textContent).not.toContain('登录/注册')
})

test('a WeChat account that alone leads back into the account stays bound to it', async () => {
  await openClient('/pages/test/test')
  logIn(openSession(addShopper({})))
  await openClient('/pages/user/user')
  await soon(() => expect(currentPage()!.$el.textContent).toContain('更换微信'))
  // Emptied so that the list below holds just what the tap brings up.
  feedback.modals.length = 0
  await tap('更换微信')
  expect(feedback.modals.map(({ content }) => content)).toEqual([expect.stringContaining('请先绑定手机号')])
})

test('with the cache go the districts, of which the server may have new ones', async () => {
  storage.set('DISTRICT', [{ id: 1, name: '上海市' }])
  await openClient('/pages/user/user')
  await soon(() => expect(currentPage()!.$el.textContent).toContain('清除缓存'))
  await tap('清除缓存')
  feedback.sheets.at(-1)!.choose(0)
  // Read without waiting: the districts have to be gone as soon as the choice is made.
  expect(storage.get('DISTRICT')).toBe('')
})
