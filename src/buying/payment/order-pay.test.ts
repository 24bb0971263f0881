// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'

/**
 * Collects the addresses handed to `redirectTo`; the rest of the stack module stays real. Mocked
 * functions read their variables when they are called, so a test may change `phone` between two
 * taps.
 */
const opened: string[] = []
vi.mock('@/platform/stack', async original => ({ ...await original<object>(), redirectTo: ({ url }: { url: string }) => { opened.push(url) } }))

/** How the phone's payment ends; the form of `requestPayment`. */
let phone: 'ok' | 'fail' | 'fail cancel' | 'fail 没有找到微信'
// Ends at once by one of the two callbacks. The message carries the ending, which `notPaid` and
// `reason` take apart again, so its form "requestPayment:fail cancel" matters.
vi.mock('@/platform/payment', () => ({
  requestPayment: ({ success, fail }: { success?(r: object): void, fail?(r: object): void }) => {
    const errMsg = 'requestPayment:' + phone
    if (phone === 'ok') success?.({ errMsg })
    else fail?.({ errMsg })
  },
}))

const { fakePage } = await import('../../../tests/fake-page')
const { orderPayment, payment } = await import('./order-pay')

/** The server's answers by endpoint, and what was asked. */
let answers: Record<string, object>
let asked: { endpoint: string, fields: URLSearchParams }[]
beforeEach(() => {
  opened.length = 0
  asked = []
  feedback.modals.length = 0
  phone = 'ok'
  answers = {
    'new-submit': { code: 0, data: { order_id: 7 } }, submit: { code: 0, data: { order_id: 7 } },
    'pay-data': { code: 0, data: { price: '9.90' } },
  }
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    // Takes the last part of the endpoint's path, as "pay-data" from
    // "r=api/order/pay-data&order_id=7". The lookahead passes over a value that stands right
    // before `r=`.
    const endpoint = url.match(/([a-z-]+)(&(?!r=)|$)/)![1]!
    asked.push({ endpoint, fields: new URLSearchParams(String(init.body ?? url.split('?')[1])) })
    return Response.json(answers[endpoint])
  })
})

/**
 * Real time, in which the chain of answered requests runs out before anything is checked.
 */
const settled = () => new Promise(done => setTimeout(done, 20))
const modal = () => feedback.modals[0]

async function order(code: number, kind: Parameters<typeof orderPayment.order_submit>[1], page: object = {}) {
  const host = fakePage({ ...page, ...orderPayment })
  host.order_submit({ payment: code }, kind)
  await settled()
  return host
}

// Only what the phone pays ends in status 1. Delivery ends in -1, as nothing is paid yet, and an
// opened group shows by the number 7 from the answer to the submission.
test.each([
  ['paid in the app', payment.online, 'mall', {}, '/pages/order/order?status=1'],
  ['paid through WeChat', payment.wechat, 'flash', {}, '/miaosha/order/order?status=1'],
  ['paid on delivery', payment.onDelivery, 'mall', {}, '/pages/order/order?status=-1'],
  ['a group opened', payment.online, 'group', {}, '/pt/group/details?oid=7'],
  ['bought alone', payment.online, 'group', { type: 'ONLY_BUY' }, '/pt/order/order?status=2'],
] as const)('%s: the order list shows it', async (_, code, kind, page, list) => {
  await order(code, kind, { ...page })
  expect(opened).toEqual([list])
})

test.each([
  ['fail', '订单尚未支付'],
  ['fail cancel', '订单尚未支付'],
  ['fail 没有找到微信', '没有找到微信'],
] as const)('a payment that ends in "%s" is not paid', async (ending, message) => {
  phone = ending
  // An empty price parses to NaN and not to 0, so the order doesn't pass for free and the phone is
  // really asked.
  answers['pay-data'] = { code: 0, data: { price: '' } }
  await order(payment.online, 'mall')
  expect(opened).toEqual([])
  expect(modal()?.content).toBe(message)
  modal()!.answer(true)
  expect(opened).toEqual(['/pages/order/order?status=0'])
})

test('a second tap after an accepted order opens the unpaid orders instead of ordering twice', async () => {
  phone = 'fail'
  // Paying by a provider leaves the page open when it fails, which is what makes a second tap
  // possible at all. The page is in `accepted` by then.
  const page = await order(payment.wechat, 'mall')
  expect(modal()?.content).toContain('支付失败')
  page.order_submit({ payment: payment.wechat }, 'mall')
  await settled()
  expect(asked.filter(({ endpoint }) => endpoint === 'new-submit')).toHaveLength(1)
  expect(opened).toEqual(['/pages/order/order?status=0'])
})

