/*
 * Serves orders of kind 'flash' by binding the shared order and after-sales handlers to that kind.
 * Only the detail call has code of its own, which reshapes the common record for this page.
 */
import { forShopper, ok, refuse, type Endpoints } from '../answers.ts'
import { offerOf } from '../flash-sale.ts'
import { findOrder, state } from '../order-book.ts'
import { comment, commentPreview, refundDetail, refundPreview } from './after-order.ts'
import { confirm, detail, expressDetail, orderList, revoke } from './orders.ts'

/** Orders of the flash sale, each of one goods. */

export const endpoints: Endpoints = {
  'miaosha/order-list': orderList('flash'),
  'miaosha/order-details': forShopper((shopper, { order_id }) => {
    const order = findOrder(shopper, order_id, 'flash')
    if (!order) return refuse('没有找到这个订单')
    // Two fields are taken out so that they don't reach the client, and pay_type and goods_list
    // are replaced below.
    const { pay_type_text: _, order_type: __, pay_type, goods_list, ...record } = detail(order, shopper)
    // An unpaid order reports pay_type 0; after that 2 stays 2 and anything else becomes 1. Goods
    // ids are swapped for the id of their flash offer, or 0 if there is none.
    return ok({
      ...record, pay_type: order.state === state.unpaid ? 0 : pay_type === 2 ? 2 : 1,
      goods_list: goods_list.map(goods => ({ ...goods, goods_id: offerOf({ id: goods.goods_id })?.id ?? 0 })),
    })
  }),
  'miaosha/order-revoke': revoke('flash'),
  'miaosha/confirm': confirm('flash'),
  'miaosha/express-detail': expressDetail('flash'),
  'miaosha/comment-preview': commentPreview('flash'),
  'miaosha/comment': comment('flash'),
  'miaosha/refund-preview': refundPreview('flash'),
  'miaosha/refund-detail': refundDetail('flash'),
}
