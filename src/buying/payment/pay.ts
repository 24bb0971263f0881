import { ordersOf, type OrderKind } from '@/buying/kinds'
import type { OrderRecord } from '@/buying/orders/order-detail'
import { isPaid, type ListedOrder } from '@/buying/orders/progress'
import { address, type Address } from '@/core/address'
import { changed, deeds } from '@/core/changes'
import { askMoney } from '@/core/money'
import { navigateTo, redirectTo } from '@/core/navigation'
import { ask } from '@/core/request'
import { central } from '@/core/store'
import { getUser, sameShopper } from '@/core/user'
import { centsOf, figureOf, isFree, isOn, isSame, listOf, withSign, type Figure, type Flag, type List } from '@/core/values'
import { nextEvent } from '@/platform/device'
import { agrees, notice } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { isSeen, type Asker, type Page } from '@/platform/page'
import { requestPayment, type Ending, type Payment, type PaymentOrder } from '@/platform/payment'
import { stayOn } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { navigateToMiniProgram } from '@/platform/wechat'
import { awaitShop, paidOnPhone } from './lock'
import './recharge' // sees what the balance pays
import { told } from './unfinished'

/** What the server prepares so that the phone can pay. Its fields are the payment service's. */
export interface PayData extends Fields { price?: Figure }

/** How paying ended. "handled": the shopper has left, or another one has taken the phone meanwhile, and nothing is left to do. */
export type PayEnd = Ending | 'handled'

const notPaid = ({ reason }: Payment): string => reason ?? '订单尚未支付'

/** Tells why nothing was paid. */
export const refused = (why: string): Promise<void> => told(notice(why, { confirmText: '确认' }))

/**
 * Runs the payment on the phone; for a page that was left none begins. Where it didn't end well the shopper is told, in the
 * caller's words if it has some.
 */
export async function payOnPhone(page: Page, order: PaymentOrder, words = notPaid): Promise<PayEnd> {
  if (!isSeen(page)) return 'handled'
  const isTheirs = sameShopper()
  const payment = await requestPayment(order).finally(stayOn(page))
  const { ending, late } = payment
  if (ending === 'paid' || ending === 'unknown') paidOnPhone(page, ending === 'paid', late)
  const tell = () => changed('money', 'orders', 'coupons')
  tell()
  void late?.then(tell)
  if (!isTheirs()) return 'handled'
  if (ending === 'unknown') await notice('没有收到付款结果，可能已经付款。请先核对，避免重复付款')
  else if (ending !== 'paid') await refused(words(payment))
  return ending
}

/**
 * Asks whether the balance may pay, and tells how much there is as far as the server says. Without an answer nothing is asked, nor on
 * a page that was left.
 */
export async function agreesToBalance(page: Page, question: string, amount: Figure | undefined): Promise<boolean> {
  const answer = await askMoney(page, { loading: { title: '正在加载', mask: true } })
  if (typeof answer !== 'object' || !isSeen(page)) return false
  const title = '当前账户余额：' + (getUser()?.money ?? '--')
  const content = question + (withSign(amount) && `（${withSign(amount)}）`)
  return agrees(content, { title })
}

/** What an order costs now, or why the server doesn't tell. Nothing where no answer came, which the shopper has heard. */
export type Due = { price?: Figure | null, is_pay?: Flag, is_cancel?: boolean, refusal?: string } | undefined

/** Whether the shopper agrees to what is due now. Where that isn't what was agreed to before, the shopper is asked again. */
export async function agreesToDue(page: Page, agreed: Figure | undefined, due: () => Promise<Due>): Promise<boolean> {
  for (;;) {
    const now = await due()
    if (!now || !isSeen(page)) return false
    const price = now.price ?? ''
    if (figureOf(price) === undefined || isFree(price) || centsOf(price) === centsOf(agreed)) return true
    changed('orders') // what lists show no longer holds
    if (!await agrees(`订单金额现在是${withSign(price)}，是否继续？`)) return false
    agreed = price
  }
}

/**
 * Asks what an order costs now: its seller may have changed that since the page came. Servers may refuse to tell; the payment itself
 * then says whether the order can still be paid. `aside`: what follows doesn't need the answer.
 */
