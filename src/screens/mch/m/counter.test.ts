// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { money } from '../../../../demo/data/goods.ts'
import { orders, state, type Order } from '../../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { changed } from '@/core/changes'
import { logIn, logOut } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, depth, goBack, navigateBack, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'
import type { MerchantOrderDetail } from './order-detail/detail-record'
import { parcelState, priceState } from './order/as-shown'
import { decide } from './order/decide'

// Some tests log out or spoil the token, and many pick messages by place, so each starts with the
// merchant logged in and no message open.
beforeEach(() => {
  feedback.modals.length = 0
  logIn(openSession(shoppers.find(({ username }) => username === 'gao')!))
})

/**
 * Looked up at each use, since the current page changes as the tests move about.
 */
const page = () => currentPage()!.$el as HTMLElement
const cards = () => [...page().querySelectorAll<HTMLElement>('article')]

/**
 * Takes the first button whose text contains the label and throws where there is none. An empty
 * label fits any text, so it taps the first button within.
 */
async function tap(label: string, within: ParentNode = page()): Promise<void> {
  [...within.querySelectorAll('button')].find(({ textContent }) => textContent!.includes(label))!.click()
  await settled()
}

async function fill(label: string, value: string): Promise<void> {
  const input = page().querySelector<HTMLInputElement>(label)!
  input.value = value
  // Setting a value from a script fires no event, so the page would not notice it without this
  // one.
  input.dispatchEvent(new Event('input'))
  await settled()
}

/**
 * Agrees to the newest message after checking its words. An answered message leaves the list, so
 * `feedback.modals[0]` is the next one afterwards.
 */
async function answer(content: string): Promise<void> {
  expect(feedback.modals.at(-1)?.content).toBe(content)
  feedback.modals.at(-1)!.answer(true)
  await settled()
}

test('the figures are those of the month that was chosen last', async () => {
  await openClient('/mch/m/tongji/tongji')
  // Held only once the page has opened, so the two questions below come from the two taps alone.
  const held = holdAnswers('mch/user/tongji-month-data')
  const months = [...page().querySelectorAll('button')]
  months.at(-2)!.click()
  months.at(-3)!.click()
  await settled()
  // Counting in months keeps neighbours one apart across a new year: 2026 * 12 + 1 = 24313 follows
  // 2025 * 12 + 12 = 24312.
  const { 0: last, 1: before } = held.map(({ fields }) => Number(fields.year) * 12 + Number(fields.month))
  expect(last! - before!).toBe(1)
  // The month chosen last is answered first. The answer to the earlier choice comes after it and
  // must change nothing.
  await held[1]!.answer()
  await settled()
  const figures = page().querySelector('dl')!.textContent
  await held[0]!.answer()
  await settled()
  expect(page().querySelector('dl')!.textContent).toBe(figures)
})

test('a request that is agreed to twice is decided once, and shows how it ended', async () => {
  await openClient('/mch/m/order/order?status=5')
  const open = cards().find(({ textContent }) => textContent!.includes('待处理'))!
  const order_no = /订单号:\d+/.exec(open.textContent!)![0]
  // Both taps come before any answer, so two questions are open for the same request.
  await tap('同意', open)
  await tap('同意', open)
  const fetch = vi.fn(globalThis.fetch)
  globalThis.fetch = fetch
  // A copy, because answering the first takes it out of the list and would move the second.
  const [first, second] = [...feedback.modals]
  first!.answer(true)
  second!.answer(true)
  await settled()
  expect(fetch.mock.calls.filter(([url]) => String(url).includes('mch/order/refund'))).toHaveLength(1)
  await answer('已同意')
  expect(cards().find(({ textContent }) => textContent!.includes(order_no))!.textContent).toContain('已同意')
})

test.each([
  ['退货退款', '确认同意退款？资金将原路返回！'],
  ['换货', '确认同意换货？'],
])('a merchant learns what he agrees to where the server tells it in words alone: %s', async (refund_type, question) => {
  // Nobody answers the question, so the decision isn't awaited. The record holds the kind of
  // refund as words only, without a number for it.
  void decide(await openClient('/mch/m/order/order?status=5'), { id: 1, refund_type }, 'pass')
  expect(feedback.modals[0]!.content).toBe(question)
})

