/*
 * Adds to the shared order list what happens when a row or one of its buttons is tapped. Both
 * methods look up the page's kind in ordersOf to get folders and routes. They then either navigate
 * or hand over to order methods that are reached through the page itself, so they have to be
 * called with the page as this.
 */
import { ordersOf } from '@/buying/kinds'
import { address } from '@/core/address'
import { navigateTo, redirectTo } from '@/core/navigation'
import { orderList, type OrderListPage } from './order-list'
import type { Action, OrderRow } from './order-row'

type Methods = typeof orderRows
export interface OrderRowsPage extends OrderListPage, Methods {}

/** What the lists of the mall and of flash sales do with their orders. */
export const orderRows = {
  ...orderList,

  open(this: OrderRowsPage, order: OrderRow): void {
    const { order_id, order_refund_id } = order
    const { list, afterSales, detail } = ordersOf(this.kind)
    // On the tab of requests a row is opened as an after-sales record by its order_refund_id, on
    // other tabs as an order by its order_id.
    const request = this.status === list.requests
    void navigateTo(this, { url: request
      ? address(afterSales!.record.route, { id: order_refund_id })
      : address(`/${detail!.folder}/order-detail/order-detail`, { id: order_id }) })
  },

  act(this: OrderRowsPage, action: Action, order: OrderRow): void {
    const { list, detail } = ordersOf(this.kind)
    const id = order.order_id!
    // The entries are functions, so building the table starts nothing and just the chosen one
    // runs.
    const actions: Record<Action, () => unknown> = {
      group: () => navigateTo(this, { url: address('/pages/order-group/details', { oid: id }) }),
      revoke: () => this.orderRevoke(id, order),
      pay: () => this.orderPay(order),
      code: () => this.orderQrcode(order),
      parcel: () => navigateTo(this, { url: address(`/${detail!.folder}/express-detail/express-detail`, { id }) }),
      confirm: () => this.orderConfirm(id),
      comment: () => navigateTo(this, { url: address(`/${detail!.folder}/order-comment/order-comment`, { id }) }),
      requests: () => redirectTo(this, { url: address(list.route, { order_id: id, status: list.requests }) }),
    }
    void actions[action]()
  },
}
