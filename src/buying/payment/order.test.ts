// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { ordersOf, type OrderKind } from '@/buying/kinds'
import { feedback } from '@/platform/feedback'
import type { Ending, Payment, PaymentOrder } from '@/platform/payment'
import { storage } from '@/platform/storage'
import { fakePage } from '../../../tests/fake-page'

/**
 * Both ways of opening a page end up here, so tests check where the shopper arrives and not
 * whether the page before was replaced or covered.
 */
const opened: string[] = []
const open = async ({ url }: { url: string }) => { opened.push(url) }
vi.mock('@/platform/stack', async original => ({ ...await original<object>(), redirectTo: open, navigateTo: open }))

/** How the phone's payment ends; while it is a promise, the payment's app is open. */
let phone: Ending | Promise<Ending>
/**
 * Goes along with the ending. Like `late` it is read only once `phone` has resolved, so a test may
 * still set it while the payment runs.
 */
let reason: string | undefined
/** What the payment's app tells after nobody knew. */
let late: Promise<Payment> | undefined
/**
 * Read at each call of `canPay`, so that one test can pay in the app first and in a browser
 * afterwards.
 */
let inBrowser = false
const paid: PaymentOrder[] = []
// An order is noted before its ending is waited for. `paid` therefore counts payments that have
// begun, including those that fail, are cancelled or still run.
vi.mock('@/platform/payment', () => ({
  canPay: () => !inBrowser,
  requestPayment: async (order: PaymentOrder) => {
    paid.push(order)
    return { ending: await phone, reason, late }
  },
}))

/** What the operator's mini program was opened with. */
const handedOver: string[] = []
/** Until the shopper comes back from there. */
let away: Promise<void> | undefined
// Succeeds at once, which only means that the mini program has opened. The shopper's return is a
// matter of `nextEvent` below.
vi.mock('@/platform/wechat', () => ({
  navigateToMiniProgram: ({ path, success }: { path: string, success(): void }) => {
    handedOver.push(path)
    success()
  },
}))
// While `away` is undefined, waiting for it ends immediately, as if the shopper had come straight
// back. A test that wants an absence has to set `away` before the tap.
vi.mock('@/platform/device', async original => ({
  ...await original<object>(), nextEvent: async () => ({ happened: away }),
}))

/**
 * The same instance of the lock that the pages use, so its answers reflect their payments. Its
 * `running` and `joined` live as long as the module: a group joined in one test is still known in
 * the next, and only the stored payments are cleared in between.
 */
const { hearOne, isBeingPaid } = await import('./lock')
const { orderState, ordering } = await import('./order')
const { paying, payingState } = await import('./pay-again')
const { orderList, orderListState } = await import('@/buying/orders/order-list')
const { payment } = await import('./ways')

/** The server's answers by endpoint, an error for none, and what was asked. */
let answers: Record<string, object>
let asked: { endpoint: string, fields: URLSearchParams }[]
beforeEach(() => {
  // Emptied in place, because the mocks and helpers hold on to these very arrays.
  opened.length = paid.length = handedOver.length = feedback.modals.length = 0
  feedback.toast = null
  asked = []
  phone = 'paid'
  reason = late = away = undefined
  inBrowser = false
  // Most tests pay order 7. A payment left over from the test before would keep that order locked
  // for up to ten minutes.
  storage.remove('AWAITED_PAYMENTS')
  // The id decides whose awaited payments count. The stored 5.00 differs on purpose from the 88.00
  // that `user/index` tells, so a question shows which of the two it used.
  storage.set('USER_INFO', { id: 1, access_token: 't', money: '5.00' })
  answers = {
    'order/new-submit': { code: 0, data: { order_id: 7 } },
    'order/pay-data': { code: 0, data: { price: '9.90' } },
    'order/detail': { code: 0, data: { pay_price: '9.90' } },
    'miaosha/order-details': { code: 0, data: {} },
    'book/order-details': { code: 0, data: {} },
    'user/index': { code: 0, data: { user_info: { id: 1, money: '88.00' } } },
  }
  // Group buying and flash sale start with the mall's answers. A test that later puts another
  // object under `order/pay-data` changes the mall's alone.
  for (const group of ['group', 'miaosha']) {
    answers[group + '/submit'] = answers['order/new-submit']!
    answers[group + '/pay-data'] = answers['order/pay-data']!
  }
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    // Query and body in one, so that tests needn't care which of them carries a field.
    const fields = new URLSearchParams(url.split('?')[1] + '&' + String(init.body ?? ''))
    // The endpoint travels in `r`: "api/order/pay-data" is looked up as "order/pay-data".
    const endpoint = fields.get('r')!.replace('api/', '')
    asked.push({ endpoint, fields })
    // An answer may be a promise, which holds the request back until the test resolves it. The
    // lookup happens when the request goes out, so replacing the entry afterwards doesn't change a
    // request that is on its way.
    const answer = await answers[endpoint]
    if (answer instanceof Error) throw answer
    // Compared by identity: just the `trouble` object itself arrives with status 500, whereas an
    // ordinary refusal with a code of its own arrives with 200.
    return Response.json(answer, { status: answer === trouble ? 500 : 200 })
  })
})

const lost = new TypeError('Failed to fetch')
/**
 * Unlike `lost`, where no answer arrives at all, the server does answer here, but with a failure.
 */
const trouble = { code: 500, msg: '系统错误' }
const settled = () => new Promise(done => setTimeout(done, 20))
/**
 * Counts since the start of the test, over all pages that it has opened.
 */
const count = (endpoint: string) => asked.filter(each => each.endpoint === endpoint).length

/** Answers the question on top, and tells what it was. */
async function answer(confirm = true): Promise<string | undefined> {
  // Without a question nothing is answered and the result is undefined, which tests use to show
  // that the shopper wasn't bothered.
  const modal = feedback.modals[0]
  modal?.answer(confirm)
  await settled()
  return modal?.content
}

/**
 * `more` comes last and so overrides both the state and the methods of the page.
 */
const checkout = (kind: OrderKind = 'mall', more: object = {}) => fakePage({ ...orderState(kind), ...ordering, ...more })