test('a price that was changed on the order\'s own page is the one in the list', async () => {
  await openClient('/mch/m/order/order')
  const before = cards()[0]!.textContent!
  cards()[0]!.querySelector<HTMLElement>('[role=link]')!.click()
  await soon(() => expect(page().textContent).toContain('改价'))
  await tap('改价')
  await fill('input', '1.5')
  // Confirming asks for the order again before the price is changed, and that is `details[0]`. The
  // question that follows the change stays held, so the page has no new price yet and shows dashes
  // instead of the old one.
  const details = holdAnswers('mch/order/detail')
  await tap('确认')
  await details[0]!.answer()
  await settled()
  expect(page().textContent).toContain('实际支付--')
  await answer('改价成功')
  // The list, too, has to load again on the way back, and shows dashes for the total until its
  // answer is in.
  const lists = holdAnswers('mch/order/list')
  goBack()
  await soon(() => expect(cards()[0]!.textContent).toContain('合计：--'))
  await lists[0]!.answer()
  await settled()
  const total = (text: string) => Number(/合计：￥([\d.]+)/.exec(text)![1])
  expect(total(cards()[0]!.textContent!)).toBeCloseTo(total(before) - 1.5)
})

test('a refused price change keeps the dialog with what was typed, on the order as it is now', async () => {
  await openClient('/mch/m/order-detail/order-detail?id=20239999')
  const order = orders.find(({ id }) => id === 20239999)!
  await tap('改价')
  await fill('input', '9999')
  // The price rises in the shop's book while the dialog is open, so the page's own figure is out
  // of date when the merchant confirms.
  order.total += 1
  await tap('确认')
  await answer(`订单现在的价格是￥${money(order.total)}，是否继续？`)
  expect(page().textContent).toContain('实际支付￥' + money(order.total))
  // The shop wants at least 0.01 left to pay. Its refusal leaves the dialog open, with the amount
  // written out as 9999.00.
  await answer(`最多可优惠${money(order.total - .01)}元`)
  expect(page().querySelector('input')!.value).toBe('9999.00')

  const fetch = vi.fn(globalThis.fetch)
  globalThis.fetch = fetch
  // With a comma this is no amount. It stays as typed, and not even the question for the current
  // price goes out.
  await fill('input', '1,234')
  await tap('确认')
  expect(page().querySelector('input')!.value).toBe('1,234')
  expect(fetch).not.toHaveBeenCalled()
})

test('after a lost answer the merchant sees the price that the order has now', async () => {
  await openClient('/mch/m/order-detail/order-detail?id=20239999')
  const price = () => Number(/实际支付￥([\d.]+)/.exec(page().textContent!)![1])
  const before = price()
  await tap('改价')
  await fill('input', '2')
  const held = holdAnswers('mch/order/edit-price')
  await tap('确认')
  // Losing drops the answer and not the request: the shop has taken 2 off by then, as the price
  // below shows.
  await held[0]!.lose()
  await settled()
  expect(price()).toBeCloseTo(before - 2)
  await answer('没有收到结果，可能已经提交。请先核对订单，避免重复提交')
  // The dialog has to go, since a second confirmation could take the discount off twice.
  expect(page().querySelector('[role=dialog]')).toBeNull()
})

test('an order whose sending got no answer isn\'t asked about again', async () => {
  await openClient('/mch/m/order/order?status=2')
  const order_no = /订单号:\d+/.exec(page().textContent!)![0]
  await tap('配送', cards()[0])
  await tap('无需物流')
  await tap('确认')
  const held = holdAnswers('mch/order/send')
  await answer('无需物流方式订单将直接标记成已发货，确认操作？')
  // The shop has marked the order as sent although nobody heard of it, so the list of unsent ones
  // has to load again and let it go.
  await held[0]!.lose()
  await soon(() => expect(page().textContent).not.toContain(order_no))
  expect(page().textContent).not.toContain('选择配送方式')
})

