// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, soon } from '../../../tests/client'
import { trigger } from '@/core/trigger'
import { feedback, here, turnTo } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { isBeingPaid } from './lock'
import { noted, tellUnfinished } from './unfinished'

/**
 * Collects the addresses given to the stack's navigateTo, which is replaced so that no page opens.
 * A redirect leaves no entry here, which the last test relies on.
 */
const opened: string[] = []
vi.mock('@/platform/stack', async original => ({
  ...await original<object>(), navigateTo: async ({ url }: { url: string }) => { opened.push(url) },
}))

const logIn = (id: number) => storage.set('USER_INFO', { id, access_token: 't' })
const shown = '/pages/order/order?status=-1'

beforeEach(() => {
  feedback.modals.length = opened.length = 0
  logIn(1)
})

test('what has ended leaves nothing to tell, however it ended', async () => {
  await noted(shown, async () => {})
  // The error comes out of noted after its finally has removed the entry, so it has to be
  // swallowed here.
  await noted(shown, async () => { throw new Error('broken') }).catch(() => {})
  tellUnfinished()
  expect(feedback.modals).toEqual([])
})

test('what the system has broken off is told at the next start until it was read, and only to its shopper', () => {
  // Work that never settles stands for a client that was ended: finally isn't reached and the
  // entry stays stored.
  void noted(shown, () => new Promise(() => {}))
  logIn(2)
  tellUnfinished()
  trigger.run('login')
  expect(feedback.modals).toEqual([])
  logIn(1)
  // The login of shopper 2 left the entry untouched, so this one tells shopper 1. The next login
  // finds it used up and adds no second dialog.
  trigger.run('login')
  trigger.run('login')
  expect(feedback.modals).toHaveLength(1)
  feedback.modals.length = 0 // the page is loaded again, and nobody has read it
  tellUnfinished()
  const [told] = feedback.modals
  told!.more!.run()
  // The dialog's success removes the stored entry; going to the list through more doesn't.
  told!.answer(true)
  expect(opened).toEqual([shown])
  expect(isBeingPaid('/pages/order/order', 7)).toBe(true) // whatever was to be paid there
  tellUnfinished()
  expect(feedback.modals).toEqual([])
})

test('a link that opens another page meanwhile doesn\'t hide it', () => {
  void noted(shown, () => new Promise(() => {}))
  tellUnfinished()
  turnTo(7, () => true)
  expect(here(feedback.modals)).toHaveLength(1)
})

test('the list whose address was opened again doesn\'t come to lie on itself', async () => {
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
  const list = await openClient(shown)
  void noted(shown, () => new Promise(() => {}))
  tellUnfinished()
  // The open page has the very address that was stored, so it gives way through redirectTo and
  // opened stays empty.
  feedback.modals.pop()!.more!.run()
  await soon(() => expect(currentPage()).not.toBe(list))
  expect([currentPage()!.route, ...opened]).toEqual(['pages/order/order'])
})
