import type { Attribute } from '@/buying/attribute-list.vue'
import type { OrderKind } from '@/buying/kinds'
import type { PayTypes } from '@/buying/payment/ways'
import { isOff, isOn, type Figure, type Flag, type List } from '@/core/values'
import { offeredOf, type Action as OfferedAction } from './actions'
import type { State } from './order-card.vue'
import type { RefundProgress } from './refund-state'

/** A goods on an order's card. */
export interface GoodsOfOrder {
  goods_pic?: string
  goods_name?: string
  attr_list?: List<Attribute>
  num?: Figure
  price?: Figure
  pay_type_list?: PayTypes
}

/** One order of the mall or of a flash sale in its list; in the after-sales list it is a request, with the fields of both. */
export interface OrderRow extends RefundProgress {
  order_id?: Figure
  order_no?: string
  addtime?: string
  mch?: { name?: string } | null
  goods_list?: List<GoodsOfOrder>
  pay_price?: Figure
  is_pay?: Flag
  /** 2: cash on delivery. */
  pay_type?: Figure
  is_send?: Flag
  is_confirm?: Flag
  is_comment?: Flag
  /** 1: the shopper fetches the order. */
  is_offline?: Flag
  /** 1: the shopper wants the order cancelled and the shop hasn't answered. */
  apply_delete?: Flag
  is_cancel?: Flag
  group_order_id?: Figure
  express?: string
  /** 1: there are after-sales requests. */
  refund?: Flag
  offline_qrcode?: string

  order_refund_id?: Figure
  refund_price?: Figure
}

const isPaidOnDelivery = ({ pay_type }: OrderRow): boolean => Number(pay_type) === 2

/** Where an order stands. Flash sales have words of their own for some of it. */
export function stateOf(order: OrderRow, kind: OrderKind = 'mall'): State {
  if (isOn(order.is_cancel)) return { text: '已取消', tone: 'done' }
  if (isOn(order.is_send)) return isOn(order.is_confirm) ? { text: '已完成', tone: 'done' } : { text: '待收货' }
  if (isOn(order.apply_delete)) return { text: kind === 'flash' ? '取消申请中' : '退款申请中' }
  if (!isOn(order.is_pay) && !isPaidOnDelivery(order)) return { text: '待付款' }
  return { text: isOn(order.is_offline) ? '待自提' : kind === 'flash' ? '待配送' : '待发货' }
}

export type Action = 'group' | 'revoke' | 'pay' | 'code' | 'parcel' | 'confirm' | 'comment' | 'requests'

/** What a shopper can do with an order, from left to right. */
export function actionsOf(order: OrderRow, comments: boolean, kind: OrderKind = 'mall'): OfferedAction<Action>[] {
  if (!order.order_id || isOn(order.is_cancel)) return []
  const sent = isOn(order.is_send)
  const paid = isOn(order.is_pay)
  const received = isOn(order.is_confirm)
  const onDelivery = isPaidOnDelivery(order)
  const leaving = isOn(order.apply_delete)
  const inMall = kind !== 'flash'
  return offeredOf<Action>([
    ['group', '拼单详情', inMall && !sent && paid && Number(order.group_order_id) > 0 && !leaving],
    ['revoke', inMall && paid ? '退款' : '取消', !sent && !leaving],
    ['pay', '付款', isOff(order.is_pay) && !onDelivery],
    ['code', '核销码', (paid || onDelivery) && isOn(order.is_offline) && !sent && !leaving],
    ['parcel', '物流', sent && !received && Boolean(order.express)],
    ['confirm', '确认收货', sent && !received],
    ['comment', '评价', sent && received && !isOn(order.is_comment) && comments],
    ['requests', '售后详情', inMall && isOn(order.refund)],
  ])
}