test('an order that has left without a parcel is told of, also where the server has no words for it', async () => {
  await openClient('/mch/m/order/order?status=2')
  await tap('配送', cards()[0])
  await tap('无需物流')
  await tap('确认')
  // Replaced before the question is answered, so the sending itself gets this answer with empty
  // words, and the client has to supply its own.
  globalThis.fetch = () => Promise.resolve(Response.json({ code: 0, msg: '' }))
  await answer('无需物流方式订单将直接标记成已发货，确认操作？')
  expect(feedback.modals[0]!.content).toBe('操作成功')
})

test('an order that never left is offered again once the network is back', async () => {
  await openClient('/mch/m/order/order?status=2')
  const [first] = cards()
  await tap('配送', first)
  await tap('无需物流')
  await tap('确认')
  const ask = globalThis.fetch
  // Here the request never reaches the shop, unlike one whose answer is lost. The client can't
  // tell the two apart, so it first stops offering the order and offers it again once a fresh list
  // still has it.
  globalThis.fetch = () => Promise.reject(new TypeError())
  await answer('无需物流方式订单将直接标记成已发货，确认操作？')
  await soon(() => expect(first!.textContent).not.toContain('配送'))
  globalThis.fetch = ask
  changed('line')
  await soon(() => expect(first!.textContent).toContain('配送'))
})

test.each([
  ['has left', 'answer'], ['may have left', 'lose'],
] as const)('an order whose parcel %s isn\'t offered again before the list has come anew', async (_, end) => {
  // Turns up to three sent orders back into unsent ones, as earlier tests have used some up.
  orders.filter(({ mch_id, state: now }) => mch_id === 1 && now === state.sent).slice(0, 3).forEach(order => { order.state = state.paid })
  await openClient('/mch/m/order/order?status=2')
  // A card that can be sent ends in the button's word, so these are the orders still on offer.
  const offered = () => cards().filter(card => card.textContent!.endsWith('配送')).map(card => /订单号:\d+/.exec(card.textContent!)![0])
  const before = offered()
  const sending = holdAnswers('mch/order/send')
  const ask = globalThis.fetch
  await tap('配送', cards()[0])
  await tap('确认')
  await soon(() => expect(page().querySelector<HTMLInputElement>('[name=express_no]')).toBeTruthy())
  await settled()
  await fill('[name=express_no]', 'SF1')
  page().querySelector('form')!.requestSubmit()
  await soon(() => expect(sending).toHaveLength(1))
  // The list never answers from here on, so an order can only vanish from the offers through what
  // the client itself remembers of the sending.
  globalThis.fetch = (input, init) => String(input).includes('order/list') ? new Promise(() => {}) : ask(input, init)
  await sending[0]![end]()
  await soon(() => expect(feedback.modals).toHaveLength(1))
  feedback.modals[0]!.answer(true)
  await settled(700) // as long as the message may be unread, "back" does nothing
  // After a good answer the form leads back by itself; after a lost one it stays, and the merchant
  // goes back.
  if (end === 'lose') goBack()
  await soon(() => expect(currentPage()!.route).toBe('mch/m/order/order'))
  await settled()
  expect(offered()).toEqual(before.slice(1))
})

test.each([
  ['/mch/m/order/order?status=2', '配送', false],
  ['/mch/m/order-detail/order-detail?id=20239999', '改价', true],
])('a window waits to be read only where its "确认" sends at once, and what opens it never does: %s', async (url, opener, waits) => {
  const order = orders.find(({ mch_id, state: now }) => mch_id === 1 && now === state.sent)!
  // The order is unsent while the page loads and sent right after, so the card offers a button for
  // something that is no longer true.
  order.state = state.paid
  await openClient(url)
  order.state = state.sent
  const card = cards().find(({ textContent }) => textContent!.includes(order.order_no))
  expect([...(card ?? page()).querySelectorAll('.submits button')]).toEqual([])
  await tap(opener, card)
  const confirm = [...page().querySelectorAll('.order-modal button')].find(({ textContent }) => textContent === '确认')!
  // The "确认" of the price window changes the order at once and carries the mark; the one for
  // sending only leads on to the next step.
  expect(confirm.matches('.submits')).toBe(waits)
})

