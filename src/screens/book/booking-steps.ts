import { ordersOf } from '@/buying/kinds'
import { isBeingPaid } from '@/buying/payment/lock'
import { address } from '@/core/address'
import { api } from '@/core/api'
import { changed } from '@/core/changes'
import { navigateTo, redirectTo } from '@/core/navigation'
import { request } from '@/core/request'
import type { Figure } from '@/core/values'
import { hideLoading, notice, showLoading, showToast } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import type { BookingAction, BookingRow } from './booking'

const { list, revoke } = ordersOf('booking')
const openList = (page: Page, status: number) => void redirectTo(page, { url: address(list.route, { status }) })

interface BookingPage extends Page {
  orderQrcode(booking: BookingRow): void
  orderPay(booking: BookingRow): void
  applyRefund(id: Figure): void
  orderCancel(id: Figure): void
  comment(id: Figure): void
}

/** What the list of bookings and the page of one do alike. */
export const bookingSteps = {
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

  orderCancel(this: Page, id: Figure): void {
    if (isBeingPaid(list.route, id)) return
    showLoading({ title: '正在加载', mask: true })
    request(this, {
      url: revoke.url,
      data: { id },
      complete: hideLoading,
      success: ({ code, msg }) => {
        if (code === 0) openList(this, 0)
        else showToast({ title: msg })
      },
    })
  },

  applyRefund(this: Page, order_id: Figure): void {
    showLoading({ title: '正在加载', mask: true })
    request(this, {
      url: api.book.apply_refund,
      data: { order_id },
      complete: hideLoading,
      success: ({ code, msg }) => {
        if (code !== 0) return void notice(msg)
        changed('money')
        void notice('申请退款成功').then(() => openList(this, 3))
      },
    })
  },

  comment(this: Page, id: Figure): void { void navigateTo(this, { url: address('/book/order-comment/order-comment', { id }) }) },
}
