import { moneyLines, paymentAtStore, type PricedOrder } from '@/buying/orders/money'
import type { MoneyLine } from '@/buying/orders/money-lines.vue'
import { isLeaving, isRevocable, type Progress } from '@/buying/orders/progress'
import type { OrderedGoods } from '@/buying/orders/order-contents.vue'
import type { ServerTimeLeft } from '@/core/timers'
import { isOn, listOf, type Figure, type Flag, type List } from '@/core/values'

/** One order of group buying in full. */
export interface GroupOrder extends PricedOrder<OrderedGoods & { order_refund_enable?: Flag }>, Progress {
  order_id?: Figure
  /** 2: waits for friends, 3: goes on to the shopper. */
  status?: Figure
  status_name?: string
  limit_time_ms?: List<Figure>
  limit_time?: ServerTimeLeft
  /** 2: the shopper fetches the order. */
  offline?: Figure
  is_group?: Flag
}

/** What the server's word for the state leaves open. */
export function stateText({ status, is_send, is_confirm, apply_delete, offline }: GroupOrder): string {
  const state = Number(status)
  const leaving = Number(apply_delete ?? 0)
  const texts: [text: string, holds: boolean][] = [
    [Number(offline) === 2 ? '请到店自提' : '请等待配送', state === 3 && !isOn(is_send) && !leaving],
    ['取消申请中', state === 1 && leaving === 1],
    ['订单已配送', state === 3 && isOn(is_send) && !isOn(is_confirm)],
    ['订单已完成', state === 3 && isOn(is_send) && isOn(is_confirm)],
    ['已申请售后', state === 3 && leaving === 1],
    ['取消申请中', state === 3 && leaving === 2 && !isOn(is_send)],
  ]
  return texts.flatMap(([text, holds]) => holds ? text : []).join(' ')
}

/** What a clerk sees of it: messages are between buyer and seller. */
export const asClerk = (order: GroupOrder): GroupOrder =>
  ({ ...order, is_offline: undefined, content: undefined, words: undefined, pay_type_text: paymentAtStore(order) })

/** Only who bought with friends has a leader's discount. */
export const groupMoney = (order: GroupOrder): MoneyLine[] => moneyLines(isOn(order.is_group) ? order : { ...order, colonel: 0 })

export type GroupStep = 'invite' | 'confirm' | 'code' | 'afterSales' | 'refund'

/** What the shopper can do with the order now. */
export function stepsOf(order: GroupOrder): GroupStep[] {
  const { status, is_send, is_confirm, offline, goods_list } = order
  const on = Number(status) === 3 && !isLeaving(order)
  const refundable = on && isOn(listOf(goods_list)[0]?.order_refund_enable)
  const steps: [step: GroupStep, offered: boolean][] = [
    ['invite', Number(status) === 2],
    ['confirm', on && isOn(is_send) && !isOn(is_confirm)],
    ['code', on && Number(offline) === 2 && !isOn(is_confirm)],
    ['afterSales', refundable && isOn(is_send)],
    ['refund', refundable && isRevocable(order)],
  ]
  return steps.flatMap(([step, offered]) => offered ? step : [])
}
