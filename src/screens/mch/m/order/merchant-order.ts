import type { Attribute } from '@/buying/attribute-list.vue'
import type { State } from '@/buying/orders/order-card.vue'
import { isNone, type Figure, type Flag, type List } from '@/core/values'

/** A goods that somebody has ordered, as its merchant sees it. */
export interface SoldGoods { cover_pic?: string, name?: string, attr?: List<Attribute>, num?: Figure, total_price?: Figure }

/** What a shopper wants done about a goods. */
export interface AfterSale extends SoldGoods {
  id: Figure
  /** The kind of request in the server's words. */
  refund_type?: string
  /** 1: return and refund, 2: exchange. */
  type?: Figure
  /** 0: open, 1: refunded, 2: exchanged, 3: refused. */
  status?: Figure
  refund_price?: Figure
  order_no?: string
  order_refund_time?: string
}

/** An entry of the merchant's list: an order, or a request about one. */
export interface MerchantOrder extends AfterSale {
  /** Set for a request. */
  refund_order?: Flag
  addtime?: string
  goods_list?: List<SoldGoods>
  is_send?: Flag
  /** Some servers tell that the shopper wants the money back. */
  apply_delete?: Flag
  /** It may have been sent or decided, and its list hasn't told yet. */
  unclear?: true
}

/** Whether the shopper wants the money back. Where the server leaves out the number of the kind, its words tell. */
export const wantsMoney = ({ type, refund_type }: Pick<AfterSale, 'type' | 'refund_type'>): boolean =>
  Number(type) ? Number(type) === 1 : !refund_type?.includes('换货')

const states: State[] = [
  { text: '待处理' }, { text: '退款完成', tone: 'good' }, { text: '换货完成', tone: 'good' }, { text: '已拒绝', tone: 'bad' },
]
const endings = ['', '已同意退货退款', '已同意换货', '已拒绝']

export const requestState = ({ status }: Pick<AfterSale, 'status'>): State => states[Number(status || 0)] ?? { text: '' }
export const endingOf = ({ status }: Pick<AfterSale, 'status'>): string => endings[Number(status || 0)] ?? ''

/** Whether a request waits for the merchant. */
export const isOpen = ({ status }: Pick<AfterSale, 'status'>): boolean => isNone(status)
