/*
 * Shows a shopper's orders as rows and in detail, and lets the shopper cancel, confirm, collect or
 * track them. The functions that take an optional kind build endpoints, so other modules can offer
 * the same actions for their own kinds of order, while the endpoints here call them without one.
 * Orders are looked up through the shopper, and changes go through cancelOrder, completeOrder or
 * the refund_asked date. The client's flags are worked out afresh from the order's state at each
 * answer and are not stored.
 */
import { requestsFor, takesReturns } from '../after-sales.ts'
import { forShopper, ok, pageOf, picture, refuse, time, type Endpoint, type Endpoints } from '../answers.ts'
import { money } from '../data/goods.ts'
import { findMerchant } from '../data/merchants.ts'
import { shops } from '../data/shops.ts'
import { findGroup } from '../groups.ts'
import {
  cancelOrder, completeOrder, findOrder, inOneLine, onDelivery, ordersOf, recipientOf, state, type AfterSale, type Order, type OrderKind,
} from '../order-book.ts'
import '../orders-past.ts'
import { parcelOf, stepsOf } from '../parcels.ts'
import { qrCode } from '../qr-code.ts'
import type { Shopper } from '../shoppers.ts'
import { store } from './store.ts'

/**
 * An order whose merchant isn't found is shown under the shop's own name.
 */
const seller = ({ mch_id }: Order) => findMerchant(mch_id)?.name ?? store.name

/**
 * Comparisons with > and >= rely on the numeric order of the states, unpaid before paid before
 * sent. An order paid on delivery counts as paid only once it is received: while it is under way
 * it has is_pay 0, pay_type 2 and is_send 1.
 */
const flags = (order: Order) => ({
  is_pay: Number(order.state > state.unpaid && (!onDelivery(order) || order.state === state.received)),
  pay_type: onDelivery(order) ? 2 : order.pay_type === 'BALANCE_PAY' ? 3 : 1,
  is_send: Number(order.state >= state.sent),
  is_confirm: Number(order.state === state.received),
  is_comment: Number(order.commented ?? false),
  is_offline: Number(!order.address),
  apply_delete: Number(order.state === state.paid && Boolean(order.refund_asked)),
  is_cancel: Number(order.state === state.cancelled),
})

/**
 * The price in goods_list is for the whole line, so two pieces at 30 show as 60. group_order_id is
 * 0 for an order without a group.
 */
const row = (order: Order) => ({
  order_id: order.id, order_no: order.order_no, addtime: time(order.added), mch: { id: order.mch_id, name: seller(order) },
  goods_list: order.lines.map(({ goods_id, pic, name, attr, num, price }) =>
    ({ goods_id, goods_pic: pic, goods_name: name, attr_list: attr, num, price: money(price * num) })),
  pay_price: money(order.total), ...flags(order), group_order_id: findGroup(order.id)?.id ?? 0, express: parcelOf(order).express,
  refund: Number(requestsFor(order).length > 0), offline_qrcode: '',
})

/**
 * A request concerns one line of its order. The slice keeps goods_list an array, as in an ordinary
 * row, but with that line alone.
 */
const requestRow = ({ id, order, line, type, price, status, is_agree, is_user_send }: AfterSale) => ({
  ...row(order), goods_list: row(order).goods_list.slice(line, line + 1),
  order_refund_id: id, refund_type: type, refund_price: money(price), refund_status: status, is_agree, is_user_send,
})

const payTypes = [
  { payment: 1, name: '微信支付', icon: picture('menu/wechat.svg') },
  { payment: 3, name: '余额支付', icon: picture('menu/balance.svg') },
]

function stateText(order: Order): string {
  // This must come before the table below, since an order waiting for its refund is still in the
  // paid state.
  if (order.state === state.paid && order.refund_asked) return '退款申请中，等待商家处理'
  const paid = onDelivery(order) ? '货到付款' : '已付款'
  return {
    [state.cancelled]: '订单已取消', [state.unpaid]: '等待付款', [state.paid]: paid + (order.address ? '，商家正在备货' : '，请到店自提'),
    [state.sent]: '商家已发货', [state.received]: '交易完成',
  }[order.state]
}

export function payment(order: Order): string {
  // A cancelled order counts as unpaid only if it has no paid mark; otherwise its way of payment
  // is still named.
  if (order.state === state.unpaid || (order.state === state.cancelled && !order.paid)) return '未付款'
  return onDelivery(order) ? '货到付款' : order.pay_type === 'BALANCE_PAY' ? '余额支付' : '线上支付'
}

/** What the merchant took off the price, or put on it. */
const priceChange = ({ reduced = 0 }: Order) =>
  ({ before_update: reduced ? reduced > 0 ? '商家优惠' : '商家加价' : '', money: reduced && money(Math.abs(reduced)) })

