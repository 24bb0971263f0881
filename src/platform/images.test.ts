import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from './feedback'

/** Why the camera gives no photo, in the codes and words of its plug-in. */
let refusal = { code: '', message: '' }
vi.mock('@capacitor/core', () => ({ Capacitor: { isNativePlatform: () => true, getPlatform: () => 'ios' }, registerPlugin() {} }))
vi.mock('@capacitor/camera', () => ({ Camera: { takePhoto: async () => { throw Object.assign(new Error(refusal.message), refusal) } } }))
vi.mock('./shrink', () => ({ longest: 1600, quality: 85 }))
const visitSettings = vi.fn()
vi.mock('./permissions', () => ({ visitSettings }))
const { chooseImage } = await import('./images')

const failure = () => new Promise<string>(done => {
  chooseImage({ fail: ({ errMsg }) => done(errMsg) })
  feedback.sheets[0]!.choose(0)
})

beforeEach(() => {
  feedback.modals.length = 0
  visitSettings.mockClear()
})

test.each([
  ['OS-PLUG-CAMR-0006', 'Couldn\'t take photo because the process was canceled.', 'chooseImage:fail cancel'],
  ['OS-PLUG-CAMR-0007', 'No camera available.', '这台手机没有相机'],
  ['OS-PLUG-CAMR-0010', 'Couldn\'t take photo.', '相机没有拍到照片，请重试'],
])('%s: %s', async (code, message, words) => {
  refusal = { code, message }
  expect(await failure()).toBe(words)
  expect(feedback.modals).toHaveLength(0)
})

test('whoever refused the camera before is led to the settings', async () => {
  refusal = { code: 'OS-PLUG-CAMR-0003', message: 'Couldn\'t access camera. Check your camera permissions and try again.' }
  const failed = failure()
  await vi.waitFor(() => expect(feedback.modals).toHaveLength(1))
  feedback.modals[0]!.answer(true)
  expect(await failed).toBe('chooseImage:fail cancel')
  expect(visitSettings).toHaveBeenCalledOnce()
})