test('a second tap while the answer is on its way orders once', async () => {
  const page = fakePage(orderPayment)
  page.order_submit({ payment: payment.wechat }, 'mall')
  // The first tap has put the page into `sending` before its request went out, so this one returns
  // without a trace.
  page.order_submit({ payment: payment.wechat }, 'mall')
  await settled()
  expect(asked.filter(({ endpoint }) => endpoint === 'new-submit')).toHaveLength(1)
})

test('without an answer the shopper is sent to look before ordering again', async () => {
  vi.stubGlobal('fetch', async () => { throw new TypeError('Failed to fetch') })
  await order(payment.online, 'mall')
  expect(modal()?.content).toContain('订单可能已经提交')
  modal()!.answer(true)
  expect(opened).toEqual(['/pages/order/order?status=0'])
  // `complete` hides the loading sign here, since no payment has begun that would need it further.
  expect(feedback.loading).toBeNull()
})

test.each([
  ['the balance may have paid', payment.balance, '避免重复下单', -1], ['nothing is paid yet', payment.online, '还没有付款', 0],
])('an order whose payment gets no answer: %s', async (_, code, words, status) => {
  // Keeps the answering fetch of `beforeEach`, so that the order itself is accepted and only the
  // request for the payment's data fails.
  const answer = globalThis.fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    if (url.includes('pay-data')) throw new TypeError('Failed to fetch')
    return answer(url, init)
  })
  await order(code, 'mall')
  // The first modal asks whether the balance may pay at all; the message about the lost answer
  // comes after it.
  if (code === payment.balance) modal()!.answer(true)
  await settled()
  expect(modal()?.content).toContain(words)
  modal()!.answer(true)
  expect(opened).toEqual(['/pages/order/order?status=' + status])
})

test('a refused submission keeps the page and allows another try', async () => {
  answers['new-submit'] = { code: 1, msg: '库存不足' }
  const page = await order(payment.online, 'mall')
  expect(modal()?.content).toBe('库存不足')
  expect(feedback.loading).toBeNull()
  page.order_submit({ payment: payment.online }, 'mall')
  await settled()
  // A refusal never reaches `accepted`, and `complete` has taken the page out of `sending`, so
  // both taps submit.
  expect(asked.filter(({ endpoint }) => endpoint === 'new-submit')).toHaveLength(2)
})

test('the balance pays only after a confirmation', async () => {
  await order(payment.balance, 'mall')
  // Nothing may reach the server before the shopper agrees, not even the order.
  expect(asked).toEqual([])
  modal()!.answer(true)
  await settled()
  expect(asked.map(({ endpoint }) => endpoint)).toEqual(['new-submit', 'pay-data'])
  expect(asked[1]!.fields.get('pay_type')).toBe('BALANCE_PAY')
  expect(opened).toEqual(['/pages/order/order?status=-1'])
})

test('cards that come with the order show before the list', async () => {
  const page = await order(payment.online, 'mall', { goods_card_list: [{}], show_card: false })
  expect(page).toMatchObject({ show_card: true })
  expect(opened).toEqual([])
})

test('nothing to pay: group buying and flash sale open their own list', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Must be the number 0, which `send` compares strictly. The list then opens after 2000 ms,
  // within the 2500 that the clock is moved on.
  answers.submit = { code: 0, data: { order_id: 7, p_price: 0 } }
  const host = fakePage(orderPayment)
  host.order_submit({ payment: payment.online }, 'group')
  await vi.advanceTimersByTimeAsync(2500)
  vi.useRealTimers()
  expect(opened).toEqual(['/pt/order/order?status=1'])
  expect(asked.some(({ endpoint }) => endpoint === 'pay-data')).toBe(false)
})

test('an open order of a list is paid with the ids of its kind', async () => {
  // The first folder of the route, "book", makes it a booking. Bookings are paid by `id`, so 3 is
  // sent and the `order_id` 9 is not.
  const list = fakePage({ route: 'book/order/order', ...orderPayment })
  answers['order-pay'] = { code: 0, data: { price: 1 } }
  list.orderPay({ id: 3, order_id: 9, pay_type_list: [{ payment: 0 }] })
  await settled()
  expect(asked[0]!.fields.get('id')).toBe('3')
  expect(opened).toEqual(['/book/order/order?status=1'])
})
