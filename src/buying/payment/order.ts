import { ordersOf, type OrderKind } from '@/buying/kinds'
import { address } from '@/core/address'
import { changed } from '@/core/changes'
import { redirectTo } from '@/core/navigation'
import { bindParent, referrer } from '@/core/referrer'
import { submit } from '@/core/request'
import { central } from '@/core/store'
import { isFree, listOf, type Figure, type List } from '@/core/values'
import { showModal, showToast } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { isSeen, type Page } from '@/platform/page'
import { whileLocked } from './lock'
import {
  agreesToBalance, notice, notPaid, openAfter, payInMiniProgram, payment, payOnPhone, reason, type PayData,
} from './steps'

/** A card that comes with the order. */
export interface GrantedCard { pic_url?: string, content?: string }

/** What a page that orders holds of its order. */
export const orderState = () => ({
  /** The server has taken the order, so that nothing is previewed or ordered any more. "unpaid": it waits to be paid in the list. */
  placed: '' as '' | 'placed' | 'unpaid',
  /** Cards that come with the order; the page shows them after the payment. */
  goods_card_list: [] as GrantedCard[],
  show_card: false,
  /** "ONLY_BUY": a group-buying goods bought alone. */
  type: '',
})
export type OrderPage = Page & ReturnType<typeof orderState>

/** What is posted. The payment is a code, or the server's word where the answer itself brings the payment's data. */
export interface OrderForm extends Fields { payment?: number, pay_type?: string }

interface Order { order_id?: Figure, order_id_list?: List<Figure>, p_price?: Figure }

const payTypes: Record<number, string> = {
  [payment.online]: '', [payment.onDelivery]: 'HUODAO_PAY', [payment.balance]: 'BALANCE_PAY',
  [payment.wechat]: 'APP_WECHAT_PAY', [payment.alipay]: 'APP_ALI_PAY',
}

/** Pages whose order is on its way or being paid. */
const busy = new WeakSet<Page>()

export const ordering = {
  /**
   * Orders, pays the way the shopper chose, and opens what shows the outcome. Before the balance pays, the shopper is asked
   * with the words given; without words nobody is asked.
   */
  async order_submit(this: OrderPage, form: OrderForm, kind: OrderKind, question = '是否确定使用余额支付'): Promise<void> {
    if (this.placed || busy.has(this)) return
    busy.add(this)
    try {
      await order(this, form, kind, question)
    } finally {
      busy.delete(this)
      if (this.placed) changed('money')
    }
  },

  /** Opens the list in which a placed order is paid. */
  payLater(this: OrderPage, kind: OrderKind): void {
    void redirectTo(this, { url: address(ordersOf(kind).list.route, { status: 0 }) })
  },
}

async function order(page: OrderPage, form: OrderForm, kind: OrderKind, question: string): Promise<void> {
  const { submit: url, pay, list } = ordersOf(kind)
  const byBalance = form.payment === payment.balance || form.pay_type === 'BALANCE_PAY'
  if (byBalance && question && !await agreesToBalance(page, question)) return

  // The list may show the order before its answer is back.
  const ids: Figure[] = []
  await whileLocked(list.route, ids, async () => {
    const answer = await submit<Order & PayData, { type?: Figure }>(page, { url, method: 'POST', data: form })
    if (answer === 'handled') return
    if (answer === 'lost') return outcomeUnknown(page, kind)
    const { code, msg, data, type } = answer
    if (code !== 0) return void notice(msg === '活力币不足' ? central.step_currency + '不足' : msg)

    page.placed = 'placed'
    ids.push(...listOf(data.order_id_list))
    if (!ids.length && data.order_id) ids.push(data.order_id)
    if (!pay) return Number(type) === 1 || byBalance ? show(page, kind, 1) : payPrepared(page, data, kind)
    bindParent({ parent_id: referrer(), condition: 1 })
    if (isFree(data.p_price)) return nothingToPay(page, kind)
    if (form.payment === payment.allinpay) return handOver(page, ids[0] ?? '')
    await payNew(page, data, form.payment ?? payment.online, kind)
  })
}

