import { reactive, watch } from 'vue'
import { stopWith } from '@/platform/endings'
import { isSeen, type Asker } from '@/platform/page'
import type { Figure } from './values'

/** What several pages show of the shopper, and any of them may change. */
const changes = reactive({
  /** The balance, points and commission. */
  money: 0,
  /** Orders, bookings, returns and prizes that are ordered. */
  orders: 0,
  /** What got no answer may have been done after all. */
  late: 0,
  /** Coupons and cards. */
  coupons: 0,
  cart: 0,
  /** What the shopper has applied to be: distributor, merchant. */
  roles: 0,
  /** A merchant's orders, goods and figures. */
  merchant: 0,
  /** The network is back: what didn't arrive is asked for again. */
  line: 0,
  /** Whatever others have done while the client was in the background. */
  meanwhile: 0,
})
export type Subject = keyof typeof changes

/** Says that something has changed on the server, or may have. Requests say it by their option `changes`. */
export function changed(...subjects: Subject[]): void {
  for (const subject of subjects) changes[subject]++
}

/** What a request does to one entry of a list, where that is certain before the list has been asked again. */
export interface Deed {
  /** The address that gives the list. */
  rows: string
  id: Figure | undefined
  /** The entry's fields that are different now; without them it is gone. */
  now?: object
}

/** Answers that were asked for before a deed don't know of it. */
export const deeds: Deed[] = []

interface Following {
  /** Loads again whenever the shopper comes back, too: what the page shows also changes without the client's doing. */
  onReturn?: boolean
}

/**
 * Loads again after changes, wherever they were made, and once the network is back: at once where the page is seen, else when the
 * shopper is back.
 */
export function follow(asker: Asker, subjects: Subject[], load: () => void, { onReturn = false }: Following = {}): void {
  const followed: Subject[] = [...subjects, 'line', ...onReturn ? ['meanwhile' as const] : []]
  const count = () => followed.reduce((sum, subject) => sum + changes[subject], 0)
  let known = count()
  const stop = watch(() => isSeen(asker) ? count() : undefined, (now, before) => {
    if (now === undefined || (now === known && !(onReturn && before === undefined))) return
    known = now
    load()
  })
  if (asker !== 'client') stopWith(asker, stop)
}
