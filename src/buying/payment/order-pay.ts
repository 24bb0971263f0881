import type { Result } from '@/platform/callback'
import { nextEvent } from '@/platform/device'
import { hideLoading, showLoading, showModal, showToast } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { isSeen, type Page } from '@/platform/page'
import { requestPayment } from '@/platform/payment'
import { storage } from '@/platform/storage'
import { navigateToMiniProgram } from '@/platform/wechat'
import { address, type Address } from '@/core/address'
import { navigateTo, redirectTo } from '@/core/navigation'
import { bindParent, referrer } from '@/core/referrer'
import { request } from '@/core/request'
import { central } from '@/core/store'
import { after } from '@/core/timers'
import { getUser } from '@/core/user'
import { ordersOf, type OrderKind } from '@/buying/kinds'

/** Payment codes, as the checkouts offer them. */
export const payment = { online: 0, onDelivery: 2, balance: 3, wechat: 5, alipay: 6, allinpay: 7 } as const

const payTypes: Record<number, string> = {
  [payment.online]: '', [payment.onDelivery]: 'HUODAO_PAY', [payment.balance]: 'BALANCE_PAY',
  [payment.wechat]: 'APP_WECHAT_PAY', [payment.alipay]: 'APP_ALI_PAY',
}

/** What the server needs and gives so that the phone can pay. */
export interface PayData {
  price?: number | string
  timeStamp?: string
  nonceStr?: string
  package?: string
  signType?: string
  paySign?: string
  [further: string]: unknown
}

/** The page that orders. */
interface Checkout extends Page {
  /** Cards that come with the order; the page shows them after the payment. */
  goods_card_list?: unknown[]
  show_card?: boolean
  /** "ONLY_BUY": a group-buying goods bought alone. */
  type?: string
  /** Hands an order over to the operator's mini program, which takes the payment. */
  allinPayWeChat?(g_id: string | undefined, order_id: string): void
}

interface Order { order_id?: string | number, order_id_list?: unknown[], p_price?: number | string }

/** Opens what follows a payment: in place of the page that asked for it, or on top where the shopper has left that page. */
export const openAfter = (page: Page, url: Address): void => void (isSeen(page) ? redirectTo(page, { url }) : navigateTo('client', { url }))

/** A message that the shopper confirms. */
export const notice = (content: string, then?: () => void): void =>
  showModal({ title: '提示', content, showCancel: false, confirmText: '确认', success: then })

/** What a payment's ending says behind its name. */
function reason({ errMsg }: Result): string {
  const text = errMsg.replace(/^requestPayment:fail\s*/, '')
  return text === 'cancel' ? '您取消了支付' : text || '支付没有完成'
}

/** Tells that an order is still unpaid, or what keeps the phone from paying. */
export const notPaid = (failure: Result, then?: () => void): void =>
  notice(/:fail( cancel)?$/.test(failure.errMsg) ? '订单尚未支付' : reason(failure), then)

/** An empty price isn't 0. */
export const isFree = ({ price }: PayData): boolean => parseFloat(String(price)) === 0

/** Hands an order over to the operator's mini program, which takes the payment. `back` runs when the shopper is here again. */
export function payInMiniProgram(g_id = '', order_id: string | number, { opened, back, fail }: { opened?(): void, back(): void, fail(failure: Result): void }): void {
  navigateToMiniProgram({
    appId: g_id,
    path: address('/pages/new-order-submit/new-order-submit', { order_id, payment: 'ALLIN_PAY', access_token: storage.get('ACCESS_TOKEN') }),
    success: async () => {
      opened?.()
      await (await nextEvent('resume')).happened
      back()
    },
    fail,
  })
}

/** Pages whose order is on its way, and those whose order the server has accepted: they must not order a second time. */
const sending = new WeakSet<object>()
const accepted = new WeakSet<object>()

const submitted = {
  /** Orders, pays the way the shopper chose, and opens the list that shows the outcome. */
  order_submit(this: Checkout, form: Fields & { payment: number }, kind: OrderKind): void {
    const { submit, list } = ordersOf(kind)
    if (accepted.has(this)) return void redirectTo(this, { url: address(list, { status: 0 }) })
    if (form.payment !== payment.balance) return send.call(this, submit, form, kind)
    showModal({
      title: '当前账户余额：' + (getUser()?.money ?? 0),
      content: '是否确定使用余额支付',
      success: ({ confirm }) => { if (confirm) send.call(this, submit, form, kind) },
    })
  },
}

function send(this: Checkout, url: string, form: Fields & { payment: number }, kind: OrderKind): void {
  if (sending.has(this) || accepted.has(this)) return
  let paying = false
  sending.add(this)
  showLoading({ title: '正在提交', mask: true })
  request<Order>(this, {
    url,
    method: 'POST',
    data: form,
    noHandlerFail: true,
    fail: () => outcomeUnknown(this, kind),
    complete: () => {
      sending.delete(this)
      if (!paying) hideLoading()
    },
    success: ({ code, msg, data }) => {
      const currency = central.store?.option?.step?.currency_name
      if (code !== 0) return notice(msg === '活力币不足' && currency ? currency + '不足' : msg)
      accepted.add(this)
      bindParent({ parent_id: referrer(), condition: 1 })
      if (data.p_price === 0) return nothingToPay(this, kind)
      if (form.payment === payment.allinpay) return handOver(this, data)
      paying = true
      pay(this, data, form.payment, kind)
    },
  })
}

