/*
 * Takes an order through an Allinpay payment in two halves. allinPayWeChat hands it over to
 * another mini program and, on return, opens the order or the unpaid list. allinPayMiniPay fetches
 * the payment data, asks the platform for the payment and shows an end screen.
 */
import { address } from '@/core/address'
import { api } from '@/core/api'
import { isFree, notice, notPaid, openAfter, payInMiniProgram, type PayData } from './order-pay'
import { referrer } from '@/core/referrer'
import { request } from '@/core/request'
import { goHome } from '@/core/navigation'
import type { Page } from '@/platform/page'
import { after } from '@/core/timers'
import { hideLoading, showLoading } from '@/platform/feedback'
import { requestPayment } from '@/platform/payment'

/** How an Allinpay payment ended; the end screen shows it. */
interface EndScreen extends Page { allinpay_end_show: boolean, paid: boolean }

export const allinpay = {
  /** Hands an order over to the operator's mini program. Whoever comes back sees how the order stands. */
  allinPayWeChat(this: Page, g_id: string | undefined, order_id: string): void {
    hideLoading()
    payInMiniProgram(g_id, order_id, {
      back: () => openAfter(this, address('/pages/order-detail/order-detail', { id: order_id })),
      // A message that ends in "cancel" means the shopper turned back, so plain words replace it;
      // others are shown as they are.
      fail: ({ errMsg }) => notice(errMsg.endsWith('cancel') ? '订单尚未支付' : errMsg, () => openAfter(this, '/pages/order/order?status=0')),
    })
  },

  /** Pays an order that was handed over. */
  allinPayMiniPay(this: EndScreen, order_id = ''): void {
    // The ways out shown below come through here, so the end screen appears whether or not it was
    // paid, and after 60,000 ms the page goes home.
    const end = (paid: boolean) => {
      Object.assign(this, { allinpay_end_show: true, paid })
      after(this, 60_000, () => goHome(this))
    }
    showLoading({ title: '正在提交', mask: true })
    request<PayData>(this, {
      url: api.order.pay_data,
      data: { order_id, order_id_list: '', pay_type: 'ALLIN_PAY', parent_user_id: referrer(), condition: 2 },
      complete: hideLoading,
      fail: () => end(false),
      success: ({ code, msg, data }) => {
        if (code !== 0) return notice(msg, () => end(false))
        // With nothing to pay, the platform's payment is skipped and the order counts as paid.
        if (isFree(data)) return end(true)
        requestPayment({ ...data, success: () => end(true), fail: failure => notPaid(failure, () => end(false)) })
      },
    })
  },
}
