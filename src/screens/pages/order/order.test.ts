// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { lineOf, payOrder, placeOrder } from '../../../../demo/order-book.ts'
import { closeSession, openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import type { OrderListPage } from '@/buying/orders/order-list'
import { awaitShop } from '@/buying/payment/lock'
import { leaveLogin } from '@/core/ask-login'
import { feedback } from '@/platform/feedback'
import type { Payment } from '@/platform/payment'
import { currentPage, goBack } from '@/platform/stack'
import { storage } from '@/platform/storage'

/** How the phone's payment ends. */
let payment: Payment = { ending: 'paid' }
// Vitest moves this call above the imports. That works because payment is read only when
// requestPayment is called, by which time it has its value; a test can therefore set another
// ending at any time before the tap.
vi.mock('@/platform/payment', () => ({
  canPay: () => true,
  requestPayment: async () => payment,
}))

// Modals and awaited payments would otherwise leak into the next test. The ending in payment isn't
// reset, so a test that gets as far as the phone's payment sets it itself.
beforeEach(() => {
  feedback.modals.length = 0
  storage.remove('AWAITED_PAYMENTS')
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
})

const text = () => document.querySelector('.page')!.textContent!
/**
 * Looks the card up anew at each call, because a reloaded list may have replaced the element.
 * Gives undefined if no order shows these words.
 */
const card = (goods: string) => [...document.querySelectorAll('article')].find(({ textContent }) => textContent!.includes(goods))

/**
 * The label must match the whole trimmed text of a button, and a missing button makes the test
 * fail. If within is undefined, as when card finds nothing, the whole document is searched.
 */
async function tap(label: string, within: ParentNode | undefined = document): Promise<void> {
  [...within.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === label)!.click()
  await settled()
}

/**
 * Confirms the modal at the head of the queue after checking its words. Answering takes it off, so
 * calls in a row answer successive modals; to decline one, a test calls its answer with false
 * directly.
 */
async function answer(content: string): Promise<void> {
  expect(feedback.modals[0]?.content).toBe(content)
  feedback.modals[0]!.answer(true)
  await settled()
}

/** Answers some requests otherwise than the sample shop does. */
function intercept(part: string, reply: (shop: () => Promise<Response>) => Promise<Response>): void {
  // Keeps the fetch of this moment, which may itself be an earlier intercept. The latest one is
  // therefore asked first, and for the same part it overrides those before it unless it calls
  // shop.
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) => {
    const ask = () => shop(input, init)
    return input.includes(part) ? reply(ask) : ask()
  })
}

// Comes first: lists also ask again some seconds after a lost payment, as below.
test('the unpaid orders aren\'t asked for again because of one that has left them', async () => {
  // Only the date is faked; timers run on, which the waiting below depends on.
  vi.useFakeTimers({ toFake: ['Date'] })
  awaitShop({ list: '/pages/order/order', ids: [20250997] }, true)
  vi.setSystemTime(Date.now() + 7900) // the next question is due at 8 seconds
  // Not awaited yet, so that the counting starts before the page asks for its list.
  const open = openClient('/pages/order/order?status=0')
  const asked = vi.fn(shop => shop())
  intercept('order/list', asked)
  await open
  await soon(() => expect(document.querySelector('article')).not.toBeNull())
  // Outlasts the 100 ms that are left until the question due at 8 seconds (8000 - 7900), so a
  // needless second request would be counted.
  await settled(400)
  vi.useRealTimers()
  expect(asked).toHaveBeenCalledOnce()
})

test('a received parcel moves to the finished orders on the same page', async () => {
  const page = await openClient('/pages/order/order?status=2')
  await tap('确认收货', card('台灯'))
  await answer('是否确认已收到货？')
  // The same page object shows that the tab was switched in place and no new page was opened.
  expect(currentPage()).toBe(page)
  expect(document.querySelector('.tabs .active')!.textContent).toBe('已完成')
  expect(card('台灯')!.textContent).toContain('评价')
  expect(feedback.loading).toBeNull()
})