export function detail(order: Order, shopper: Shopper) {
  const { address } = order
  // An order without a recipient of its own falls back to the shopper's nickname and phone below.
  const recipient = recipientOf(order)
  // order_detail_id joins order and line: the second line of order 12 is 12 * 100 + 1 = 1201,
  // which stays unique up to a hundred lines. The same index is compared with a request's line, so
  // the order of the lines must not change.
  return {
    order_id: order.id, order_no: order.order_no, order_type: 'mall', status: stateText(order), addtime: time(order.added),
    ...flags(order), ...parcelOf(order),
    pay_type_text: '支付方式：' + payment(order),
    name: recipient?.name ?? shopper.nickname, mobile: recipient?.mobile ?? shopper.phone, address: address ? inOneLine(address) : '',
    shop: shops.find(({ id }) => id === order.shop_id) ?? null,
    goods_total_price: money(order.goods_price), num: order.lines.reduce((sum, { num }) => sum + num, 0),
    user_coupon_id: order.coupon ? 1 : 0, coupon_sub_price: money(order.coupon),
    integral: { forehead: order.integral && money(order.integral) }, discount: order.discount ?? 10, colonel: '',
    ...priceChange(order),
    express_price: money(order.express_price), content: order.content, words: order.words ?? '', pay_price: money(order.total),
    goods_list: order.lines.map((line, index) => ({
      order_detail_id: order.id * 100 + index, goods_id: line.goods_id, goods_pic: line.pic, name: line.name, attr: line.attr,
      num: line.num, total_price: money(line.price * line.num), is_level: 0,
      order_refund_enable: Number(takesReturns(order)), is_order_refund: Number(requestsFor(order).some(request => request.line === index)),
    })),
  }
}

export const orderList = (kind?: OrderKind): Endpoint => forShopper((shopper, { status = '-1', order_id, page }) => {
  const own = ordersOf(shopper, kind).filter(order => !order_id || order.id === Number(order_id))
  // Status 4 is no state here but the list of after-sales requests, one row for each, so an order
  // with two requests shows twice. Status -1, also the default, lets all orders through.
  const rows = Number(status) === 4 ? own.flatMap(requestsFor).map(requestRow)
    : own.filter(order => Number(status) === -1 || order.state === Number(status)).map(row)
  return ok({ ...pageOf(rows, page), pay_type_list: payTypes })
})

/** What shoppers do with their orders is alike for every kind. */
export const revoke = (kind?: OrderKind): Endpoint => forShopper((shopper, { order_id }) => {
  const order = findOrder(shopper, order_id, kind)
  if (!order) return refuse('没有找到这个订单')
  // These orders can be cancelled at once; a paid one that isn't paid on delivery only gets a
  // request for a refund.
  if (order.state === state.unpaid || (order.state === state.paid && onDelivery(order))) {
    cancelOrder(order)
    return ok(null, '订单已取消')
  }
  if (order.state !== state.paid) return refuse('商家已经发货，请收货后申请售后')
  // A repeated request keeps the date of the first.
  order.refund_asked ??= new Date()
  return ok(null, '退款申请已提交，请等待商家处理')
})

export const confirm = (kind?: OrderKind): Endpoint => forShopper((shopper, { order_id }) => {
  const order = findOrder(shopper, order_id, kind)
  // An order that isn't found gives undefined here, so the same refusal covers it.
  if (order?.state !== state.sent) return refuse('这个订单现在不能确认收货')
  completeOrder(order)
  return ok(null, '确认收货成功')
})

/** Whether an order can be fetched now. */
export const isWaiting = ({ state: at, address, refund_asked }: Order): boolean => at === state.paid && !address && !refund_asked

/** The code by which a clerk finds the order; it opens a page of its kind. */
export const pickupCode = (page: (order: Order) => string, ...kinds: OrderKind[]): Endpoint => forShopper((shopper, { order_no }) => {
  // The search runs over the shopper's own orders of the given kinds, so somebody else's order
  // number finds nothing.
  const order = kinds.flatMap(kind => ordersOf(shopper, kind)).find(order => order.order_no === order_no)
  if (!order) return refuse('没有找到这个订单')
  return isWaiting(order) ? ok({ url: qrCode(page(order)) }) : refuse('这个订单现在不能到店自提')
})

export const expressDetail = (kind?: OrderKind): Endpoint => forShopper((shopper, { order_id, type }) => {
  // The type 'IN' turns the search to orders of the points mall, whatever kind the endpoint was
  // built for.
  const order = findOrder(shopper, order_id, type === 'IN' ? 'points' : kind)
  if (!order || !parcelOf(order).express) return refuse('还没有物流信息')
  const list = stepsOf(order)
  // A received order is signed for however many steps it has. Otherwise the number of steps
  // decides: one or none is just sent, two to four are under way, five or more are out for
  // delivery.
  const status_text = order.state === state.received ? '已签收' : list.length > 4 ? '派送中' : list.length > 1 ? '运输中' : '已发货'
  return ok({ goods_pic: order.lines[0]?.pic, status_text, ...parcelOf(order), list })
})

export const endpoints: Endpoints = {
  'order/list': orderList(),
  'order/detail': forShopper((shopper, { order_id }) => {
    const order = findOrder(shopper, order_id)
    return order ? ok(detail(order, shopper)) : refuse('没有找到这个订单')
  }),
  'order/revoke': revoke(),
  'order/confirm': confirm(),
  'order/get-qrcode': pickupCode(({ order_no }) => '/pages/clerk/clerk?scene=' + order_no, 'mall', 'flash'),
  'order/express-detail': expressDetail(),
}
