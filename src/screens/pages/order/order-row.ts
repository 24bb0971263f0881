import type { Attribute } from '@/buying/orders/goods-row.vue'
import type { PayTypes } from '@/buying/payment/steps'
import type { Figure, List } from '@/core/values'

interface GoodsOfOrder {
  goods_pic?: string
  goods_name?: string
  attr_list?: List<Attribute>
  num?: Figure
  price?: Figure
  pay_type_list?: PayTypes
}

/** One order of the mall's list; in the after-sales list it is a request, with the fields of both. */
export interface OrderRow {
  order_id?: Figure
  order_no?: string
  addtime?: string
  mch?: { name?: string } | null
  goods_list?: List<GoodsOfOrder>
  pay_price?: Figure
  is_pay?: Figure
  /** 2: cash on delivery. */
  pay_type?: Figure
  is_send?: Figure
  is_confirm?: Figure
  is_comment?: Figure
  /** 1: the shopper fetches the order. */
  is_offline?: Figure
  /** 1: the shopper wants the order cancelled and the shop hasn't answered. */
  apply_delete?: Figure
  is_cancel?: Figure
  group_order_id?: Figure
  express?: string
  /** 1: there are after-sales requests. */
  refund?: Figure
  offline_qrcode?: string

  order_refund_id?: Figure
  /** 1: return and refund, 2: exchange. */
  refund_type?: Figure
  refund_price?: Figure
  refund_status?: Figure
  is_agree?: Figure
  is_user_send?: Figure
}

export interface State { text: string, tone?: 'good' | 'bad' | 'done' }

const value = (flag: Figure | undefined): number => Number(flag ?? 0)

export function stateOf(order: OrderRow): State {
  if (value(order.is_cancel) === 1) return { text: '已取消', tone: 'done' }
  if (value(order.is_send) === 0) {
    if (value(order.apply_delete) === 1) return { text: '退款申请中' }
    if (value(order.is_pay) === 0 && value(order.pay_type) !== 2) return { text: '待付款' }
    return { text: value(order.is_offline) === 1 ? '待自提' : '待发货' }
  }
  return value(order.is_confirm) === 0 ? { text: '待收货' } : { text: '已完成', tone: 'done' }
}

/** Where an after-sales request stands. */
export function requestState(request: OrderRow): State {
  const type = value(request.refund_type)
  switch (value(request.refund_status)) {
    case 0: {
      if (type !== 1) return { text: '等卖家待处理' }
      if (value(request.is_agree) === 0) return { text: '等待处理' }
      return { text: value(request.is_user_send) === 0 ? '待买家配送' : '等卖家待处理' }
    }
    case 1: return { text: '已同意并退款', tone: 'good' }
    case 2: return { text: '已同意换货', tone: 'good' }
    case 3: return { text: type === 1 ? '已拒绝退货退款' : type === 2 ? '已拒绝换货' : '', tone: 'bad' }
    default: return { text: '' }
  }
}

export type Action = 'group' | 'revoke' | 'pay' | 'code' | 'parcel' | 'confirm' | 'comment' | 'requests'

/** What a shopper most likely wants to do next; one of them stands out. */
const foremost: Partial<Record<Action, string>> = { pay: 'btn-main', confirm: 'btn-main', code: 'btn-normal', comment: 'btn-normal' }

/** What a shopper can do with an order, from left to right. */
export function actionsOf(order: OrderRow, comments: boolean): { name: Action, text: string, look: string }[] {
  if (!order.order_id || value(order.is_cancel) === 1) return []
  const sent = value(order.is_send) === 1
  const paid = value(order.is_pay) === 1
  const received = value(order.is_confirm) === 1
  const onDelivery = value(order.pay_type) === 2
  const leaving = value(order.apply_delete) === 1
  const actions: [name: Action, text: string, offered: boolean][] = [
    ['group', '拼单详情', !sent && paid && value(order.group_order_id) > 0 && !leaving],
    ['revoke', paid ? '退款' : '取消', !sent && !leaving],
    ['pay', '付款', !paid && !onDelivery],
    ['code', '核销码', (paid || onDelivery) && value(order.is_offline) === 1 && !sent && !leaving],
    ['parcel', '物流', sent && !received && Boolean(order.express)],
    ['confirm', '确认收货', sent && !received],
    ['comment', '评价', sent && received && value(order.is_comment) === 0 && comments],
    ['requests', '售后详情', value(order.refund) === 1],
  ]
  const offered = actions.filter(([, , offered]) => offered)
  const main = offered.find(([name]) => foremost[name])?.[0]
  return offered.map(([name, text]) => ({ name, text, look: name === main ? foremost[name]! : 'btn-default' }))
}