test('a slow second tap beside the ways to pay leaves them open', async () => {
  await openClient('/pages/order/order?status=0')
  await tap('付款', card('咖啡杯'))
  // Strictly compared with false, so a sheet that is missing or has no style attribute, where the
  // chain gives undefined, counts as closed.
  const open = () => document.querySelector('.sheet')?.getAttribute('style')?.includes('display: none') === false
  const beside = () => document.querySelector<HTMLElement>('.van-overlay')!.click()
  beside()
  await settled()
  expect(open()).toBe(true)
  // Each attempt taps beside the sheet again, so this passes as soon as such a tap is accepted.
  await soon(() => {
    beside()
    expect(open()).toBe(false)
  })
})

test('a cancelled order leaves the unpaid ones', async () => {
  await openClient('/pages/order/order?status=0')
  await tap('取消', card('柠檬'))
  await answer('是否取消该订单？')
  await answer('订单已取消')
  expect(card('柠檬')).toBeUndefined()
  // The list must have lost one order and not all of them.
  expect(card('咖啡杯')).toBeDefined()
})

test.each([
  ['咖啡杯', '取消', '已取消'],
  ['车厘子', '退款', '退款申请中'],
])('until its list has come again, the order with %s shows what the tap on "%s" has done', async (goods, label, state) => {
  await openClient('/pages/order/order')
  intercept('order/revoke', async () => Response.json({ code: 0, msg: '好的' }))
  // With the list out of reach, the new state can come only from what the page itself notes on the
  // order after the tap.
  intercept('order/list', async () => { throw new TypeError('connection lost') })
  await tap(label, card(goods))
  await answer('是否取消该订单？')
  await answer('好的')
  expect(card(goods)!.textContent).toContain(state)
  // A cancelled order offers nothing. A paid one that waits for its refund offers nothing either:
  // apply_delete rules out a second request, and is_pay rules out paying.
  expect([...card(goods)!.querySelectorAll('button')].map(({ textContent }) => textContent!.trim())).toEqual([])
})

// A missing, an empty and a merely technical message all have to give way to the page's own words.
test.each([{}, { msg: '' }, { msg: 'success' }])('what a server has done without a word, as in %j, is told all the same', async words => {
  await openClient('/pages/order/order?status=0')
  intercept('order/revoke', async () => Response.json({ code: 0, ...words }))
  await tap('取消', card('咖啡杯'))
  await answer('是否取消该订单？')
  await answer('操作成功')
})

test('an order that moved on while its own page was open leaves the list', async () => {
  await openClient('/pages/order/order?status=1')
  card('车厘子')!.querySelector<HTMLElement>('[role=link]')!.click()
  await soon(() => expect(currentPage()!.route).toBe('pages/order-detail/order-detail'))
  await settled()
  // The list turns empty only after the order's page is open, so the old order can disappear only
  // if going back loads the list again.
  intercept('order/list', async () => Response.json({ code: 0, msg: '', data: { list: [] } }))
  goBack()
  await settled()
  expect(text()).toContain('暂无相关订单')
})

// Each row names a field that is the same in all orders of that list, and the field that really
// tells them apart. Taking the constant one, 0, '' or '0', for an id would make different orders
// look like one.
test.each<[string, object, string]>([
  ['/pages/order/order', { order_refund_id: 0 }, 'order_id'],
  ['/pt/order/order', { order_refund_id: '' }, 'order_id'],
  ['/book/order/order', { order_id: '0' }, 'id'],
])('the next page of %s joins the first one where all rows carry %j', async (route, same, id) => {
  const open = openClient(route)
  intercept('order', async () => Response.json({ code: 0, msg: '', data: { list: [{ ...same, [id]: 7 }, { ...same, [id]: 8 }] } }))
  const page = await open as unknown as OrderListPage
  await soon(() => expect(document.querySelectorAll('article')).toHaveLength(2))
  // Order 8 comes a second time, as happens when a list shifts between two pages. Joined by id, 7,
  // 8 and 8, 9 make three cards.
  intercept('order', async () => Response.json({ code: 0, msg: '', data: { list: [{ ...same, [id]: 8 }, { ...same, [id]: 9 }] } }))
  page.order_list.more!()
  // The page number shows that the second answer has been taken in; counting the cards earlier
  // could pass or fail by chance.
  await soon(() => expect(page.order_list.page).toBe(2))
  await settled()
  expect(document.querySelectorAll('article')).toHaveLength(3)
})

