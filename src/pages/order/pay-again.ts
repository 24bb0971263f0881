import { address } from '@/core/address'
import { api } from '@/core/api'
import { notice, openAfter, type PayData } from '@/core/order-pay'
import { referrer } from '@/core/referrer'
import { request } from '@/core/request'
import { central } from '@/core/store'
import { nextEvent } from '@/platform/device'
import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { requestPayment } from '@/platform/payment'
import { storage } from '@/platform/storage'
import { navigateToMiniProgram } from '@/platform/wechat'

type OrderId = number | string

const openList = (page: unknown, status: number): void => openAfter(page, address('/pages/order/order', { status }))

/** Asks for a payment's data; for the balance that is the whole payment. */
function ask(data: Fields, accepted: (data: PayData) => void, refused: (msg: string) => void = notice): void {
  showLoading({ title: '正在提交', mask: true })
  request<PayData>({
    url: api.order.pay_data,
    data,
    complete: hideLoading,
    success: ({ code, msg, data }) => code === 0 ? accepted(data) : refused(msg),
  })
}

function pay(page: unknown, data: PayData): void {
  if (Number(data.price) === 0) return openList(page, 1)
  requestPayment({ ...data, success: () => openList(page, 1), fail: () => notice('订单尚未支付', () => openList(page, 0)) })
}

/** The ways to pay an order that is open in the list. */
export const payments = {
  WechatPay(this: unknown, order_id: OrderId): void {
    ask({ order_id, pay_type: 'WECHAT_PAY' }, data => pay(this, data), msg => showToast({ title: msg, image: '/static/images/icon-warning.png' }))
  },

  BalancePay(this: unknown, order_id: OrderId): void {
    ask({ order_id, pay_type: 'BALANCE_PAY' }, () => openList(this, 1))
  },

  /** Pays here an order that was handed over for Allinpay. */
  allinPayMiniPay(this: unknown, order_id: OrderId): void {
    ask({ order_id, order_id_list: '', pay_type: 'ALLIN_PAY', parent_user_id: referrer(), condition: 2 }, data => pay(this, data))
  },

  /** Hands the order over to the operator's mini program; the list follows once the shopper is back. */
  allinPayWeChat(this: { openMini: boolean, status: number, loadOrderList(status: number): void }, order_id: OrderId): void {
    navigateToMiniProgram({
      appId: central.__wechat_mp_config?.g_id ?? '',
      path: address('/pages/new-order-submit/new-order-submit', { order_id, payment: 'ALLIN_PAY', access_token: storage.get('ACCESS_TOKEN') }),
      success: async () => {
        this.openMini = true
        await (await nextEvent('resume')).happened
        this.loadOrderList(this.status)
      },
      fail: ({ errMsg }) => { if (!errMsg.endsWith('cancel')) notice(errMsg) },
    })
  },
}
