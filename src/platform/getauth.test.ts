import { expect, test, vi } from 'vitest'
import { feedback } from './feedback'

const author = 'scope.writePhotosAlbum'
const state: { granted?: boolean, allows: boolean } = { allows: true }
interface Asked { success(result: object): void }
vi.mock('./permissions', () => ({
  getSetting: ({ success }: Asked) => success({ authSetting: { [author]: state.granted } }),
  authorize: ({ success }: Asked) => { if (state.allows) success({}) },
  openSetting: ({ success }: Asked) => success({ authSetting: { [author]: true } }),
}))
const { getauth } = await import('./getauth')

function ask(now: typeof state, cancel = false) {
  Object.assign(state, { granted: undefined }, now)
  feedback.modals.length = 0
  const success = vi.fn()
  getauth({ author, content: '需要相册', cancel, success })
  return success
}

test.each([
  ['granted before', { granted: true, allows: false }, 1],
  ['asked for the first time and allowed', { allows: true }, 1],
  ['asked for the first time and refused', { allows: false }, 0],
])('%s', (_, now, times) => {
  expect(ask(now)).toHaveBeenCalledTimes(times)
  expect(feedback.modals).toHaveLength(0)
})

test('refused before: the settings open after a question, which comes back where the page insists', async () => {
  const answer = (agreed: boolean) => {
    feedback.modals[0]!.answer(agreed)
    return new Promise(setImmediate)
  }

  const refused = { granted: false, allows: false }
  const once = ask(refused)
  await answer(false)
  expect(feedback.modals).toHaveLength(0)
  expect(once).not.toHaveBeenCalled()

  const insisting = ask(refused, true)
  await answer(false)
  await answer(true)
  expect(insisting).toHaveBeenCalledOnce()
})
