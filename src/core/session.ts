import { closeBelow } from '@/platform/stack'
import { storage } from '@/platform/storage'
import type { User } from './records'
import { forgetReferrer } from './referrer'
import { central } from './store'
import { getUser, setUser } from './user'
import { isSame } from './values'

/** Takes over the answer of a login or a registration. Somebody who only logs in again finds the pages below as they were. */
export function logIn(user: User): void {
  const before = getUser()
  if (!before) closeBelow() // they were made for a stranger
  else if (!isSame(before.id, user.id)) {
    const wish = storage.get('LOGIN_WISH')
    logOut()
    if (wish && /[?&](user_id|scene)=/.test(wish)) storage.set('LOGIN_WISH', wish) // a link or a code is for whoever holds the phone
  }
  storage.set('ACCESS_TOKEN', user.access_token) // other tabs ask for the shopper's money as soon as they see who it is
  setUser(user)
  storage.remove('reg_data')
}

const shoppersOwn = [
  'ACCESS_TOKEN', 'USER_INFO', 'PAGES_USER_USER', 'reg_data', 'PICKER_ADDRESS', 'SEARCH_HISTORY_LIST', 'HISTORY_INFO', 'ITEM',
  'mch_account_data', 'LOGIN_WISH', 'CART_WISH', 'INVITATIONS',
] as const

/**
 * Forgets everything that belongs to the shopper, so that the next person on this phone sees nothing of it.
 * The pages below close first, while what they still have to save is the shopper's own.
 */
export function logOut(): void {
  closeBelow({ forget: true })
  for (const key of shoppersOwn) storage.remove(key)
  forgetReferrer()
  Object.assign(central, { __user_info: null, cart_pieces: 0 })
}