/**
 * The price of 9.90 is what the shopper has agreed to, and equals the default of `order/detail`,
 * so no question about a changed price comes up. The submission isn't awaited, since it may hang
 * on a question that the test has yet to answer.
 */
async function order(code: number, kind: OrderKind = 'mall', more: object = {}) {
  const page = checkout(kind, more)
  void page.order_submit({ payment: code }, '9.90')
  await settled()
  return page
}

// A purchase in a group leads to the page of that group, by the number 7 from the submission. The
// same kind bought alone has no group to show and goes to its list in state 2.
test.each([
  ['paid in the app', payment.online, 'mall', {}, '/pages/order/order?status=1'],
  ['paid through WeChat', payment.wechat, 'flash', {}, '/miaosha/order/order?status=1'],
  ['paid on delivery', payment.onDelivery, 'mall', {}, '/pages/order/order?status=-1'],
  ['a group opened', payment.online, 'group', {}, '/pt/group/details?oid=7'],
  ['bought alone', payment.online, 'group', { type: 'ONLY_BUY' }, '/pt/order/order?status=2'],
] as const)('%s: the right page shows it', async (_, code, kind, page, url) => {
  await order(code, kind, page)
  // Polled, since neither the opening nor the request for the shopper's money has to be done after
  // the 20 ms of `settled`.
  await expect.poll(() => opened).toEqual([url])
  await expect.poll(() => count('user/index')).toBeGreaterThan(0) // the shopper's money has changed
})

// A failure without a reason reads like a cancellation; one with a reason passes that on in its
// place.
test.each([
  ['failed', undefined, '订单尚未支付'],
  ['cancelled', undefined, '订单尚未支付'],
  ['failed', '没有找到微信', '没有找到微信'],
] as const)('a payment that has %s (%s) is not paid', async (ending, why, message) => {
  phone = ending
  reason = why
  // An empty price isn't 0. Were it taken for 0, the order would count as done without the phone
  // ever being asked.
  answers['order/pay-data'] = { code: 0, data: { price: '' } }
  await order(payment.online)
  expect(opened).toEqual([])
  expect(await answer()).toBe(message)
  expect(opened).toEqual(['/pages/order/order?status=0'])
})

test('after a payment that fails on a page that stays, the page says where to pay and orders no second time', async () => {
  phone = 'failed'
  const page = await order(payment.wechat)
  expect(await answer()).toBe('支付失败,原因为: 支付没有完成。订单已提交，请到订单列表付款')
  expect(page.placed).toBe('unpaid')
  // Can be awaited here, because a page whose order is placed asks nothing more: the tap ends by
  // itself and sends no second order.
  await page.order_submit({ payment: payment.wechat })
  expect(count('order/new-submit')).toBe(1)
  // The failed payment opened nothing, so the way to the unpaid orders starts from the page.
  page.payLater()
  expect(opened).toEqual(['/pages/order/order?status=0'])
})

test('a second tap orders once, while the answer is on its way and while "提交成功" shows', async () => {
  // Only the timers are faked. Promises go on as usual, and `advanceTimersByTimeAsync` lets them
  // run between the timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  answers['group/submit'] = { code: 0, data: { order_id: 7, p_price: 0 } }
  const page = checkout('group')
  const tap = () => void page.order_submit({ payment: payment.online })
  tap()
  tap()
  await vi.advanceTimersByTimeAsync(1000)
  // One second in, the order is accepted and the success message still shows, so the page is there
  // to be tapped. The two seconds and a half in total are enough for the page to move on by
  // itself.
  tap()
  await vi.advanceTimersByTimeAsync(1500)
  vi.useRealTimers()
  expect(count('group/submit')).toBe(1)
  expect(count('group/pay-data')).toBe(0)
  expect(opened).toEqual(['/pt/group/details?oid=7'])
})

// State -1 goes with every case in which something may have happened unseen. Where just the data
// for the phone's payment got lost, nothing can have been paid, and the list of unpaid orders is
// the right one.
test.each([
  ['the order may have arrived', payment.online, { 'order/new-submit': lost }, '没有收到结果，订单可能已经提交。请先查看订单，避免重复下单', -1],
  ['the balance may have paid', payment.balance, { 'order/pay-data': lost }, '订单已提交，但没有收到付款结果。请到订单列表核对，避免重复下单', -1],
  ['nobody pays yet', payment.onDelivery, { 'order/pay-data': lost }, '订单已提交，但没有收到货到付款的确认。请到订单列表核对，避免重复下单', -1],
  ['nothing is paid yet', payment.online, { 'order/pay-data': lost }, '订单已提交，但还没有付款。请到订单列表付款', 0],
])('without an answer the shopper is sent to look: %s', async (_, code, gone, words, status) => {
  Object.assign(answers, gone)
  await order(code)
  // The balance asks for consent first; the message in question is the one after that.
  if (code === payment.balance) await answer()
  expect(await answer()).toBe(words)
  expect(opened).toEqual(['/pages/order/order?status=' + status])
  expect(feedback.loading).toBeNull()
})

test('where the network goes between an order and its payment, the list shows what is to be paid', async () => {
  const { href, origin } = location
  vi.stubGlobal('location', { href, origin, protocol: 'https:' })
  vi.stubGlobal('navigator', { onLine: false })
  // Taken from the end by `pop`: the first HEAD request gets the response and the second one the
  // error. So the network is there for the order and gone for the payment. Other requests go to
  // the fetch of `beforeEach`.
  const [shop, signs] = [fetch, [lost, Response.json({})]]
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const sign = init.method === 'HEAD' ? signs.pop() : await shop(url, init)
    if (sign instanceof Response) return sign
    throw sign
  })
  await order(payment.wechat)
  // Takes back fetch as well, which does no harm, as the rest only answers a question;
  // `beforeEach` sets it anew.
  vi.unstubAllGlobals()
  expect(await answer()).toBe('订单已提交，但还没有付款。请到订单列表付款')
  expect(opened).toEqual(['/pages/order/order?status=0'])
})

