// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { central } from './store'

const opened: string[] = []
const open = async ({ url }: { url: string }) => { opened.push(url) }
vi.mock('@/platform/stack', async original => ({
  ...await original<object>(),
  // The page on which the login takes place; its route and options make up the address
  // /pages/goods/goods?id=7 that is expected below.
  currentPage: () => ({ route: 'pages/goods/goods', options: { id: '7' } }),
  navigateTo: open,
  redirectTo: open,
}))
/**
 * Loaded after the mock's helpers are set up, since the factory refers to open.
 */
const { unionLogin } = await import('./login')
const { logIn } = await import('./user')

const settled = () => new Promise(done => setTimeout(done, 20))
async function answer(body: object): Promise<void> {
  vi.stubGlobal('fetch', async () => Response.json(body))
  unionLogin({ code: 'c1' })
  // The login is started without a promise to wait for, so a short pause lets the stubbed answer
  // be worked through.
  await settled()
}

beforeEach(() => {
  opened.length = 0
  feedback.modals.length = 0
  // Without this the token of an earlier test would still be there, and the refusal below expects
  // none.
  storage.remove('ACCESS_TOKEN')
})

test('somebody new goes on to register with the identity that was confirmed', async () => {
  await answer({ code: 3, data: { openId: 'o1' } })
  expect(storage.get('reg_data')).toEqual({ openId: 'o1' })
  expect(opened).toEqual(['/pages/login/register'])
})

test.each([
  ['0', ['/pages/goods/goods?id=7']],
  [1, ['/pages/goods/goods?id=7', '/pages/bangding/bangding']],
])('a login loads the page again; where the store wants a phone (%s), it is bound next', async (phone_auth, pages) => {
  central.store = { option: { phone_auth } }
  await answer({ code: 0, data: { id: 1, access_token: 't1', binding: '' } })
  expect(storage.get('ACCESS_TOKEN')).toBe('t1')
  // The first test left an identity here that isn't removed between tests, so it is the login that
  // empties it.
  expect(storage.get('reg_data')).toBe('')
  expect(opened).toEqual(pages)
})

test('a refusal says why', async () => {
  await answer({ code: 1, msg: '账号已停用' })
  expect(feedback.modals[0]?.content).toBe('账号已停用')
  expect(storage.get('ACCESS_TOKEN')).toBe('')
})

test('only the same shopper finds a picked address again', () => {
  logIn({ id: 1, access_token: 't1' })
  storage.set('PICKER_ADDRESS', { id: 3 })
  // The token differs but the id is the same, so the picked address stays; the change of id from 1
  // to 2 below removes it.
  logIn({ id: 1, access_token: 't2' })
  expect(storage.get('PICKER_ADDRESS')).toEqual({ id: 3 })
  logIn({ id: 2, access_token: 't3' })
  expect(storage.get('PICKER_ADDRESS')).toBe('')
})
