// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { orders, state, type State } from '../../../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../../tests/client'
import { holdAnswers } from '../../../../../tests/held-shop'
import { logIn, logOut } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateBack, navigateTo } from '@/platform/stack'

/**
 * Matches the button's whole text, and gives undefined where the page doesn't offer it, which is
 * how a shopper's view is told from a clerk's.
 */
const button = () => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '核销订单')
/**
 * Looks the order up anew at each call and pays no heed to its state, so the tests here share one
 * order and inherit what an earlier test made of it. Those that need a certain state set it first.
 */
const waiting = () => orders.find(({ kind, shop_id }) => kind === 'points' && shop_id)!

// Emptied in place, so that `modals[0]` in a test is never a question that an earlier one left
// open.
beforeEach(() => { feedback.modals.length = 0 })

test('a clerk who has scanned the code hands the order out', async () => {
  logIn(openSession(shoppers.find(({ username }) => username === 'clerk')!))
  await openClient('/pages/integral-mall/clerk/clerk?scene=' + waiting().order_no)
  button()!.click()
  // An answered modal leaves the queue, so the same index holds first the question and then the
  // result.
  for (const content of ['是否确认核销？', '核销成功']) {
    expect(feedback.modals[0]!.content).toBe(content)
    feedback.modals[0]!.answer(true)
    await settled()
  }
  expect(waiting().state).toBe(state.received)
  await soon(() => expect(currentPage()!.route).toBe('pages/index/index'))
})

test('a refusal after a lost answer says that the order may have been handed out', async () => {
  logIn(openSession(shoppers.find(({ username }) => username === 'clerk')!))
  const order = waiting()
  // The first test hands this same order out. It has to be paid again, or the shop would refuse
  // already the first request here.
  order.state = state.paid
  await openClient('/pages/integral-mall/clerk/clerk?scene=' + order.order_no)
  const held = holdAnswers('integral/clerk')
  // Reads the words before it answers, because the modal is gone from the queue afterwards.
  const answer = async () => {
    const { content } = feedback.modals[0]!
    feedback.modals[0]!.answer(true)
    await settled()
    return content
  }
  button()!.click()
  await answer()
  // The client learns nothing, so it can only ask the clerk to compare with the shopper's phone
  // before trying again.
  await held[0]!.lose()
  expect(await answer()).toContain('请先核对顾客手机上的订单')
  button()!.click()
  await answer()
  // `held[1]` is the second request. The order was paid at the start, so this refusal comes from
  // the first request having reached the shop, and the words have to allow for that.
  await held[1]!.answer()
  expect(await answer()).toContain('上次核销没有收到结果，可能已经成功')
})

test('so does the first refusal after the page was loaded anew while the shop was silent, whoever is the clerk by then', async () => {
  const order = waiting()
  order.state = state.paid
  const refusals: string[] = []
  // Round 0 gets no answer, round 1 is the first refusal after it, and round 2 is one more. Each
  // round logs in, opens the client anew and logs out, so the doubt has to outlive both the page
  // and the session.
  for (const at of [0, 1, 2]) {
    logIn(openSession(shoppers.find(({ username }) => username === 'clerk')!))
    await openClient('/pages/integral-mall/clerk/clerk?scene=' + order.order_no)
    if (at === 0) holdAnswers('integral/clerk')
    button()!.click()
    feedback.modals[0]!.answer(true)
    await settled()
    if (at > 0) refusals.push(feedback.modals[0]!.content!)
    // Drops what is still open, so that the next round's `modals[0]` is its own question.
    feedback.modals.length = 0
    logOut()
  }
  // Only the first refusal mentions the earlier attempt: once it has been told, the doubt is used
  // up.
  expect(refusals).toEqual([expect.stringContaining('上次核销没有收到结果，可能已经成功'), expect.not.stringContaining('上次')])
})

/** The clerk takes an order that stands so, and scans the next code before the shop has answered. */
async function leaveWhileAsking(stands: State) {
  logIn(openSession(shoppers.find(({ username }) => username === 'clerk')!))
  const order = waiting()
  order.state = stands
  await openClient('/pages/integral-mall/clerk/clerk?scene=' + order.order_no)
  // Has to stand before the click, or the request would be answered before the clerk can leave.
  const held = holdAnswers('integral/clerk')
  button()!.click()
  feedback.modals[0]!.answer(true)
  await settled()
  // The card's page puts its own question at once, so from here on `modals[0]` is about card 701
  // and not about the order.
  await navigateTo({ url: '/pages/card-clerk/card-clerk?scene=701' })
  return { held, order }
}

test('a refusal waits for the clerk who has scanned the next code, and isn\'t read of that order', async () => {
  // An order that was already received makes the shop refuse.
  const { held } = await leaveWhileAsking(state.received)
  await held[0]!.answer()
  await settled()
  // The refusal has arrived by now but must not join the queue, where the clerk would take it for
  // a word on card 701.
  expect(feedback.modals.map(({ content }) => content)).toEqual(['卡券 701 是否核销？'])
  await navigateBack()
  await settled()
  // Going back takes the card's question away and brings the refusal, which now stands above the
  // order that it is about.
  expect(feedback.modals.map(({ title }) => title)).toEqual(['警告！'])
})

test('a result that the clerk didn\'t wait for names its code', async () => {
  const { held, order } = await leaveWhileAsking(state.paid)
  // Unlike a refusal, a lost answer is told while the clerk is elsewhere, so it has to carry the
  // order number. The card's question is declined first, which leaves this message alone in the
  // queue.
  await held[0]!.lose()
  feedback.modals[0]!.answer(false)
  await soon(() => expect(feedback.modals.map(({ content }) => content)).toEqual([expect.stringContaining(order.order_no)]))
})

test('the shopper sees the same order, and can\'t', async () => {
  logIn(openSession(shoppers[0]!))
  // The shopper comes with `id` where the clerk's code gives `scene`.
  await openClient('/pages/integral-mall/clerk/clerk?id=' + waiting().order_no)
  expect(document.querySelector('.page')!.textContent).toContain('760积分')
  expect(button()).toBeUndefined()
})

test('goods and freight add up to what was paid', async () => {
  const order = orders.find(({ kind, lines }) => kind === 'points' && lines[0]!.name.includes('咖啡杯'))!
  // Changes the shared sample order, and nothing puts it back. Of the 17.90 paid, 8.00 is freight,
  // so the goods line has to show 9.90. The 982 points stand beside both sums.
  Object.assign(order, { express_price: 8, total: 17.9 })
  logIn(openSession(shoppers[0]!))
  await openClient('/pages/integral-mall/clerk/clerk?id=' + order.order_no)
  const lines = [...document.querySelectorAll('dd')].map(({ textContent }) => textContent)
  expect(lines).toEqual(['982积分 + ￥9.90', '×1', '￥8.00'])
  expect(document.querySelector('.total')!.textContent).toBe('合计：982积分 + ￥17.90')
})
