import { nextTick } from 'vue'
import type { Asker } from '@/platform/page'
import { api } from './api'
import { follow } from './changes'
import type { User } from './records'
import { ask, type End, type RequestOptions } from './request'
import { getUser, setUser } from './user'
import { fieldsOf } from './values'

type Holdings = { [Name in keyof User]?: User[Name] | null }

/** What a shopper has of these where an answer leaves them out. A distributor stays one: they would lose the way to their earnings. */
const nothing = { money: '0.00', integral: 0, level_name: '', blacklist: 0 } satisfies Holdings

let asked = 0
let answered = 0
/** The last question for all that the shopper has. */
let whole = 0

/**
 * Goes before a question whose answer tells what the shopper has, all of it if nothing is named; the result takes that answer over,
 * unless a later question has been answered. Every screen shows the shopper's record.
 */
export function expectMoney(only?: keyof typeof nothing): (holdings: Holdings | null | undefined) => void {
  const question = ++asked
  if (!only) whole = question
  return holdings => {
    const user = getUser()
    if (!user || !holdings || question < answered) return
    answered = question
    setUser({ ...user, ...only ? { [only]: nothing[only] } : nothing, ...fieldsOf<User>(holdings) })
  }
}

interface Account { user_info?: Holdings | null }

/** Asks how much the shopper has. */
export async function askMoney(asker: Asker, options: Pick<RequestOptions, 'loading' | 'aside'> = {}): Promise<End<Account>> {
  const keep = expectMoney()
  const answer = await ask<Account>(asker, { ...options, url: api.user.index })
  if (typeof answer === 'object' && answer.code === 0) keep(answer.data.user_info)
  return answer
}

/** The shopper's record shows everywhere, so it follows at once, unless the page on screen asks for the same. */
follow('client', ['money'], async () => {
  const before = whole
  await nextTick()
  if (getUser() && whole === before) void askMoney('client', { aside: true })
})
