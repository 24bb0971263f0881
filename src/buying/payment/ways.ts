import { ordersOf, type OrderKind } from '@/buying/kinds'
import { figureOf, listOf, type Figure, type List } from '@/core/values'

/** Payment codes, as the server offers them. */
export const payment = { online: 0, onDelivery: 2, balance: 3, wechat: 5, alipay: 6, allinpay: 7 } as const

/** A way to pay. */
export interface PayType { payment: Figure, name?: string, icon?: string }
export type PayTypes = List<PayType>

/** Stand where the server names none. Order lists call the online payment 1. */
const names: Record<number, string> = {
  0: '在线支付', 1: '微信支付', 2: '货到付款', 3: '余额支付', 5: '微信支付', 6: '支付宝', 7: '通联支付',
}

/** Whether another app takes the payment. */
export const needsPhone = (code: number): boolean => code !== payment.onDelivery && code !== payment.balance

/** The ways to pay that the server offers for orders of a kind. One without a code can't be chosen. */
export const waysToPay = (kind: OrderKind, types: PayTypes | undefined): PayType[] => listOf(types).flatMap(type => {
  const code = figureOf(type.payment)
  if (code === undefined || (code === payment.allinpay && !ordersOf(kind).miniProgram)) return []
  return { ...type, name: type.name || names[code] }
})