// Each row changes the order in the shop's book after the named step is on screen, and gives the
// news that the merchant must read before anything is sent.
test.each<[shown: string, change: Partial<Order>, news: string]>([
  ['list', { state: state.sent, parcel: { express: '中通快递', express_no: 'ZT1' } }, '订单已经发货（中通快递 ZT1）'],
  ['form', { state: state.sent, parcel: { express: '中通快递', express_no: 'ZT1' } }, '订单已经发货（中通快递 ZT1）'],
  ['question', { refund_asked: new Date() }, '买家正在申请退款'],
])('nothing leaves twice or for nothing because of an old %s: %j', async (shown, change, news) => {
  const order = orders.find(({ mch_id, state: now }) => mch_id === 1 && now === state.sent)!
  // The rows may meet the same order, so what an earlier one left on it is cleared first.
  Object.assign(order, { state: state.paid, refund_asked: undefined, parcel: undefined })
  await openClient(shown === 'form' ? '/mch/m/order-send/order-send?id=' + order.id : '/mch/m/order/order?status=2')
  const sending = holdAnswers('mch/order/send')
  if (shown === 'form') {
    await fill('[name=express_no]', 'SF1')
    // Changed behind the page's back: no event tells of it, so only a question to the shop just
    // before sending can find it.
    Object.assign(order, change)
    page().querySelector('form')!.requestSubmit()
    await settled()
  } else {
    await tap('配送', cards().find(({ textContent }) => textContent!.includes(order.order_no)))
    if (shown === 'question') await tap('无需物流')
    Object.assign(order, change)
    await tap('确认')
    if (shown === 'question') await answer('无需物流方式订单将直接标记成已发货，确认操作？')
  }
  expect(feedback.modals[0]?.content).toBe(news + '，是否继续？')
  feedback.modals[0]!.answer(false)
  await settled()
  // After a "no" nothing may have gone to the shop, and the choice of delivery must be closed as
  // well.
  expect(sending).toEqual([])
  expect(page().textContent).not.toContain('选择配送方式')
  order.refund_asked = undefined // else the shop agrees to that by itself after a minute
})

test('a discount that a colleague has given since the dialog opened isn\'t given once more unasked', async () => {
  await openClient('/mch/m/order-detail/order-detail?id=20239999')
  const order = orders.find(({ id }) => id === 20239999)!
  await tap('改价')
  await fill('input', '5')
  // A colleague's discount of the same 5. `total` keeps the price after it, which must still stand
  // at the end.
  const total = order.total -= 5
  // The reload gives the page the new price while the dialog is open. The merchant typed the
  // discount with the old one in view, so that is the one to compare with.
  changed('merchant') // the page behind the dialog knows
  await settled()
  await tap('确认')
  expect(feedback.modals[0]?.content).toBe(`订单现在的价格是￥${money(total)}，是否继续？`)
  feedback.modals[0]!.answer(false)
  await settled()
  expect(order.total).toBe(total)
})

test('a discount is given for a tap alone: once for a double one, and not by itself after a login', async () => {
  await openClient('/mch/m/order-detail/order-detail?id=20239999')
  const order = orders.find(({ id }) => id === 20239999)!
  const { total } = order
  await tap('改价')
  await fill('input', '5')
  // The token ends after the page has loaded, so confirming leads to the login instead of changing
  // the price.
  storage.set('ACCESS_TOKEN', 'ended')
  await tap('确认')
  await soon(() => expect(currentPage()!.route).toBe('pages/login/login'))
  logIn(openSession(shoppers.find(({ username }) => username === 'gao')!))
  await navigateBack()
  await settled(100)
  // Coming back logged in must not repeat the tap: the discount waits for a new one.
  expect(order.total).toBe(total)

  const details = holdAnswers('mch/order/detail')
  const confirm = [...page().querySelectorAll('button')].find(({ textContent }) => textContent!.includes('确认'))!
  confirm.click()
  confirm.click()
  // Lets up to two questions for the order through, one after the other; `?.` passes over one that
  // was never asked. Had both taps counted, the total would end up 10 lower and not 5.
  for (let at = 0; at < 2; at++) {
    await details[at]?.answer()
    await settled()
  }
  expect(order.total).toBe(total - 5)
})

