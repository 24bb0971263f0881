// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { logIn } from './session'

test('only the same shopper finds a picked address again', () => {
  logIn({ id: 1, access_token: 't1' })
  storage.set('PICKER_ADDRESS', { id: 3 })
  logIn({ id: 1, access_token: 't2' })
  expect(storage.get('PICKER_ADDRESS')).toEqual({ id: 3 })
  logIn({ id: 2, access_token: 't3' })
  expect(storage.get('PICKER_ADDRESS')).toBe('')
})

test('another shopper finds what a link has shared, and nothing that the last one wanted', () => {
  const [wanted, shared] = ['/pages/order/order?status=1', '/bargain/activity/activity?order_id=7&user_id=1'] as const
  for (const [wish, found] of [[wanted, ''], [shared, shared]] as const) {
    logIn({ id: 1, access_token: 't1' })
    storage.set('LOGIN_WISH', wish)
    logIn({ id: 2, access_token: 't2' })
    expect(storage.get('LOGIN_WISH')).toBe(found)
  }
})
