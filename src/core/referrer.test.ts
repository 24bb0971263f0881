// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { bindParent, referrer, rememberReferrer, sendBinding } from './referrer'
import { trigger } from './trigger'
import { logIn, logOut } from './session'

/**
 * This takes the place of `fetch`, so its calls count the bindings that went out. The 5 in its
 * answer is what `sendBinding` stores as the shopper's `parent`, whichever sharer was sent.
 */
const asked = vi.fn(async (_: string) => Response.json({ code: 0, data: 5 }))
// Shopper 1 is logged in, with one tier of distribution and no stored sharer. The last binding
// lives in the module and isn't reset here, so it passes from one test to the next.
beforeEach(() => {
  asked.mockReset()
  vi.stubGlobal('fetch', asked)
  storage.remove('PARENT_ID')
  storage.set('USER_INFO', { id: 1, access_token: 'token' })
  storage.set('SHARE_SETTING', { level: 1 })
})

// The last column is what `PARENT_ID` holds afterwards, with '' where nothing was stored. A
// `user_id` wins over the `scene`: the first row gives 5 and not 9.
test.each([
  ['a share link', 'pages/goods/goods', { user_id: '5', scene: 'uid:9' }, '5'],
  ['a scanned code', 'pages/goods/goods', { scene: 'uid%3A9%2Cgid%3A3' }, '9'],
  ['a number alone', 'pages/index/index', { scene: '9' }, '9'],
  ['an order to verify', 'pages/clerk/clerk', { scene: '9' }, ''],
  ['nobody', 'pages/goods/goods', { id: '3' }, ''],
  ['any text', 'pages/goods/goods', { user_id: '5'.repeat(17_000) }, ''],
  ['the shopper\'s own link', 'pages/goods/goods', { user_id: '1' }, ''],
])('%s', (_, route, options, sharer) => {
  expect(rememberReferrer(route, options)).toEqual({ login: false })
  expect(storage.get('PARENT_ID')).toBe(sharer)
  expect(asked).toHaveBeenCalledTimes(sharer ? 1 : 0)
})

test.each([0, '0', '', 'undefined', undefined])('nobody is bound to %j', parent_id => {
  bindParent({ parent_id, condition: 0 })
  expect(asked).not.toHaveBeenCalled()
})

// Level 0 is noticed only in `sendBinding`, after `waits` has been cleared, so the binding is
// dropped and not kept for later.
test('without distribution nobody is bound', () => {
  storage.set('SHARE_SETTING', { level: 0 })
  bindParent({ parent_id: 5, condition: 0 })
  expect(asked).not.toHaveBeenCalled()
})

// Without a user `bindParent` gives up, but `PARENT_ID` stays stored, and the login handler reads
// it from there.
test('a shared link opens without a login, and the login binds its sharer', () => {
  storage.remove('USER_INFO')
  expect(rememberReferrer('pages/index/index', { user_id: '5' })).toEqual({ login: false })
  expect(asked).not.toHaveBeenCalled()
  storage.set('USER_INFO', { id: 1, access_token: 'token' })
  trigger.run('login')
  expect(asked.mock.calls[0]?.[0]).toContain('parent_id=5')
})

test('whoever follows their own link, even before the login, still counts as brought by the friend or by nobody', () => {
  storage.set('USER_INFO', { id: 1, access_token: 'token', parent: '0' })
  rememberReferrer('pages/index/index', { user_id: '5' })
  rememberReferrer('pages/index/index', { user_id: '1' })
  expect(referrer()).toBe('5')
  // The link has already sent one binding. Without this, the first call would be that one and
  // prove nothing about the login.
  asked.mockClear()
  trigger.run('login')
  expect(asked.mock.calls[0]?.[0]).toContain('parent_id=5')

  // With nobody logged in, id 1 passes as a friend and replaces the stored 5. Only after the login
  // does `referrer` see that it is the shopper's own id, and it gives 0.
  storage.remove('USER_INFO')
  rememberReferrer('pages/index/index', { user_id: '1' })
  storage.set('USER_INFO', { id: 1, access_token: 'token' })
  expect(referrer()).toBe(0)
})

