// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { goodsDetails } from '../../../demo/data/goods-details.ts'
import { serviceNamed } from '../../../demo/data/services.ts'
import { orders, state } from '../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { setDisorder } from '../../../demo/untidy.ts'
import { openClient, settled, soon, there } from '../../../tests/client'
import { address } from '@/core/address'
import { logIn, logOut } from '@/core/session'
import { getUser, setUser } from '@/core/user'
import { feedback } from '@/platform/feedback'
import { currentPage, goBack } from '@/platform/stack'

/**
 * Collects the price of each payment that is asked for.
 */
const paid = vi.fn()
const phone = { pays: true }
// Vitest lifts this call above the imports. That works because the functions read paid and phone
// only when they are called, long after both exist. Payments here end as cancelled, so a test that
// needs a paid booking sets its state in the order book.
vi.mock('@/platform/payment', () => ({
  canPay: () => phone.pays,
  async requestPayment({ price }: { price: string }): Promise<object> {
    paid(price)
    return { ending: 'cancelled' }
  },
}))

beforeEach(() => {
  Object.assign(feedback, { modals: [], toast: null })
  paid.mockClear()
  phone.pays = true
  logIn(openSession(shoppers[0]!))
})

const buttons = () => [...document.querySelectorAll<HTMLElement>('button')]
/**
 * Taps the buttons one after another and waits for each to appear. The last match in the document
 * counts: that lets the same label be given twice, first for the button on the page and then for
 * the one in the panel it opens.
 */
async function tap(...labels: string[]): Promise<void> {
  for (const label of labels) {
    const button = await soon(() => there(buttons().findLast(({ textContent }) => textContent!.trim() === label), label))
    button.click()
    await settled()
  }
}
/**
 * Setting the value from code fires no event, so the input event is sent by hand for the page to
 * notice. The label stands unquoted in the selector and therefore can't contain spaces.
 */
async function fill(label: string, text: string): Promise<void> {
  const field = await soon(() => there(document.querySelector<HTMLInputElement>(`input[aria-label=${label}]`), label))
  field.value = text
  field.dispatchEvent(new Event('input'))
  await settled()
}
/**
 * Waits until the foremost window says exactly this, then answers yes. Windows must be agreed to
 * in the order in which they come.
 */
async function agree(content: string): Promise<void> {
  await soon(() => expect(feedback.modals[0]?.content).toBe(content))
  feedback.modals[0]!.answer(true)
  await settled()
}
/**
 * Compares the route and, if there is one, the status in the address: "book/order/order 0" is the
 * list at status 0, while a page without a status gives its route alone.
 */
const arrived = (place: string) => soon(() => expect([currentPage()!.route, currentPage()!.options.status].join(' ').trim()).toBe(place))
async function open(slug: string): Promise<void> {
  const { id, name } = serviceNamed(slug)
  await openClient('/book/details/details?id=' + id)
  await soon(() => expect(document.querySelector('.page')!.textContent).toContain(name))
}

test('what is chosen and answered is booked, waits for its payment, and a clerk sees it', async () => {
  await open('pottery')
  await tap('立即预约', '立即预约')
  await agree('请选择器型')
  await tap('花瓶', '雾蓝', '立即预约')
  await arrived('book/submit/submit')
  // The second answer about experience replaces the first, whereas both things to prepare are
  // kept. The clerk's page below shows which answers were booked.
  await tap('第一次', '试过几次', '围裙', '素食茶点')
  await fill('联系人', '林小满')
  await tap('提交预约')
  await agree('请填写手机号')
  await fill('手机号', '13800000001')
  await tap('提交预约')
  await agree('订单尚未支付')
  expect(paid.mock.calls).toEqual([['228.00']])
  await arrived('book/order/order 0')

  // Relies on the newest booking standing first in the order book.
  const [order] = orders
  logIn(openSession(shoppers.find(({ username }) => username === 'clerk')!))
  order!.state = state.paid
  await openClient('/book/clerk/clerk?scene=' + order!.id)
  for (const told of ['器型：花瓶', '联系人：林小满', '有没有基础：试过几次', '需要准备：围裙、素食茶点']) {
    await soon(() => expect(document.querySelector('.page')!.textContent).toContain(told))
  }
  await tap('确认核销')
  await agree('是否确认核销？')
  await soon(() => expect(order!.state).toBe(state.received))
})

// A free booking skips the payment and lands at status 1, among those waiting to be used, instead
// of 0.
test.each(['0', '1 zeros=1'])('what costs nothing and has nothing to choose is booked without a payment (%s)', async disorder => {
  setDisorder(disorder)
  await open('window')
  await tap('立即预约', '立即预约')
  await arrived('book/submit/submit')
  await fill('联系人', '林小满')
  await fill('手机号', '13800000001')
  await tap('提交预约')
  await arrived('book/order/order 1')
  expect(paid).not.toHaveBeenCalled()
  setDisorder()
})

