import type { Shopper } from './shoppers.ts'

/** How a shopper came to what walking earns, or spent it. */
interface StepEntry {
  shopper: number
  /** 0: exchanged steps, 1: an order, 2: a challenge. */
  type: 0 | 1 | 2
  /** Below zero: it was spent. */
  amount: number
  name: string
  added: Date
}

const entries: StepEntry[] = []

export function addCurrency(
  { id }: Pick<Shopper, 'id'>, amount: number, type: StepEntry['type'], name = '', added = new Date(),
): void {
  if (amount) entries.push({ shopper: id, type, amount, name, added })
}

/** The latest first. */
export const currencyEntries = ({ id }: Shopper): StepEntry[] =>
  entries.filter(({ shopper }) => shopper === id).sort((one, other) => other.added.getTime() - one.added.getTime())

export const currencyOf = (shopper: Shopper): number =>
  currencyEntries(shopper).reduce((cents, { amount }) => cents + Math.round(amount * 100), 0) / 100
