import { money } from './data/goods.ts'
import './merchant-past.ts'
import { afterSales, ordersFrom, state, type Order } from './order-book.ts'

/** The money of a merchant: what shoppers paid is his a week after the parcel left, less a fee. */

const day = 24 * 3_600_000
const fee = .006

export const cents = (amount: number): number => Number(money(amount))

/** Since when an order's money is the merchant's; nothing before. */
function settledAt({ state: stands, sent }: Order): Date | undefined {
  const at = stands === state.received && sent ? new Date(sent.getTime() + 7 * day) : undefined
  return at && at.getTime() < Date.now() ? at : undefined
}

export const settlements = (mch_id: number, settled: boolean): Order[] =>
  ordersFrom(mch_id).filter(order => order.state >= state.paid && Boolean(settledAt(order)) === settled)

export interface Withdrawal {
  mch_id: number
  money: number
  /** 0: being checked, 1: paid out, 2: refused. */
  status: 0 | 1 | 2
  added: Date
}
const withdrawals: Withdrawal[] = []

export const withdrawalsOf = (mch_id: number): Withdrawal[] => withdrawals.filter(own => own.mch_id === mch_id)

export function withdraw(mch_id: number, amount: number): void {
  withdrawals.unshift({ mch_id, money: amount, status: 0, added: new Date() })
}

interface Movement { desc: string, /** Below zero: it went. */ amount: number, added: Date }

/** How the account came to what it holds, the latest movement first. */
export function movementsOf(mch_id: number): Movement[] {
  const income = settlements(mch_id, true).map(order =>
    ({ desc: '订单结算 ' + order.order_no, amount: cents(order.total * (1 - fee)), added: settledAt(order)! }))
  const paidBack = afterSales.filter(({ order, status }) => order.mch_id === mch_id && status === 1).map(({ order, price, since }) =>
    ({ desc: '售后退款 ' + order.order_no, amount: -price, added: since }))
  const out = withdrawalsOf(mch_id).filter(({ status }) => status !== 2).map(({ money, added }) => ({ desc: '提现', amount: -money, added }))
  return [...income, ...paidBack, ...out].sort((one, other) => other.added.getTime() - one.added.getTime())
}

const sum = (movements: Movement[]): number => cents(movements.reduce((sum, { amount }) => sum + amount, 0))

export const balanceOf = (mch_id: number): number => sum(movementsOf(mch_id))

/** The merchant who can log in has taken most of it out, every four weeks. */
for (let weeks = 52; weeks > 0; weeks -= 4) {
  const added = new Date(Date.now() - weeks * 7 * day + 5 * 3_600_000)
  const held = sum(movementsOf(1).filter(movement => movement.added < added))
  const amount = Math.floor(held / 100) * 100
  if (amount > 0) withdrawals.unshift({ mch_id: 1, money: amount, status: weeks === 24 ? 2 : 1, added })
}
