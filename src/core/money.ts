import type { Asker } from '@/platform/page'
import { api } from './api'
import { follow } from './changes'
import type { User } from './records'
import { request, type RequestOptions } from './request'
import { getUser, setUser } from './user'
import { fieldsOf } from './values'

type Holdings = { [Name in keyof User]?: User[Name] | null }

let asked = 0
let answered = 0

/**
 * Goes before a question whose answer tells what the shopper has; the result takes that answer over, unless a later question
 * has been answered. Every screen shows the shopper's record.
 */
export function expectMoney(): (holdings: Holdings | null | undefined) => void {
  const question = ++asked
  return holdings => {
    const user = getUser()
    if (!user || !holdings || question < answered) return
    answered = question
    setUser({ ...user, ...fieldsOf<User>(holdings) })
  }
}

interface Account { user_info?: Holdings | null }

/** Asks how much the shopper has. */
export function askMoney(
  asker: Asker, { success, ...rest }: Pick<RequestOptions<Account>, 'success' | 'complete' | 'noHandlerFail'> = {},
): void {
  const keep = expectMoney()
  request<Account>(asker, {
    ...rest,
    url: api.user.index,
    success: answer => {
      if (answer.code === 0) keep(answer.data.user_info)
      success?.(answer)
    },
  })
}

/** The shopper's record shows everywhere, so it follows at once. */
follow('client', ['money'], () => { if (getUser()) askMoney('client', { noHandlerFail: true }) })
