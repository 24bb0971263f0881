/*
 * Sells goods for points, with or without some money on top, and follows such an order until it is
 * received or collected. Preview and submit share readGoods, which gives a wish for a single piece
 * or the text of a refusal, and priceOf, which splits the price into points and money. Submit
 * takes the points as soon as the order is placed; the money is settled at once if there is none
 * to pay, else through payOrders. The clerk's endpoints find orders by number across shoppers, so
 * each use has its own check of who is asking.
 */
import { forShopper, ok, readJson, refuse, time, type Endpoints, type Fields } from '../answers.ts'
import { listPrice, readWish, shownChoices, stockOf, type Wish } from '../cart.ts'
import { cover, findGoods, money } from '../data/goods.ts'
import { findPointsGoods, pointsPrice } from '../data/points-goods.ts'
import { shops } from '../data/shops.ts'
import { pickupStores, readDelivery } from '../delivery.ts'
import {
  cancelOrder, completeOrder, findOrder, inOneLine, lineOf, orders, ordersOf, payOrder, placeOrder, recipientOf, state, type Order,
} from '../order-book.ts'
import { payOrders } from '../payments.ts'
import { addPoints } from '../purse.ts'
import { qrCode } from '../qr-code.ts'
import type { Shopper } from '../shoppers.ts'
import { deliveryAddress } from './addresses.ts'
import { isWaiting } from './orders.ts'
import { store } from './store.ts'

/** Orders of the points mall, each of one goods. */

/** What somebody wants, or why it can't be had. */
function readGoods(shopper: Shopper, { goods_info }: Fields): Wish | string {
  // Missing goods_info reads as an empty object, whose goods_id then finds no goods and ends in
  // the first refusal.
  const { goods_id, attr } = readJson(goods_info || '{}') as Record<string, unknown>
  // The number is fixed at 1, whatever the client sent, because an order here holds one piece.
  const wish = findPointsGoods(String(goods_id)) && readWish(goods_id, 1, attr)
  if (!wish) return '商品已失效，请重新选择'
  if (stockOf(wish) < 1) return '商品库存不足'
  // Only the points are compared here; the part in money is left to the payment.
  return priceOf(wish).integral > shopper.integral ? '您的积分不足，每天签到可以攒积分' : wish
}

/**
 * Starts from the list price of the chosen variant, so the points can differ between variants of
 * one goods.
 */
const priceOf = (wish: Wish) => pointsPrice(findGoods(wish.goods_id)!, listPrice(wish))
/** From a thousand points on the parcel is free. */
const postage = (wish: Wish): number => priceOf(wish).integral < 1000 ? 8 : 0

/**
 * Collected orders carry is_offline 2, not 1 as in the ordinary order flags. A carrier is named
 * only once an order with an address has been sent.
 */
const flags = (order: Order) => ({
  is_pay: Number(order.state > state.unpaid), pay_type: 0, is_offline: order.address ? 0 : 2, is_send: Number(order.state >= state.sent),
  is_confirm: Number(order.state === state.received), is_comment: Number(order.commented ?? false),
  apply_delete: Number(order.state === state.paid && Boolean(order.refund_asked)), express: order.sent && order.address ? '顺丰速运' : '',
})

/**
 * Reads the first line alone, as submit places just one.
 */
const goodsOf = ({ lines: [line] }: Order) => ({ pic: line?.pic, goods_name: line?.name, attr: line?.attr, num: line?.num })

/**
 * Searches the points orders of all shoppers. Callers have to compare order.shopper or ask for
 * is_clerk before they answer with what it finds.
 */
const numbered = (order_no: string | undefined): Order | undefined =>
  orders.find(order => order.kind === 'points' && order.order_no === order_no)

