import type { Asker } from '@/platform/page'
import { api } from './api'
import type { User } from './records'
import { request, type RequestOptions } from './request'
import { getUser, setUser } from './user'
import { isSame } from './values'

interface Account { user_info?: Pick<User, 'id' | 'money' | 'integral'> | null }

/** Asks how much the shopper has. Every screen that shows balance or points follows the shopper's record. */
export function askMoney(
  asker: Asker, { success, ...rest }: Pick<RequestOptions<Account>, 'success' | 'complete' | 'noHandlerFail'> = {},
): void {
  request<Account>(asker, {
    ...rest,
    url: api.user.index,
    success: answer => {
      const user = getUser()
      const { id, money, integral } = answer.data.user_info ?? {}
      if (answer.code === 0 && user && isSame(id, user.id)) {
        setUser({ ...user, money: money ?? user.money, integral: integral ?? user.integral })
      }
      success?.(answer)
    },
  })
}

/** The shopper has paid, earned or got back something. */
export const moneyChanged = (): void => askMoney('client', { noHandlerFail: true })
