import { ordersOf, type OrderKind } from '@/buying/kinds'
import { address } from '@/core/address'
import { api } from '@/core/api'
import { changed } from '@/core/changes'
import { referrer } from '@/core/referrer'
import { ask, submit } from '@/core/request'
import { centsOf, isFree, isOff, listOf, withSign, type Figure, type Flag, type List } from '@/core/values'
import { agrees, notice } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { isBeingPaid, whileLocked } from './lock'
import { agreesToBalance, openAfter, payInMiniProgram, payOnPhone, type PayData, type PayEnd } from './pay'
import { payment, waysToPay, type PayType, type PayTypes } from './ways'

/** An order in a list, open to be paid. */
export interface OpenOrder {
  id?: Figure
  order_id?: Figure
  pay_price?: Figure
  /** 0: bought alone, where others buy in groups. */
  is_group?: Flag
  pay_type_list?: PayTypes
  goods_list?: List<{ pay_type_list?: PayTypes }>
}

/** What a list of orders holds to pay one of them. */
export const payingState = (kind: OrderKind) => ({
  kind,
  /** The ways to pay that the list itself came with. */
  pay_type_list: null as PayType[] | null,
  /** The order that the payment sheet is about, and how it can be paid. */
  paying: {} as OpenOrder,
  ways: [] as PayType[],
  show_payment: false,
})

type OrderList = Page & ReturnType<typeof payingState>

/** The ways to pay that an order names itself, or else the first of its goods that names some. */
const ownWays = ({ pay_type_list, goods_list }: OpenOrder): PayType[] | undefined =>
  [pay_type_list, ...listOf(goods_list).map(goods => goods.pay_type_list)].map(list => listOf(list)).find(({ length }) => length)

/** The ways to pay that an open order can still take. Order lists call the online payment 1. */
const afterwards: number[] = [payment.online, 1, payment.wechat, payment.balance, payment.allinpay]

export const paying = {
  /** Pays an open order. With several ways to pay the shopper chooses one on the page's payment sheet. */
  async orderPay(this: OrderList, order: OpenOrder): Promise<void> {
    const { again, list } = ordersOf(this.kind)
    if (isBeingPaid(list.route, order[again.id] ?? '')) return
    const now = await atPresentPrice(this, order)
    if (!now) return
    this.paying = now
    this.ways = waysToPay(this.kind, this.pay_type_list ?? ownWays(order) ?? [{ payment: payment.online }])
      .filter(way => afterwards.includes(Number(way.payment)))
    if (this.ways.length === 1) void pay(this, now, Number(this.ways[0]!.payment))
    else this.show_payment = true
  },

  /** Pays an open order on the phone, whatever other ways there are. */
  payOnline(this: OrderList, order: OpenOrder): void { void pay(this, order) },

  /** The shopper has chosen a way to pay. */
  payBy(this: OrderList, code: number): void {
    if (!this.show_payment) return // a second tap while the sheet goes down
    this.show_payment = false
    void pay(this, this.paying, code)
  },
}

/** The order with what it costs now: its seller may have changed that since the list came. Nothing where the shopper doesn't agree. */
async function atPresentPrice(page: OrderList, order: OpenOrder): Promise<OpenOrder | undefined> {
  const { detail } = ordersOf(page.kind)
  if (!detail) return order
  const answer = await ask<{ pay_price?: Figure }>(page, {
    url: detail.url, data: { order_id: order.order_id }, loading: { title: '正在加载', mask: true },
  })
  if (typeof answer !== 'object') return
  const { code, msg, data: { pay_price = order.pay_price } } = answer
  if (code === 0 && centsOf(pay_price) === centsOf(order.pay_price)) return order
  changed('orders') // the list shows what no longer holds
  if (code !== 0) return void notice(msg)
  return await agrees(`订单金额已改为${withSign(pay_price)}，是否继续付款？`) ? { ...order, pay_price } : undefined
}

async function pay(page: OrderList, order: OpenOrder, code?: number): Promise<void> {
  const { again, list, paid } = ordersOf(page.kind)
  const id = order[again.id] ?? ''
  if (isBeingPaid(list.route, id)) return
  await whileLocked(list.route, [id], async () => {
    if (code === payment.allinpay) return void await payInMiniProgram(id)
    const byBalance = code === payment.balance
    if (byBalance && !await agreesToBalance(page, '是否使用余额', order.pay_price)) return
    const data = {
      [again.id]: id,
      ...code !== undefined && {
        pay_type: byBalance ? 'BALANCE_PAY' : 'WECHAT_PAY', ...again.referrer && { parent_id: referrer(), condition: 2 },
      },
    }
    const answer = await submit<PayData>(page, {
      url: again.url, data, changes: byBalance ? ['orders', 'money'] : [], noHandlerFail: true,
    })
    if (answer === 'handled') return
    if (answer === 'lost') return notice(byBalance ? '网络不稳定，订单可能已经付款。请先核对订单，避免重复付款' : '网络连接失败，订单还没有付款')
    if (answer.code !== 0) {
      changed('orders') // somebody else may have paid or cancelled it
      return notice(answer.msg)
    }
    const end = byBalance || isFree(answer.data.price) ? 'paid' : await payOnPhone(answer.data)
    if (end === 'handled') return
    const status = { paid: 1, failed: 0, cancelled: 0, unknown: list.all }[end]
    openAfter(page, end === 'paid' && paid ? paid(id, isOff(order.is_group)) : address(list.route, { status }))
  })
}

/** Pays here an order of the mall that was handed over from elsewhere. */
export async function payHandedOver(page: Page, order_id: Figure = ''): Promise<PayEnd> {
  const { route } = ordersOf('mall').list
  let end: PayEnd = 'failed'
  if (isBeingPaid(route, order_id)) return end
  await whileLocked(route, [order_id], async () => {
    const data = { order_id, order_id_list: '', pay_type: 'ALLIN_PAY', parent_user_id: referrer(), condition: 2 }
    const answer = await submit<PayData>(page, { url: api.order.pay_data, data, noHandlerFail: true })
    if (answer === 'handled') end = answer
    else if (answer === 'lost') await notice('网络连接失败，订单还没有付款')
    else if (answer.code !== 0) await notice(answer.msg)
    else end = isFree(answer.data.price) ? 'paid' : await payOnPhone(answer.data)
  })
  return end
}