export const endpoints: Endpoints = {
  'integral/submit-preview': forShopper((shopper, fields) => {
    const wish = readGoods(shopper, fields)
    if (typeof wish === 'string') return refuse(wish)
    const goods = findGoods(wish.goods_id)!
    const { integral, price } = priceOf(wish)
    // Without a usable address_id a second lookup tries for another address; if that fails too,
    // the client gets null.
    const address = deliveryAddress(shopper, fields.address_id) ?? deliveryAddress(shopper, '')
    return ok({
      goods: { name: goods.name, cover_pic: cover(goods), attr: shownChoices(wish), attr_price: money(price), attr_integral: integral },
      address: address ?? null, express_price: money(postage(wish)), total_price: money(price), send_type: 0, shop_list: pickupStores(),
    })
  }),
  'integral/submit': forShopper((shopper, fields) => {
    const wish = readGoods(shopper, fields)
    const where = readDelivery(shopper, fields)
    if (typeof wish === 'string') return refuse(wish)
    if (typeof where === 'string') return refuse(where)
    const { integral: points, price } = priceOf(wish)
    // Collecting at a shop costs no postage. A parcel costs 8 up to 999 points and nothing from
    // 1000.
    const express_price = where.address ? postage(wish) : 0
    // The points go into a field of their own: integral stays 0, since in other orders it is money
    // taken off by points. A price of 20 with 8 postage makes a total of 28.
    const order = placeOrder(shopper, {
      ...where, kind: 'points', mch_id: 0, lines: [lineOf(wish.goods_id, 1, price, shownChoices(wish))], content: fields.content ?? '',
      goods_price: price, express_price, coupon: 0, integral: 0, points, total: price + express_price,
    })
    // This has to follow placeOrder, because the entry names the order's goods and number.
    addPoints(shopper, -points, '兑换商品：' + order.lines[0]!.name, order.order_no)
    // Type 2 comes with the answer of payOrders, type 1 says that nothing is left to pay. An order
    // of points alone with free postage has a total of 0 and is marked paid right below.
    if (order.total) return { ...payOrders(shopper, [order]), type: 2 }
    payOrder(order, 'BALANCE_PAY')
    return { ...ok(null, '兑换成功'), type: 1 }
  }),
  'integral/order-submit': forShopper((shopper, { id }) => payOrders(shopper, [findOrder(shopper, id, 'points') ?? []].flat())),

  'integral/list': forShopper((shopper, { status }) => ok({
    list: ordersOf(shopper, 'points').filter(order => order.state === Number(status)).map(order => ({
      id: order.id, order_no: order.order_no, addtime: time(order.added), mch: { name: store.name }, detail: goodsOf(order),
      integral: order.points, pay_price: money(order.total), ...flags(order), refund_type: 0, refund_price: '0.00',
    })),
  })),
  'integral/revoke': forShopper((shopper, { order_id }) => {
    const order = findOrder(shopper, order_id, 'points')
    // An unpaid order is cancelled at once; a paid one only records the request and stays in its
    // state.
    if (order?.state === state.unpaid) {
      cancelOrder(order)
      return ok(null, '订单已取消，积分已退回')
    }
    if (order?.state !== state.paid) return refuse('这个订单现在不能取消')
    // Asking again doesn't move the date of the first request.
    order.refund_asked ??= new Date()
    return ok(null, '取消申请已提交，请等待商家处理')
  }),
  'integral/confirm': forShopper((shopper, { order_id }) => {
    const order = findOrder(shopper, order_id, 'points')
    if (order?.state !== state.sent) return refuse('这个订单现在不能确认收货')
    completeOrder(order)
    return ok(null, '确认收货成功')
  }),
  'integral/get-qrcode': forShopper((shopper, { order_no }) => {
    const order = numbered(order_no)
    // An unknown number gives undefined and is refused together with an order of somebody else.
    if (order?.shopper !== shopper.id) return refuse('没有找到这个订单')
    if (!isWaiting(order)) return refuse('这个订单现在不能到店自提')
    return ok({ url: qrCode('/pages/integral-mall/clerk/clerk?scene=' + order.order_no) })
  }),

  'integral/clerk-order-details': forShopper((shopper, { id }) => {
    const order = numbered(id)
    // The owner may look, and so may a clerk, who needs the details of other people's orders to
    // hand them over.
    if (!order || (order.shopper !== shopper.id && !shopper.is_clerk)) return refuse('没有找到这个订单')
    const { address, shop_id, points, total, express_price } = order
    // Without a recipient the name and mobile are sent as blanks.
    const { name = '', mobile = '' } = recipientOf(order) ?? {}
    return ok({
      name, mobile, address: address ? inOneLine(address) : '',
      is_offline: address ? 0 : 2, shop: shops.find(({ id }) => id === shop_id) ?? null,
      order_no: order.order_no, addtime: time(order.added), detail: goodsOf(order),
      integral: points, total_price: money(total), express_price: money(express_price),
    })
  }),
  'integral/clerk': forShopper(({ is_clerk }, { order_id }) => {
    const order = numbered(order_id)
    // The role is checked before the order's state, so somebody who isn't a clerk learns nothing
    // about the order.
    if (!is_clerk) return refuse('您不是核销员，不能核销订单')
    if (order?.state !== state.paid || order.address) return refuse('这个订单现在不能核销')
    completeOrder(order)
    return ok(null, '核销成功')
  }),
}
