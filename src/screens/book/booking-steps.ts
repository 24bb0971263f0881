/*
 * Carries out what a shopper chooses to do with a booking, as methods that a page takes over and
 * that run with the page as this. The choice enters through act, which hands it to the matching
 * method. Cancelling and refunding go to the server and, once accepted, lead back to the list at a
 * fitting status. Showing the code and paying are left to the page itself.
 */
import { ordersOf } from '@/buying/kinds'
import { confirmed } from '@/buying/orders/confirmed'
import type { Progress } from '@/buying/orders/progress'
import { isBeingPaid } from '@/buying/payment/lock'
import { isOpen } from '@/buying/payment/pay'
import { address } from '@/core/address'
import { api } from '@/core/api'
import { navigateTo, returnTo } from '@/core/navigation'
import { submit, type RequestOptions } from '@/core/request'
import type { Figure } from '@/core/values'
import { notice, showToast } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import type { BookingAction, BookingRow } from './booking'

const { list, revoke } = ordersOf('booking')
/** A refund comes back to the balance. Without an answer the shopper sees how the booking stands. */
const changing = (id: Figure, now: Progress) =>
  ({ changes: ['orders', 'money'], does: { rows: list.rows, id, now } }) satisfies Partial<RequestOptions>
const openList = (page: Page, status: number) => void returnTo(page, { url: address(list.route, { status }) })

type Methods = typeof bookingSteps
/**
 * A page that uses act has to bring these two methods along.
 */
interface BookingPage extends Page, Methods {
  orderQrcode(booking: BookingRow): void
  orderPay(booking: BookingRow): void
}

/** What the list of bookings and the page of one do alike. */
export const bookingSteps = {
  // The id can be relied on because actionsOf offers nothing for a booking without one. The record
  // type demands an entry for each action, so a new one can't be forgotten here.
  act(this: BookingPage, action: BookingAction, booking: BookingRow): void {
    const id = booking.id!
    const actions: Record<BookingAction, () => void> = {
      refund: () => this.applyRefund(id),
      code: () => this.orderQrcode(booking),
      cancel: () => this.orderCancel(id),
      pay: () => this.orderPay(booking),
      comment: () => this.comment(id),
    }
    actions[action]()
  },

  // Stops before anything is sent if the booking is being paid or isOpen denies it. An answer that
  // is no object ends the step silently, and a refusal shows the server's words and stays on the
  // page.
  async orderCancel(this: Page, id: Figure): Promise<void> {
    if (isBeingPaid(list.route, id) || !await isOpen(this, 'booking', id)) return
    const answer = await submit(this, { url: revoke.url, data: { id }, ...changing(id, { is_cancel: 1 }), once: '预约订单' }, '正在加载')
    if (typeof answer !== 'object') return
    if (answer.code === 0) openList(this, 0)
    else showToast({ title: answer.msg })
  },

  // The list opens at status 3 only after the shopper has closed the notice of success.
  applyRefund(this: Page, order_id: Figure): void {
    const ask = { url: api.book.apply_refund, data: { order_id }, ...changing(order_id, { apply_delete: 1 }) }
    void confirmed(this, '是否退款该订单？', ask, async ({ code, msg }) => {
      if (code !== 0) return notice(msg)
      await notice('申请退款成功')
      openList(this, 3)
    })
  },

  comment(this: Page, id: Figure): void { void navigateTo(this, { url: address('/book/order-comment/order-comment', { id }) }) },
}
