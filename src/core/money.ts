import type { Asker } from '@/platform/page'
import { api } from './api'
import type { User } from './records'
import { request, type RequestOptions } from './request'
import { getUser, setUser } from './user'
import { fieldsOf, isSame } from './values'

type Holdings = { [Name in keyof User]?: User[Name] | null }

let asked = 0
let answered = 0

/**
 * Goes before a question whose answer tells what the shopper has; the result takes that answer over. It is dropped where
 * somebody else has logged in since, or a later question has been answered. Every screen shows the shopper's record.
 */
export function expectMoney(): (holdings: Holdings | null | undefined) => void {
  const asker = getUser()
  const question = ++asked
  return holdings => {
    const user = getUser()
    if (!user || !holdings || !isSame(user.id, asker?.id) || question < answered) return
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

/** The shopper has paid, earned or got back something. */
export const moneyChanged = (): void => askMoney('client', { noHandlerFail: true })
