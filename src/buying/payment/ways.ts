import { ordersOf, type OrderKind } from '@/buying/kinds'
import { figureOf, listOf, type Figure, type List } from '@/core/values'
import type { PaymentOrder } from '@/platform/payment'

/** Payment codes, as the server offers them. */
export const payment = { online: 0, onDelivery: 2, balance: 3, wechat: 5, alipay: 6, allinpay: 7 } as const

interface Way {
  /** Stands where the server names none. */
  name: string
  /** What the server calls it for a new order, and for one that waits in its list. Where it has no such name it isn't offered. */
  first?: string
  again?: string
  /** Another app takes the payment. */
  byPhone?: true
  /** The payment service that is asked by name; otherwise the server's data say all. */
  provider?: PaymentOrder['provider']
}

/** All that the client knows of each way to pay, by its code. */
export const ways: Partial<Record<number, Way>> = {
  [payment.online]: { name: '在线支付', first: '', again: 'WECHAT_PAY', byPhone: true },
  1: { name: '微信支付', again: 'WECHAT_PAY', byPhone: true }, // the same in order lists
  [payment.onDelivery]: { name: '货到付款', first: 'HUODAO_PAY' },
  [payment.balance]: { name: '余额支付', first: 'BALANCE_PAY', again: 'BALANCE_PAY' },
  [payment.wechat]: { name: '微信支付', first: 'APP_WECHAT_PAY', again: 'WECHAT_PAY', byPhone: true, provider: 'wxpay' },
  [payment.alipay]: { name: '支付宝', first: 'APP_ALI_PAY', byPhone: true, provider: 'alipay' },
  [payment.allinpay]: { name: '通联支付', first: 'ALLIN_PAY', again: 'ALLIN_PAY', byPhone: true },
}

/** A way to pay, as the server offers it. */
export interface PayType { payment: Figure, name?: string, icon?: string }
export type PayTypes = List<PayType>

/** Whether another app takes the payment. */
export const needsPhone = (code: number): boolean => ways[code]?.byPhone ?? false

/** What can be chosen of the ways to pay that the server offers: those that the client knows for such an order. */
export const waysToPay = (kind: OrderKind, types: PayTypes | undefined, when: 'first' | 'again' = 'first'): PayType[] =>
  listOf(types).flatMap(type => {
    const code = figureOf(type.payment) ?? -1
    const way = ways[code]
    if (way?.[when] === undefined || (code === payment.allinpay && !ordersOf(kind).miniProgram)) return []
    return { ...type, name: type.name || way.name }
  })
