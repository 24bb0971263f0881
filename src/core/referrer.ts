import type { Query } from '@/platform/page'
import { storage } from '@/platform/storage'
import { isId, readScene } from './address'
import { api } from './api'
import { request } from './request'
import { trigger } from './trigger'
import { getUser, sameShopper, setUser } from './user'
import { isSame, type Figure } from './values'

/** When a referrer is bound: 0 on arrival through a share, 1 after a submission, 2 with a payment. */
type Condition = 0 | 1 | 2

/** On these pages `scene` is an order, a card or a web login, and no sharer. They act for whoever made a code: no text leads there. */
export const scanned = new Set([
  'pages/clerk/clerk', 'pages/card-clerk/card-clerk', 'pages/integral-mall/clerk/clerk',
  'pt/clerk/clerk', 'book/clerk/clerk', 'pages/web/login/login',
])

declare module '@/platform/storage' {
  interface Stored {
    /** A link has brought the stored referrer, and no shopper has been bound to it: it is meant for whoever logs in next. */
    PARENT_IS_NEW: boolean
  }
}

/** Whether an id is that of somebody else. Whoever opens a link of their own has brought nobody. */
export const isFriend = (id: unknown): id is Figure => isId(id) && !isSame(id, getUser()?.id)

/** The referrer for requests, 0 where there is none. */
export function referrer(): Figure {
  const sharer = storage.get('PARENT_ID')
  return isFriend(sharer) ? sharer : 0
}

/** The last binding. It waits while it hasn't gone out, or has got lost. */
let binding = { waits: false, refused: false, left: 0, data: {} as { parent_id?: Figure, condition?: Condition }, isTheirs: () => false }

/** Binds the shopper to a referrer. Whoever opens a shared link without a login looks around first and is bound with the login. */
export function bindParent({ parent_id, condition }: { parent_id: Figure | undefined, condition: Condition }): void {
  if (!isId(parent_id)) return
  if (!getUser()) return
  binding = { waits: true, refused: false, left: 3, data: { parent_id, condition }, isTheirs: sameShopper() }
  sendBinding()
}

/** Sends a binding that waits, three times at most. The rules of distribution may still be on their way. */
export function sendBinding(): void {
  const setting = storage.get('SHARE_SETTING')
  if (!binding.waits || !setting) return
  const sent = binding
  sent.waits = false
  if (!sent.isTheirs() || !(Number(setting.level) > 0)) return
  sent.left--
  const keep = () => { sent.waits = sent.left > 0 }
  request('client', {
    url: api.share.bind_parent,
    data: sent.data,
    aside: true,
    success: ({ code, data, reported }) => {
      if (reported) return keep()
      sent.refused = code !== 0
      storage.remove('PARENT_IS_NEW')
      if (code === 0) setUser({ ...getUser()!, parent: data })
    },
    fail: keep,
  })
}

trigger.add('login', 'referrer', () => {
  storage.remove('PARENT_IS_NEW')
  const { parent } = getUser() ?? {}
  const parent_id = referrer()
  const isRefused = binding.refused && binding.isTheirs() && isSame(binding.data.parent_id, parent_id) // until the next start
  if ((!parent || parent === '0') && !isRefused) bindParent({ parent_id, condition: 0 })
})

/** The next shopper isn't bound to the last one's referrer. */
export function forgetReferrer(): void {
  if (!storage.get('PARENT_IS_NEW')) storage.remove('PARENT_ID')
}

/** Remembers whoever shared the link that opened a page. Tells whether the shopper has to log in first. */
export function rememberReferrer(route: string, { user_id, scene }: Query): { login: boolean } {
  const byNumber = !user_id && isId(scene) && !scanned.has(route)
  const sharer = user_id || (byNumber ? scene : isId(scene) ? undefined : readScene(scene).uid)
  if (isFriend(sharer)) {
    storage.set('PARENT_ID', sharer)
    storage.set('PARENT_IS_NEW', true)
    bindParent({ parent_id: sharer, condition: 0 })
  }
  return { login: byNumber && !getUser() }
}
