import { address } from '@/core/address'
import { api } from '@/core/api'
import { isFree, notice, notPaid, openAfter, payInMiniProgram, type PayData } from './order-pay'
import { referrer } from '@/core/referrer'
import { request, type RequestOptions } from '@/core/request'
import { central } from '@/core/store'
import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import type { Page } from '@/platform/page'
import { requestPayment } from '@/platform/payment'

type OrderId = number | string

/** The list that the order stands in. */
interface OrderList extends Page { status: number, /** A payment was handed over to the operator's mini program. */ openMini: boolean, loadOrderList(status: number): void }

const openList = (page: Page, status: number): void => openAfter(page, address('/pages/order/order', { status }))

interface Answers extends Pick<RequestOptions, 'fail' | 'noHandlerFail'> { accepted(data: PayData): void, refused?(msg: string): void }

/** Asks for a payment's data; for the balance that is the whole payment. */
function ask(page: Page, data: Fields, { accepted, refused = notice, ...rest }: Answers): void {
  showLoading({ title: '正在提交', mask: true })
  request<PayData>(page, {
    ...rest,
    url: api.order.pay_data,
    data,
    complete: hideLoading,
    success: ({ code, msg, data }) => code === 0 ? accepted(data) : refused(msg),
  })
}

function pay(page: Page, data: PayData): void {
  if (isFree(data)) return openList(page, 1)
  requestPayment({ ...data, success: () => openList(page, 1), fail: failure => notPaid(failure, () => openList(page, 0)) })
}

/** The ways to pay an order that is open in the list. */
export const payments = {
  WechatPay(this: OrderList, order_id: OrderId): void {
    ask(this, { order_id, pay_type: 'WECHAT_PAY' }, {
      accepted: data => pay(this, data),
      refused: msg => showToast({ title: msg, image: '/static/images/icon-warning.png' }),
    })
  },

  BalancePay(this: OrderList, order_id: OrderId): void {
    ask(this, { order_id, pay_type: 'BALANCE_PAY' }, {
      accepted: () => openList(this, 1),
      noHandlerFail: true,
      fail: () => notice('网络不稳定，订单可能已经付款。请先核对订单，避免重复付款', () => this.loadOrderList(this.status)),
    })
  },

  /** Pays here an order that was handed over for Allinpay. */
  allinPayMiniPay(this: OrderList, order_id: OrderId): void {
    ask(this, { order_id, order_id_list: '', pay_type: 'ALLIN_PAY', parent_user_id: referrer(), condition: 2 }, { accepted: data => pay(this, data) })
  },

  /** Hands the order over to the operator's mini program; the list follows once the shopper is back. */
  allinPayWeChat(this: OrderList, order_id: OrderId): void {
    payInMiniProgram(central.__wechat_mp_config?.g_id, order_id, {
      opened: () => { this.openMini = true },
      back: () => this.loadOrderList(this.status),
      fail: ({ errMsg }) => { if (!errMsg.endsWith('cancel')) notice(errMsg) },
    })
  },
}