// Neither exchange hears from the server, so the amount alone decides: 0.00 leaves nothing to be
// paid and shows in state 1, while 9.90 shows among the unpaid in state 0.
test.each([['0.00', 1], ['9.90', 0]])('an exchange for points and ￥%s that got no answer shows in state %i', async (amount, status) => {
  answers['integral/submit'] = lost
  void checkout('points').order_submit({}, amount)
  await settled()
  expect(count('integral/list')).toBe(Number(amount !== '0.00')) // nothing will be paid, so that the order goes out at once
  await answer()
  expect(opened).toEqual(['/pages/integral-mall/order/order?status=' + status])
})

test.each([
  ['the phone has not paid', payment.wechat, {}, 'failed', false],
  ['the payment was refused', payment.wechat, { 'order/pay-data': { code: 1, msg: '余额不足' } }, 'paid', false],
  ['nobody knows whether the phone has paid', payment.wechat, {}, 'unknown', true],
  ['the order may have arrived', payment.wechat, { 'order/new-submit': lost }, 'paid', true],
  ['the balance may have paid', payment.balance, { 'order/pay-data': lost }, 'paid', true],
] as const)('the next start tells of what may have been done until it was read: %s', async (_, code, given, ending, isNoted) => {
  let end = (_: Ending) => {}
  // The executor runs at once, so `end` is the real resolver from here on. Until it is called the
  // payment's app counts as open.
  phone = new Promise(done => { end = done })
  Object.assign(answers, given)
  await order(code)
  if (code === payment.balance) await answer()
  // While the phone still pays there is no message yet, and a note must exist in case the app is
  // closed now. Where a message is up already, the note exists only if the outcome is unknown: not
  // after a refusal, but after a lost answer.
  expect(Boolean(storage.get('UNFINISHED_PAYMENT'))).toBe(isNoted || !feedback.modals.length)
  end(ending)
  await settled()
  expect([feedback.modals.length, Boolean(storage.get('UNFINISHED_PAYMENT'))]).toEqual([1, isNoted])
  // Reading the message is what uses up the note, so the next start doesn't repeat it.
  await answer()
  expect(storage.get('UNFINISHED_PAYMENT')).toBe('')
})

test('the next start tells of an open order whose payment the operator\'s mini program has taken over', async () => {
  let comeBack = () => {}
  // Keeps the shopper in the mini program. The note has to stand for that whole time and goes when
  // the shopper is back.
  away = new Promise(done => { comeBack = done })
  // `list` is declared further down. That works because test callbacks run only after the whole
  // module has been evaluated. With a single way to pay there is nothing to choose.
  list('mall', [payment.allinpay]).orderPay({ order_id: 7, pay_price: '9.90' })
  await settled()
  expect(storage.get('UNFINISHED_PAYMENT')).toMatchObject({ shown: '/pages/order/order?status=-1' })
  comeBack()
  await settled()
  expect(storage.get('UNFINISHED_PAYMENT')).toBe('')
})

test('an order whose number didn\'t come is paid in the list', async () => {
  // Accepted, but without data. There is no number under which a payment could be asked for, hence
  // no request for `order/pay-data`.
  answers['order/new-submit'] = { code: 0, data: null }
  await order(payment.online)
  expect(await answer()).toBe('订单已提交，但还没有付款。请到订单列表付款')
  expect([opened, count('order/pay-data')]).toEqual([['/pages/order/order?status=0'], 0])
})

test('a refused order keeps the page and allows another try', async () => {
  answers['order/new-submit'] = { code: 1, msg: '库存不足' }
  const page = await order(payment.online)
  expect(await answer()).toBe('库存不足')
  void page.order_submit({ payment: payment.online })
  await settled()
  // Two submissions prove that the refusal has released the page for another order.
  expect(count('order/new-submit')).toBe(2)
})

test('the balance pays only after a confirmation that names what there is now', async () => {
  await order(payment.balance)
  // Shows 88.00, fresh from the server, instead of the stored 5.00.
  expect(feedback.modals[0]).toMatchObject({ title: '当前账户余额：88.00', content: '是否确定使用余额支付（￥9.90）' })
  // A no must come to nothing: the order isn't even submitted.
  await answer(false)
  expect(count('order/new-submit')).toBe(0)
  await order(payment.balance)
  await answer()
  expect(asked.find(({ endpoint }) => endpoint === 'order/pay-data')!.fields.get('pay_type')).toBe('BALANCE_PAY')
  expect(opened).toEqual(['/pages/order/order?status=-1'])
})

test('nobody is asked about the balance where nothing is to pay', async () => {
  answers['book/submit'] = { code: 0, type: 1, data: [] }
  // The form names the balance, but the amount is 0. The list opens without the test answering
  // anything.
  void checkout('booking').order_submit({ pay_type: 'BALANCE_PAY' }, 0)
  await settled()
  expect(opened).toEqual(['/book/order/order?status=1'])
})

// Payments by another app hand the server's data over as a whole, under `orderInfo` and beside the
// name of the provider. What was paid for a group then shows on the page of that group, as it does
// when paid in the app.
test.each([
  [payment.wechat, 'wxpay'],
  [payment.alipay, 'alipay'],
])('payment %i goes to %s, and what it paid shows where its kind says', async (code, provider) => {
  await order(code, 'group')
  expect(paid).toEqual([{ provider, orderInfo: { price: '9.90' } }])
  expect(opened).toEqual(['/pt/group/details?oid=7'])
})

test('where nobody knows whether the phone has paid, the shopper is sent to look', async () => {
  phone = 'unknown'
  await order(payment.online)
  expect(await answer()).toBe('没有收到付款结果，可能已经付款。请先核对，避免重复付款')
  // State -1 and not 0: shown among the unpaid, the order would invite the shopper to pay a second
  // time.
  expect(opened).toEqual(['/pages/order/order?status=-1'])
})

test('the mini program pays one order; those of other sellers are paid in the list', async () => {
  await order(payment.allinpay)
  expect(opened).toEqual(['/pages/order-detail/order-detail?id=7'])
  // One purchase, two orders. The mini program is given just the first, 8, so the shopper has to
  // hear that 9 is still to be paid and is sent to the unpaid ones.
  answers['order/new-submit'] = { code: 0, data: { order_id: 8, order_id_list: [8, 9] } }
  await order(payment.allinpay)
  expect(await answer()).toBe('这次购买分成了几个商家的订单，每个订单需要单独付款')
  expect(opened[1]).toBe('/pages/order/order?status=0')
  expect(handedOver.map(path => new URLSearchParams(path.split('?')[1]).get('order_id'))).toEqual(['7', '8'])
  // The mini program takes the payment itself, so the data for the phone's own payment are never
  // asked for.
  expect(count('order/pay-data')).toBe(0)
})

