import { isLeaving } from '@/buying/orders/progress'
import { api } from '@/core/api'
import { changed } from '@/core/changes'
import { submit } from '@/core/request'
import { centsOf, figureOf, isOn, yuan, yuanSign } from '@/core/values'
import { agrees } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'
import { awaitsSending, type MerchantOrderDetail } from '../order-detail/detail-record'

/** How an order stands for whoever sends it; nothing is said of one that waits for that. */
export function parcelState(order: MerchantOrderDetail): string {
  const parcel = [order.express, order.express_no].filter(Boolean).join(' ')
  if (isOn(order.is_send)) return '订单已经发货' + (parcel && `（${parcel}）`)
  if (isLeaving(order)) return '买家正在申请退款'
  return awaitsSending(order) || !order.status_text ? '' : '订单状态：' + order.status_text
}

/** How it stands for whoever changes its price. */
export const priceState = ({ is_pay, pay_price }: MerchantOrderDetail): string =>
  isOn(is_pay) ? '订单已经付款' : figureOf(pay_price) === undefined ? '' : `订单现在的价格是${yuanSign}${yuan(centsOf(pay_price))}`

/**
 * A second parcel is a new number to the server, and a second discount a new one. So the order is asked for before: where somebody else
 * has done something to it since it was shown, the merchant reads that, and goes on or doesn't.
 */
export function asShown(page: Page, order: MerchantOrderDetail, stateOf: typeof parcelState): () => Promise<boolean> {
  let shown = stateOf(order)
  return async () => {
    const answer = await submit<{ order?: MerchantOrderDetail }>(page, {
      url: api.mch.order.detail, data: { id: order.id }, aside: true,
    }, '正在加载')
    if (answer === 'handled' || !isSeen(page)) return false
    const now = answer !== 'lost' && answer.code === 0 ? stateOf(answer.data.order ?? {}) : ''
    if (!now || now === shown) return true
    changed('merchant')
    const goesOn = await agrees(now + '，是否继续？')
    if (goesOn) shown = now
    return goesOn
  }
}