// The states are compared to find out whether an order has changed meanwhile, so a mere difference
// in writing must not count. '￥1,290.00起' equals 1290, '1' equals true, and the words of a status
// or a missing flag make no difference.
test.each<[(order: MerchantOrderDetail) => string, MerchantOrderDetail, MerchantOrderDetail]>([
  [priceState, { pay_price: '￥1,290.00起', is_pay: 0 }, { pay_price: 1290 }],
  [parcelState, { is_send: '1', express_no: '75001', express: '中通快递' }, { is_send: true, express_no: '75001', express: '中通快递' }],
  [parcelState, { is_pay: 1, is_send: 0, status_text: '待配送' }, { id: 1, apply_delete: null }],
])('an order that is only written otherwise still stands as it was', (stateOf, one, other) => {
  expect(stateOf(one)).toBe(stateOf(other))
})

test('parcel after parcel leads back to the one list, wherever it stood', async () => {
  // The first parcel starts from a list of another status, so the way back has to turn to status 2
  // instead of just returning.
  await openClient('/mch/m/order/order?status=3')
  const send = async () => {
    await soon(() => expect(cards().length).toBeGreaterThan(1))
    cards()[1]!.querySelector<HTMLElement>('[role=link]')!.click()
    await soon(() => expect(page().textContent).toMatch('订单详情'))
    const { id } = currentPage()!.options
    await navigateTo({ url: '/mch/m/order-send/order-send?id=' + id })
    await soon(() => expect(page().querySelector('form')).toBeTruthy())
    await settled()
    await fill('[name=express_no]', 'SF1')
    page().querySelector('form')!.requestSubmit()
    await settled()
    await answer('发货成功')
    await soon(() => expect(currentPage()!.route).toBe('mch/m/order/order'))
    expect(currentPage()!.options.status).toBe('2')
    // A depth of 1 shows that neither the order's page nor the form, nor a second list, is left
    // beneath.
    expect(depth.value).toBe(1)
    return orders.find(order => order.id === Number(id))!
  }
  await send()
  // Refills the list, since `send` takes its second card and needs more than one.
  orders.filter(({ mch_id, state: now }) => mch_id === 1 && now === state.sent).slice(0, 3).forEach(order => { order.state = state.paid })
  await openClient('/mch/m/order/order?status=2')
  const list = currentPage()
  const sent = await send()
  // The very same page and not a new one like it, and it has loaded again, as the order just sent
  // is gone from it.
  expect(currentPage()).toBe(list)
  expect(page().textContent).not.toContain(sent.order_no)
})

test('merchants are told to send only what waits for it', async () => {
  await openClient('/mch/m/order/order?status=6')
  expect(cards().length).toBeGreaterThan(1)
  expect(page().querySelector('article .btn')).toBeNull()

  const [paidBack, onDelivery] = orders.filter(({ mch_id, state: now }) => mch_id === 1 && now === state.received)
  const added = new Date()
  // The refund is dated an hour ahead, so the shop doesn't agree to it by itself while the test
  // runs. An order with such a request must not be offered for sending.
  Object.assign(paidBack!, { state: state.paid, added, refund_asked: new Date(Date.now() + 3_600_000) })
  Object.assign(onDelivery!, { state: state.paid, added, pay_type: 'HUODAO_PAY' })
  // The list and the order's own page have to agree on whether there is something to send.
  for (const [order, offered] of [[paidBack!, false], [onDelivery!, true]] as const) {
    await openClient('/mch/m/order/order?status=2')
    const card = cards().find(({ textContent }) => textContent!.includes(order.order_no))!
    expect(Boolean(card.querySelector('.btn'))).toBe(offered)
    await openClient('/mch/m/order-detail/order-detail?id=' + order.id)
    await soon(() => expect(page().textContent).toContain('订单详情'))
    expect(page().textContent!.includes('请及时配送')).toBe(offered)
    expect(page().textContent).not.toContain('修改物流信息')
  }
})

