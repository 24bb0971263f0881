import { isId, readScene } from '@/core/address'
import { api } from '@/core/api'
import { isFriend } from '@/core/referrer'
import { ask } from '@/core/request'
import { getUser } from '@/core/user'
import type { Query } from '@/platform/page'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface Stored {
    /** Who has invited to which lottery, until the shopper joins it. A browser may forget the page while the shopper looks up a code. */
    INVITATIONS: Query
  }
}

const sharers = (): Query => storage.get('INVITATIONS') || {}

const tell = (lottery_id: string, user_id: string) =>
  ask('client', { url: api.lottery.clerk, data: { user_id, lottery_id }, aside: true })

/** Tells who has shared the address of a lottery, if anybody. */
export function noteInvitation({ id, user_id, scene }: Query): void {
  const { uid, gid } = readScene(scene)
  const [sharer, lottery_id] = user_id ? [user_id, id] : [uid, gid]
  if (!isFriend(sharer) || !isId(lottery_id)) return
  storage.set('INVITATIONS', { ...sharers(), [lottery_id]: sharer })
  void tell(lottery_id, sharer)
}

/**
 * Goes before joining a lottery: the server could put neither a stranger down to anybody nor somebody whose login had ended, and
 * whoever joins earlier brings nobody a lucky code. What gets lost goes again.
 */
export async function tellInvitation(lottery_id: string): Promise<void> {
  const sharer = sharers()[lottery_id]
  if (isFriend(sharer) && getUser() && await tell(lottery_id, sharer) === 'lost') await tell(lottery_id, sharer)
}

export function forgetInvitation(lottery_id: string): void {
  const { [lottery_id]: _, ...others } = sharers()
  storage.set('INVITATIONS', others)
}
