import { offeredOf, type Action } from '@/buying/orders/actions'
import { isLeaving, isRevocable, type Progress } from '@/buying/orders/progress'
import type { RefundProgress } from '@/buying/orders/refund-state'
import type { OpenOrder } from '@/buying/payment/pay-again'
import { momentOf } from '@/core/timers'
import { isNone, isOn, isSet, type Figure, type Flag, type List } from '@/core/values'

/** One order of group buying; in the after-sales list it is a request, with the fields of both. */
export interface GroupOrderRow extends OpenOrder, RefundProgress, Progress {
  order_no?: string
  addtime?: string
  /** 1: waits for its payment, 2: for friends, 3: goes on to the shopper. */
  status?: Figure
  status_name?: string | null
  /** How many friends are missing; servers write it so. */
  surplusGruopNum?: Figure
  is_show_time?: Flag
  limit_time_ms?: List<Figure>
  total_price?: Figure
  /** 2: the shopper fetches the order. */
  offline?: Figure
  is_comment?: Flag
  order_refund_id?: Figure
  refund_price?: Figure
}

export type GroupAction = 'revoke' | 'code' | 'pay' | 'details' | 'group' | 'comment'

/** What a shopper can do with an order, from left to right. */
export function actionsOf(order: GroupOrderRow): Action<GroupAction>[] {
  const { is_cancel, is_send, is_confirm, is_comment, offline, is_group } = order
  const status = Number(order.status)
  return offeredOf<GroupAction>([
    ['revoke', '取消', isNone(order.status) && isRevocable(order)],
    ['code', '核销码', Number(offline) === 2 && !isOn(is_confirm) && status === 3 && !isLeaving(order)],
    ['pay', '去支付', status === 1 && !isOn(is_cancel)],
    ['details', '订单详情', status >= 2],
    ['group', '拼团详情', status >= 2 && isOn(is_group)],
    ['comment', '评价', isOn(is_send) && isOn(is_confirm) && !isOn(is_comment)],
  ])
}

/** When the order runs out of time; 0 if it doesn't. */
export function endOf({ status, is_group, is_show_time, limit_time_ms }: GroupOrderRow): number {
  const counts = Number(status) === 2 ? isOn(is_group) : Number(status) === 1 && isSet(is_show_time)
  return counts ? momentOf(limit_time_ms) : 0
}

export const headline = ({ status, status_name, is_group, surplusGruopNum }: GroupOrderRow): string =>
  [status_name, isOn(is_group) && Number(status) === 2 && `还差${surplusGruopNum ?? 0}人成团`].filter(Boolean).join('，')
