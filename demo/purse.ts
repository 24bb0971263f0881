import { money } from './data/goods.ts'
import type { Shopper } from './shoppers.ts'

/** A change of what a shopper has. */
export interface Entry {
  id: number
  shopper: number
  /** Below zero: it was spent. */
  amount: number
  /** What it was for, in the shopper's words. */
  title: string
  /** The order, the recharge or whatever else it belongs to. */
  about?: string
  added: Date
}

const entries: Record<'money' | 'integral', Entry[]> = { money: [], integral: [] }

function add(purse: 'money' | 'integral', shopper: Shopper, amount: number, title: string, about?: string): void {
  if (!amount) return
  shopper[purse] = Number(money(shopper[purse] + amount))
  entries[purse].unshift({ id: entries[purse].length + 1, shopper: shopper.id, amount, title, about, added: new Date() })
}

/** Puts money on a shopper's balance, or takes it off. */
export const addMoney = (shopper: Shopper, amount: number, title: string, about?: string): void =>
  add('money', shopper, amount, title, about)

export const addPoints = (shopper: Shopper, amount: number, title: string, about?: string): void =>
  add('integral', shopper, amount, title, about)

/** How a shopper's balance or points came about, the latest change first. */
export const entriesOf = (shopper: Shopper, purse: 'money' | 'integral'): Entry[] =>
  entries[purse].filter(entry => entry.shopper === shopper.id)