test('a late answer of another state changes nothing', async () => {
  const page = await openClient('/pages/order/order?status=0') as unknown as { loadOrderList(status: number): void }
  // Holds back the answer for state 3 by 60 ms, so that it arrives after the one for state 0,
  // which was asked for later.
  intercept('status=3', async shop => {
    await settled(60)
    return shop()
  })
  page.loadOrderList(3)
  page.loadOrderList(0)
  // Twice the delay, so the late answer has come in before the list is looked at.
  await settled(120)
  expect(text()).toContain('咖啡杯')
  expect(card('毛巾')).toBeUndefined()
})

// A paid order leads to state 1, and one that surely isn't paid to state 0. Where the ending is
// unknown it could be in either, so the list opens with -1.
test.each<[Payment, string, string]>([
  [{ ending: 'paid' }, '1', ''],
  [{ ending: 'cancelled' }, '0', '订单尚未支付'],
  [{ ending: 'failed', reason: '没有找到微信，请先安装微信' }, '0', '没有找到微信，请先安装微信'],
  [{ ending: 'unknown' }, '-1', '没有收到付款结果，可能已经付款。请先核对，避免重复付款'],
])('a payment by WeChat that ends as %j leads to the orders in state %s', async (result, status, message) => {
  payment = result
  await openClient('/pages/order/order')
  intercept('order/pay-data', async () => Response.json({ code: 0, msg: '', data: { price: '', package: 'prepay_id=1' } }))
  await tap('付款', card('咖啡杯'))
  await tap('微信支付')
  // A successful payment has no words here, and so no modal to confirm.
  if (message) await answer(message)
  expect(currentPage()!.options).toEqual({ status })
})

test('a link that pays an order asks first, and the paid order doesn\'t stay payable', async () => {
  payment = { ending: 'paid' }
  const open = openClient('/pages/order/order?order_id=20251000&status=0&pay_type=ALLIN_PAY')
  // Put in place before the page has finished opening, since the link starts the payment without a
  // tap.
  intercept('order/pay-data', async () => Response.json({ code: 0, msg: '', data: { price: '176.00', package: 'prepay_id=1' } }))
  await open
  await settled()
  await answer('是否支付这个订单（￥176.00）？')
  // Compares all options: order_id and pay_type must be gone, or opening the same page again would
  // ask for the payment once more.
  expect(currentPage()!.options).toEqual({ status: '1' })
})

test('a link that pays an order which isn\'t the shopper\'s asks for no payment', async () => {
  await openClient('/pages/new-order-submit/new-order-submit?order_id=999&payment=ALLIN_PAY')
  await soon(() => expect(feedback.modals).not.toEqual([]))
  await answer('没有找到这个订单')
  // After the message nothing else may be waiting, above all no question whether to pay.
  expect(feedback.modals).toEqual([])
})

test('a link to pay an order that the phone has just paid doesn\'t say that it isn\'t paid', async () => {
  // Notes the payment before the page opens, as if the phone had paid and the shop hadn't
  // confirmed it yet.
  awaitShop({ list: '/pages/order/order', ids: [20251000] }, true)
  await openClient('/pages/new-order-submit/new-order-submit?order_id=20251000&payment=ALLIN_PAY')
  await soon(() => expect(text()).toContain('没有收到付款结果'))
})

