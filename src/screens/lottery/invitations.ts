import { readScene } from '@/core/address'
import { api } from '@/core/api'
import { ask } from '@/core/request'
import { trigger } from '@/core/trigger'
import { getUser } from '@/core/user'
import type { Query } from '@/platform/page'

/** Somebody who has invited to a lottery. The server hears of it again with the login: it can't put a stranger down to anybody. */
interface Invitation { data: { user_id?: string, lottery_id?: string }, report: Promise<void> }
const invitations = new Set<Invitation>()

async function tell(invitation: Invitation): Promise<void> {
  const shopper = getUser()
  const end = await ask('client', { url: api.lottery.clerk, data: invitation.data, noHandlerFail: true })
  if (shopper && typeof end === 'object') invitations.delete(invitation)
}

/** Tells who has shared the address of a lottery, if anybody. */
export function noteInvitation({ id, user_id, scene }: Query): void {
  const { uid, gid } = readScene(scene)
  const data = user_id ? { user_id, lottery_id: id } : { user_id: uid, lottery_id: gid }
  const invitation: Invitation = { data, report: Promise.resolve() }
  if (data.user_id) invitations.add(invitation)
  invitation.report = tell(invitation)
}

trigger.add('login', 'lottery', () => { for (const invitation of invitations) invitation.report = tell(invitation) })

/** Waits until the server knows who has invited the shopper: whoever joins earlier brings nobody a lucky code. What was lost goes again. */
export async function invitationsTold(): Promise<void> {
  await Promise.all([...invitations].map(({ report }) => report))
  if (getUser()) await Promise.all([...invitations].map(tell))
}
