import { ordersOf, type OrderKind } from '@/buying/kinds'
import { address } from '@/core/address'
import { api } from '@/core/api'
import { changed } from '@/core/changes'
import { referrer } from '@/core/referrer'
import { submit } from '@/core/request'
import { central } from '@/core/store'
import { isFree, listOf, type Figure, type List } from '@/core/values'
import type { Page } from '@/platform/page'
import { isBeingPaid, whileLocked } from './lock'
import {
  agreesToBalance, notice, notPaid, openAfter, payInMiniProgram, payment, payOnPhone, waysToPay,
  type PayData, type PayType, type PayTypes,
} from './steps'

/** An order in a list, open to be paid. */
export interface OpenOrder {
  id?: Figure
  order_id?: Figure
  pay_price?: Figure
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

interface OrderList extends Page, ReturnType<typeof payingState> {
  /** Shows how the orders stand now. */
  refreshOrders(): void
}

/** The ways to pay that an order names itself, or else the first of its goods that names some. */
const ownWays = ({ pay_type_list, goods_list }: OpenOrder): PayType[] | undefined =>
  [pay_type_list, ...listOf(goods_list).map(goods => goods.pay_type_list)].map(list => listOf(list)).find(({ length }) => length)

/** The ways to pay that an open order can still take. Order lists call the online payment 1. */
const afterwards: number[] = [payment.online, 1, payment.wechat, payment.balance, payment.allinpay]

export const paying = {
  /** Pays an open order. With several ways to pay the shopper chooses one on the page's payment sheet. */
  orderPay(this: OrderList, order: OpenOrder): void {
    this.paying = order
    this.ways = waysToPay(this.kind, this.pay_type_list ?? ownWays(order) ?? [{ payment: payment.online }])
      .filter(way => afterwards.includes(Number(way.payment)))
    if (this.ways.length === 1) void pay(this, order, Number(this.ways[0]!.payment))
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

async function pay(page: OrderList, order: OpenOrder, code?: number): Promise<void> {
  const { again, list } = ordersOf(page.kind)
  const id = order[again.id] ?? ''
  if (isBeingPaid(list.route, id)) return
  await whileLocked(list.route, [id], async () => {
    if (code === payment.allinpay) return payElsewhere(page, id)
    const byBalance = code === payment.balance
    if (byBalance && !await agreesToBalance(page, '是否使用余额')) return
    const data = {
      [again.id]: id,
      ...code !== undefined && { pay_type: byBalance ? 'BALANCE_PAY' : 'WECHAT_PAY', parent_id: referrer(), condition: 2 },
    }
    const answer = await submit<PayData>(page, { url: again.url, data })
    if (answer === 'handled') return
    if (answer === 'lost') {
      if (byBalance) changed('money')
      await notice(byBalance ? '网络不稳定，订单可能已经付款。请先核对订单，避免重复付款' : '网络连接失败，订单还没有付款')
      return page.refreshOrders()
    }
    if (answer.code !== 0) return notice(answer.msg)
    const failure = byBalance || isFree(answer.data.price) ? undefined : await payOnPhone(answer.data)
    if (failure) await notPaid(failure)
    else changed('money')
    openAfter(page, address(list.route, { status: failure ? 0 : 1 }))
  })
}

/** The operator's mini program takes the payment; the list follows once the shopper is back. */
async function payElsewhere(page: OrderList, id: Figure): Promise<void> {
  const failure = await payInMiniProgram(central.__wechat_mp_config?.g_id, id)
  if (!failure) page.refreshOrders()
  else if (!failure.errMsg.endsWith('cancel')) await notice(failure.errMsg)
}

/** Pays here an order of the mall that was handed over from elsewhere. Tells whether it is paid. */
export async function payHandedOver(page: Page, order_id: Figure = ''): Promise<boolean> {
  const { route } = ordersOf('mall').list
  let paid = false
  if (isBeingPaid(route, order_id)) return paid
  await whileLocked(route, [order_id], async () => {
    const data = { order_id, order_id_list: '', pay_type: 'ALLIN_PAY', parent_user_id: referrer(), condition: 2 }
    const answer = await submit<PayData>(page, { url: api.order.pay_data, data })
    if (answer === 'handled') return
    if (answer === 'lost') return notice('网络连接失败，订单还没有付款')
    if (answer.code !== 0) return notice(answer.msg)
    const failure = isFree(answer.data.price) ? undefined : await payOnPhone(answer.data)
    if (failure) await notPaid(failure)
    paid = !failure
  })
  return paid
}
