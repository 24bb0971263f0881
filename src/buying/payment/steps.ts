import { ordersOf, type OrderKind } from '@/buying/kinds'
import { address, type Address } from '@/core/address'
import { askMoney } from '@/core/money'
import { navigateTo, redirectTo } from '@/core/navigation'
import { getUser } from '@/core/user'
import { listOf, type Figure, type List } from '@/core/values'
import type { Result } from '@/platform/callback'
import { nextEvent } from '@/platform/device'
import { hideLoading, showLoading, showModal, showToast } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { isSeen, type Page } from '@/platform/page'
import { requestPayment, type PaymentOrder } from '@/platform/payment'
import { storage } from '@/platform/storage'
import { navigateToMiniProgram } from '@/platform/wechat'

/** Payment codes, as the server offers them. */
export const payment = { online: 0, onDelivery: 2, balance: 3, wechat: 5, alipay: 6, allinpay: 7 } as const

/** A way to pay. */
export interface PayType { payment: Figure, name?: string, icon?: string }
export type PayTypes = List<PayType>

/** The ways to pay that the server offers for orders of a kind. */
export const waysToPay = (kind: OrderKind, types: PayTypes | undefined): PayType[] =>
  listOf(types).filter(type => Number(type.payment) !== payment.allinpay || ordersOf(kind).miniProgram)

/** What the server prepares so that the phone can pay. Its fields are the payment service's. */
export interface PayData extends Fields { price?: Figure }

/** A message that the shopper confirms. */
export const notice = (content: string): Promise<void> =>
  new Promise(done => showModal({ title: '提示', content, showCancel: false, confirmText: '确认', success: () => done() }))

/** Runs the payment on the phone. Tells why it wasn't paid. */
export const payOnPhone = (order: PaymentOrder): Promise<Result | undefined> =>
  new Promise(done => requestPayment({ ...order, success: () => done(undefined), fail: done }))

/** What a payment's ending says behind its name. */
export function reason({ errMsg }: Result): string {
  const text = errMsg.replace(/^requestPayment:fail\s*/, '')
  return text === 'cancel' ? '您取消了支付' : text || '支付没有完成'
}

/** Tells that an order is still unpaid, or what keeps the phone from paying. */
export const notPaid = (failure: Result): Promise<void> =>
  notice(/:fail( cancel)?$/.test(failure.errMsg) ? '订单尚未支付' : reason(failure))

/** Asks whether the balance may pay, and tells how much there is now. Without an answer of the server nothing is asked. */
export function agreesToBalance(page: Page, content: string): Promise<boolean> {
  showLoading({ title: '正在加载', mask: true })
  return new Promise(done => {
    let asked = false
    askMoney(page, {
      success: ({ code, msg }) => {
        asked = code === 0
        if (!asked) return showToast({ title: msg })
        showModal({ title: '当前账户余额：' + (getUser()?.money ?? 0), content, success: ({ confirm }) => done(confirm) })
      },
      complete: () => {
        hideLoading()
        if (!asked) done(false)
      },
    })
  })
}

/** Opens what follows a payment: in place of the page that asked for it, or on top where the shopper has left that page. */
export const openAfter = (page: Page, url: Address): void =>
  void (isSeen(page) ? redirectTo(page, { url }) : navigateTo('client', { url }))

/** Hands an order over to the operator's mini program, which takes the payment, and waits until the shopper is back. */
export const payInMiniProgram = (appId = '', order_id: Figure): Promise<Result | undefined> => new Promise(done => navigateToMiniProgram({
  appId,
  path: address('/pages/new-order-submit/new-order-submit', { order_id, payment: 'ALLIN_PAY', access_token: storage.get('ACCESS_TOKEN') }),
  success: async () => {
    await (await nextEvent('resume')).happened
    done(undefined)
  },
  fail: done,
}))
