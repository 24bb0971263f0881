// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { shop } from '../../../demo/shop.ts'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../tests/client'
import { holdAnswers } from '../../../tests/held-shop'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import type { Ending, Payment, PaymentOrder } from '@/platform/payment'
import { currentPage, goBack, navigateBack, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { awaitShop } from './lock'

/** How the phone's payment ends, and when. */
let ending: Ending
/**
 * While this is undefined the mocked payment ends at once; a test that sets a pending promise
 * keeps the payment open until it resolves it.
 */
let ended: Promise<void> | undefined
/**
 * Filled before the payment ends, so its length counts attempts, cancelled ones included.
 */
const paid: PaymentOrder[] = []
/** Keeps back what the payment service tells the shop. */
let heard: Promise<void> | undefined
// Vitest lifts this call above the imports, so the factory may touch the variables above only
// inside the functions it returns; read directly in its body they might not be initialised yet.
vi.mock('@/platform/payment', () => ({
  canPay: () => true,
  async requestPayment(order: PaymentOrder): Promise<Payment> {
    paid.push(order)
    await ended
    const tell = () => shop('http://localhost/?r=api/sample/pay&package=' + order.package)
    // With `heard` set, the phone reports its ending without waiting for the shop, so the balance
    // still lacks the recharge when the page goes on.
    if (heard) void heard.then(tell)
    else if (ending === 'paid') await tell()
    return { ending }
  },
}))

beforeEach(async () => {
  feedback.modals.length = paid.length = 0
  ending = 'paid'
  ended = heard = undefined
  // A payment still awaited from an earlier test would block the next recharge, since this entry
  // lives in storage and not in the page.
  storage.remove('AWAITED_PAYMENTS')
  shoppers[0]!.money = 100
  logIn(openSession(shoppers[0]!))
})

/**
 * Opens the balance page first, so that the page under test has one beneath it to return to.
 */
async function open(url: '/pages/recharge/recharge' | '/pages/member/member'): Promise<void> {
  await openClient('/pages/balance/balance')
  await navigateTo({ url })
  await soon(() => expect(currentPage()!.route).toBe(url.slice(1)))
  await settled()
}

const button = (text: string) => [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.includes(text))!
async function tap(text: string): Promise<void> {
  button(text).click()
  await settled(60)
}

/**
 * Checks the words and then agrees. A test in which the shopper declines has to call the modal's
 * `answer(false)` itself.
 */
async function answer(content: string): Promise<void> {
  expect(feedback.modals[0]?.content).toBe(content)
  feedback.modals[0]!.answer(true)
  await settled(60)
}

test('a recharge is paid once, with what the shop puts on top, and every screen knows the new balance', async () => {
  await open('/pages/recharge/recharge')
  button('送60').click()
  // No wait between this click and the next: the second tap arrives while the first is still at
  // work, and must not lead to a second payment.
  button('立即充值').click()
  await tap('立即充值')
  expect(paid).toMatchObject([{ price: '500.00' }])
  await answer('充值成功')
  expect(currentPage()!.route).toBe('pages/balance/balance')
  expect(storage.get('USER_INFO')).toMatchObject({ money: '660.00' })
  expect(document.querySelector('header b')!.textContent).toBe('660.00')
})

test('a recharge that the shop hasn\'t heard of isn\'t paid again, and shows once it has', async () => {
  let hear = () => {}
  heard = new Promise(done => { hear = done })
  shoppers[0]!.money = 1000
  await open('/pages/recharge/recharge')
  await tap('送60')
  await tap('立即充值')
  shoppers[0]!.money = 80 // an order was paid from it, which cost more than the recharge brings
  await answer('充值成功')
  expect(document.querySelector('header b')!.textContent).toBe('80.00')
  await navigateTo({ url: '/pages/recharge/recharge' })
  await soon(() => expect(button('送60')).toBeTruthy())
  await tap('送60')
  await tap('立即充值')
  expect(feedback.toast?.title).toBe('付款正在确认，请稍候')
  expect(paid).toHaveLength(1)
  // The shop now adds 560 to 80, which makes 640. That is still below the 1000 noted before the
  // recharge, so comparing with the noted balance wouldn't release it; the rise from 80 to 640
  // does, through the watcher in `recharge.ts`.
  hear()
  await soon(() => expect(document.querySelector('.account b')!.textContent).toBe('￥640.00'))
  await tap('立即充值')
  expect(paid).toHaveLength(2)
  await answer('充值成功')
})

test('a recharge whose payment is told only after the balance has grown holds up no other one', async () => {
  // Recharges are known by the balance before them in cents, here 10000, so this has to be read
  // before the money is raised.
  const before = 100 * shoppers[0]!.money
  shoppers[0]!.money += 560
  await open('/pages/recharge/recharge')
  // The balance stands at 660 already, so no further rise will come to settle this entry. It goes
  // because 66000 cents are more than the 10000 it was noted with.
  awaitShop({ list: '/pages/balance/balance', ids: [before] }, true)
  changed('money')
  await settled(60)
  await tap('送60')
  await tap('立即充值')
  expect(paid).toHaveLength(1)
  await answer('充值成功')
})

test('a recharge that shows in the balance before the phone tells of its payment holds up no other one', async () => {
  let end = () => {}
  ended = new Promise(done => { end = done })
  // Never resolves: the shop's own notice stays out, and the test raises the balance by hand
  // instead.
  heard = new Promise(() => {})
  await open('/pages/recharge/recharge')
  await tap('送60')
  await tap('立即充值')
  shoppers[0]!.money += 560
  await navigateTo({ url: '/pages/user/user' }) // as a notification does
  await soon(() => expect(storage.get('USER_INFO')).toMatchObject({ money: '660.00' }))
  end()
  await settled(60)
  // Lowered only after the payment has ended. An entry left over by then could no longer be
  // settled by comparison, as 5000 cents are not above 10000, and the second recharge below would
  // be held up.
  shoppers[0]!.money = 50 // an order is paid from it
  await answer('充值成功')
  await openClient('/pages/recharge/recharge')
  await soon(() => expect(button('送60')).toBeTruthy())
  await tap('送60')
  await tap('立即充值')
  expect(paid).toHaveLength(2)
  await answer('充值成功')
})

test('an unpaid recharge keeps the page and can be tried again', async () => {
  // Only "paid" and "unknown" endings are noted as awaiting the shop, so after this one the next
  // tap may pay again.
  ending = 'cancelled'
  await open('/pages/recharge/recharge')
  await tap('送60')
  await tap('立即充值')
  await answer('订单尚未支付')
  expect(currentPage()!.route).toBe('pages/recharge/recharge')
  await tap('立即充值')
  expect(paid).toHaveLength(2)
  await answer('订单尚未支付')
})

test('the back button leaves no page that is being paid for', async () => {
  await open('/pages/recharge/recharge')
  let end = () => {}
  ended = new Promise(done => { end = done })
  await tap('送60')
  await tap('立即充值')
  // Only `Date` stands still; timers keep running, so the page can go on working between the
  // presses.
  vi.useFakeTimers({ toFake: ['Date'] }) // one press follows the other at once, also on a busy machine
  expect(goBack()).toBe(true)
  await settled(60)
  expect(currentPage()!.route).toBe('pages/recharge/recharge')
  end()
  await settled(60)
  expect(goBack()).toBe(true) // the shopper goes on pressing, and has read nothing
  await answer('充值成功')
  vi.setSystemTime(Date.now() + 700)
  expect(goBack()).toBe(false)
  vi.useRealTimers()
})

test('whoever leaves while a recharge is submitted isn\'t asked to pay', async () => {
  await open('/pages/recharge/recharge')
  const held = holdAnswers('recharge/submit')
  await tap('送60')
  await tap('立即充值')
  await navigateBack()
  await settled(60)
  // The submission succeeds, but `purchase` finds its page gone and ends as "handled" before the
  // phone is asked to pay.
  await held[0]!.answer()
  await settled(60)
  expect(paid).toEqual([])
})

test('where recharging is closed the page says so and leaves; not being told so closes nothing', async () => {
  await openClient('/pages/balance/balance')
  const answering = globalThis.fetch
  let balance: object = { status: '0' }
  globalThis.fetch = (input, init) => String(input).includes('recharge/list')
    ? Promise.resolve(Response.json({ code: 0, data: { list: [], balance } })) : answering(input, init)
  await navigateTo({ url: '/pages/recharge/recharge' })
  await soon(() => expect(feedback.modals).toHaveLength(1))
  await answer('充值功能未开启，请联系管理员！')
  expect(currentPage()!.route).toBe('pages/balance/balance')
  // The replaced `fetch` reads this variable at each call, so the next visit gets an answer
  // without any status, which must not count as closed.
  balance = {}
  await navigateTo({ url: '/pages/recharge/recharge' })
  await soon(() => expect(document.body.textContent).toContain('立即充值'))
  expect(feedback.modals).toHaveLength(0)
})

test('a member level is bought from the balance', async () => {
  shoppers[0]!.level = 0
  await open('/pages/member/member')
  await tap('去购买')
  await tap('余额支付')
  await answer('充值成功')
  expect(paid).toEqual([])
  // The level costs 29.90, which leaves 70.10 of the 100.
  expect(storage.get('USER_INFO')).toMatchObject({ money: '70.10', level: 1, level_name: '金卡会员' })
})

test('the balance pays no other price for a member level than the shopper has agreed to', async () => {
  shoppers[0]!.level = 0
  await open('/pages/member/member')
  const answering = globalThis.fetch
  // Replaced only once the page has loaded, so the shopper has seen the old price and the new one
  // turns up when paying.
  globalThis.fetch = async (input, init) => {
    const answer = await answering(input, init)
    if (!String(input).includes('user/member')) return answer
    const body = await answer.json() as { data: { list: { price: string }[] } }
    body.data.list[0]!.price = '98.00'
    // A response body can be read only once, so the changed one needs a new response.
    return Response.json(body)
  }
  await tap('去购买')
  await tap('余额支付')
  await soon(() => expect(feedback.modals[0]?.content).toBe('订单金额现在是￥98，是否继续？'))
  feedback.modals[0]!.answer(false)
  await settled(60)
  // Declining leaves balance and level untouched, though the page has taken over the new price.
  expect(shoppers[0]).toMatchObject({ level: 0, money: 100 })
  expect(document.querySelector('.sale')!.textContent).toContain('98.00')
})
