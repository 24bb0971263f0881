import type { GroupOrder } from '@/buying/group/order'
import { ordersOf, type OrderKind } from '@/buying/kinds'
import type { OrderRow } from '@/buying/orders/order-row'
import { address } from '@/core/address'
import { api } from '@/core/api'
import { changed } from '@/core/changes'
import { referrer } from '@/core/referrer'
import { submit } from '@/core/request'
import { isFree, isOn, listOf, withSign, type Figure } from '@/core/values'
import { agrees, notice } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'
import { canPay } from '@/platform/payment'
import { isBeingPaid, whileLocked } from './lock'
import {
  agreesToBalance, agreesToDue, dueFor, isOpen, isSettled, openAfter, payInMiniProgram, payOnPhone, refused, type PayData, type PayEnd,
} from './pay'
import { noted, told } from './unfinished'
import { payment, ways, waysToPay, type PayType } from './ways'

/** An order in a list, open to be paid. */
export type OpenOrder = Pick<OrderRow, 'id' | 'order_id' | 'pay_price' | 'pay_type_list' | 'goods_list'> & Pick<GroupOrder, 'is_group'>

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

/**
 * The ways to pay that an order names itself, or else the first of its goods that names some. Their names are the checkout's, where other
 * services may take the payment.
 */
const ownWays = ({ pay_type_list, goods_list }: OpenOrder): PayType[] | undefined =>
  [pay_type_list, ...listOf(goods_list).map(goods => goods.pay_type_list)].map(list => listOf(list)).find(({ length }) => length)
    ?.map(({ payment: code }) => ({ payment: code, name: Number(code) === payment.online ? '线上支付' : '' }))

export const paying = {
  /** Pays an open order. With several ways to pay the shopper chooses one on the page's payment sheet. */
  orderPay(this: OrderList, order: OpenOrder): void {
    const { again, list } = ordersOf(this.kind)
    if (isBeingPaid(list.route, order[again.id] ?? '')) return
    const named = this.pay_type_list ?? (again.listed ? [] : ownWays(order) ?? [{ payment: payment.online }])
    this.paying = order
    this.ways = waysToPay(this.kind, named, 'again')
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

const inApp = '浏览器里不能付款，请到手机应用的订单列表里付款'

async function pay(page: OrderList, order: OpenOrder, code?: number): Promise<void> {
  const { again, list } = ordersOf(page.kind)
  const id = order[again.id] ?? ''
  if (isBeingPaid(list.route, id)) return
  const byBalance = code === payment.balance
  if (!byBalance && !canPay()) {
    if (await isOpen(page, page.kind, id)) await refused(inApp)
    return
  }
  await whileLocked(page, list.route, [id], async () => {
    if (byBalance && !await agreesToBalance(page, '是否使用余额', order.pay_price)) return
    const due = async () => {
      const now = await dueFor(page, page.kind, id)
      if (!await isSettled(page.kind, id, now)) return now
    }
    if (!await agreesToDue(page, order.pay_price, due)) return
    await noted(address(list.route, { status: list.all }), async () =>
      code === payment.allinpay ? payInMiniProgram(page, id) : payNow(page, order, id, code))
  })
}

async function payNow(page: OrderList, order: OpenOrder, id: Figure, code: number | undefined): Promise<void> {
  const { again, list, paid } = ordersOf(page.kind)
  const byBalance = code === payment.balance
  const data = {
    [again.id]: id,
    ...code !== undefined && {
      pay_type: ways[code]?.again, ...again.referrer && { parent_id: referrer(), condition: 2 },
    },
  }
  const answer = await submit<PayData>(page, {
    url: again.url, data, changes: byBalance ? ['orders', 'money'] : [], noHandlerFail: true,
  })
  if (answer === 'handled') return
  if (answer === 'lost' || answer.code !== 0) changed('orders') // somebody else may have paid or cancelled it
  if (answer === 'lost') {
    if (byBalance || isFree(order.pay_price)) return notice('没有收到结果，订单可能已经付款。请先核对订单，避免重复付款')
    return told(notice('没有收到付款信息，订单还没有付款'))
  }
  if (answer.code !== 0) return refused(answer.msg)
  const end = byBalance || isFree(answer.data.price) ? 'paid' : await payOnPhone(page, answer.data)
  if (end === 'handled') return
  const status = { paid: 1, failed: 0, cancelled: 0, unknown: list.all }[end]
  openAfter(page, end === 'paid' && paid ? paid(id, !isOn(order.is_group)) : address(list.route, { status }))
}

/** Pays here an order of the mall that was handed over from elsewhere. Any link may say so, hence the question. */
export async function payHandedOver(page: Page, order_id: Figure = ''): Promise<PayEnd> {
  const { route, all } = ordersOf('mall').list
  if (isBeingPaid(route, order_id)) return 'unknown'
  let end: PayEnd = 'failed'
  await whileLocked(page, route, [order_id], async () => {
    const due = await dueFor(page, 'mall', order_id)
    if (!due || !isSeen(page)) return
    if (isOn(due.is_pay) && !due.is_cancel) end = 'paid'
    if (await isSettled('mall', order_id, due)) return
    if (due.refusal) return refused(due.refusal)
    if (!canPay()) return refused(inApp)
    const amount = withSign(due.price)
    if (!await agrees(`是否支付这个订单${amount && `（${amount}）`}？`)) {
      end = 'cancelled'
      return
    }
    end = await noted(address(route, { status: all }), async () => {
      const data = { order_id, order_id_list: '', pay_type: 'ALLIN_PAY', parent_user_id: referrer(), condition: 2 }
      // This page can't try again, also where nothing went out.
      const answer = await submit<PayData>(page, { url: api.order.pay_data, data, changes: [], noHandlerFail: true, once: undefined })
      if (answer === 'handled') return answer
      if (answer !== 'lost' && answer.code === 0) return isFree(answer.data.price) ? 'paid' : payOnPhone(page, answer.data)
      await refused(answer === 'lost' ? '没有收到付款信息，订单还没有付款' : answer.msg)
      return 'failed'
    })
  })
  return end
}