test('a refused payment says why, once, and keeps the page', async () => {
  const page = await openClient('/pages/order/order')
  intercept('order/pay-data', async () => Response.json({ code: 1, msg: '余额不足' }))
  await tap('付款', card('咖啡杯'))
  // Kept in a variable because the second click must hit this same button while the sheet closes.
  const button = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '余额支付')!
  button.click()
  await settled()
  button.click() // the sheet is still going down
  await settled()
  await answer('是否使用余额（￥176.00）')
  // Only the refusal is left. Had the second click counted, another question about the balance
  // would be waiting here as well.
  expect(feedback.modals).toHaveLength(1)
  await answer('余额不足')
  expect(feedback.loading).toBeNull()
  expect(currentPage()).toBe(page)
})

test('an order that can\'t be paid any more leaves the list, and one whose price has changed shows it', async () => {
  await openClient('/pages/order/order?status=0')
  // The order itself now costs 276.00 while the list on screen still says 176.00, which is what
  // makes the page ask before paying.
  intercept('order/detail', async () => Response.json({ code: 0, msg: '', data: { pay_price: '276.00' } }))
  intercept('order/list', async shop => {
    const { data: { list: [order] } } = await (await shop()).json()
    return Response.json({ code: 0, msg: '', data: { list: [{ ...order, pay_price: '276.00' }] } })
  })
  await tap('付款', card('咖啡杯'))
  await tap('微信支付')
  expect(feedback.modals[0]!.content).toBe('订单金额现在是￥276.00，是否继续？')
  // Declined, so nothing is paid, but the list is still expected to show the new price.
  feedback.modals[0]!.answer(false)
  await settled()
  expect(card('咖啡杯')!.textContent).toContain('276.00')

  // The changed detail stays in force. It now agrees with the price in the list, so the second
  // attempt goes on without a question and meets this refusal.
  intercept('order/pay-data', async () => Response.json({ code: 1, msg: '订单已经付款或取消' }))
  intercept('order/list', async () => Response.json({ code: 0, msg: '', data: { list: [] } }))
  await tap('付款', card('咖啡杯'))
  await tap('微信支付')
  await answer('订单已经付款或取消')
  expect(text()).toContain('暂无相关订单')
})

test('a balance payment without an answer warns, and shows how the order stands', async () => {
  await openClient('/pages/order/order?status=0')
  intercept('order/pay-data', async shop => {
    // The shop carries out the payment before the connection breaks: the order is paid, but the
    // phone can't know it. That is why the warning is followed by a fresh list, in which the order
    // is no longer unpaid.
    await shop()
    throw new TypeError('connection lost')
  })
  await tap('付款', card('咖啡杯'))
  await tap('余额支付')
  await answer('是否使用余额（￥176.00）')
  await answer('没有收到结果，订单可能已经付款。请先核对订单，避免重复付款')
  expect(card('咖啡杯')).toBeUndefined()
  expect(text()).toContain('暂无相关订单')
})

test('an order that the phone has just paid can\'t be paid or cancelled, and shows as paid once the shop has heard of it', async () => {
  payment = { ending: 'paid' }
  // Places an order of its own, so that paying it doesn't change the sample orders that other
  // tests look for.
  placeOrder(shoppers[0]!, {
    mch_id: 0, lines: [lineOf(5, 1)], goods_price: 88, express_price: 0, coupon: 0, integral: 0, total: 88, content: '',
  })
  await openClient('/pages/order/order?status=0')
  let prepared = ''
  intercept('order/pay-data', async shop => {
    const answer = await shop()
    // Reads a clone, because a response body can be read only once and the page still needs it.
    prepared = (await answer.clone().json()).data.package
    return answer
  })
  await tap('付款', card('饭碗'))
  await tap('微信支付')
  await tap('待付款')
  // Until the shop confirms, neither button may act: paying could charge twice, and cancelling
  // would hit an order that is already paid.
  for (const label of ['付款', '取消']) {
    // Cleared so that the toast of the first label can't pass for that of the second.
    feedback.toast = null
    await tap(label, card('饭碗'))
    expect(feedback.toast).toMatchObject({ title: '付款正在确认，请稍候' })
  }
  // Plays the part of the payment service and tells the sample shop that this payment has arrived.
  // Only then may the order leave the unpaid ones.
  await fetch('/web/index.php?r=sample/pay&package=' + prepared)
  await soon(() => expect(card('饭碗')).toBeUndefined())
  await tap('待发货')
  await tap('退款', card('饭碗'))
  // Being asked at all shows that the block is lifted.
  await answer('是否取消该订单？')
})