const show = (page: OrderPage, kind: OrderKind, status: number): void => openAfter(page, address(ordersOf(kind).list.route, { status }))

/** The order may have arrived, and be paid or free, although no answer came back: the shopper should look before ordering again. */
function outcomeUnknown(page: OrderPage, kind: OrderKind): void {
  showModal({
    title: '提示',
    content: '网络不稳定，订单可能已经提交。请先查看订单，避免重复下单',
    cancelText: '留在本页',
    confirmText: '查看订单',
    success: ({ confirm }) => { if (confirm) show(page, kind, ordersOf(kind).list.otherwise) },
  })
}

async function nothingToPay(page: OrderPage, kind: OrderKind): Promise<void> {
  showToast({ title: kind === 'step' ? '兑换成功' : '提交成功', icon: 'success' })
  await new Promise(done => setTimeout(done, 2000))
  if (isSeen(page)) show(page, kind, 1)
}

/** The operator's mini program takes the payment. Whoever comes back sees how the order stands. */
async function handOver(page: OrderPage, id: Figure): Promise<void> {
  const failure = await payInMiniProgram(central.__wechat_mp_config?.g_id, id)
  if (!failure) return openAfter(page, address('/pages/order-detail/order-detail', { id }))
  await notice(failure.errMsg.endsWith('cancel') ? '订单尚未支付' : failure.errMsg)
  show(page, 'mall', 0)
}

/** The page stays, although its order exists: it says so, and where to pay. */
async function stay(page: OrderPage, message: string): Promise<void> {
  page.placed = 'unpaid'
  await notice(message + '。订单已提交，请到订单列表付款')
}

/** Pays with data that came with the answer to the order. */
async function payPrepared(page: OrderPage, data: PayData, kind: OrderKind): Promise<void> {
  const failure = await payOnPhone(data)
  if (failure) await notPaid(failure)
  show(page, kind, failure ? 0 : 1)
}

/** Asks for the payment's data and runs the payment. */
async function payNew(page: OrderPage, { order_id = '', order_id_list }: Order, code: number, kind: OrderKind): Promise<void> {
  const { pay: url = '', paid } = ordersOf(kind)
  const ids = listOf(order_id_list)
  const withoutPhone = code === payment.onDelivery || code === payment.balance
  const withCards = page.goods_card_list.length > 0
  const open = (status: number, cards = withCards) => {
    if (cards && isSeen(page)) page.show_card = true
    else show(page, kind, status)
  }

  const answer = await submit<PayData>(page, {
    url,
    data: {
      order_id, order_id_list: ids.length ? ids : '', pay_type: payTypes[code] ?? '',
      parent_user_id: referrer(), condition: 2, ...withoutPhone && { form_id: '' },
    },
  })
  if (answer === 'handled') {
    page.placed = 'unpaid'
    return
  }
  if (answer === 'lost') {
    await notice(withoutPhone ? '订单已提交，但没有收到付款结果。请到订单列表核对，避免重复下单' : '订单已提交，但还没有付款。请到订单列表付款')
    return show(page, kind, withoutPhone ? -1 : 0)
  }
  if (answer.code !== 0) {
    if (!withoutPhone) return stay(page, answer.msg)
    await notice(answer.msg)
    return show(page, kind, 0)
  }

  if (withoutPhone) return paid ? openAfter(page, paid(order_id, page.type)) : open(-1, withCards && code === payment.balance)
  if (isFree(answer.data.price)) return open(1)
  if (code === payment.wechat || code === payment.alipay) {
    const failure = await payOnPhone({ provider: code === payment.wechat ? 'wxpay' : 'alipay', orderInfo: answer.data })
    if (failure) return stay(page, '支付失败,原因为: ' + reason(failure))
    showToast({ title: '支付成功!', icon: 'success' })
    return open(1, false)
  }
  const failure = await payOnPhone(answer.data)
  if (failure) {
    await notPaid(failure)
    show(page, kind, 0)
  } else if (paid && !withCards) {
    openAfter(page, paid(order_id, page.type))
  } else {
    open(1)
  }
}
