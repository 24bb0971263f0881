import { ordersOf, type OrderKind } from '@/buying/kinds'
import { address } from '@/core/address'
import { follow } from '@/core/changes'
import { navigateTo } from '@/core/navigation'
import { request } from '@/core/request'
import { isOn, type Figure, type Flag } from '@/core/values'
import { notice } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { pages } from '@/platform/stack'
import { confirmed } from './confirmed'
import type { PricedOrder } from './money'
import type { OrderedGoods } from './order-contents.vue'
import { isLeaving, isRevocable, type Progress } from './progress'

/** One order of the mall or of a flash sale in full. */
export interface OrderRecord extends PricedOrder<ReturnableGoods>, Progress {
  order_id?: Figure
  order_type?: string
  /** Where the order stands, as the server words it. */
  status?: string
  /** 1: the shopper fetches the order. */
  is_offline?: Flag
}

export interface ReturnableGoods extends OrderedGoods {
  order_detail_id?: Figure
  goods_id?: Figure
  /** 1: the member discount was taken off. */
  is_level?: Flag
  order_refund_enable?: Flag
  is_order_refund?: Flag
}

/** What the foot of the page offers for an order that isn't sent. */
export function refundStep(order: OrderRecord): 'asked' | 'possible' | undefined {
  if (isRevocable(order)) return isOn(order.is_pay) ? 'possible' : undefined
  if (isLeaving(order) && !isOn(order.is_send) && !isOn(order.is_cancel)) return 'asked'
}

const payments: Record<string, string> = { 0: '未支付', 1: '线上支付', 2: '货到付款' }

/** How the order was paid. The mall has words for it, flash sales only a number. */
export const paymentText = ({ pay_type_text, pay_type }: OrderRecord): string | undefined => {
  const words = payments[String(pay_type)]
  return pay_type_text || (words && '支付方式：' + words)
}

/** What a page holds that shows one order. */
export const orderDetailState = (kind: OrderKind) => ({
  kind,
  isPageShow: false,
  failed: false,
  order: {} as OrderRecord,
})

export interface OrderDetailPage extends Page, ReturnType<typeof orderDetailState> {
  loadOrder(): void
  askRefund(goods: ReturnableGoods): void
  orderRevoke(): void
}

/** For `onLoad`: shows the order, and again as it stands after whatever is done to it here or elsewhere. */
export function openOrder(page: OrderDetailPage): void {
  page.loadOrder()
  follow(page, ['orders'], () => page.loadOrder())
}

export const orderDetail = {
  loadOrder(this: OrderDetailPage): void {
    const { kind, options: { id: order_id } } = this
    const { url, from } = ordersOf(kind).record!
    this.failed = false
    request<OrderRecord>(this, {
      url,
      data: { order_id, route: from && pages.at(-2)?.vm?.route },
      loading: !this.isPageShow && { title: '正在加载' },
      success: ({ code, data }) => {
        if (code === 0) Object.assign(this, { order: data, isPageShow: true })
      },
      complete: () => { this.failed = !this.isPageShow },
    })
  },

  /** Goes on to ask for a return or an exchange. */
  askRefund(this: OrderDetailPage, goods: ReturnableGoods): void {
    const { afterSales, detail } = ordersOf(this.kind)
    const id = { ...goods, order_id: this.order.order_id }[afterSales!.goods]
    void navigateTo(this, { url: address(`/${detail!.folder}/order-refund/order-refund`, { id }) })
  },

  orderRevoke(this: OrderDetailPage): void {
    void confirmed(this, '是否退款该订单？', { url: ordersOf(this.kind).revoke.url, data: { order_id: this.order.order_id } }, ({ msg }) =>
      void notice(msg))
  },
}
