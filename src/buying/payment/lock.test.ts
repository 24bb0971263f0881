// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { fakePage } from '../../../tests/fake-page'
import { awaitShop, hear, isBeingPaid } from './lock'

test('what one shopper sees says nothing of a payment of another one', () => {
  const list = '/pages/member/member'
  const take = (id: number) => storage.set('USER_INFO', { id, access_token: 't' })
  take(1)
  awaitShop({ list, ids: [2] }, true)
  take(2)
  expect([isBeingPaid(list, 2), hear(fakePage({}), list, () => true, () => {})]).toEqual([false, false])
  take(1)
  expect(isBeingPaid(list, 2)).toBe(true)
})
