import type { Attribute } from '@/buying/attribute-list.vue'
import { ordersOf, type OrderKind } from '@/buying/kinds'
import type { PayTypes } from '@/buying/payment/ways'
import { isOn, type Figure, type Flag, type List } from '@/core/values'
import { offeredOf, type Action as OfferedAction } from './actions'
import type { State } from './order-card.vue'
import { isLeaving, isRevocable, stateName, type Progress } from './progress'
import type { RefundProgress } from './refund-state'

/** A goods on an order's card. */
interface GoodsOfOrder {
  goods_pic?: string
  goods_name?: string
  attr_list?: List<Attribute>
  num?: Figure
  price?: Figure
  pay_type_list?: PayTypes
}

/** One order of the mall, a flash sale or the points mall in its list; in the after-sales list it is a request, with the fields of both. */
export interface OrderRow extends RefundProgress, Progress {
  order_id?: Figure
  /** What the points mall calls it. */
  id?: Figure
  order_no?: string
  addtime?: string
  mch?: { name?: string } | null
  goods_list?: List<GoodsOfOrder>
  pay_price?: Figure
  /** The ways to pay that it names itself. */
  pay_type_list?: PayTypes
  /** How it will be paid, each kind by its own numbers. */
  pay_type?: Figure
  is_comment?: Flag
  /** Tells whether the shopper fetches the order, each kind by its own number. */
  is_offline?: Flag
  group_order_id?: Figure
  express?: string
  /** 1: there are after-sales requests. */
  refund?: Flag
  offline_qrcode?: string

  order_refund_id?: Figure
  refund_price?: Figure
}

const isPaidOnDelivery = ({ pay_type }: OrderRow, kind: OrderKind): boolean => Number(pay_type) === ordersOf(kind).onDelivery
const isFetched = ({ is_offline }: OrderRow, kind: OrderKind): boolean =>
  Number(is_offline) === (ordersOf(kind).fetched ?? 1)

/** Where an order stands. */
export function stateOf(order: OrderRow, kind: OrderKind = 'mall'): State {
  if (isOn(order.is_cancel)) return { text: '已取消', tone: 'done' }
  if (isOn(order.is_send)) return isOn(order.is_confirm) ? { text: stateName(kind, 3), tone: 'done' } : { text: stateName(kind, 2) }
  if (isLeaving(order)) return { text: ordersOf(kind).revoke.asked ?? '取消申请中' }
  if (!isOn(order.is_pay) && !isPaidOnDelivery(order, kind)) return { text: stateName(kind, 0) }
  return { text: isFetched(order, kind) ? '待自提' : stateName(kind, 1) }
}

export type Action = 'group' | 'revoke' | 'pay' | 'code' | 'parcel' | 'confirm' | 'comment' | 'requests'

/** What a shopper can do with an order, from left to right. */
export function actionsOf(order: OrderRow, comments: boolean, kind: OrderKind = 'mall'): OfferedAction<Action>[] {
  const { again, revoke, list: { leadsOn = false } } = ordersOf(kind)
  if (!order[again.id] || isOn(order.is_cancel)) return []
  const sent = isOn(order.is_send)
  const paid = isOn(order.is_pay)
  const received = isOn(order.is_confirm)
  const onDelivery = isPaidOnDelivery(order, kind)
  const revocable = isRevocable(order)
  return offeredOf<Action>([
    ['group', '拼单详情', leadsOn && revocable && paid && Number(order.group_order_id) > 0],
    ['revoke', paid && revoke.paid || '取消', revocable],
    ['pay', '付款', !paid && !onDelivery && Number(order.pay_type) !== again.except],
    ['code', '核销码', revocable && (paid || onDelivery) && isFetched(order, kind)],
    ['parcel', '物流', sent && !received && Boolean(order.express)],
    ['confirm', '确认收货', sent && !received],
    ['comment', '评价', sent && received && !isOn(order.is_comment) && comments],
    ['requests', '售后详情', leadsOn && isOn(order.refund)],
  ])
}