export async function dueFor(asker: Asker, kind: OrderKind, id: Figure, aside = false): Promise<Due> {
  const { record, list } = ordersOf(kind)
  if (!record) return listed(kind, id)
  const answer = await ask<OrderRecord>(asker, {
    url: record.url, data: { [record.id]: id, route: record.from && list.route.slice(1) }, loading: { title: '正在加载', mask: true },
    refusal: '没有找到这个订单', aside,
  })
  if (typeof answer !== 'object') return
  const { code, msg, data: { pay_price: price, is_pay, is_cancel, status } } = answer
  // The mall and flash sales say it in words alone.
  return code === 0 ? { price, is_pay, is_cancel: isOn(is_cancel) || /已(取消|关闭)/.test(String(status)) } : { refusal: msg }
}

/** Where no record tells of an open order, its list does, or else that of the paid ones. The payment itself opens an ended login. */
async function listed(kind: OrderKind, id: Figure): Promise<Due> {
  const { again, list } = ordersOf(kind)
  const answer = await ask<{ list?: List<ListedOrder> }>('client', {
    url: list.rows, data: { status: list.all || 1 }, loading: { title: '正在加载', mask: true }, aside: true,
  })
  const order = typeof answer === 'object' && listOf(answer.data.list).find(order => isSame(order[again.id], id))
  return order ? { price: order.total_price, is_pay: isPaid(order, kind), is_cancel: isOn(order.is_cancel) } : {}
}

/** Whether an order was paid or cancelled elsewhere, so that nothing is left to pay. The shopper is told, and lists show it. */
export async function isSettled(kind: OrderKind, id: Figure, { is_pay, is_cancel }: NonNullable<Due> = {}): Promise<boolean> {
  if (!isOn(is_pay) && !is_cancel) return false
  deeds.push({ rows: ordersOf(kind).list.rows, id, now: { is_pay, is_cancel } })
  changed('orders')
  await refused(is_cancel ? '订单已经取消' : '订单已经付款')
  return true
}

/**
 * Asks whether an order still waits for its payment, as an old list says. Without an answer it does, but not on a page that was left.
 * Where the login has ended, what follows opens it, and then waits for another tap.
 */
export async function isOpen(page: Page, kind: OrderKind, id: Figure): Promise<boolean> {
  const due = await dueFor('client', kind, id, true).finally(stayOn(page))
  return isSeen(page) && !await isSettled(kind, id, due)
}

/** Opens what follows a payment: in place of the page that asked for it, or on top where the shopper has left that page. */
export const openAfter = (page: Page, url: Address): void =>
  void (isSeen(page) ? redirectTo(page, { url }) : navigateTo('client', { url }))

/**
 * Hands an order over to the operator's mini program, which takes the payment, and waits until the shopper is back.
 * "unknown": the shopper was there. Where it couldn't be opened, the shopper has heard why.
 */
export async function payInMiniProgram(page: Page, order_id: Figure): Promise<'unknown' | 'cancelled' | 'handled'> {
  if (!isSeen(page)) return 'handled'
  const isTheirs = sameShopper()
  const shopper = getUser()?.id
  const { happened: back } = await nextEvent('resume') // phones may sleep as soon as the client has left the screen
  const access_token = storage.get('ACCESS_TOKEN')
  const failure = await new Promise<string>(done => navigateToMiniProgram({
    appId: central.__wechat_mp_config?.g_id ?? '',
    path: address('/pages/new-order-submit/new-order-submit', { order_id, payment: 'ALLIN_PAY', access_token }),
    success: async () => {
      await back
      done('')
    },
    fail: ({ errMsg }) => done(errMsg),
  }))
  if (!failure) awaitShop({ shopper, list: ordersOf('mall').list.route, ids: [order_id] })
  changed('money', 'orders', 'coupons')
  if (!isTheirs()) return 'handled'
  if (!failure) return 'unknown'
  await told(notice(failure.endsWith('cancel') ? '订单尚未支付' : failure))
  return 'cancelled'
}
