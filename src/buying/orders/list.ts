import { ordersOf, type OrderKind } from '@/buying/kinds'
import { isBeingPaid } from '@/buying/payment/lock'
import { paying, payingState } from '@/buying/payment/pay-again'
import type { PayTypes } from '@/buying/payment/steps'
import { loadMore, pagedList, reload, type PagedList } from '@/core/paged-list'
import { request } from '@/core/request'
import { isSame, listOf, type Figure, type List } from '@/core/values'
import { hideLoading, notice, showLoading, showToast } from '@/platform/feedback'
import type { Page, Query } from '@/platform/page'
import { showCode } from './code'
import { confirmed } from './confirmed'

/** What tells the entries of a list apart: orders, or requests for a return or an exchange. */
interface Entry { order_id?: Figure, order_refund_id?: Figure }

/** What a page that lists the orders of one kind holds. */
export const orderListState = <Row>(kind: OrderKind) => ({
  ...payingState(kind),
  tabs: ordersOf(kind).list.tabs,
  status: -1,
  order_list: pagedList<Row>(),
  /** The entry whose own page lies above. */
  opened: undefined as Entry | undefined,
  /** Another page lies above. */
  left: false,
  /** The code that a clerk scans, while it shows. */
  qrcode: '',
})

export type OrderListPage = Page & Omit<ReturnType<typeof orderListState>, 'order_list'> & {
  order_list: PagedList<object>
  loadOrderList(status: number): void
  refreshOrders(): void
  payBy(code: number): void
}

interface OrdersAnswer<Row> { list?: List<Row>, pay_type_list?: PayTypes }

const paging = (page: OrderListPage) => {
  const { kind, status, options: { order_id } } = page
  const { rows: url, whole = false } = ordersOf(kind).list
  return {
    request: (number: number) => ({
      url,
      data: { status, order_id: order_id || undefined, ...number > 1 && { page: number } },
      success: ({ code, data }: { code: number, data: OrdersAnswer<object> }) => {
        if (code === 0 && data.pay_type_list) page.pay_type_list = listOf(data.pay_type_list)
      },
      complete: number === 1 ? hideLoading : undefined,
    }),
    items: ({ list }: OrdersAnswer<object>) => list,
    last: () => whole,
  }
}

/** For lists whose server can't be asked for one order: a page that lay above may have changed any of them. */
export const reloadOnReturn = {
  onHide(this: OrderListPage) { this.left = this.covered },
  onShow(this: OrderListPage) { if (this.left) this.refreshOrders() },
}

/** What the lists of orders share. Which buttons an order gets, and what they say, each list decides. */
export const orderList = {
  ...paying,

  /** Opens the list that an address asks for. */
  openOrderList(this: OrderListPage, { status }: Query): void {
    this.loadOrderList(status ? Number(status) : ordersOf(this.kind).list.otherwise)
  },

  loadOrderList(this: OrderListPage, status: number): void {
    const clear = status !== this.status
    this.status = status
    showLoading({ title: '正在加载', mask: true })
    reload(this, this.order_list, paging(this), { clear })
  },

  loadMoreOrders(this: OrderListPage): void { loadMore(this, this.order_list, paging(this)) },
  refreshOrders(this: OrderListPage): void { this.loadOrderList(this.status) },

  /** Shows how the entry stands whose own page has closed: it may have changed there, or left this list. */
  refreshOpened(this: OrderListPage): void {
    const { kind, status, order_list, opened } = this
    if (!opened) return
    this.opened = undefined
    const { run } = order_list
    const { order_id, order_refund_id } = opened
    const same = (entry: Entry) => isSame(entry.order_refund_id, order_refund_id) && isSame(entry.order_id, order_id)
    request<OrdersAnswer<Entry>>(this, {
      url: ordersOf(kind).list.rows,
      data: { status, order_id },
      noHandlerFail: true,
      success: ({ code, data }) => {
        if (code !== 0 || run !== order_list.run) return
        const entries = listOf(data.list)
        const now = entries.filter(same)
        const at = order_list.items.findIndex(same)
        // A server that answers with the whole list may have it on a later page.
        if (at >= 0 && (now.length || !entries.length)) order_list.items.splice(at, 1, ...now)
      },
    })
  },

  orderRevoke(this: OrderListPage, order_id: Figure): void {
    const { revoke: { url, id }, list } = ordersOf(this.kind)
    if (isBeingPaid(list.route, order_id)) return
    confirmed(this, '是否取消该订单？', { url, data: { [id]: order_id } }, ({ msg }) =>
      void notice(msg).then(() => this.refreshOrders()))
  },

  orderConfirm(this: OrderListPage, order_id: Figure): void {
    const { confirm: url, list } = ordersOf(this.kind)
    if (url) confirmed(this, '是否确认已收到货？', { url, data: { order_id } }, ({ code, msg }) => {
      showToast({ title: msg })
      if (code === 0) this.loadOrderList(list.finished)
    })
  },

  /** Shows the code with which the shopper fetches an order. */
  orderQrcode(this: OrderListPage, order: Parameters<typeof showCode>[1]): void { showCode(this, order) },
}
