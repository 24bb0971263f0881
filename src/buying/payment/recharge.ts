import { watch } from 'vue'
import { central } from '@/core/store'
import { getUser } from '@/core/user'
import { centsOf, figureOf } from '@/core/values'
import type { Page } from '@/platform/page'
import { hear, isBeingPaid, settle, whileLocked } from './lock'

/** Where a recharge shows. */
export const balancePage = '/pages/balance/balance'

/** A recharge has no number: what tells it is the balance before it, in cents. */
export function whileRecharging<Result>(page: Page, pay: () => Promise<Result>): Promise<Result> {
  const money = getUser()?.money
  return whileLocked(page, balancePage, figureOf(money) === undefined ? [] : [centsOf(money)], pay)
}

export const isRecharging = (): boolean => isBeingPaid(balancePage)

/** Goes with each answer that tells the balance. The shop has heard of a recharge once that has grown; what is bought only lowers it. */
export const hearRecharge = (page: Page, again: () => void): boolean =>
  hear(page, balancePage, before => centsOf(getUser()?.money) > Number(before), again)

/** Any page may be told first that it has grown, and what is bought then lowers it again. */
watch(() => figureOf(central.__user_info?.money), (now, last = Infinity) => {
  if (now !== undefined) settle(balancePage, before => centsOf(now) > Math.min(Number(before), centsOf(last)))
}, { immediate: true })