test('nothing is opened for the next shopper on the phone', async () => {
  let end = (_: Ending) => {}
  phone = new Promise(done => { end = done })
  await order(payment.online)
  // Someone else signs in while the payment's app is open. The payment may end as it likes: the
  // orders of shopper 1 are not to appear for shopper 2.
  storage.set('USER_INFO', { id: 2, access_token: 't2' })
  end('paid')
  await settled()
  expect(opened).toEqual([])
})

// The cards stay on the ordering page only if no other app took over and something is settled.
// Paid through WeChat, or due on delivery, the order goes to the list instead. With a price of
// 0.00 the other app never opens, so the cards show even there.
test.each([
  ['paid in the app', payment.online, '9.90', true],
  ['paid by another app', payment.wechat, '9.90', false],
  ['nothing to pay for another app', payment.wechat, '0.00', true],
  ['to be paid on delivery', payment.onDelivery, '9.90', false],
])('cards that come with the order show before the list: %s', async (_, code, price, show_card) => {
  answers['order/pay-data'] = { code: 0, data: { price } }
  expect(await order(code, 'mall', { goods_card_list: [{}] })).toMatchObject({ show_card })
  expect(opened).toHaveLength(show_card ? 0 : 1)
})

test.each([
  ['0.00', undefined, 1],
  ['9.90', '订单已提交，但还没有付款。请到订单列表付款', 0],
])('a prize for which no way to pay was chosen and that costs %s', async (price, words, status) => {
  answers['order/pay-data'] = { code: 0, data: { price } }
  // -1 is none of the codes in `payment`. A price of 0.00 completes the order anyway; with 9.90
  // the phone isn't asked to pay, and the order waits in the list.
  await order(-1)
  expect(await answer()).toBe(words)
  expect([paid, opened]).toEqual([[], ['/pages/order/order?status=' + status]])
})

test('an order for nothing is done where the server leaves out every price', async () => {
  // No price isn't a price of 0. What settles the matter is the amount of 0.00 with which the page
  // itself submitted.
  answers['order/pay-data'] = { code: 0, data: {} }
  void checkout().order_submit({ payment: payment.online }, '0.00')
  await settled()
  expect([paid, opened]).toEqual([[], ['/pages/order/order?status=1']])
})

test('an order for nothing whose number didn\'t come is done, and shows wherever it stands', async () => {
  // With nothing to pay, a lost number doesn't matter and raises no question. It also leaves open
  // where the order stands, so the list opens in state -1, not 1.
  answers['order/new-submit'] = { code: 0, data: null }
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  void checkout().order_submit({ payment: payment.online }, '0.00')
  await vi.advanceTimersByTimeAsync(2500)
  vi.useRealTimers()
  expect([feedback.modals, opened]).toEqual([[], ['/pages/order/order?status=-1']])
})

// `placed` is added to the answer to the order, `record` is what the order's own page tells later.
// Either may show that nothing is due. If neither does, the refusal stands and the shopper hears
// of it.
test.each([
  ['is paid already', payment.online, {}, { is_pay: '1' }, true],
  ['costs nothing', payment.balance, {}, { pay_price: '0.00' }, true],
  ['cost nothing when it was placed', payment.wechat, { p_price: '0.00' }, {}, true],
  ['costs something by now', payment.wechat, {}, { pay_price: '20.00', is_pay: 0 }, false],
  ['costs something by now, to which the shopper has agreed', payment.balance, {}, { pay_price: '20.00' }, false],
  ['has an unknown price', payment.online, {}, {}, false],
])('an order for nothing whose payment is refused is done only where the server says that it %s', async (_, code, placed, record, done) => {
  answers['order/new-submit'] = { code: 0, data: { order_id: 7, ...placed } }
  answers['order/detail'] = { code: 0, data: record }
  answers['order/pay-data'] = { code: 1, msg: '不能付款' }
  void checkout().order_submit({ payment: code }, '0.00')
  await settled()
  // Looks for the refusal among all the messages, because some rows also ask about the balance or
  // a changed price on the way.
  expect((await agreeToAll()).some(words => words!.includes('不能付款'))).toBe(!done)
  expect(opened.includes('/pages/order/order?status=1')).toBe(done)
})

// Stricter than after a refusal: a price of 0.00 isn't enough when no answer came, since the order
// may still be waiting. Only `is_pay` of 1 makes it done.
test.each([
  ['is paid', {}, { pay_price: '0.00', is_pay: 1 }, 1],
  ['waits', {}, { pay_price: '0.00', is_pay: 0 }, 0],
  ['is unknown', { p_price: '0' }, {}, 0],
])('an order for nothing whose payment got no answer, and that %s', async (_, placed, record, status) => {
  answers['order/new-submit'] = { code: 0, data: { order_id: 7, ...placed } }
  answers['order/detail'] = { code: 0, data: record }
  answers['order/pay-data'] = lost
  void checkout().order_submit({ payment: payment.online }, '0.00')
  await settled()
  expect(await answer()).toBe(status ? undefined : '订单已提交，但还没有付款。请到订单列表付款')
  expect(opened).toEqual(['/pages/order/order?status=' + status])
})

test('the balance pays no other price of a new order of a group than was agreed to, although only its list tells it', async () => {
  // For a group the present price stands in the list, as `total_price` of the row with the order's
  // number.
  answers['group/order/list'] = { code: 0, data: { list: [{ order_id: 7, total_price: '19.90' }] } }
  await order(payment.balance, 'group')
  // Agrees to 9.90 from the balance. The next question names 19.90, and the no to it must keep the
  // payment from being asked for.
  await answer()
  expect(await answer(false)).toBe('订单金额现在是￥19.90，是否继续？')
  expect(count('group/pay-data')).toBe(0)
})

