import type { Attribute } from '@/buying/attribute-list.vue'
import { ordersOf, type OrderKind } from '@/buying/kinds'
import { address } from '@/core/address'
import { api } from '@/core/api'
import { redirectTo } from '@/core/navigation'
import { request, submit } from '@/core/request'
import { typedCode } from '@/core/typed'
import { listOf, type Figure, type List } from '@/core/values'
import { notice, showActionSheet, warning } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import type { RefundProgress } from './refund-state'

/** A return or an exchange that the shopper has asked for. */
interface RefundRecord extends RefundProgress {
  order_refund_id?: Figure
  order_refund_status_bg?: string
  /** Where the goods go back to. */
  re_name?: string
  re_mobile?: string
  re_address?: string
  express_list?: List<{ name?: string }>
  /** The parcel in which they went back. */
  user_send_express?: string
  user_send_express_no?: string
  goods_pic?: string
  name?: string
  attr?: List<Attribute>
  num?: Figure
  refund_price?: Figure
  refund_desc?: string
  refund_pic_list?: List<string>
}

/** What a page holds that shows one request. */
export const refundRecordState = (kind: OrderKind) => ({
  kind,
  isPageShow: false,
  failed: false,
  order_refund: {} as RefundRecord,
  /** The parcel that the shopper tells of. */
  express: '',
  express_no: '',
  sending: false,
})

export interface RefundRecordPage extends Page, ReturnType<typeof refundRecordState> {
  loadRefund(): void
  pickExpress(): void
  sendFormSubmit(): void
}

export const refundRecord = {
  loadRefund(this: RefundRecordPage): void {
    this.failed = false
    request<RefundRecord>(this, {
      url: ordersOf(this.kind).afterSales!.record.url,
      data: { order_refund_id: this.options.id },
      loading: { title: '正在加载' },
      complete: () => { this.failed = !this.isPageShow },
      success: ({ code, data }) => { if (code === 0) Object.assign(this, { order_refund: data, isPageShow: true }) },
    })
  },

  pickExpress(this: RefundRecordPage): void {
    const itemList = listOf(this.order_refund.express_list).flatMap(({ name }) => name ?? [])
    showActionSheet({ itemList, success: ({ tapIndex }) => { this.express = itemList[tapIndex] ?? '' } })
  },

  /** Tells the seller that the goods are on their way back. */
  async sendFormSubmit(this: RefundRecordPage): Promise<void> {
    const { order_refund: { order_refund_id }, express, express_no, sending } = this
    const { orderType, record } = ordersOf(this.kind).afterSales!
    if (sending) return
    const number = typedCode(express_no)
    if (!number) return warning(express ? '请填写快递单号' : '请选择快递公司并填写快递单号')
    this.sending = true
    const data = { order_refund_id, express, express_no: number, form_id: '', orderType }
    const answer = await submit(this, { url: api.order.refund_send, method: 'POST', data, changes: ['orders'] })
    this.sending = typeof answer === 'object' && answer.code === 0
    if (!this.sending && answer !== 'handled') this.loadRefund() // the seller may know of the parcel all the same
    if (typeof answer !== 'object') return
    await notice(answer.msg)
    if (this.sending) await redirectTo(this, { url: address(record.route, { id: order_refund_id }) })
  },
}
