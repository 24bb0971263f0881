// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { logIn, logOut } from './session'

test.each([['a picked address', 'PICKER_ADDRESS', { id: 3 }], ['who has invited', 'INVITATIONS', { 3: '7' }]] as const)(
  'only the same shopper finds %s again', (_, key, record) => {
    logIn({ id: 1, access_token: 't1' })
    storage.set(key, record)
    // The same id with a new token takes neither branch that clears anything, so only the token
    // and the user are written over.
    logIn({ id: 1, access_token: 't2' })
    expect(storage.get(key)).toEqual(record)
    // Another id makes `logIn` go through `logOut`, whose list of keys holds both of these
    // records.
    logIn({ id: 2, access_token: 't3' })
    expect(storage.get(key)).toBe('')
  })

test('another shopper finds what a link has shared, and nothing that the last one wanted', () => {
  const [wanted, shared] = ['/pages/order/order?status=1', '/bargain/activity/activity?order_id=7&user_id=1'] as const
  // Only the second wish survives, because `user_id=` follows an `&` there; `?status=1` matches
  // neither `user_id` nor `scene`, so it goes with the first shopper's things.
  for (const [wish, found] of [[wanted, ''], [shared, shared]] as const) {
    logIn({ id: 1, access_token: 't1' })
    storage.set('LOGIN_WISH', wish)
    logIn({ id: 2, access_token: 't2' })
    expect(storage.get('LOGIN_WISH')).toBe(found)
  }
})

test('as soon as other tabs see who has logged in, they have the login, too', () => {
  logOut()
  const stored = vi.spyOn(storage, 'set')
  logIn({ id: 3, access_token: 't3' })
  expect(stored.mock.calls.map(([key]) => key)).toEqual(['ACCESS_TOKEN', 'USER_INFO'])
})
