import { askForReturn, findLine, lineId, objection, requestRecord, requestsFor } from '../after-sales.ts'
import { forShopper, ok, readList, refuse, time, type Endpoint, type Endpoints, type Fields } from '../answers.ts'
import { addComment } from '../data/goods-comments.ts'
import { money } from '../data/goods.ts'
import { completeOrder, findOrder, orders, paidFor, recipientOf, state, type Order, type OrderKind } from '../order-book.ts'
import { addPoints } from '../purse.ts'
import type { Shopper } from '../shoppers.ts'
import { payment } from './orders.ts'

/** What follows an order once it has arrived, for every kind of order. */

const readTexts = (text?: string): string[] => readList(text).filter(entry => typeof entry === 'string')

interface Comment { goods_id: number, score: 1 | 2 | 3, content: string, uploaded_pic_list: string[] }

const commentable = (shopper: Shopper, kind: OrderKind, id?: string): Order | undefined => {
  const order = findOrder(shopper, id, kind)
  return order?.state === state.received && !order.commented ? order : undefined
}

export const commentPreview = (kind: OrderKind): Endpoint => forShopper((shopper, { order_id, type }) => {
  const order = commentable(shopper, type === 'IN' ? 'points' : kind, order_id)
  if (!order) return refuse('这个订单已经评价过了')
  return ok({ goods_list: order.lines.map(({ goods_id, pic, name }, at) =>
    ({ id: lineId(order, at), goods_id, goods_pic: pic, cover_pic: pic, name })) })
})

export const comment = (kind: OrderKind): Endpoint => forShopper((shopper, { order_id, goods_list, type }) => {
  const order = commentable(shopper, type === 'IN' ? 'points' : kind, order_id)
  if (!order) return refuse('这个订单已经评价过了')
  for (const { goods_id, score, content, uploaded_pic_list } of readList<Comment>(goods_list)) {
    const { nickname, avatar_url } = shopper
    addComment({
      goods_id, score: Number(score) as Comment['score'], nickname, avatar_url,
      content: content || '此用户没有填写评价。', pic_list: uploaded_pic_list.filter(Boolean),
    })
  }
  order.commented = true
  addPoints(shopper, 10, '评价商品', order.order_no)
  return ok(null, '评价成功，送您 10 积分')
})

export const refundPreview = (kind: OrderKind): Endpoint => forShopper((shopper, { order_detail_id, order_id }) => {
  const found = findLine(shopper.id, order_detail_id ?? order_id)
  if (found?.order.kind !== kind) return refuse('没有找到这件商品')
  const wrong = objection(found)
  if (wrong) return refuse(wrong)
  const { order, line } = found
  const { pic, name, attr, num } = order.lines[line]!
  return ok({
    order_id: order.id, order_detail_id: lineId(order, line), goods_pic: pic, name, attr, num,
    max_refund_price: money(paidFor(order, line)),
  })
})

const findRequest = (shopper: Shopper, { order_refund_id }: Fields) =>
  orders.filter(order => order.shopper === shopper.id).flatMap(requestsFor).find(({ id }) => id === Number(order_refund_id))

export const refundDetail = (kind: OrderKind): Endpoint => forShopper((shopper, fields) => {
  const request = findRequest(shopper, fields)
  return request?.order.kind === kind ? ok(requestRecord(request)) : refuse('没有找到这张售后单')
})

/** What requests call the kinds whose goods can go back. */
const orderTypes: Record<string, OrderKind> = { STORE: 'mall', PINTUAN: 'group', MIAOSHA: 'flash' }

/** An order as a clerk sees it who has scanned its code. Codes belong to whoever holds them out. */
const scanned = (order_no: string | undefined): Order | undefined => orders.find(order => order.order_no === order_no)

export const endpoints: Endpoints = {
  'order/comment-preview': commentPreview('mall'),
  'order/comment': comment('mall'),
  'order/refund-preview': refundPreview('mall'),
  'order/refund-detail': refundDetail('mall'),
  'order/refund': forShopper((shopper, { order_detail_id, orderType = 'STORE', type, desc = '', pic_list }) => {
    const found = findLine(shopper.id, order_detail_id)
    if (!found || found.order.kind !== orderTypes[orderType]) return refuse('没有找到这件商品')
    const wrong = askForReturn(found, { type: Number(type) === 2 ? 2 : 1, desc, pictures: readTexts(pic_list) })
    return wrong ? refuse(wrong) : ok(null, '申请已提交，请等待商家处理')
  }),
  'order/refund-send': forShopper((shopper, { express = '', express_no = '', ...fields }) => {
    const request = findRequest(shopper, fields)
    if (!request?.is_agree || request.is_user_send) return refuse('这张售后单现在不需要寄回商品')
    if (!express) return refuse('请选择快递公司')
    if (!express_no.trim()) return refuse('请填写快递单号')
    Object.assign(request, { parcel: { express, express_no }, is_user_send: 1, since: new Date() })
    return ok(null, '已登记，商家收到后会尽快处理')
  }),
  'order/clerk-detail': forShopper((_, { order_no }) => {
    const order = scanned(order_no)
    if (!order) return refuse('没有找到这个订单')
    const { id, added, lines, goods_price, coupon, express_price, content, total } = order
    const { name, mobile } = recipientOf(order) ?? {}
    return ok({
      order_id: id, order_no, name, mobile, addtime: time(added), content, pay_type_text: '支付方式：' + payment(order),
      num: lines.reduce((sum, { num }) => sum + num, 0), pay_price: money(total),
      goods_total_price: money(goods_price), coupon_sub_price: money(coupon), express_price: money(express_price),
      goods_list: lines.map(({ pic, price, num, ...line }) => ({ ...line, goods_pic: pic, num, total_price: money(price * num) })),
    })
  }),
  'order/clerk': forShopper(({ is_clerk }, { order_no }) => {
    const order = scanned(order_no)
    if (!is_clerk) return refuse('您不是核销员，不能核销订单')
    if (order?.state !== state.paid || order.address || order.refund_asked) return refuse('这个订单现在不能核销')
    completeOrder(order)
    return ok(null, '核销成功')
  }),
}