test('a new number for a parcel leaves its carrier as it was', async () => {
  const order = orders.find(({ mch_id, state: now }) => mch_id === 1 && now === state.sent)!
  order.parcel = { express: '中通快递', express_no: 'ZT1' }
  await openClient('/mch/m/order-send/order-send?id=' + order.id)
  await soon(() => expect(page().textContent).toContain('中通快递'))
  // Only the number is typed; the carrier has to come from the parcel that the order already has.
  await fill('[name=express_no]', 'ZT2')
  page().querySelector('form')!.requestSubmit()
  await soon(() => expect(order.parcel).toEqual({ express: '中通快递', express_no: 'ZT2' }))
})

test('a withdrawal shows in the account, also when the merchant has left before the answer or it was lost', async () => {
  await openClient('/mch/m/account/account')
  const balance = () => Number(page().querySelector('strong')!.textContent)
  const before = balance()
  // The first submit lacks a way to be paid and ends in a hint. Only the second, after "余额" was
  // chosen, asks for the money, so each call makes one request.
  const withdraw = async () => {
    await tap('提现')
    await soon(() => expect(page().querySelector('[name=cash]')).toBeTruthy())
    await fill('[name=cash]', '10')
    page().querySelector('form')!.requestSubmit()
    await settled()
    expect(feedback.toast?.title).toBe('请选择提现方式')
    await tap('余额')
    page().querySelector('form')!.requestSubmit()
    await settled()
  }
  const held = holdAnswers('mch/user/cash')
  await withdraw()
  // Back on the account before the answer is in: the page that asked is gone, so the one now shown
  // has to load again.
  await navigateBack()
  await settled()
  await held[0]!.answer()
  await settled()
  expect(balance()).toBeCloseTo(before - 10)
  // Closes the message of the first withdrawal, so that `feedback.modals[0]` below belongs to the
  // second.
  feedback.modals[0]!.answer(true)

  await withdraw()
  await held[1]!.lose()
  await settled()
  expect(feedback.modals[0]!.content).toContain('请先核对提现记录')
  // The shop has booked the second 10 although its answer was lost, so the form's upper limit is
  // down by 20 in all.
  expect(page().textContent).toContain(`1~${(before - 20).toFixed(2)}元`)
})

test('when a goods is deleted, the next one takes its place', async () => {
  await openClient('/mch/m/goods/goods')
  const names = () => cards().map(card => card.querySelector('h2')!.textContent)
  const [first, ...others] = names()
  // The card's first button opens its menu, which has "删除" in it.
  await tap('', cards()[0])
  await tap('删除')
  await answer('确认删除该商品？')
  expect(names()).not.toContain(first)
  expect(names().slice(0, others.length)).toEqual(others)
  // As many as before the deletion: a goods from further down the list has moved up to fill the
  // gap.
  expect(names()).toHaveLength(others.length + 1)
})

test('goods that are taken off the shelf leave those on sale', async () => {
  await openClient('/mch/m/goods/goods')
  const name = cards()[0]!.querySelector('h2')!.textContent!
  await tap('', cards()[0])
  await tap('下架')
  // The list shows goods on sale, so the one taken off has to go from it and not just change its
  // label.
  expect(page().textContent).not.toContain(name)
})

test('the next person on the phone finds no balance of the merchant', async () => {
  const account = await openClient('/mch/m/account/account') as unknown as { loadAccount(): void }
  expect(storage.get('mch_account_data')).toBeTruthy()
  // A second load is still out when the merchant logs out. Its answer comes late and must not
  // write the balance back to the phone.
  const held = holdAnswers('mch/user/account')
  account.loadAccount()
  await settled()
  logOut()
  await held[0]!.answer()
  expect(storage.get('mch_account_data')).toBeFalsy()
})

test.each(['order/order', 'order-detail/order-detail?id=' + orders.find(({ mch_id }) => mch_id)!.id])(
  'a merchant without a network is told so once, and not whenever %s looks for what came late', async url => {
    await openClient('/mch/m/' + url)
    await soon(() => expect(page().textContent).toContain('订单'))
    // The network goes only after the page has loaded, and the toast is cleared, so one that shows
    // up below can only come from the reload in the background.
    globalThis.fetch = async () => { throw new TypeError('Failed to fetch') }
    feedback.toast = null
    changed('late')
    await settled()
    expect(feedback.toast).toBeNull()
  },
)
