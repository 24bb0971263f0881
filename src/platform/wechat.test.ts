import { beforeEach, expect, test, vi } from 'vitest'

type Options = Record<string, unknown>
const phone = { auth: async (_: Options): Promise<object> => ({}), share: async (_: Options): Promise<void> => {} }
vi.mock('@capacitor/core', () => ({ Capacitor: { isNativePlatform: () => true }, registerPlugin: () => ({}) }))
vi.mock('@capgo/capacitor-wechat', () => ({
  CapacitorWechat: {
    initialize: async () => {}, isInstalled: async () => ({ installed: true }),
    auth: (options: Options) => phone.auth(options), share: (options: Options) => phone.share(options),
  },
}))
let openWechat = (): void => {}
vi.mock('@capacitor/app', () => ({
  App: { addListener: async (_: string, listener: () => void) => {
    openWechat = listener
    return { remove: async () => {} }
  } },
}))
vi.stubEnv('VITE_WECHAT_APP_ID', 'wx1')
vi.stubEnv('VITE_SITE_ROOT', 'https://shop.example')
vi.spyOn(console, 'warn').mockImplementation(() => {})

const { login, shareLink } = await import('./wechat')
const ending = (operation: typeof login) => new Promise(done => operation({ complete: done }))
const failure = '微信没有完成这次操作，请重试'

test.each<[string, typeof phone.auth, object]>([
  ['WeChat\'s own answer', async ({ state }) => ({ code: '7', state }), { code: '7' }],
  ['another app\'s answer', async () => ({ code: '8', state: 'guessed' }), { errMsg: failure }],
  ['no answer until the next login', async () => { throw new Error('Request superseded by new request') }, { errMsg: 'login:fail cancel' }],
])('a login with %s', async (_, auth, expected) => {
  phone.auth = auth
  expect(await ending(login)).toEqual(expected)
})

let sent: unknown[]
beforeEach(() => { sent = [] })
const share = () => ending(callbacks => shareLink({ title: '盘子', link: 'https://shop.example/', imageUrl: '/plate.webp', ...callbacks as object }))

test('a card whose picture can\'t be loaded goes without it', async () => {
  phone.share = async ({ thumbUrl }) => {
    sent.push(thumbUrl)
    if (thumbUrl) throw new Error('Unable to load media content for sharing.')
  }
  expect(await share()).toEqual({ errMsg: 'share:ok' })
  expect(sent).toEqual(['https://shop.example/plate.webp', undefined])
})

test('what WeChat itself refuses isn\'t sent again', async () => {
  phone.share = async ({ thumbUrl }) => {
    sent.push(thumbUrl)
    openWechat()
    await new Promise(done => setTimeout(done))
    throw new Error('Operation not supported by WeChat')
  }
  expect(await share()).toEqual({ errMsg: failure })
  expect(sent).toHaveLength(1)
})