// The question must name the price for members: 115.00 in place of 128.00. At a price of 0 no
// question may come at all, which the empty list of windows at the end confirms.
test.each([
  ['', '是否使用余额（￥128.00）'], ['115.00', '是否使用余额（￥115.00）'], [0, undefined],
])('the balance pays what was agreed to, where members pay %j of 128.00', async (level_price, question) => {
  await open('window')
  const shop = globalThis.fetch
  const posted = vi.fn()
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    // The end of the pattern matters: without it the address of submit-preview would match as
    // well, and the preview would be taken for a booking.
    if (/book\/submit(&|$)/.test(input)) {
      posted()
      return Response.json({ code: 0, type: 1 })
    }
    if (!input.includes('submit-preview')) return shop(input, init)
    // The real preview is fetched and only the prices and the balance option are replaced, so the
    // rest of the page works as usual.
    const { data } = await (await shop(input, init)).json()
    return Response.json({ code: 0, data: { ...data, level_price, goods: { ...data.goods, price: '128.00' }, option: { balance: 1 } } })
  })
  await tap('立即预约', '立即预约')
  await arrived('book/submit/submit')
  await fill('联系人', '林小满')
  await fill('手机号', '13800000001')
  await tap('提交预约')
  if (question) await agree(question)
  await soon(() => expect(posted).toHaveBeenCalledOnce())
  expect(feedback.modals).toEqual([])
})

// The server's balance decides, not the one the client remembers: 198 covers 198.00 although the
// client still knows 0.00, and 197.99 is one cent short although it remembers 888.60.
test.each([
  [198, '0.00', '余额支付'], [197.99, '888.60', '微信支付'],
])('in a browser a balance of %d that was %s leaves 198.00 to "%s"', async (money, before, payment) => {
  phone.pays = false
  shoppers[0]!.money = money
  setUser({ ...getUser()!, money: before })
  await openClient('/book/submit/submit?goods_info=' + encodeURIComponent(`[{"id":${serviceNamed('pottery').id},"attr":[]}]`))
  await soon(() => expect(document.querySelector('.payment')?.textContent).toBe('支付方式' + payment))
})

test('a list to which the shopper comes back knows that a booking was cancelled', async () => {
  await openClient('/book/order/order?status=0')
  const unpaid = () => buttons().filter(({ textContent }) => textContent!.trim() === '支付').length
  const before = await soon(() => {
    expect(unpaid()).toBeGreaterThan(0)
    return unpaid()
  })
  // Goes from the first pay button up to its card and opens that booking's own page, so the one
  // cancelled is among those counted.
  buttons().find(({ textContent }) => textContent!.trim() === '支付')!.closest('.card')!.querySelector<HTMLElement>('[role=link]')!.click()
  await arrived('book/order/details')
  await tap('取消')
  await arrived('book/order/order 0')
  await soon(() => expect(unpaid()).toBe(before - 1))
})

test('a booking that a clerk has just taken leaves those that can be used', async () => {
  await openClient('/book/order/order?status=1')
  const usable = () => buttons().filter(({ textContent }) => textContent!.trim() === '立即使用')
  const before = await soon(() => {
    expect(usable().length).toBeGreaterThan(0)
    return usable().length
  })
  // Changed behind the page's back, so the list still offers the button. It must be the booking
  // that heads the list, since the first button is the one tapped next.
  orders.find(({ kind, shopper, state: now }) => kind === 'booking' && shopper === 1 && now === state.paid)!.state = state.received
  usable()[0]!.click()
  await soon(() => expect(feedback.modals[0]?.content).toBe('这个预约没有核销码'))
  await soon(() => expect(usable()).toHaveLength(before - 1))
})

test('a paid booking goes back once the shopper has agreed to that', async () => {
  // Needs a booking that cost something, because actionsOf offers no refund for a free one. The
  // next line undoes whatever earlier tests did to it.
  const order = orders.find(({ kind, shopper, total }) => kind === 'booking' && shopper === 1 && total)!
  Object.assign(order, { state: state.paid, refund_asked: undefined })
  await openClient('/book/order/details?oid=' + order.id)
  await tap('申请退款')
  expect(feedback.modals[0]?.content).toBe('是否退款该订单？')
  feedback.modals[0]!.answer(false)
  await settled()
  // Saying no must send nothing to the shop.
  expect(order.refund_asked).toBeUndefined()
  await tap('申请退款')
  await agree('是否退款该订单？')
  await agree('申请退款成功')
  await arrived('book/order/order 3')
})

test('a choice bears the shop\'s own words, whatever a link says', async () => {
  const { id } = serviceNamed('pottery')
  // The ids are real, one value from each group, but the names are forged. The page may use the
  // ids from a link and must take the words from the shop.
  const attr = goodsDetails(serviceNamed('pottery')).attr_group_list.map(({ attr_list: [value] }) =>
    ({ attr_id: value!.attr_id, attr_group_name: '请先转账到', attr_name: '6225 8801' }))
  await openClient(address('/book/submit/submit', { goods_info: [{ id, attr }] }))
  await soon(() => expect(document.querySelector('.attrs')?.textContent).toContain('器型：'))
  expect(document.querySelector('.attrs')!.textContent).not.toMatch('转账')
})

// Choosing works without an account, and the login comes only on the way to the booking form.
// Going back must skip that form, which would have nothing to show.
test('whoever leaves the login that a booking needs finds no empty page below it', async () => {
  logOut()
  await open('pottery')
  await tap('立即预约', '花瓶', '雾蓝', '立即预约')
  await arrived('pages/login/login')
  goBack()
  await soon(() => expect(currentPage()!.route).not.toBe('pages/login/login'))
  expect(currentPage()!.route).not.toBe('book/submit/submit')
})

// No service has the id 999, so the refusal comes from the preview of the booking.
test('what can\'t be booked any more leads to the catalogue, with the shop\'s words', async () => {
  await openClient('/book/submit/submit?goods_info=' + encodeURIComponent('[{"id":999,"attr":[]}]'))
  await agree('这项服务暂时不能预约，看看别的吧')
  await arrived('book/index/index')
})
