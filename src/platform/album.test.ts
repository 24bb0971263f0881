import { beforeEach, expect, test, vi } from 'vitest'
import type { Callbacks } from './callback'
import { feedback } from './feedback'
import type { Settings } from './permissions'

/** What the shopper has said about the album, and will say in the phone's settings. */
let allowed: boolean
let changed: boolean
const saves: string[] = []

const atOnce = (answer: () => void): void => answer()
const phone = { native: true, reaches: true, line: atOnce }
vi.mock('@capacitor/core', () => ({ Capacitor: { isNativePlatform: () => phone.native } }))
vi.mock('./http', () => ({
  downloadFile: ({ url, success, fail }: { url: string } & Callbacks<object>) =>
    phone.line(() => phone.reaches ? success?.({ tempFilePath: 'blob:' + url }) : fail?.({ errMsg: '网络连接失败' })),
}))
vi.mock('./images', () => ({
  saveImageToPhotosAlbum({ filePath, success, fail, complete }: { filePath: string } & Callbacks): void {
    saves.push(filePath)
    if (allowed) success?.({ errMsg: 'ok' })
    else fail?.({ errMsg: 'denied' })
    complete?.({ errMsg: '' })
  },
}))
const tell = ({ success }: Callbacks<Settings>) => success?.({ errMsg: '', authSetting: { 'scope.writePhotosAlbum': allowed } })
vi.mock('./permissions', () => ({
  getSetting: tell,
  openSetting(callbacks: Callbacks<Settings>): void {
    allowed = changed
    tell(callbacks)
  },
}))

const { savePicture } = await import('./album')

beforeEach(() => {
  saves.length = feedback.modals.length = 0
  allowed = false
  Object.assign(phone, { native: true, reaches: true, line: atOnce })
})

test('a picture is saved while another one is still on its way, and each once', () => {
  allowed = true
  const answers: (() => void)[] = []
  phone.line = answer => void answers.push(answer)
  for (const url of ['first', 'second', 'first']) savePicture(url)
  for (const answer of answers) answer()
  expect(saves).toEqual(['blob:first', 'blob:second'])
  expect(feedback.loading).toBeNull()
})

test.each([
  [true, 2, ['保存成功']],
  [false, 1, []],
])('after a refusal the settings are offered; allowed there: %s', async (allows, times, words) => {
  changed = allows
  savePicture('https://shop/code.png')
  expect(feedback.modals[0]).toMatchObject({ content: '小程序需要授权保存到相册', confirmText: '去设置' })
  feedback.modals[0]!.answer(true)
  await new Promise(setImmediate)
  expect(saves).toHaveLength(times)
  expect(feedback.modals.map(({ content }) => content)).toEqual(words)
  expect(feedback.loading).toBeNull()
})

const android = 'Mozilla/5.0 (Linux; Android 7.0) Chrome/80.0.3987.163 Mobile Safari/537.36'
const byHand = { content: '请长按图片，把它保存到手机' }
test.each([
  ['https://shop/code.png', android, true, { content: '保存成功' }],
  ['https://shop/code.png', android, false, { title: '图片下载失败', content: '网络连接失败;https://shop/code.png' }],
  ['https://pictures/code.png', android, true, { content: '保存成功' }],
  ['https://pictures/code.png', android, false, byHand],
  ['https://shop/code.png', android + ' MicroMessenger/8.0', true, byHand],
  ['https://shop/code.png', android.replace(')', '; wv)'), true, byHand],
  ['https://shop/code.png', 'Mozilla/5.0 (iPhone; CPU iPhone OS 15_0 like Mac OS X) Version/15.0 Safari/604.1', true, byHand],
  ['https://shop/code.png', 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Version/15.0 Safari/605.1.15', true, byHand],
])('a browser saves %s; in %s, which may read it: %s', (url, userAgent, reaches, words) => {
  Object.assign(phone, { native: false, reaches })
  allowed = true
  vi.stubGlobal('location', new URL('https://shop/'))
  vi.stubGlobal('navigator', { userAgent, maxTouchPoints: 5 })
  savePicture(url)
  expect(feedback.modals).toMatchObject([words])
  expect(feedback.loading).toBeNull()
  expect(saves).toHaveLength(words.content === '保存成功' ? 1 : 0)
})
