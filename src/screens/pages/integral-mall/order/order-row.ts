import type { Attribute } from '@/buying/attribute-list.vue'
import { offeredOf, type Action as OfferedAction } from '@/buying/orders/actions'
import type { State } from '@/buying/orders/order-card.vue'
import { isOn, type Figure, type Flag, type List } from '@/core/values'

/** The one goods of a points order. */
export interface OrderedGoods { pic?: string, goods_name?: string, attr?: List<Attribute>, num?: Figure }

export interface PointsOrder {
  id?: Figure
  order_no?: string
  addtime?: string
  mch?: { name?: string } | null
  detail?: OrderedGoods | null
  integral?: Figure
  /** What it costs beside the points. */
  pay_price?: Figure
  is_pay?: Flag
  /** 1: it isn't paid here. */
  pay_type?: Figure
  /** 2: the shopper fetches the order. */
  is_offline?: Figure
  is_send?: Flag
  is_confirm?: Flag
  is_comment?: Flag
  /** 1: the shopper wants the order cancelled and the shop hasn't answered. */
  apply_delete?: Flag
  express?: string
  /** 1: return and refund, 2: exchange. */
  refund_type?: Figure
  refund_price?: Figure
}

const isFetched = ({ is_offline }: PointsOrder): boolean => Number(is_offline) === 2

export function stateOf(order: PointsOrder): State {
  if (isOn(order.is_send)) return isOn(order.is_confirm) ? { text: '已完成', tone: 'done' } : { text: '待收货' }
  if (isOn(order.apply_delete)) return { text: '取消申请中' }
  if (!isOn(order.is_pay)) return { text: '待付款' }
  return { text: isFetched(order) ? '待自提' : '待配送' }
}

export type Action = 'revoke' | 'pay' | 'code' | 'parcel' | 'confirm' | 'comment'

export function actionsOf(order: PointsOrder, comments: boolean): OfferedAction<Action>[] {
  if (!order.id) return []
  const paid = isOn(order.is_pay)
  const sent = isOn(order.is_send)
  const received = isOn(order.is_confirm)
  const leaving = isOn(order.apply_delete)
  return offeredOf<Action>([
    ['revoke', '取消', !sent && !leaving],
    ['pay', '付款', !paid && Number(order.pay_type) !== 1],
    ['code', '核销码', paid && isFetched(order) && !sent && !leaving],
    ['parcel', '物流', sent && !received && Boolean(order.express)],
    ['confirm', '确认收货', sent && !received],
    ['comment', '评价', sent && received && !isOn(order.is_comment) && comments],
  ])
}
