import type { OrderKind } from '@/buying/kinds'
import { waysToPay, type PayType, type PayTypes } from '@/buying/payment/ways'

/** The payment that was chosen before, as long as it is offered, or else the only one; -1 is none. */
export function choosePayment(types: PayType[], before = -1): number {
  const codes = types.map(({ payment }) => Number(payment))
  return codes.includes(before) ? before : codes.length === 1 ? codes[0]! : -1
}

/** How an order will be paid. */
export const paymentState = () => ({ pay_type_list: [] as PayType[], payment: -1, show_payment: false })
export type PaymentChoice = ReturnType<typeof paymentState>

export const choosingPayment = {
  /** Takes over the ways to pay that a new preview tells. */
  takePayments(this: PaymentChoice & { kind: OrderKind }, types: PayTypes | undefined): void {
    this.pay_type_list = waysToPay(this.kind, types)
    this.payment = choosePayment(this.pay_type_list, this.payment)
  },

  /** Whether the shopper has chosen a way to pay. Otherwise the choice opens. */
  hasPayment(this: PaymentChoice): boolean {
    this.show_payment = this.payment === -1
    return !this.show_payment
  },
}
