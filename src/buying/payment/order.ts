import { ordersOf, type OrderKind } from '@/buying/kinds'
import { address, sameAddress, type Address } from '@/core/address'
import { redirectTo } from '@/core/navigation'
import { bindParent, referrer } from '@/core/referrer'
import { ask, submit } from '@/core/request'
import { central } from '@/core/store'
import { figureOf, isFree, isOn, isSame, listOf, type Figure, type List } from '@/core/values'
import { within } from '@/platform/callback'
import { agrees, notice, showLoading, showToast } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { isSeen, type Page } from '@/platform/page'
import { canPay } from '@/platform/payment'
import { readdress, stayOn } from '@/platform/stack'
import { joinGroup, whileLocked } from './lock'
import {
  agreesToBalance, agreesToDue, dueFor, openAfter, payInMiniProgram, payOnPhone, refused, type Due, type PayData,
} from './pay'
import { noted, told } from './unfinished'
import { needsPhone, payment, ways } from './ways'

/** A card that comes with the order. */
export interface GrantedCard { pic_url?: string, content?: string }

/** What a page that orders holds of its order. */
export const orderState = <Kind extends OrderKind>(kind: Kind) => ({
  /** Which way the goods are bought. Everything about the order follows from it. */
  kind,
  /** The server has taken the order, so that nothing is previewed or ordered any more. "unpaid": it waits to be paid in the list. */
  placed: '' as '' | 'placed' | 'unpaid',
  /** Cards that come with the order; the page shows them after the payment. */
  goods_card_list: [] as GrantedCard[],
  show_card: false,
  /** "ONLY_BUY": a group-buying goods bought alone. */
  type: '',
})
type OrderPage = Page & ReturnType<typeof orderState<OrderKind>> & {
  /** The order goes out. What this returns runs if the shop doesn't take it; a lost answer says nothing of the kind. */
  orderSent?(): (() => void) | undefined
}

/** What is posted. The payment is a code, or the server's word where the answer itself brings the payment's data. */
export interface OrderForm extends Fields {
  payment?: number
  pay_type?: string
  /** The order of the group that is joined. */
  parent_id?: Figure
}

interface Order { order_id?: Figure, order_id_list?: List<Figure>, p_price?: Figure }
type PlacedOrder = Order & PayData & { ids: Figure[] }

/** Pages whose order is on its way or being paid. */
const busy = new WeakSet<Page>()
export const isOrdering = (page: Page): boolean => busy.has(page)

export const ordering = {
  /** Orders, pays the way the shopper chose, and opens what shows the outcome. Before the balance pays `amount`, the shopper is asked. */
  async order_submit(
    this: OrderPage, form: OrderForm, amount?: Figure,
    /** Tells the amount anew, where the order itself takes the money. */
    due?: () => Promise<Due>,
  ): Promise<void> {
    if (this.placed || busy.has(this)) return
    busy.add(this)
    try {
      const { balanceQuestion = '是否确定使用余额支付', list } = ordersOf(this.kind)
      if (paysByBalance(form) && !isFree(amount)) {
        if (!await agreesToBalance(this, balanceQuestion, amount)) return
        if (due && !await agreesToDue(this, amount, due)) return
      }
      const shown = address(list.route, { status: anywhere(this, amount) })
      await noted(shown, () => order(this, form, amount, shown))
    } finally {
      busy.delete(this)
    }
  },

  /** Opens the list in which a placed order is paid. */
  payLater(this: OrderPage): void {
    void redirectTo(this, { url: address(ordersOf(this.kind).list.route, { status: 0 }) })
  },
}

const paysByBalance = ({ payment: code, pay_type }: OrderForm): boolean => code === payment.balance || pay_type === 'BALANCE_PAY'

async function order(page: OrderPage, form: OrderForm, amount: Figure | undefined, shown: Address): Promise<void> {
  const { submit: url, pay, list } = ordersOf(page.kind)
  const byBalance = paysByBalance(form)
  // The list may show the order before its answer is back.
  const ids: Figure[] = []
  const end = await whileLocked(page, list.route, ids, async () => {
    const before = pay || byBalance || !canPay() || isFree(amount) ? undefined : unpaid(page)
    const takeBack = page.orderSent?.()
    const answer = await submit<Order & PayData, { type?: Figure }>(page, {
      url, method: 'POST', data: form, changes: ['orders', 'money', 'coupons', 'cart'], noHandlerFail: true,
      after: before && (() => within(1000, before).catch(() => {})), // else it might tell of the new order, too
    })
    if (answer === 'lost') return answer
    if (answer === 'handled' || answer.code !== 0) takeBack?.()
    if (answer === 'handled') return
    const { code, msg, data, type } = answer
    if (code !== 0) return void told(notice(msg === '活力币不足' ? central.step_currency + '不足' : msg))

    page.placed = 'placed'
    readdress(page, { url: shown })
    ids.push(...listOf(data.order_id_list))
    if (!ids.length && data.order_id) ids.push(data.order_id)
    if (pay) bindParent({ parent_id: referrer(), condition: 1 })
    else if (Number(type) === 1 || byBalance) return show(page, 1)
    if (before && !ids.length) await findNew(page, before, ids)
    const placed = { ...data, ids: [...ids] }
    if (form.parent_id) joinGroup(list.route, ids, form.parent_id)
    // Where nobody is left to pay, the page says that its order waits.
    if (await payFor(page, placed, form.payment ?? payment.online, amount) === 'handled') page.placed = 'unpaid'
  })
  if (end === 'lost') await outcomeUnknown(page, shown)
}

