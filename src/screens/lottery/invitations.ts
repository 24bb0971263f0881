import { readScene } from '@/core/address'
import { api } from '@/core/api'
import type { Query } from '@/core/platform/page'
import { storage } from '@/core/platform/storage'
import { ask } from '@/core/request'
import { trigger } from '@/core/trigger'
import { getUser } from '@/core/user'

/** Somebody who has invited to a lottery. */
interface Invitation { user_id?: string, lottery_id?: string }

declare module '@/platform/storage' {
  interface Stored {
    /**
     * Invitations that the server must hear of again with the login: it can't put a stranger down to anybody. A browser may forget
     * the page while the shopper looks up a code.
     */
    INVITATIONS: Invitation[]
  }
}

const untold = (): Invitation[] => storage.get('INVITATIONS') || []
const others = ({ lottery_id }: Invitation): Invitation[] => untold().filter(other => other.lottery_id !== lottery_id)

/** What is on its way. */
let reports: Promise<unknown> = Promise.resolve()

async function tell(invitation: Invitation): Promise<void> {
  const shopper = getUser()
  const end = await ask('client', { url: api.lottery.clerk, data: { ...invitation }, noHandlerFail: true })
  const isLatest = untold().some(({ user_id, lottery_id }) => user_id === invitation.user_id && lottery_id === invitation.lottery_id)
  if (shopper && typeof end === 'object' && isLatest) storage.set('INVITATIONS', others(invitation))
}

const tellAll = (): void => { reports = Promise.all([reports, ...untold().map(tell)]) }

/** Tells who has shared the address of a lottery, if anybody. */
export function noteInvitation({ id, user_id, scene }: Query): void {
  const { uid, gid } = readScene(scene)
  const invitation = user_id ? { user_id, lottery_id: id } : { user_id: uid, lottery_id: gid }
  if (!invitation.user_id) return
  storage.set('INVITATIONS', [...others(invitation), invitation])
  reports = Promise.all([reports, tell(invitation)])
}

trigger.add('login', 'lottery', tellAll)

/** Waits until the server knows who has invited the shopper: whoever joins earlier brings nobody a lucky code. What was lost goes again. */
export async function invitationsTold(): Promise<void> {
  await reports
  if (getUser()) await Promise.all(untold().map(tell))
}
