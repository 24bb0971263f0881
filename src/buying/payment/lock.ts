import { changed } from '@/core/changes'
import { after } from '@/core/timers'
import { getUser } from '@/core/user'
import { isSame, listOf, type Figure } from '@/core/values'
import { showToast } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'
import type { Payment } from '@/platform/payment'
import { storage } from '@/platform/storage'

/** Who pays, the list in which the orders stand, and their ids. As long as there are none, any order there may be meant. */
interface Locked { shopper?: Figure, list: string, ids: Figure[] }

/** A payment of which the shop may not have heard yet. */
interface Awaited extends Locked { since: number, until: number }
declare module '@/platform/storage' {
  interface Stored { AWAITED_PAYMENTS: Awaited[] }
}

/** Payments that run. */
const running = new Set<Locked & { page: Page }>()

const minute = 60_000

/** Phones set their clock right now and then, also back. */
const awaited = (): Awaited[] =>
  listOf(storage.get('AWAITED_PAYMENTS') || []).filter(({ since, until }) => since - minute < Date.now() && Date.now() < until)

/** Another shopper may have the phone by now. */
const isOwn = ({ shopper }: Awaited): boolean => isSame(shopper, getUser()?.id)

/** Orders of this visit, each with the group that it joins, which is paid once, whichever of them pays it. */
const joined: Pick<Locked, 'list' | 'ids'>[] = []
const joinedWith = (list: string, ids: Figure[]): Figure[] =>
  joined.filter(order => order.list === list && order.ids.some(own => ids.some(id => isSame(own, id)))).flatMap(order => order.ids)

/** An order joins a group, which is locked with it from now on. */
export function joinGroup(list: string, ids: Figure[], group: Figure): void {
  ids.push(group)
  joined.push({ list, ids }) // the order's number may still come
}

/**
 * Whether an order is being paid, wherever that began, or has just been paid without the shop's knowing. The shopper is told, since
 * nothing may be done to it meanwhile. Without an id any of the list is meant.
 */
export function isBeingPaid(list: string, id?: Figure): boolean {
  const meant = id === undefined ? [] : [id, ...joinedWith(list, [id])]
  const isMeant = ({ list: own, ids }: Locked) =>
    own === list && (!meant.length || !ids.length || ids.some(each => meant.some(one => isSame(each, one))))
  const runs = [...running].some(isMeant)
  if (!runs && !awaited().filter(isOwn).some(isMeant)) return false
  showToast({ title: runs ? '订单正在付款，请稍候' : '付款正在确认，请稍候' })
  if (!runs) changed('orders', 'money', 'coupons') // the shop may have heard of it by now
  return true
}

/** Pays orders, which are locked until that has ended. */
export async function whileLocked<Result>(page: Page, list: string, ids: Figure[], pay: () => Promise<Result>): Promise<Result> {
  ids.push(...joinedWith(list, ids))
  const payment = { page, shopper: getUser()?.id, list, ids }
  running.add(payment)
  try {
    return await pay()
  } finally {
    running.delete(payment)
  }
}

/**
 * Payment services tell the phone first, and the shop seconds or minutes later. Until it calls them paid, orders stay locked, also over
 * a restart: for ten minutes at most, or for one where nobody knows whether they were paid, or which ones.
 */
export function awaitShop({ shopper = getUser()?.id, list, ids }: Locked, certain = false): void {
  const since = Date.now()
  const until = since + (certain && ids.length ? 10 : 1) * minute
  storage.set('AWAITED_PAYMENTS', [...awaited(), { shopper, list, ids, since, until }])
}

/** The phone has paid what a page had it pay, or may have. Then it may also say so late. */
export function paidOnPhone(page: Page, certain: boolean, late?: Promise<Payment>): void {
  for (const payment of running) if (payment.page === page) {
    awaitShop(payment, certain)
    void late?.then(({ ending }) => { if (ending === 'paid') awaitShop(payment, true) })
  }
}

/** Forgets the payments of a list of which the shop has heard, and gives all others. */
export function settle(list: string, paid: (id: Figure) => boolean | undefined): Awaited[] {
  const open = awaited().filter(payment => payment.list !== list || !isOwn(payment) || !payment.ids.some(paid)) // one payment pays them all
  storage.set('AWAITED_PAYMENTS', open.length ? open : undefined)
  return open
}

/** So many seconds after a payment the page on screen asks whether the shop has heard of it, and again when it is awaited no longer. */
const moments = [3, 8, 16, 30, 55, 120, 240, 480]
const questions = new WeakMap<Page, () => void>()

/**
 * Goes with each answer that tells of orders: which of them the shop calls paid. `paid` is asked without an id where nobody knows which
 * one was, and says nothing of orders that the answer doesn't tell of. What the shop hasn't heard of is asked for `again`; the result
 * tells whether there is such a payment.
 */
export function hear(page: Page, list: string, paid: (id?: Figure) => boolean | undefined, again: () => void): boolean {
  const isLate = (payment: Awaited) => payment.list === list && isOwn(payment)
    && (payment.ids.length ? payment.ids : [undefined]).some(id => paid(id) === false)
  const late = settle(list, paid).findLast(isLate)
  questions.get(page)?.()
  /** An answer plans anew; without one the next question still goes out. */
  const plan = (): void => {
    const now = Date.now()
    const ahead = late ? [...moments.map(seconds => late.since + seconds * 1000), late.until].filter(moment => moment > now) : []
    if (ahead.length) questions.set(page, after(page, Math.min(...ahead) - now, () => {
      plan()
      if (isSeen(page)) again()
    }))
  }
  plan()
  return Boolean(late)
}

/** The same for an answer that tells of one order. */
export const hearOne = (page: Page, list: string, order: Figure | undefined, paid: boolean, again: () => void): boolean =>
  hear(page, list, id => isSame(id, order) ? paid : undefined, again)