test('only the number 0 says of a new order that nothing is to pay', async () => {
  // The text "0" doesn't end the matter here, where the shopper ordered for 9.90: the server is
  // still asked for the payment's data.
  answers['order/new-submit'] = { code: 0, data: { order_id: 7, p_price: '0' } }
  await order(payment.online)
  expect(count('order/pay-data')).toBe(1)
})

test('where the answer to the order brings the payment\'s data, nobody else is asked for them', async () => {
  // Carries what the phone needs, so the payment starts straight from it, even though the list of
  // bookings is in trouble meanwhile.
  answers['book/submit'] = { code: 0, type: 0, data: { price: '30.00', package: 'prepay_id=1' } }
  answers['book/order-list'] = trouble // which is no matter of the order's
  await order(payment.online, 'booking')
  expect([paid, feedback.modals]).toMatchObject([[{ package: 'prepay_id=1' }], []])
  // Type 1, here as text, tells that nothing is left to pay. `paid` stays at one while the list
  // opens a second time.
  answers['book/submit'] = { code: 0, type: '1', data: [] }
  await order(payment.online, 'booking')
  expect(paid).toHaveLength(1)
  expect(opened).toEqual(['/book/order/order?status=1', '/book/order/order?status=1'])
})

test('an order whose number nobody knows locks its list, and no other new order', async () => {
  let end = (_: Ending) => {}
  phone = new Promise(done => { end = done })
  // The answer has data for the phone but no number, so the payment runs with an empty list of
  // ids. `isBeingPaid` takes that to mean any order of the list, and booking 3 is turned away; a
  // further new order isn't held up by it.
  answers['book/submit'] = { code: 0, data: { package: 'prepay_id=1' } }
  await order(payment.online, 'booking')
  void list('booking').orderPay({ id: 3 })
  await order(payment.online, 'booking')
  expect(paid).toHaveLength(2)
  expect(count('book/order-pay')).toBe(0)
  end('paid')
  await settled()
  expect(opened).toEqual(['/book/order/order?status=1', '/book/order/order?status=1'])
})

// The number is found by comparing the unpaid orders before and after. Of {3} and then {9, 3}, the
// new one is 9, whether the rows come as an array or under keys, with numbers or with text. If
// both are {3}, nobody knows.
test.each<[string, OrderKind, object, object, boolean[]]>([
  ['is the one that has come to the unpaid ones', 'booking', [{ id: 3 }], { 1: { id: '9' }, 4: { id: '3' } }, [true, false]],
  ['is the first unpaid one', 'points', {}, [{ id: 9 }], [true, false]],
  ['may be any one, where the list doesn\'t know it yet', 'booking', [{ id: 3 }], [{ id: 3 }], [false, false]],
])('an order whose answer names no number %s, and stays locked after its payment', async (_, kind, before, after, locked) => {
  const [rows, submit] = kind === 'booking' ? ['book/order-list', 'book/submit'] : ['integral/list', 'integral/submit']
  let arrive = (_: object) => {}
  answers[rows!] = { code: 0, data: { list: before } }
  answers[submit!] = new Promise<object>(done => { arrive = done })
  // Comes back while the submission still hangs. The list has been read in its earlier state by
  // now, and the next line changes it before the answer arrives.
  await order(payment.online, kind)
  answers[rows!] = { code: 0, data: { list: after } }
  arrive({ code: 0, type: 0, data: { package: 'prepay_id=1' } })
  await settled()
  expect(opened).toHaveLength(1)
  // Nine minutes tell the two locks apart. With a known number a paid order stays locked for ten
  // minutes, so 9 still is. Without one the lock lasts a single minute, and both orders are open
  // again.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 9 * 60_000 })
  expect([9, 3].map(id => isBeingPaid(ordersOf(kind).list.route, id))).toEqual(locked)
  vi.useRealTimers()
})

test.each(['paid', 'cancelled'] as const)('a joined group is locked with its order, also one paid in the list: %s', async ending => {
  const page = checkout('group')
  const { route } = ordersOf('group').list
  // Order 7, the group 901 that it joins, and 902, which has nothing to do with them and must stay
  // open throughout.
  const locked = () => [7, 901, 902].map(id => isBeingPaid(route, id))
  phone = ending
  void page.order_submit({ payment: payment.online, parent_id: 901 }, '9.90')
  await settled()
  if (ending === 'cancelled') {
    await answer()
    // A cancelled payment leaves nothing to wait for, so order and group are released together.
    expect(locked()).toEqual([false, false, false])
    phone = 'paid'
    answers['group/order-details'] = { code: 0, data: { pay_price: '9.90' } }
    // Names only the order, and as text. The group is locked again all the same, because
    // `whileLocked` adds the ids that were joined with it earlier.
    list('group').payOnline({ order_id: '7', pay_price: '9.90' })
    await settled()
  }
  expect(locked()).toEqual([true, true, false])
  // The shop's word about one order is enough: `settle` drops the whole payment once any of its
  // ids is paid, and 901 is released with it.
  hearOne(page, route, '7', true, () => {})
  expect(locked()).toEqual([false, false, false])
})

test('two orders that join the same group are not both paid', async () => {
  phone = 'cancelled'
  // Leaves two unpaid orders that have both joined 901. Each of their payments was cancelled, yet
  // both count in `paid`.
  for (const order_id of [7, 8]) {
    answers['group/submit'] = { code: 0, data: { order_id } }
    void checkout('group').order_submit({ payment: payment.online, parent_id: 901 }, '9.90')
    await settled()
    await answer()
  }
  phone = 'paid'
  answers['group/order-details'] = { code: 0, data: { pay_price: '9.90' } }
  list('group').payOnline({ order_id: '7', pay_price: '9.90' })
  await settled()
  // Order 8 brings 901 along, which is locked by the payment of 7. So `paid` ends at three: two
  // cancelled attempts and the one for 7.
  list('group').payOnline({ order_id: '8', pay_price: '9.90' })
  await settled()
  expect(paid).toHaveLength(3)
})

test('a payment waits some seconds at most for the number of its order', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Never resolves. Knowing the number only makes the lock more precise, so the payment must go on
  // without it after a few seconds.
  answers['book/order-list'] = new Promise(() => {})
  answers['book/submit'] = { code: 0, data: { package: 'prepay_id=1' } }
  void checkout('booking').order_submit({ payment: payment.online }, '9.90')
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  expect([paid.length, opened]).toEqual([1, ['/book/order/order?status=1']])
})

