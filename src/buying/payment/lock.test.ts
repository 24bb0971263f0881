// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { fakePage } from '../../../tests/fake-page'
import { awaitShop, hear, isBeingPaid, paidOnPhone, whileLocked } from './lock'

/**
 * Changes who is logged in by writing the stored user directly, without a login.
 */
const take = (id: number) => storage.set('USER_INFO', { id, access_token: 't' })

test('what one shopper sees says nothing of a payment of another one', () => {
  const list = '/pages/member/member'
  take(1)
  awaitShop({ list, ids: [2] }, true)
  take(2)
  expect([isBeingPaid(list, 2), hear(fakePage({}), list, () => true, () => {})]).toEqual([false, false])
  take(1)
  expect(isBeingPaid(list, 2)).toBe(true)
})

// The columns are whether the payment is certain, how many minutes the lock lasts and how often
// the page has asked until just before its end.
test.each([
  ['paid', true, 10, 8],
  ['unknown', false, 1, 5],
])('the page asks a few times whether the shop has heard of a payment, also where an answer is lost: %s', (_, certain, minutes, times) => {
  vi.useFakeTimers()
  const list = '/pages/order/order'
  const ask = vi.fn()
  // The minutes serve as the order's id too, which keeps the two cases apart in the same list.
  awaitShop({ list, ids: [minutes] }, certain)
  hear(fakePage({}), list, () => false, ask)
  // Stops one millisecond short, at 599,999 ms for ten minutes; the last millisecond then brings
  // the final question, the ninth in that case.
  vi.advanceTimersByTime(minutes * 60_000 - 1)
  expect(ask).toHaveBeenCalledTimes(times)
  expect(isBeingPaid(list, minutes)).toBe(true)
  ask.mockImplementation(() => expect(isBeingPaid(list, minutes)).toBe(false)) // what the page says of it then ends, too
  vi.advanceTimersByTime(1)
  expect(ask).toHaveBeenCalledTimes(times + 1)
  vi.useRealTimers()
})

test('a payment belongs to who began it, even if another shopper has the phone when it ends', async () => {
  const list = '/book/order/order'
  const page = fakePage({})
  take(1)
  // With no ids given the lock covers the whole list, which is why order 7 counts as being paid
  // below.
  await whileLocked(page, list, [], async () => {
    take(2)
    paidOnPhone(page, true)
  })
  expect(isBeingPaid(list, 7)).toBe(false)
  take(1)
  expect(isBeingPaid(list, 7)).toBe(true)
})

test('a clock that is set right by some seconds unlocks nothing', () => {
  const list = '/pages/order/order'
  awaitShop({ list, ids: [8] }, true)
  // The clock now stands 5000 ms before the moment at which the lock began, so its age is
  // negative; that must not pass for expired.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 5000 })
  expect(isBeingPaid(list, 8)).toBe(true)
  vi.useRealTimers()
})
