import { ordersOf, type OrderKind } from '@/buying/kinds'
import { hear, isBeingPaid } from '@/buying/payment/lock'
import { isOpen } from '@/buying/payment/pay'
import { paying, payingState } from '@/buying/payment/pay-again'
import type { PayTypes } from '@/buying/payment/ways'
import { follow } from '@/core/changes'
import { pagedList, reload } from '@/core/paged-list'
import { isOn, isSame, listOf, type Figure, type List } from '@/core/values'
import { notice, showToast, type Loading } from '@/platform/feedback'
import { holdPage, isSeen, type Page, type Query } from '@/platform/page'
import { layerInFront } from '@/platform/stack'
import { closeCode, showCode } from './code'
import { confirmed } from './confirmed'
import { isPaid, isRevocable, type ListedOrder, type Progress } from './progress'

/** What a page that lists the orders of one kind holds. */
export const orderListState = <Row>(kind: OrderKind) => ({
  ...payingState(kind),
  tabs: ordersOf(kind).list.tabs,
  status: -1,
  order_list: pagedList<Row>(),
  /** An order that was just paid shows here once the shop has heard of that. */
  awaited: false,
  /** The code that a clerk scans, while it shows. */
  qrcode: '',
})

type State = ReturnType<typeof orderListState<object>>
type Methods = typeof orderList
export interface OrderListPage extends Page, State, Methods {}

interface OrdersAnswer<Row> { list?: List<Row>, pay_type_list?: PayTypes }

/** What an answer says of payments that the shop may not have heard of. The newest order stands first. */
function hearOrders(page: OrderListPage, orders: ListedOrder[]): void {
  const { again, list } = ordersOf(page.kind)
  let unnamed = false
  const paid = (id?: Figure): boolean | undefined => {
    unnamed ||= id === undefined
    // Which one is new doesn't show where all of them are paid.
    const meant = id === undefined ? orders.slice(0, Number(page.status < 1)) : orders.filter(order => isSame(order[again.id], id))
    if (meant.length || page.status !== 0) return meant.some(order => isPaid(order, page.kind)) // paid orders leave the unpaid ones
  }
  const waits = hear(page, list.route, paid, () => reload(page, page.order_list, paging(page)))
  const awaited = waits && !(unnamed && orders.length) // it may be one of these
    && (page.status === 1 || (page.kind === 'group' && page.status === 2)) // what is bought alone needs no friends
  if (awaited !== page.awaited && isSeen(page) && !layerInFront(page)) holdPage() // what says so moves the orders
  page.awaited = awaited
}

const paging = (page: OrderListPage, loading?: Loading) => {
  const { kind, status, options: { order_id } } = page
  const { rows: url, whole = false } = ordersOf(kind).list
  return {
    request: (number: number) => ({
      url,
      data: { status, order_id: order_id || undefined, ...number > 1 && { page: number } },
      success: ({ code, data }: { code: number, data: OrdersAnswer<object> }) => {
        if (code !== 0) return
        const types = listOf(data.pay_type_list)
        if (types.length) page.pay_type_list = types
        if (number === 1) hearOrders(page, listOf(data.list))
      },
      loading: number === 1 && loading,
      aside: !loading,
    }),
    items: ({ list }: OrdersAnswer<object>) => list,
    pages: () => whole ? 1 : undefined,
    id: (row: ListedOrder) => page.idOf(row),
    holds: (order: Progress) => status !== 0 || (isRevocable(order) && !isOn(order.is_pay)),
  }
}

/** What happens to every page that lists orders. */
export const orderListEvents = {
  onLoad(this: OrderListPage, options: Query) { this.openOrderList(options) },
  onReachBottom(this: OrderListPage) { this.order_list.more?.() },
}

/** What the lists of orders share. Which buttons an order gets, and what they say, each list decides. */
export const orderList = {
  ...paying,

  /** Opens the list that an address asks for. */
  openOrderList(this: OrderListPage, { status }: Query): void {
    this.loadOrderList(status ? Number(status) : ordersOf(this.kind).list.otherwise)
    follow(this, ['orders', 'late'], () => reload(this, this.order_list, paging(this)), { onReturn: true })
  },

  loadOrderList(this: OrderListPage, status: number): void {
    this.status = status
    reload(this, this.order_list, paging(this, { title: '正在加载', mask: true }))
  },

  /** What tells the rows apart. On the tab of after-sales each one is a request, and an order can stand there twice. */
  idOf(this: OrderListPage, row: ListedOrder): Figure | undefined {
    const { again, list } = ordersOf(this.kind)
    return row[this.status === list.requests ? 'order_refund_id' : again.id]
  },

  orderRevoke(this: OrderListPage, order_id: Figure, { is_pay }: Progress): void {
    const { revoke: { url, id }, list } = ordersOf(this.kind)
    if (!isOn(is_pay) && isBeingPaid(list.route, order_id)) return
    const does = { rows: list.rows, id: order_id, now: isOn(is_pay) ? { apply_delete: 1 } : { is_cancel: 1 } }
    const stands = async () => isOn(is_pay) || isOpen(this, this.kind, order_id)
    void confirmed(this, '是否取消该订单？', { url, data: { [id]: order_id }, does }, ({ msg }) => void notice(msg), stands)
  },

  orderConfirm(this: OrderListPage, order_id: Figure): void {
    const { confirm: url, list } = ordersOf(this.kind)
    if (url) void confirmed(this, '是否确认已收到货？', { url, data: { order_id } }, ({ code, msg }) => {
      showToast({ title: msg })
      if (code === 0) this.loadOrderList(list.finished)
    })
  },

  /** Shows the code with which the shopper fetches an order. */
  orderQrcode(this: OrderListPage, order: Parameters<typeof showCode>[1]): void { showCode(this, order) },

  closeCode(this: OrderListPage): void { closeCode(this) },
}