test('nobody pays an order in the list whose own page still waits for the answer to it', async () => {
  let arrive = (_: object) => {}
  answers['order/new-submit'] = new Promise<object>(done => { arrive = done })
  // The order has no number yet and runs with no ids, which locks the whole list.
  await order(payment.wechat)
  const orders = list()
  orders.orderPay({ order_id: 7, pay_price: '9.90' })
  // Checked without waiting, as the lock turns the tap away before any request is made.
  expect(feedback.toast?.title).toBe('订单正在付款，请稍候')
  arrive({ code: 1, msg: '库存不足' })
  await settled()
  await answer()
  // The refusal has ended the run, so the same tap now gets as far as the question about the
  // balance.
  orders.orderPay({ order_id: 7, pay_price: '9.90' })
  await settled()
  expect(await answer(false)).toBe('是否使用余额（￥9.90）')
})

/** A list whose server names some ways to pay, or leaves that to each order. */
const list = (kind: OrderKind = 'mall', ways: number[] | null = kind === 'mall' ? [3] : null) =>
  fakePage({ ...payingState(kind), ...paying, pay_type_list: ways && ways.map(payment => ({ payment })) })

test('an order is paid once, wherever it is tapped while its payment runs', async () => {
  let end = (_: Ending) => {}
  phone = new Promise(done => { end = done })
  await order(payment.wechat)
  const orders = list()
  orders.orderPay({ order_id: 7, pay_price: '9.90' })
  // Order 8 isn't part of the running payment. It gets its question, while the tap on 7 gets only
  // the toast.
  orders.orderPay({ order_id: 8, pay_price: '9.90' })
  await settled()
  expect(feedback.toast?.title).toBe('订单正在付款，请稍候')
  expect(feedback.modals.map(({ content }) => content)).toEqual(['是否使用余额（￥9.90）']) // for the other order
  await answer(false)
  end('cancelled')
  await settled()
  // Reads the message about the cancelled payment, so that the one question left at the end is the
  // list's own.
  await answer()
  orders.orderPay({ order_id: 7, pay_price: '9.90' })
  await settled()
  expect(feedback.modals.map(({ content }) => content)).toEqual(['是否使用余额（￥9.90）'])
})

// A certain payment with a known number is awaited for ten minutes, a doubtful one for one. If the
// phone says "paid" late, the doubtful one is awaited anew for ten; a late "failed" leaves it at
// one minute.
test.each<[Ending, number, Ending?]>([['paid', 10], ['unknown', 1], ['cancelled', 0], ['unknown', 10, 'paid'], ['unknown', 1, 'failed']])(
  'an order whose payment ended as %s waits for the shop to hear of that for %i minutes; late it ended as %s',
  async (ending, minutes, after) => {
    // Only the date is faked, so `settled` keeps waiting in real time while the locks see the
    // moved clock.
    vi.useFakeTimers({ toFake: ['Date'] })
    phone = ending
    late = after && Promise.resolve({ ending: after })
    const order_id = 70 + minutes
    answers['order/new-submit'] = { code: 0, data: { order_id } }
    await order(payment.online)
    await answer()
    /** Whether it could be paid again. */
    const isOpen = async () => {
      list('mall', [0]).orderPay({ order_id, pay_price: '9.90' })
      await settled()
      await answer()
      // The first payment is that of the order itself. A second one can come only from the list,
      // so more than one means that the lock has gone.
      return paid.length > 1
    }
    if (minutes) {
      // One second before the lock ends. The two seconds added below put the clock one second past
      // it.
      vi.setSystemTime(Date.now() + minutes * 60_000 - 1000)
      expect(await isOpen()).toBe(false)
      expect(feedback.toast?.title).toBe('付款正在确认，请稍候')
    }
    vi.setSystemTime(Date.now() + 2000)
    expect(await isOpen()).toBe(true)
    vi.useRealTimers()
  })

// Each kind tells of its orders in its own place and form: `is_pay` as text, number or true, a
// status in the list of groups, or rows under keys. In the last row the order is both paid and
// cancelled, and cancelled wins.
test.each<[OrderKind, string, object, string]>([
  ['mall', 'order/detail', { is_pay: '1' }, '订单已经付款'],
  ['flash', 'miaosha/order-details', { is_pay: 1 }, '订单已经付款'],
  ['booking', 'book/order-details', { is_pay: true }, '订单已经付款'],
  ['group', 'group/order/list', { list: [{ order_id: '17', status: '2' }] }, '订单已经付款'],
  ['points', 'integral/list', { list: { 2: { id: 17, is_pay: 1 } } }, '订单已经付款'],
  ['mall', 'order/detail', { status: '订单已取消' }, '订单已经取消'],
  ['booking', 'book/order-details', { is_pay: 1, is_cancel: '1' }, '订单已经取消'],
])('an order of %s that %s tells of as %j is neither paid nor cancelled from an old list', async (kind, record, data, message) => {
  answers[record] = { code: 0, data }
  // Both names for the number, because kinds differ in the one they read. The old price alone
  // would let the order pass as open.
  const old = { id: 17, order_id: 17, pay_price: '9.90' }
  list(kind, [0]).orderPay(old)
  await settled()
  expect(await agreeToAll()).toEqual([message])
  // Even where nothing can be paid, the state of the order is told first, and not that a browser
  // can't pay.
  inBrowser = true
  list(kind, [0]).orderPay(old)
  await settled()
  expect(await agreeToAll()).toEqual([message])
  fakePage({ ...orderListState<object>(kind), ...orderList }).orderRevoke(17, { is_pay: 0 })
  expect(await agreeToAll()).toEqual(['是否取消该订单？', message])
  // The order's record is the only thing asked for. Neither a payment nor a cancellation has
  // reached the server.
  expect([paid, new Set(asked.map(({ endpoint }) => endpoint))]).toEqual([[], new Set([record])])
})

