import type { Shopper } from './shoppers.ts'

/** Points for a day's sign-in, and more for those who come day after day. */
export const signInRules = { register_integral: 10, register_continuation: 7, register_reward: 20 }

/** A day as the client writes it: "2026/3/9". */
export const dayText = (date: Date): string => [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('/')

/** A day some days before another one. */
export function dayBefore(day: string, days = 1): string {
  const [year = 0, month = 1, date = 1] = day.split('/').map(Number)
  return dayText(new Date(year, month - 1, date - days))
}

/** The days on which shoppers signed in, by their ids; the earliest first. */
const signIns = new Map<number, string[]>()

export const signInsOf = (shopper: Shopper | undefined): string[] => signIns.get(shopper?.id ?? 0) ?? []

export function signIn(shopper: Pick<Shopper, 'id'>, day: string): void {
  signIns.set(shopper.id, [...signIns.get(shopper.id) ?? [], day])
}

/** How many days in a row somebody has signed in, up to a day or the one before it. */
export function daysInARow(shopper: Shopper | undefined, day: string): number {
  const days = signInsOf(shopper)
  let next = days.includes(day) ? day : dayBefore(day)
  let count = 0
  while (days.includes(next)) {
    count++
    next = dayBefore(next)
  }
  return count
}
