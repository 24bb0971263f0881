/*
 * Serves the list, detail, pickup and after-sales calls for orders of kind 'group'. An order's
 * standing is worked out from its own state and that of its group, and this number drives the list
 * tabs, the gate on the detail page and the clerk's check. The list row is the base record, which
 * the detail page and the refund rows spread and then extend or override. Revoking, confirming,
 * parcels, comments and refunds come from factories shared with other kinds of order.
 */
import { requestsFor, takesReturns } from '../after-sales.ts'
import { forShopper, ok, pageOf, refuse, time, type Endpoints } from '../answers.ts'
import { money } from '../data/goods.ts'
import { shops } from '../data/shops.ts'
import { payTypes } from '../delivery.ts'
import { findGroup, groupState, missing } from '../groups.ts'
import {
  completeOrder, findOrder, inOneLine, onDelivery, orders, ordersOf, payableUntil, recipientOf, state, type AfterSale, type Order,
} from '../order-book.ts'
import { parcelOf } from '../parcels.ts'
import { comment, commentPreview, refundDetail, refundPreview } from './after-order.ts'
import { left, moment } from './groups.ts'
import { confirm, expressDetail, pickupCode, revoke } from './orders.ts'

/** Where an order of a group stands: 1 waits for the payment, 2 for friends, 3 goes on to the shopper, 4 came to nothing. */
function standing(order: Order): [status: number, name: string] {
  // The checks run in a fixed order: cancelled first, then unpaid, and only then the group. A paid
  // order without a group, such as one bought alone, therefore gets 3 at once.
  const group = findGroup(order.id)
  // Without a group a cancelled order gets 0, which matches no tab but -1, and the detail call
  // refuses it as below 2.
  if (order.state === state.cancelled) return group ? [4, onDelivery(order) ? '拼团失败' : '拼团失败，已退款'] : [0, '订单已取消']
  if (order.state === state.unpaid) return [1, '等待付款']
  return group && groupState(group) === 0 ? [2, '拼团中'] : [3, group ? '拼团成功' : onDelivery(order) ? '货到付款' : '已付款']
}

/**
 * The countdown runs to the end of the group, or to the payment deadline where there is no group.
 * apply_delete is 2 for a paid order whose refund was asked for, otherwise 1 if a request still
 * has status 0, and 0 if none has.
 */
const orderRow = (order: Order) => {
  const [status, status_name] = standing(order)
  const group = findGroup(order.id)
  return {
    order_id: order.id, order_no: order.order_no, addtime: time(order.added), status, status_name,
    is_group: Number(Boolean(group ?? order.settled)), surplusGruopNum: group ? missing(group) : 0, is_show_time: status === 1,
    limit_time_ms: moment(group?.ends ?? payableUntil(order)),
    goods_list: order.lines.map(({ pic, name, attr, num, price }) => ({
      goods_pic: pic, goods_name: name, attr_list: attr, num, price: money(price * num),
      pay_type_list: payTypes.filter(({ payment }) => payment === 0 || payment === 3),
    })),
    total_price: money(order.total), offline: order.address ? 1 : 2, is_cancel: Number(order.state === state.cancelled),
    apply_delete: order.state === state.paid && order.refund_asked ? 2 : Number(requestsFor(order).some(({ status }) => status === 0)),
    is_send: Number(order.state >= state.sent), is_confirm: Number(order.state === state.received),
    is_comment: Number(order.commented ?? false),
  }
}

/** By the tabs of the list. */
const onTab = (order: Order, tab: number): boolean => tab === -1 || standing(order)[0] === [1, 2, 3, 4][tab]

function orderDetails(order: Order) {
  const { content, words = '', address } = order
  const recipient = recipientOf(order)
  // Only the first line is shown, so an order must have at least one; submitting a group purchase
  // places exactly one.
  const line = order.lines[0]!
  // The row is spread first so that the later keys win: its goods_list gives way to a single entry
  // that also says whether a refund can be asked for. That needs an order without requests which
  // is paid or still takes returns.
  return {
    ...orderRow(order), limit_time: left(findGroup(order.id)?.ends ?? payableUntil(order)),
    ...parcelOf(order), content, words, is_offline: address ? 1 : 0,
    name: recipient?.name ?? '', mobile: recipient?.mobile ?? '', address: address ? inOneLine(address) : '',
    shop: shops.find(({ id }) => id === order.shop_id) ?? null,
    goods_total_price: money(order.goods_price), num: line.num, colonel: order.coupon && money(order.coupon),
    express_price: money(order.express_price), pay_price: money(order.total), pay_type: onDelivery(order) ? 2 : 1,
    goods_list: [{
      goods_pic: line.pic, name: line.name, attr: line.attr, num: line.num, total_price: money(line.price * line.num),
      order_refund_enable: Number(!requestsFor(order).length && (order.state === state.paid || takesReturns(order))),
    }],
  }
}

/**
 * Here status remains the standing of the order, while refund_status is that of the request.
 */
const requestRow = ({ id, order, type, price, status, is_agree, is_user_send }: AfterSale) => ({
  ...orderRow(order), order_refund_id: id, refund_type: type, refund_price: money(price), refund_status: status, is_agree, is_user_send,
})

/** An order whose code a clerk has scanned. */
const scanned = (id: string | undefined): Order | undefined => orders.find(order => order.kind === 'group' && order.id === Number(id))

export const endpoints: Endpoints = {
  'group/order/list': forShopper((shopper, { status = '-1', page }) => {
    const own = ordersOf(shopper, 'group')
    // Tab 4 lists requests, so an order with two of them makes two rows and one without makes
    // none. The other tabs filter orders: 0 asks for standing 1, and 3 for standing 4.
    const rows = Number(status) === 4 ? own.flatMap(requestsFor).map(requestRow)
      : own.filter(order => onTab(order, Number(status))).map(orderRow)
    return ok(pageOf(rows, page))
  }),
  'group/order/detail': forShopper((shopper, { order_id }) => {
    const order = findOrder(shopper, order_id, 'group')
    if (!order) return refuse('没有找到这个订单')
    return standing(order)[0] < 2 ? refuse('订单付款后才能查看详情') : ok(orderDetails(order))
  }),
  'group/order/revoke': revoke('group'),
  'group/order/confirm': confirm('group'),
  'group/order/get-qrcode': pickupCode(({ id }) => '/pt/clerk/clerk?scene=' + id, 'group'),
  'group/order/express-detail': expressDetail('group'),
  'group/order/comment-preview': commentPreview('group'),
  'group/order/comment': comment('group'),
  'group/order/refund-preview': refundPreview('group'),
  'group/order/refund-detail': refundDetail('group'),
  'group/order/clerk-order-details': forShopper((_, { id }) => {
    const order = scanned(id)
    return order ? ok(orderDetails(order)) : refuse('没有找到这个订单')
  }),
  'group/order/clerk': forShopper(({ is_clerk }, { order_id }) => {
    // The search covers the orders of all shoppers, because the clerk is not the buyer.
    const order = scanned(order_id)
    if (!is_clerk) return refuse('您不是核销员，不能核销订单')
    // A missing order has the state undefined, which fails the first test, so the later ones can
    // rely on an order. Standing 3 is required because a group still short of friends gives 2,
    // although its order is paid.
    if (order?.state !== state.paid || order.address || order.refund_asked || standing(order)[0] !== 3) return refuse('这个订单现在不能核销')
    completeOrder(order)
    return ok(null, '核销成功')
  }),
}