// Asking first is a help, not a condition: without a usable answer the server decides about the
// cancellation. The text in the last row contains the word for cancelling but describes an order
// that still waits, so the wording alone must not stop it.
test.each<[string, object]>([
  ['no answer', lost],
  ['a refusal', { code: 1, msg: '没有权限' }],
  ['a server in trouble', trouble],
  ['the order, which is open', { code: 0, data: { is_pay: 0, status: '等待付款，超时自动取消' } }],
])('an open order is cancelled where the question about it meets %s', async (_, record) => {
  answers['order/detail'] = record
  answers['order/revoke'] = { code: 0, msg: '订单已取消' }
  fakePage({ ...orderListState<object>('mall'), ...orderList }).orderRevoke(17, {})
  expect(await agreeToAll()).toEqual(['是否取消该订单？', '订单已取消'])
  // The failed question stays silent; the shopper only sees what became of the cancellation.
  expect(feedback.toast).toBeNull()
})

/** Answers each question with yes, and tells what was asked. */
async function agreeToAll(): Promise<(string | undefined)[]> {
  const questions = []
  // The length is read again each time, since an answer may bring up the next question. `answer`
  // waits for that before it returns.
  while (feedback.modals.length) questions.push(await answer())
  return questions
}

test.each<[OrderKind, string, string]>([
  ['mall', 'order/detail', 'order/pay-data'],
  ['flash', 'miaosha/order-details', 'miaosha/pay-data'],
  ['booking', 'book/order-details', 'book/order-pay'],
  ['group', 'group/order/list', 'group/pay-data'],
])('the balance pays no other price of an open order of %s than the shopper has agreed to', async (kind, record, pay) => {
  const orders = list(kind, [3])
  const order = { id: 17, order_id: 17, pay_price: '1.00' }
  const costs = (price: string | null) => {
    // Fills both shapes at once: `pay_price` for kinds that ask for the order itself, and the row
    // with `total_price` for groups, which are looked up in their list.
    answers[record] = { code: 0, data: { pay_price: price, list: [{ order_id: 17, total_price: price }] } }
  }
  answers[pay] = { code: 0, data: {} }
  costs('69.00')
  orders.orderPay(order)
  await settled()
  await answer()
  // The yes to 1.00 doesn't cover 69.00. Without a second yes the balance isn't touched.
  expect(await answer(false)).toBe('订单金额现在是￥69.00，是否继续？')
  expect(count(pay)).toBe(0)

  orders.orderPay(order)
  await settled()
  expect(await agreeToAll()).toEqual(['是否使用余额（￥1.00）', '订单金额现在是￥69.00，是否继续？'])
  expect(count(pay)).toBe(1)

  // An unknown price can't be compared with the agreed one, so there is no second question.
  costs(null)
  orders.orderPay(order)
  await settled()
  expect(await agreeToAll()).toEqual(['是否使用余额（￥1.00）'])
})

test.each<[OrderKind, string, string]>([
  ['mall', 'order/detail', 'order/pay-data'],
  ['group', 'group/order/detail', 'group/pay-data'],
  ['booking', 'book/order-details', 'book/order-pay'],
])('an open order of %s is paid although the server refuses to tell more of it, unless it refuses that, too', async (kind, record, pay) => {
  // Neither the order nor the balance can be looked up. Both are refusals by the server, not signs
  // that the order is closed, so the payment is tried all the same.
  answers[record] = answers['user/index'] = { code: 1, msg: '订单付款后才能查看详情' }
  answers[pay] = { code: 1, msg: '订单已取消' }
  const orders = list(kind, [3])
  const payOnce = async () => {
    orders.orderPay({ id: 17, order_id: 17, pay_price: '1.00' })
    await settled()
    return agreeToAll()
  }
  expect(await payOnce()).toEqual(['是否使用余额（￥1.00）', '订单已取消'])
  // The refusal of the payment itself does count: its message shows, and no page opens as if
  // something had been paid.
  expect(opened).toEqual([])
  answers[pay] = { code: 0, data: {} }
  expect(await payOnce()).toEqual(['是否使用余额（￥1.00）'])
  expect(opened).toHaveLength(1)
})

test('the question for the present price says where it comes from, as the page of the order does', async () => {
  list().orderPay({ order_id: 17, pay_price: '9.90' })
  await settled()
  await answer()
  const { fields } = asked.find(({ endpoint }) => endpoint === 'order/detail')!
  expect([fields.get('order_id'), fields.get('route')]).toEqual(['17', 'pages/order/order'])
})

test.each([
  ['by the balance', payment.balance],
  ['on delivery', payment.onDelivery],
])('nobody pays another price of a new order than was agreed to: %s', async (_, code) => {
  // The server has placed the order at 19.90 instead of the 9.90 agreed to. This matters on
  // delivery too, where the shopper would have to pay more at the door.
  answers['order/new-submit'] = { code: 0, data: { order_id: 7, p_price: '19.90' } }
  const page = await order(code)
  if (code === payment.balance) await answer()
  expect(await answer(false)).toBe('订单金额现在是￥19.90，是否继续？')
  // The order exists by now, so after a no it is left as unpaid and not forgotten.
  expect([page.placed, count('order/pay-data')]).toEqual(['unpaid', 0])
  await order(code)
  await agreeToAll()
  // Still one: the page that got a no never asked for its payment.
  expect(count('order/pay-data')).toBe(1)
})

test('an order is paid on delivery although the answer about its price got lost', async () => {
  // With no price to compare there is nothing to ask, and the lost answer isn't shown as an error
  // either.
  answers['order/detail'] = lost
  await order(payment.onDelivery)
  expect([opened, feedback.toast]).toEqual([['/pages/order/order?status=-1'], null])
})

test('a booking that the balance pays with its order is asked for its price once more', async () => {
  answers['book/submit'] = { code: 0, type: 1 }
  // Here the submission itself pays, so the price has to be settled before it. The first look
  // tells 69.00 against the 1.00 agreed to, which raises a question; the next tells 69, the same
  // amount as a number, and raises none.
  const due = vi.fn().mockResolvedValueOnce({ price: '69.00' }).mockResolvedValue({ price: 69 })
  void checkout('booking').order_submit({ pay_type: 'BALANCE_PAY' }, '1.00', due)
  await settled()
  expect(await agreeToAll()).toEqual(['是否使用余额（￥1.00）', '订单金额现在是￥69.00，是否继续？'])
  expect(count('book/submit')).toBe(1)
})