/** The numbers of the orders that wait to be paid, where the shop tells them. */
async function unpaid(page: OrderPage): Promise<Figure[] | undefined> {
  const { list: { rows: url }, again } = ordersOf(page.kind)
  const answer = await ask<{ list?: List<{ id?: Figure, order_id?: Figure }> }>(page, { url, data: { status: 0 }, aside: true })
  if (typeof answer === 'object' && answer.code === 0) return listOf(answer.data.list).flatMap(order => order[again.id] ?? [])
}

/**
 * Adds the number of a new order whose answer names none: it waits to be paid now, and didn't `before`. The payment waits some seconds
 * for that at most; what comes later still counts while it runs.
 */
async function findNew(page: OrderPage, before: Promise<Figure[] | undefined>, ids: Figure[]): Promise<void> {
  const found = async () => {
    const known = await before
    const added = known && (await unpaid(page))?.filter(id => !known.some(old => isSame(old, id)))
    if (added?.length === 1) ids.push(...added)
  }
  const ended = [showLoading({ title: '正在提交', mask: true }), stayOn(page)]
  await within(3000, found()).catch(() => {})
  for (const release of ended) release()
}

type Step = Promise<'handled' | void>

/** Pays a new order, for which the shopper has agreed to an amount. */
async function payFor(page: OrderPage, order: PlacedOrder, code: number, amount: Figure | undefined): Step {
  const { ids: [id, ...others], p_price } = order
  const prepared = !ordersOf(page.kind).pay // the answer to the order has brought the payment's data
  if (!prepared) {
    if (p_price === 0) return nothingToPay(page, id)
    if (!id) { // the answer has lost the order's number
      // Should its price have risen since the checkout, the list of all orders says so.
      if (isFree(p_price ?? amount)) return nothingToPay(page, id, ordersOf(page.kind).list.all)
      await told(notice(notPaidYet))
      return show(page, 0)
    }
  }
  if (needsPhone(code) && !canPay() && !isFree(p_price ?? amount)) {
    await told(notice('订单已提交，请到手机应用的订单列表里付款'))
    return show(page, 0)
  }
  if (prepared) return payPrepared(page, order)
  if (code === payment.allinpay) return handOver(page, order.ids)
  const onDelivery = code === payment.onDelivery
  const due = async () => others.length || figureOf(p_price) !== undefined ? { price: p_price }
    : await dueFor(page, page.kind, id!, onDelivery).finally(stayOn(page)) ?? (onDelivery ? {} : undefined) // nobody can choose that later
  if ((code === payment.balance || onDelivery) && !await agreesToDue(page, amount, due)) return 'handled'
  return payNew(page, order, code, amount, due)
}

const notPaidYet = '订单已提交，但还没有付款。请到订单列表付款'

const show = (page: OrderPage, status: number): void => openAfter(page, address(ordersOf(page.kind).list.route, { status }))

/** Opens the list where an order shows whatever has become of it. */
const showAll = (page: OrderPage): void => show(page, ordersOf(page.kind).list.all)

/** Where an order shows that may have arrived. Where no tab holds all of them, a free one stands with those that are paid. */
const anywhere = ({ kind }: OrderPage, amount: Figure | undefined): number => ordersOf(kind).list.all || Number(isFree(amount))

/** The order may have arrived, and be paid or free, although no answer came back: the shopper should look before ordering again. */
async function outcomeUnknown(page: OrderPage, shown: Address): Promise<void> {
  const question = '没有收到结果，订单可能已经提交。请先查看订单，避免重复下单'
  const own = sameAddress(page)
  readdress(page, { url: shown })
  if (await agrees(question, { cancelText: '留在本页', confirmText: '查看订单' })) openAfter(page, shown)
  else readdress(page, { url: own })
}