test('a tap on an order that an old list calls unpaid shows that the shop has heard of its payment', async () => {
  const order = placeOrder(shoppers[0]!, {
    mch_id: 0, lines: [lineOf(5, 1)], goods_price: 88, express_price: 0, coupon: 0, integral: 0, total: 88, content: '',
  })
  awaitShop({ list: '/pages/order/order', ids: [order.id] }, true)
  await openClient('/pages/order/order?status=0')
  // Paid in the shop's book after the list was loaded, so the screen still shows it as unpaid and
  // only a new request can reveal the change.
  payOrder(order, 'WECHAT_PAY')
  await tap('取消', card('饭碗'))
  expect(feedback.toast).toMatchObject({ title: '付款正在确认，请稍候' })
  await vi.waitFor(() => expect(card('饭碗')).toBeUndefined(), 1000) // before the page would ask by itself
})

test('an order isn\'t cancelled by itself once its shopper is back from a login that had to come first', async () => {
  const order = placeOrder(shoppers[0]!, {
    mch_id: 0, lines: [lineOf(5, 1)], goods_price: 88, express_price: 0, coupon: 0, integral: 0, total: 88, content: '',
  })
  await openClient('/pages/order/order?status=0')
  // Ends the session at the shop while the phone keeps its token, so the cancellation is what runs
  // into the login.
  closeSession(storage.get('ACCESS_TOKEN'))
  await tap('取消', card('饭碗'))
  await answer('是否取消该订单？')
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
  // Stands in for filling in the login form: a new token is stored before the login page is left.
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
  leaveLogin(currentPage()!)
  await soon(() => expect(currentPage()!.route).toBe('pages/order/order'))
  // Leaves time for a repeated cancellation to reach the shop, which must not happen without a new
  // tap.
  await settled(100)
  // The state is read from the shop's own record, so a cancellation that the list doesn't show yet
  // would be noticed too.
  expect([order.state, card('饭碗')!.textContent]).toEqual([0, expect.stringContaining('取消')])
})

// With an id the page can tell that the awaited order isn't among those listed. An empty list of
// ids gives it nothing to compare, so it says nothing.
test.each([
  [[7], true],
  [[], false],
])('beside other orders the list says that a paid one is still to come where it knows which: %j', async (ids, says) => {
  awaitShop({ list: '/pages/order/order', ids }, true)
  await openClient('/pages/order/order?status=1')
  await soon(() => expect(document.querySelector('article')).not.toBeNull())
  expect(text().includes('付款正在确认，确认后显示订单')).toBe(says)
})

// A paid order is expected in state 1, so an empty list there asks for patience and doesn't send
// the shopper off to the shop. In state 3 the awaited payment changes nothing.
test.each([
  ['1', '付款正在确认，确认后显示订单', false],
  ['3', '暂无相关订单', true],
])('without orders in state %s the list says after a payment: %s', async (status, words, leadsOn) => {
  awaitShop({ list: '/pages/order/order', ids: [7] }, true)
  const open = openClient('/pages/order/order?status=' + status)
  intercept('order/list', async () => Response.json({ code: 0, msg: '', data: { list: [] } }))
  await open
  await soon(() => expect(text()).toContain(words))
  expect(text().includes('去逛逛')).toBe(leadsOn)
})
