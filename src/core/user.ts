import { beginAnew } from '@/platform/anew'
import { ignoreOtherTabs, storage } from '@/platform/storage'
import { changed } from './changes'
import type { User } from './records'
import { central } from './store'
import { isSame } from './values'

export const getUser = (): User | null => storage.get('USER_INFO') || null

export function setUser(user: User): void {
  storage.set('USER_INFO', user)
  central.__user_info = user
}

/** Remembers who has the phone. The result tells whether it is still that shopper; a stranger who has logged in since is. */
export function sameShopper(): () => boolean {
  const shopper = getUser()
  return () => !shopper || isSame(shopper.id, getUser()?.id)
}

/** Another tab may have another shopper. What this one shows is the last one's. */
export function followShopper(): void {
  const stored = getUser()
  if (stored && !central.__user_info) { // a stranger who has logged in there
    central.__user_info = stored
    changed('money', 'orders', 'coupons', 'cart', 'roles')
  }
  if (isSame(central.__user_info?.id, stored?.id)) return
  ignoreOtherTabs() // until this one is gone, nothing is done with another login
  void beginAnew()
}