/** Opens what shows a paid order. */
function showPaid(page: OrderPage, order_id: Figure | undefined, status: number): void {
  const { paid } = ordersOf(page.kind)
  if (paid && order_id) openAfter(page, paid(order_id, page.type === 'ONLY_BUY'))
  else show(page, status)
}

async function nothingToPay(page: OrderPage, order_id: Figure | undefined, status = 1): Promise<void> {
  told(showToast({ title: ordersOf(page.kind).taken ?? '提交成功', icon: 'success' }))
  await new Promise(done => setTimeout(done, 2000))
  if (isSeen(page)) showPaid(page, order_id, status)
}

/** The operator's mini program takes the payment, of one order at a time. Whoever comes back sees how it stands. */
async function handOver(page: OrderPage, [id = '', ...others]: Figure[]): Step {
  const end = await payInMiniProgram(page, id)
  if (end === 'handled') return end
  if (others.length) await told(notice('这次购买分成了几个商家的订单，每个订单需要单独付款'))
  if (end === 'cancelled' || others.length) show(page, 0)
  else openAfter(page, address('/pages/order-detail/order-detail', { id }))
}

/** Pays with data that came with the answer to the order. */
async function payPrepared(page: OrderPage, data: PayData): Step {
  const end = await payOnPhone(page, data)
  if (end === 'handled') return end
  if (end === 'unknown') showAll(page)
  else show(page, end === 'paid' ? 1 : 0)
}

/** Asks for the payment's data and runs the payment. */
async function payNew(
  page: OrderPage, { order_id = '', order_id_list }: Order, code: number, amount: Figure | undefined, due: () => Promise<Due>,
): Step {
  const { pay: url = '' } = ordersOf(page.kind)
  const ids = listOf(order_id_list)
  const way = ways[code]
  const withoutPhone = way && !way.byPhone
  /** Cards that come with the order show first, unless it is still to be paid or another app says that it was. */
  const finish = (status: number, byApp = false) => {
    if (page.goods_card_list.length && !byApp && code !== payment.onDelivery && isSeen(page)) page.show_card = true
    else showPaid(page, order_id, status)
  }

  const answer = await submit<PayData>(page, {
    url, changes: withoutPhone ? ['orders', 'money'] : [], noHandlerFail: true,
    once: undefined, // the order is there: also without a network this page can't try again
    data: {
      order_id, order_id_list: ids.length ? ids : '', pay_type: way?.first ?? '',
      parent_user_id: referrer(), condition: 2, ...withoutPhone && { form_id: '' },
    },
  })
  if (answer === 'handled') return answer
  if (answer === 'lost' || answer.code !== 0) {
    // Servers may refuse it because nothing is due, unless the price has risen since the checkout. Without an answer the order may wait.
    const now = isFree(amount) ? await due() : undefined
    if ((answer !== 'lost' && isFree(now?.price)) || isOn(now?.is_pay)) return finish(1)
  }
  if (answer === 'lost') {
    const missing = code === payment.onDelivery ? '货到付款的确认' : '付款结果'
    await (withoutPhone ? notice(`订单已提交，但没有收到${missing}。请到订单列表核对，避免重复下单`) : told(notice(notPaidYet)))
    return withoutPhone ? showAll(page) : show(page, 0)
  }
  /** The page stays, although its order exists: it says so, and where to pay. */
  const stay = (message: string) => {
    page.placed = 'unpaid'
    return message + '。订单已提交，请到订单列表付款'
  }
  if (answer.code !== 0) {
    await refused(withoutPhone ? answer.msg : stay(answer.msg))
    return withoutPhone ? show(page, 0) : undefined
  }
  if (withoutPhone) return finish(-1)
  // Where nothing is due, servers may leave out that price, too, and have nothing to pay with.
  const empty = Object.keys(answer.data).length === 0
  if (isFree(answer.data.price ?? (empty ? amount : undefined))) return finish(1)

  if (!way) { // nothing seemed due, so that nobody has chosen one
    await told(notice(notPaidYet))
    return show(page, 0)
  }
  if (!way.provider) {
    const end = await payOnPhone(page, answer.data)
    if (end === 'handled') return end
    if (end === 'paid') return finish(1)
    return end === 'unknown' ? showAll(page) : show(page, 0)
  }
  const end = await payOnPhone(page, { provider: way.provider, orderInfo: answer.data }, ({ ending, reason }) =>
    stay('支付失败,原因为: ' + (ending === 'cancelled' ? '您取消了支付' : reason ?? '支付没有完成')))
  if (end === 'unknown') return showAll(page)
  if (end === 'handled') return end
  if (end !== 'paid') return
  showToast({ title: '支付成功!', icon: 'success' })
  finish(1, true)
}
