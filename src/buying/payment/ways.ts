import { ordersOf, type OrderKind } from '@/buying/kinds'
import { figureOf, listOf, type Figure, type List } from '@/core/values'

/** Payment codes, as the server offers them. */
export const payment = { online: 0, onDelivery: 2, balance: 3, wechat: 5, alipay: 6, allinpay: 7 } as const

/** A way to pay. */
export interface PayType { payment: Figure, name?: string, icon?: string }
export type PayTypes = List<PayType>

/** The ways to pay that the server offers for orders of a kind. One without a code can't be chosen. */
export const waysToPay = (kind: OrderKind, types: PayTypes | undefined): PayType[] => listOf(types).filter(type => {
  const code = figureOf(type.payment)
  return code !== undefined && (code !== payment.allinpay || ordersOf(kind).miniProgram)
})
