import { watch } from 'vue'
import { central } from '@/core/store'
import { getUser } from '@/core/user'
import { centsOf, figureOf, type Figure } from '@/core/values'
import type { Page } from '@/platform/page'
import { hear, isBeingPaid, settle, whileLocked } from './lock'

/** Where a recharge shows. */
export const balancePage = '/pages/balance/balance'

const hasGrown = (before?: Figure): boolean => centsOf(getUser()?.money) > Number(before)

/** A recharge has no number: what tells it is the balance before it, in cents. */
export async function whileRecharging<Result>(page: Page, pay: () => Promise<Result>): Promise<Result> {
  const money = getUser()?.money
  try {
    return await whileLocked(page, balancePage, figureOf(money) === undefined ? [] : [centsOf(money)], pay)
  } finally {
    settle(balancePage, hasGrown) // the shop may have heard before the phone told
  }
}

export const isRecharging = (): boolean => isBeingPaid(balancePage)

/** The shop has heard of a recharge once the balance has grown, whichever page is told so. What is bought only lowers it. */
watch(() => figureOf(central.__user_info?.money), (now = 0, last = Infinity) => {
  if (now > last) settle(balancePage, () => true)
}, { flush: 'sync' })

/** Goes with each answer that tells the balance: while that is no higher than before a recharge, the page asks again. */
export const hearRecharge = (page: Page, again: () => void): boolean => hear(page, balancePage, hasGrown, again)
