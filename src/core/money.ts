import type { Asker } from '@/platform/page'
import { api } from './api'
import type { User } from './records'
import { request, type RequestOptions } from './request'
import { getUser, setUser } from './user'
import { fieldsOf, isSame, type Figure } from './values'

interface Account { user_info?: Pick<User, 'id' | 'money' | 'integral' | 'level' | 'level_name'> | null }

/** Asks how much the shopper has. Every screen that shows balance, points or level follows the shopper's record. */
export function askMoney(
  asker: Asker, { success, ...rest }: Pick<RequestOptions<Account>, 'success' | 'complete' | 'noHandlerFail'> = {},
): void {
  request<Account>(asker, {
    ...rest,
    url: api.user.index,
    success: answer => {
      const user = getUser()
      const { user_info } = answer.data
      if (answer.code === 0 && user && isSame(user_info?.id, user.id)) setUser({ ...user, ...fieldsOf(user_info!) })
      success?.(answer)
    },
  })
}

/** Takes over a balance that another answer tells, unless somebody else has logged in since it was asked for. */
export function keepMoney(asker: User | null, money: Figure | null | undefined): void {
  const user = getUser()
  if (user && isSame(user.id, asker?.id) && (money ?? '') !== '') setUser({ ...user, money: money! })
}

/** The shopper has paid, earned or got back something. */
export const moneyChanged = (): void => askMoney('client', { noHandlerFail: true })
