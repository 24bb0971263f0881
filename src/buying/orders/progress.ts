import { ordersOf, type OrderKind } from '@/buying/kinds'
import { isOn, isSet, type Figure, type Flag } from '@/core/values'

/** How far an order has come. */
export interface Progress {
  is_pay?: Flag
  is_send?: Flag
  /** Bookings: the shopper was there. */
  is_use?: Flag
  is_confirm?: Flag
  is_cancel?: Flag
  /** The shopper wants it cancelled, or something else done about it, and the shop hasn't answered. */
  apply_delete?: Flag
}

/** An order of any list, as far as all of them are alike. */
export interface ListedOrder extends Progress {
  order_id?: Figure
  id?: Figure
  order_refund_id?: Figure
  status?: Figure
  /** Groups: what it costs now. */
  total_price?: Figure
}

/** Groups tell by their state whether they are paid. */
export const isPaid = ({ is_pay, status }: ListedOrder, kind: OrderKind): boolean => kind === 'group' ? Number(status) > 1 : isOn(is_pay)

/** Whether an order waits for the shop's answer. Groups say by other numbers than 1 what it is about. */
export const isLeaving = ({ apply_delete }: Progress): boolean => isSet(apply_delete)

/** Whether the shopper can still take an order back, paid or not. */
export const isRevocable = (order: Progress): boolean =>
  !isLeaving(order) && ![order.is_send, order.is_use, order.is_confirm, order.is_cancel].some(isOn)

/** What a state is called: as the tab of the list in which its orders stand. */
export const stateName = (kind: OrderKind, status: number): string =>
  ordersOf(kind).list.tabs.find(tab => tab.status === status)?.text ?? ''
