// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'

/**
 * The mock hands out this very object, so a test changes the platform by writing to it.
 */
const phone = { platform: '', version: '1.0.11' }
vi.mock('@/platform/device', async original => ({ ...await original<object>(), getSystemInfo: () => phone }))
const { checkForUpdate } = await import('./app-update')

beforeEach(() => {
  feedback.modals.length = 0
  feedback.toast = null
})

/**
 * `in_audit` equals the phone's version, which counts on iOS only: the same data brings an offer
 * on Android.
 */
const newer = { update_version: '1.0.12', in_audit: '1.0.11', android_pkg_url: 'https://mall.example/a.apk', ios_pkg_url: 'https://apps.example/1', content: '更快' }

// Versions are compared number by number: 1.0.9 is older than 1.0.11, though as plain text it
// would sort after it.
test.each([
  ['a newer version is offered', 'android', newer, '更快'],
  ['also one without notes', 'android', { ...newer, content: null }, ''],
  ['the version that the app store reviews is up to date', 'ios', newer, '已是最新版'],
  ['so is a browser, whatever the server has', 'web', newer, '已是最新版'],
  ['so is the version that the server has', 'android', { ...newer, update_version: '1.0.11' }, '已是最新版'],
  ['and one that is newer than that', 'android', { ...newer, update_version: '1.0.9' }, '已是最新版'],
  ['a package that anybody could replace on its way is not offered', 'android', { ...newer, android_pkg_url: 'http://mall.example/a.apk' }, '有新版本，请到应用商店更新'],
])('%s', async (_, platform, data, told) => {
  phone.platform = platform
  vi.stubGlobal('fetch', async () => Response.json({ code: 0, data }))
  checkForUpdate('client', { showLatest: true })
  // An offer is looked for first, then a toast. An offer without notes has an empty text as
  // content, which `??` lets stand.
  await vi.waitFor(() => expect(feedback.modals[0]?.content ?? feedback.toast?.title).toBe(told))

  // The second round asks quietly. It has to make the same offer, if there was one, but never a
  // toast.
  const offered = feedback.modals.length
  feedback.toast = null
  feedback.modals.length = 0
  checkForUpdate('client', { showLatest: false })
  // Where nothing is to appear there is nothing to wait for, so the test gives the answer 20 ms to
  // arrive.
  await new Promise(done => setTimeout(done, 20))
  expect([feedback.modals.length, feedback.toast]).toEqual([offered, null])
})
