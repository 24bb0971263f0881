import { isNone, isOn, isSet, type Figure, type Flag } from '@/core/values'
import type { State } from './order-card.vue'

/** How far a return or an exchange has come. */
export interface RefundProgress {
  /** 1: return and refund, otherwise an exchange. */
  refund_type?: Figure
  /** 0: waits for the seller, 1: refunded, 2: exchanged, 3: refused. */
  refund_status?: Figure
  is_agree?: Flag
  is_user_send?: Flag
}

/** The same on the card of a list. Some lists have words of their own for the two endings. */
export function requestState(
  { refund_status, refund_type, is_agree, is_user_send }: RefundProgress, own: { refunded?: string, refused?: string } = {},
): State {
  const type = Number(refund_type)
  switch (String(refund_status || 0)) {
    case '0':
      if (type !== 1) return { text: '等卖家待处理' }
      if (!isOn(is_agree)) return { text: '等待处理' }
      return { text: isOn(is_user_send) ? '等卖家待处理' : '待买家配送' }
    case '1': return { text: own.refunded ?? '已同意并退款', tone: 'good' }
    case '2': return { text: '已同意换货', tone: 'good' }
    case '3': return { text: own.refused ?? (type === 1 ? '已拒绝退货退款' : type === 2 ? '已拒绝换货' : ''), tone: 'bad' }
    default: return { text: '' }
  }
}

/** The same at the top of the request's own page. */
export function progressText(refund: RefundProgress): string {
  const { refund_type, refund_status, is_user_send } = refund
  const status = String(refund_status || 0)
  if (Number(refund_type) !== 1) return { 0: '等待审核中', 2: '已同意换货', 3: '已拒绝换货' }[status] ?? ''
  if (status === '0') return !isSet(refund.is_agree) ? '等待审核中' : isOn(is_user_send) ? '已配送，待平台确认' : '已同意退货，请及时配送'
  return { 1: '已同意退货并已退款', 3: '已拒绝退货' }[status] ?? ''
}

/** Whether the shop has agreed and waits to hear of the parcel in which the goods go back. What was refused after all stays where it is. */
export const awaitsParcel = ({ refund_status, is_agree, is_user_send }: RefundProgress): boolean =>
  Number(refund_status) !== 3 && isOn(is_agree) && !isOn(is_user_send)

/** Whether the shopper is told where the goods go back to. */
export const isReturnable = (refund: RefundProgress): boolean => awaitsParcel(refund) || Number(refund.refund_status) === 2
  || (Number(refund.refund_type) === 1 && isNone(refund.refund_status) && isSet(refund.is_agree))
