/*
 * Lets a shopper ask for a return or an exchange of one item. loadGoods fetches the item and shows
 * the form; refundSubmit checks the text, uploads the pictures, sends the request and then leaves
 * the page. The sending flag spans the upload and the request, so a second tap in between does
 * nothing. Texts and pictures are kept apart for the two types, so switching loses neither.
 */
import type { Attribute } from '@/buying/attribute-list.vue'
import { ordersOf, type OrderKind } from '@/buying/kinds'
import type { ChosenPicture } from '@/components/picture-grid.vue'
import { address } from '@/core/address'
import { api } from '@/core/api'
import { navigateBack, returnTo } from '@/core/navigation'
import { request, submit } from '@/core/request'
import { tellUnanswered } from '@/core/unanswered'
import { uploadPictures } from '@/core/uploader'
import type { Figure, List } from '@/core/values'
import { agrees, notice, showLoading, warning } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** 1: return and refund, 2: exchange. */
export type RefundType = 1 | 2

/** The goods of an order that the shopper wants to return. */
interface ReturnedGoods {
  order_id?: Figure
  order_detail_id?: Figure
  goods_pic?: string
  name?: string
  attr?: List<Attribute>
  num?: Figure
  max_refund_price?: Figure
}

const draft = () => ({ desc: '', pictures: [] as ChosenPicture[] })

/** What a page holds on which the shopper asks for a return or an exchange. */
export const refundState = (kind: OrderKind) => ({
  kind,
  isPageShow: false,
  failed: false,
  goods: {} as ReturnedGoods,
  type: 1 as RefundType,
  /** What was entered for each of the two. */
  refund_data: { 1: draft(), 2: draft() },
  sending: false,
})

export interface RefundPage extends Page, ReturnType<typeof refundState> {
  loadGoods(): void
  refundSubmit(): Promise<void>
}

export const refunding = {
  loadGoods(this: RefundPage): void {
    const { preview } = ordersOf(this.kind).afterSales!
    this.failed = false
    request<ReturnedGoods>(this, {
      url: preview.url,
      data: { [preview.id]: this.options.id },
      loading: { title: '加载中' },
      // A reload that fails after the form was once shown leaves it in place, as isPageShow stays
      // true.
      complete: () => { this.failed = !this.isPageShow },
      success: async ({ code, msg, data }) => {
        if (code === 0) Object.assign(this, { goods: data, isPageShow: true })
        else if (code === 1 && await agrees(msg)) await navigateBack(this)
      },
    })
  },

  async refundSubmit(this: RefundPage): Promise<void> {
    // Type, text and pictures are read before the first await, so switching the type during the
    // upload doesn't mix the two drafts.
    const { type, refund_data: { [type]: { desc, pictures } }, sending } = this
    const { afterSales, list } = ordersOf(this.kind)
    // This goods is a key into this.goods: were it 'order_detail_id', this.goods.order_detail_id
    // would be sent.
    const { orderType, goods } = afterSales!
    if (sending) return
    if (!desc) return warning(type === 1 ? '请填写退款原因' : '请填写换货说明')
    this.sending = true
    const uploaded = pictures.length ? showLoading({ title: '正在上传图片', mask: true }) : undefined
    const urls = await uploadPictures(this, pictures.map(({ file }) => file))
    uploaded?.()
    // Only a falsy result stops here, and the form can be sent again; an empty array would go on
    // as "[]".
    if (!urls) {
      this.sending = false
      return
    }
    const answer = await submit(this, {
      url: api.order.refund,
      method: 'POST',
      data: {
        type, orderType, order_detail_id: this.goods[goods], desc, pic_list: JSON.stringify(urls), ...type === 1 && { form_id: '' },
      },
      changes: ['orders'],
      noHandlerFail: true,
    })
    const look = () => returnTo(this, { url: address(list.route, { status: list.requests }) })
    // Without an answer from the shop the form stays open and can be sent again. A lost one may
    // have arrived all the same, so look is offered to check the list of requests.
    if (typeof answer !== 'object') {
      this.sending = false
      return answer === 'lost' ? tellUnanswered('售后申请', look) : undefined
    }
    // From here on sending stays true, because both ways out leave the page.
    await notice(answer.msg)
    if (answer.code === 0) await look()
    else await navigateBack(this, { delta: 2 })
  },
}