// Functions, so that each page is built within its test, after `beforeEach` has set up the shopper
// and the answers.
test.each([
  ['the balance of a new order', () => checkout(), 'user/index'],
  ['the balance of an open one', () => list(), 'user/index'],
  ['the price of an open one', () => list('flash'), 'miaosha/order-details'],
])('while %s is being asked for, the shopper may leave', async (_, open, question) => {
  let arrive = (_: object) => {}
  // The regular answer, sent late. Nothing in it would stop the payment, so what does is that the
  // page was left.
  const early = answers[question]!
  answers[question] = new Promise<object>(done => { arrive = done })
  const page = open()
  if ('orderPay' in page) page.orderPay({ order_id: 70, pay_price: '9.90' })
  else void page.order_submit({ payment: payment.balance }, '9.90')
  await settled()
  page.covered = true
  arrive(early)
  await settled()
  // One request and nothing after it: no question pops up over another page, and no order or
  // payment follows.
  expect([feedback.modals, paid, asked.map(({ endpoint }) => endpoint)]).toEqual([[], [], [question]])
})

test('no payment begins for a page that was left, whose order waits', async () => {
  let arrive = (_: object) => {}
  answers['order/pay-data'] = new Promise<object>(done => { arrive = done })
  const page = await order(payment.wechat)
  // The order is placed and its payment's data are on their way. Paying now would surprise a
  // shopper who is elsewhere, so the order just stays unpaid.
  page.covered = true
  arrive({ code: 0, data: { price: '9.90' } })
  await settled()
  expect([paid, opened, page.placed]).toEqual([[], [], 'unpaid'])
})

test('in a browser the order waits for the app, unless the balance pays', async () => {
  inBrowser = true
  await order(payment.wechat)
  expect(await answer()).toBe('订单已提交，请到手机应用的订单列表里付款')
  expect(opened).toEqual(['/pages/order/order?status=0'])
  list('flash').orderPay({ order_id: 7 })
  await settled()
  expect(await answer()).toBe('浏览器里不能付款，请到手机应用的订单列表里付款')
  // Checked before the balance pays below, since that does ask for `order/pay-data`: it needs no
  // app and works in a browser as well.
  expect(count('order/pay-data') + count('miaosha/pay-data')).toBe(0)
  await order(payment.balance)
  await agreeToAll()
  expect(count('order/pay-data')).toBe(1)
})

test('where the list names no ways to pay, each order is paid in its own', async () => {
  const orders = list('flash')
  // The ways stand with the second of the goods, under a key and as text; they are found there
  // nevertheless. "3" is the balance, hence the question.
  void orders.orderPay({ order_id: 7, pay_price: '9.90', goods_list: [{}, { pay_type_list: { 2: { payment: '3' } } }] })
  await settled()
  expect(await answer(false)).toBe('是否使用余额（￥9.90）')
  void orders.orderPay({ order_id: 8 })
  await settled()
  // The last but one request is the payment; another follows once it has gone through.
  expect(asked.at(-2)!.fields.get('pay_type')).toBe('WECHAT_PAY')
  const mall = list('mall', null)
  mall.orderPay({ order_id: 9, goods_list: [{ pay_type_list: [{ payment: 3 }] }] })
  expect([mall.ways, mall.show_payment]).toEqual([[], true]) // there only the list names them
})

test('an open order that names its ways to pay as its checkout does is paid by what the list really asks for', () => {
  const orders = list('group')
  // The names that come with the order are those of its checkout. The list shows its own for the
  // same codes, 0 and 3, as it pays in its own way.
  orders.orderPay({ order_id: 28, goods_list: [{ pay_type_list: [{ payment: '0', name: '银行卡支付' }, { payment: 3, name: '账户' }] }] })
  expect(orders.ways.map(({ name }) => name)).toEqual(['线上支付', '余额支付'])
})

// 6 and 2 drop out for both kinds, and 7 for groups as well. What is left keeps the order in which
// the server named it.
test.each<[OrderKind, number[]]>([
  ['mall', [5, 0, 3, 7]],
  ['group', [5, 0, 3]],
])('an open order of %s is paid in the ways that it can still take', (kind, ways) => {
  const orders = list(kind, [5, 6, 0, 3, 7, 2])
  orders.orderPay({ order_id: 27, pay_price: '9.90' })
  expect(orders.ways.map(({ payment }) => payment)).toEqual(ways)
})

// The two numbers differ so that a mix-up would show: bookings and exchanges go by `id`, 3, and
// flash sales by `order_id`, 9. No way to pay is named anywhere, so the phone pays without a
// question.
test.each<[OrderKind, string, Record<string, string>]>([
  ['booking', 'book/order-pay', { id: '3' }],
  ['points', 'integral/order-submit', { id: '3' }],
  ['flash', 'miaosha/pay-data', { order_id: '9' }],
])('an open order of %s is paid under its own name', async (kind, endpoint, id) => {
  answers[endpoint] = { code: 0, data: { price: 1 } }
  void list(kind).orderPay({ id: 3, order_id: 9 })
  await settled()
  const sent = asked.find(each => each.endpoint === endpoint)!.fields
  expect(Object.fromEntries(sent)).toMatchObject({ ...id, pay_type: 'WECHAT_PAY' })
  expect(opened).toHaveLength(1)
})

test('the page of one order leaves it to the server how the phone pays', async () => {
  answers['book/order-pay'] = { code: 0, data: { price: 1 } }
  // Names only the balance as a way to pay, yet `payOnline` goes to the phone regardless.
  list('booking').payOnline({ id: 3, pay_price: '9.90', pay_type_list: [{ payment: 3 }] })
  await settled()
  expect(paid).toHaveLength(1)
  const { fields } = asked.find(({ endpoint }) => endpoint === 'book/order-pay')!
  // Of the fields that an order in a list may send along, only `id` is left; no `pay_type` tells
  // the server which way was chosen.
  expect([...fields.keys()].filter(name => /^id|pay_type|parent_id|condition/.test(name))).toEqual(['id'])
})