/** The order may have arrived although no answer came back: the shopper should look before ordering again. */
function outcomeUnknown(page: Checkout, kind: OrderKind): void {
  const { list } = ordersOf(kind)
  showModal({
    title: '提示',
    content: '网络不稳定，订单可能已经提交。请先查看订单，避免重复下单',
    cancelText: '留在本页',
    confirmText: '查看订单',
    success: ({ confirm }) => { if (confirm) openAfter(page, address(list, { status: 0 })) },
  })
}

function nothingToPay(page: Checkout, kind: OrderKind): void {
  const { list } = ordersOf(kind)
  showToast({ title: kind === 'step' ? '兑换成功' : '提交成功', icon: 'success' })
  after(page, 2000, () => void redirectTo(page, { url: address(list, { status: 1 }) }))
}

function handOver(page: Checkout, { order_id }: Order): void {
  if (page.allinPayWeChat) page.allinPayWeChat(central.__wechat_mp_config?.g_id, String(order_id ?? ''))
  else notice('订单已提交，请到订单列表里付款', () => openAfter(page, '/pages/order/order?status=0'))
}

/** Cards show on the page that ordered, as long as the shopper is there. */
const showsCards = (page: Checkout): boolean => Boolean(page.goods_card_list?.length) && isSeen(page)

/** Asks for the payment's data and runs the payment. */
function pay(page: Checkout, { order_id = '', order_id_list = [] }: Order, code: number, kind: OrderKind): void {
  const { pay: url, list } = ordersOf(kind)
  const open = (status: number) => openAfter(page, address(list, { status }))
  const paid = () => {
    if (showsCards(page)) page.show_card = true
    else open(1)
  }
  const group = () => page.type === 'ONLY_BUY' ? open(2) : openAfter(page, address('/pt/group/details', { oid: order_id }))
  const withoutPhone = code === payment.onDelivery || code === payment.balance
  const byProvider = code === payment.wechat || code === payment.alipay

  showLoading({ title: '正在提交', mask: true })
  request<PayData>(page, {
    url,
    data: {
      order_id, order_id_list: order_id_list.length ? order_id_list : '', pay_type: payTypes[code] ?? '',
      parent_user_id: referrer(), condition: 2, ...(withoutPhone && { form_id: '' }),
    },
    complete: hideLoading,
    noHandlerFail: true,
    fail: () => notice(
      withoutPhone ? '订单已提交，但没有收到付款结果。请到订单列表核对，避免重复下单' : '订单已提交，但还没有付款。请到订单列表付款',
      () => open(withoutPhone ? -1 : 0),
    ),
    success: ({ code: answer, msg, data }) => {
      if (answer !== 0) return notice(msg, withoutPhone ? () => open(0) : undefined)
      if (withoutPhone) {
        if (kind === 'group') group()
        else if (code === payment.balance && showsCards(page)) page.show_card = true
        else open(-1)
      } else if (isFree(data)) {
        paid()
      } else if (byProvider) {
        requestPayment({
          provider: code === payment.wechat ? 'wxpay' : 'alipay',
          orderInfo: data,
          success: () => {
            showToast({ title: '支付成功!', icon: 'success' })
            open(1)
          },
          fail: failure => showModal({ content: '支付失败,原因为: ' + reason(failure), showCancel: false }),
        })
      } else {
        requestPayment({
          ...data,
          success: () => kind === 'group' && !page.goods_card_list?.length ? group() : paid(),
          fail: failure => notPaid(failure, () => open(0)),
        })
      }
    },
  })
}

interface PayType { payment: number }
/** An order in a list, open to be paid. */
interface OpenOrder { id?: number | string, order_id?: number | string, pay_type_list?: PayType[], goods_list?: { pay_type_list?: PayType[] }[] }

const kindsByFolder: Record<string, OrderKind> = { pt: 'group', miaosha: 'flash', book: 'booking' }

const repeated = {
  /** Pays an open order of the page's list. */
  orderPay(this: Page & { pay_type_list?: PayType[] | '' }, order: OpenOrder): void {
    const { route } = this
    const { pay: url, id, list } = ordersOf(kindsByFolder[route.split('/')[0]!] ?? 'mall')
    const open = (status: number) => openAfter(this, address(list, { status }))

    const ask = (pay_type: string, then: (data: PayData) => void) => {
      showLoading({ title: '正在提交', mask: true })
      request<PayData>(this, {
        url,
        data: { [id]: order[id], pay_type, parent_id: referrer(), condition: 2 },
        complete: hideLoading,
        success: ({ code, msg, data }) => code === 0 ? then(data) : notice(msg),
      })
    }
    const online = () => ask('WECHAT_PAY', data => requestPayment({
      ...data,
      success: () => open(1),
      fail: failure => notPaid(failure, () => open(0)),
    }))
    const balance = () => showModal({
      title: '当前账户余额：' + (getUser()?.money ?? 0),
      content: '是否使用余额',
      success: ({ confirm }) => { if (confirm) ask('BALANCE_PAY', () => open(1)) },
    })

    const types = this.pay_type_list ?? order.pay_type_list ?? order.goods_list?.[0]?.pay_type_list ?? [{ payment: payment.online }]
    if (types.length !== 1) {
      return showModal({
        title: '提示', content: '选择支付方式', cancelText: '余额支付', confirmText: '线上支付',
        success: ({ confirm }) => confirm ? online() : balance(),
      })
    }
    if ((types as PayType[])[0]!.payment === payment.online) online()
    else if ((types as PayType[])[0]!.payment === payment.balance) balance()
  },
}

/** What pages take into their methods to order and to pay. */
export const orderPayment = { ...submitted, ...repeated }
