import { beforeEach, expect, test, vi } from 'vitest'

const phone = { plugin: true, read: async (): Promise<object> => ({}) }
vi.mock('@capacitor/core', () => ({
  Capacitor: {
    isNativePlatform: () => true, isPluginAvailable: () => phone.plugin, getPlatform: () => 'ios',
    Plugins: { Steps: { read() {} } },
  },
  registerPlugin: () => ({ read: () => phone.read() }),
}))

const { asksForSteps, readSteps } = await import('./pedometer')
const ending = () => new Promise(done => readSteps({ success: done, fail: ({ errMsg }) => done(errMsg) }))
const failing = (message: string, code?: string) => async () => { throw Object.assign(new Error(message), { code }) }

beforeEach(() => { phone.plugin = true })

test('hands over what the phone has closed for the server', async () => {
  phone.read = async () => ({ encryptedData: 'x+/=', iv: 'i', code: 'c' })
  expect(await ending()).toEqual({ encrypted_data: 'x+/=', iv: 'i', code: 'c' })
})

test.each([
  ['was cancelled', failing('user went away', 'CANCELLED'), '读取失败，请稍后再试'],
  ['finds no steps', failing('empty', 'NO_DATA'), '请在微信中搜索"微信运动"公众号，并点击关注'],
  ['has another reason', failing('登录已过期'), '登录已过期'],
  ['brings half a record', async () => ({ encryptedData: 'x' }), '没有读到步数，请稍后再试'],
])('a reading that %s says so', async (_, read, words) => {
  phone.read = read
  expect(await ending()).toBe(words)
})

test('an app without the plug-in says so', async () => {
  phone.plugin = false
  expect(await ending()).toBe('这个版本的应用还不能读取步数')
})

test('a plug-in that only reads is asked for no permission, since iOS would never answer', () => {
  expect(asksForSteps).toBe(false)
})
