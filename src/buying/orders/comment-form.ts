/*
 * Lets a page load the goods of one order, take a score, words and pictures for each, and send
 * them as a single comment. A page combines the state from commentState with the methods in
 * commenting, which work on it through this. Loading has to come first, since sending needs an
 * arrival of 'here' and the order_id kept then. The kind picks the addresses and the type to send,
 * so the same code serves different kinds of orders.
 */
import { ordersOf, type OrderKind } from '@/buying/kinds'
import type { ChosenPicture } from '@/components/picture-grid.vue'
import { address } from '@/core/address'
import { navigateBack, returnTo } from '@/core/navigation'
import { request, submit } from '@/core/request'
import { tellUnanswered } from '@/core/unanswered'
import { uploadPictures } from '@/core/uploader'
import { listOf, type Figure, type List } from '@/core/values'
import { notice, showLoading, warning } from '@/platform/feedback'
import type { Page } from '@/platform/page'

export type Score = 1 | 2 | 3

/** A goods as the server gives it, which goes back whole, and what the shopper says about it. */
export interface CommentRow {
  goods_pic?: string
  cover_pic?: string
  score: Score
  content: string
  pictures: ChosenPicture[]
}

/** What a page holds on which the shopper comments the goods of an order. */
export const commentState = (kind: OrderKind) => ({
  kind,
  order_id: '' as Figure,
  goods_list: [] as CommentRow[],
  /** The goods have come, or they haven't. */
  arrival: 'waiting' as 'waiting' | 'here' | 'failed',
  sending: false,
})

export interface CommentPage extends Page, ReturnType<typeof commentState> {
  loadGoods(order_id?: Figure): void
  commentSubmit(): Promise<void>
}

export const commenting = {
  loadGoods(this: CommentPage, order_id: Figure = ''): void {
    const { preview, type } = ordersOf(this.kind).comment
    Object.assign(this, { order_id, arrival: 'waiting' })
    request<{ goods_list?: List<object> }>(this, {
      url: preview,
      data: { order_id, type },
      loading: { title: '正在加载', mask: true },
      // An empty list or a refusal leaves the state at 'waiting', which turns into 'failed' here,
      // so that commentSubmit has nothing to send.
      complete: () => { if (this.arrival === 'waiting') this.arrival = 'failed' },
      success: ({ code, msg, data }) => {
        if (code === 0) {
          this.goods_list = listOf(data.goods_list).map(goods => ({ ...goods, score: 3, content: '', pictures: [] }))
          if (this.goods_list.length) this.arrival = 'here'
        } else if (code === 1) {
          void notice(msg).then(() => navigateBack(this))
        }
      },
    })
  },

  /** Sends the pictures, one goods after the other, and then everything together. */
  async commentSubmit(this: CommentPage): Promise<void> {
    // Keeps a second tap from sending the comment twice while the first is on its way.
    if (this.sending || this.arrival !== 'here') return
    const { list, comment: { send, type } } = ordersOf(this.kind)
    this.sending = true
    const sent = showLoading({ title: '正在提交', mask: true })
    const rows: object[] = []
    // The pictures are taken out of the row because a File doesn't survive JSON.stringify; their
    // local paths and uploaded addresses go in instead.
    for (const { pictures, ...row } of this.goods_list) {
      const uploaded_pic_list = await uploadPictures(this, pictures.map(({ file }) => file))
      // One goods without its pictures stops everything before the comment is posted. What the
      // shopper entered stays, and the form can be sent again.
      if (!uploaded_pic_list) {
        this.sending = false
        return sent()
      }
      rows.push({ ...row, pic_list: pictures.map(({ path }) => path), uploaded_pic_list })
    }
    const data = { order_id: this.order_id, goods_list: JSON.stringify(rows), type }
    const answer = await submit(this, {
      url: send, method: 'POST', data, changes: ['orders', 'money'], noHandlerFail: true,
      does: { rows: list.rows, id: this.order_id, now: { is_comment: 1 } },
    })
    sent()
    const look = () => returnTo(this, { url: address(list.route, { status: list.finished }) })
    // Stays true after success, so the form can't be sent again while the notice shows and the
    // page changes. A refusal or a lost answer frees it.
    this.sending = typeof answer === 'object' && answer.code === 0
    if (answer === 'lost') return tellUnanswered('订单', look)
    if (answer === 'handled') return
    if (!this.sending) return warning(answer.msg)
    await notice(answer.msg)
    await look()
  },
}
