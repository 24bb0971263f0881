/*
 * Plays through the saving of a picture when the album is closed to the client. The mocks answer
 * at once and share `allowed`: the first saving is refused, the settings are offered, and opening
 * them turns `allowed` into `changed`. A second saving follows only if that is true. `saves`
 * counts the attempts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Callbacks } from '@/platform/callback'
import { feedback } from '@/platform/feedback'
import type { Settings } from '@/platform/permissions'

/** What the shopper has said about the album, and will say in the phone's settings. */
let allowed: boolean
let changed: boolean
const saves: string[] = []

vi.mock('@/platform/http', () => ({
  downloadFile: ({ success }: { success(file: object): void }) => success({ tempFilePath: 'blob:code' }),
}))
vi.mock('@/platform/images', () => ({
  saveImageToPhotosAlbum({ filePath, success, fail, complete }: { filePath: string } & Callbacks): void {
    saves.push(filePath)
    if (allowed) success?.({ errMsg: 'ok' })
    else fail?.({ errMsg: 'denied' })
    // `complete` comes after either result, since `savePicture` ends its loading there and begins
    // a second attempt only when none is running.
    complete?.({ errMsg: '' })
  },
}))
/**
 * Both ways to the settings report through this, with the value of `allowed` at that moment.
 */
const tell = ({ success }: Callbacks<Settings>) => success?.({ errMsg: '', authSetting: { 'scope.writePhotosAlbum': allowed } })
vi.mock('@/platform/permissions', () => ({
  getSetting: tell,
  openSetting(callbacks: Callbacks<Settings>): void {
    allowed = changed
    tell(callbacks)
  },
}))

/**
 * A static import would run the mock factories before `tell` has its value.
 */
const { savePicture } = await import('./album')

beforeEach(() => {
  saves.length = feedback.modals.length = 0
  allowed = false
})

// With permission the picture is saved twice, refused and then successful. Without it the one
// attempt remains and nothing more is said.
test.each([
  [true, 2, ['保存成功']],
  [false, 1, []],
])('after a refusal the settings are offered; allowed there: %s', async (allows, times, words) => {
  changed = allows
  savePicture('https://shop/code.png')
  expect(feedback.modals[0]).toMatchObject({ content: '小程序需要授权保存到相册', confirmText: '去设置' })
  feedback.modals[0]!.answer(true)
  // The answer goes on through promises, which have all run by the next turn of the event loop.
  await new Promise(setImmediate)
  expect(saves).toHaveLength(times)
  expect(feedback.modals.map(({ content }) => content)).toEqual(words)
  expect(feedback.loading).toBeNull()
})