test('a number alone asks for a login, but not whoever is logged in', () => {
  storage.remove('USER_INFO')
  expect(rememberReferrer('pages/index/index', { scene: '9' })).toEqual({ login: true })
  expect(rememberReferrer('pages/clerk/clerk', { scene: '9' })).toEqual({ login: false })
})

test('a sharer belongs to whoever followed the link, and not to the next person on the phone', async () => {
  const enter = (id: number) => {
    logIn({ id, access_token: 'token' + id })
    trigger.run('login')
    return storage.get('PARENT_ID')
  }
  // A fresh login has no `parent`, so its appearance shows that the answer has been dealt with and
  // `PARENT_IS_NEW` is gone.
  const bound = () => vi.waitFor(() => expect(storage.get('USER_INFO')).toMatchObject({ parent: 5 }))
  storage.remove('USER_INFO')
  storage.set('PARENT_ID', 5) // from a link before the client was started again
  expect(enter(1)).toBe(5)
  await bound()
  logOut()
  expect(enter(2)).toBe('')

  rememberReferrer('pages/index/index', { user_id: '6' })
  await bound()
  expect(enter(3)).toBe('')

  // This answer doesn't settle the binding, so `PARENT_IS_NEW` stays and the 7 is kept for shopper
  // 4.
  asked.mockResolvedValueOnce(Response.json({ code: -1 })) // the session had ended: somebody else holds the phone
  rememberReferrer('pages/index/index', { user_id: '7' })
  await new Promise(done => setTimeout(done, 5))
  expect(enter(4)).toBe('7')
})

// `bindParent` sends the first. The first page finds it still on its way, the next two send the
// second and third, and then `left` is 0. A refusal is an answer, so it isn't repeated.
test.each<[string, number, () => Promise<Response>]>([
  ['is lost', 3, () => Promise.reject(new TypeError('Failed to fetch'))],
  ['meets a server in trouble', 3, async () => Response.json({ code: 500, msg: '' }, { status: 500 })],
  ['is refused', 1, async () => Response.json({ code: 1, msg: '' })],
])('a binding that %s goes out %i times in all, with one page after the other', async (_, times, answer) => {
  asked.mockImplementation(answer)
  bindParent({ parent_id: 5, condition: 0 })
  let dialogs = 0
  for (let page = 0; page < 5; page++) {
    sendBinding()
    await new Promise(done => setTimeout(done, 5))
    dialogs += feedback.modals.splice(0).length
  }
  expect(asked).toHaveBeenCalledTimes(times)
  expect(dialogs).toBeLessThan(2)
})

// The refusal is remembered for one shopper and one sharer, and only the login handler heeds it.
// An order calls `bindParent` directly, which brings the count from 1 to 2, and the other
// shopper's first login brings it to 3.
test('a sharer whom the shop refuses is sent once for each shopper and with each order, not with each return to the client', async () => {
  asked.mockImplementation(async () => Response.json({ code: 1, msg: '' }))
  storage.set('PARENT_ID', 8)
  const comeBack = () => trigger.run('login')
  const order = () => bindParent({ parent_id: 8, condition: 1 })
  const other = () => {
    storage.set('USER_INFO', { id: 2, access_token: 'other' })
    comeBack()
  }
  const sent: number[] = []
  for (const happens of [comeBack, comeBack, order, comeBack, other, comeBack]) {
    happens()
    await new Promise(done => setTimeout(done, 5))
    sent.push(asked.mock.calls.length)
  }
  expect(sent).toEqual([1, 1, 2, 2, 3, 3])
})

// The lost binding still waits, but it belongs to shopper 1. Once shopper 2 is there,
// `sendBinding` drops it, and the count stays at 1.
test('a lost binding is no matter of the next shopper\'s', async () => {
  asked.mockRejectedValue(new TypeError('Failed to fetch'))
  bindParent({ parent_id: 5, condition: 0 })
  await new Promise(done => setTimeout(done, 5))
  storage.set('USER_INFO', { id: 2, access_token: 'other' })
  sendBinding()
  expect(asked).toHaveBeenCalledTimes(1)
})
