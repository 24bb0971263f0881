import { money } from './data/goods.ts'
import { pastMoney, pastPoints } from './data/purse-samples.ts'
import type { Shopper } from './shoppers.ts'

type Purse = 'money' | 'integral'

/** A change of what a shopper has. */
export interface Entry extends Details {
  id: number
  shopper: number
  /** Below zero: it was spent. */
  amount: number
  /** What it was for, in the shopper's words. */
  title: string
  /** The number of the order, the recharge or whatever else it belongs to. */
  about?: string
  added: Date
}

interface Details {
  /** Recharges only: what the shop put on top of what was paid. The amount holds both. */
  bonus?: number
  /** The number under which money was paid back. */
  refund_no?: string
}

const entries: Record<Purse, Entry[]> = { money: [], integral: [] }

/** Notes a change without making it: one from before the shop was started, which the shopper's balance or points hold already. */
export function note(purse: Purse, entry: Omit<Entry, 'id'>): void {
  entries[purse].push({ id: entries[purse].length + 1, ...entry })
}
for (const entry of pastMoney) note('money', entry)
for (const entry of pastPoints) note('integral', entry)

function add(purse: Purse, shopper: Shopper, amount: number, title: string, about?: string, details?: Details): void {
  if (!amount) return
  shopper[purse] = Number(money(shopper[purse] + amount))
  note(purse, { shopper: shopper.id, amount, title, about, ...details, added: new Date() })
}

/** Puts money on a shopper's balance, or takes it off. */
export const addMoney = (shopper: Shopper, amount: number, title: string, about?: string, details?: Details): void =>
  add('money', shopper, amount, title, about, details)

export const addPoints = (shopper: Shopper, amount: number, title: string, about?: string): void =>
  add('integral', shopper, amount, title, about)

/** How a shopper's balance or points came about, the latest change first. */
export const entriesOf = (shopper: Shopper, purse: Purse): Entry[] => entries[purse]
  .filter(entry => entry.shopper === shopper.id)
  .sort((one, other) => other.added.getTime() - one.added.getTime() || other.id - one.id)
