import { expect, test, vi } from 'vitest'

type Options = Record<string, unknown>
const phone = { auth: async (_: Options): Promise<object> => ({}), share: async (_: Options): Promise<void> => {} }
vi.mock('@capacitor/core', () => ({ Capacitor: { isNativePlatform: () => true }, registerPlugin: () => ({}) }))
vi.mock('@capgo/capacitor-wechat', () => ({
  CapacitorWechat: {
    initialize: async () => {}, isInstalled: async () => ({ installed: true }),
    auth: (options: Options) => phone.auth(options), share: (options: Options) => phone.share(options),
  },
}))
vi.mock('@capacitor/app', () => ({ App: { addListener: async () => ({ remove: async () => {} }) } }))
vi.mock('./shrink', () => ({ thumbnail: async (address: string) => 'small ' + address }))
vi.stubEnv('VITE_WECHAT_APP_ID', 'wx1')
vi.stubEnv('VITE_SITE_ROOT', 'https://shop.example')
vi.spyOn(console, 'warn').mockImplementation(() => {})

const { login, shareLink, shareMiniProgram } = await import('./wechat')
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

const lost = async () => { throw new TypeError('Failed to fetch') }
const link = { title: '盘子', link: 'https://shop.example/' }
const program = { title: '盘子', appId: 'gh_1', path: '/pages/goods/goods' }
test.each<[string, () => Promise<Response>, (callbacks: object) => void, string | undefined]>([
  ['a link', async () => new Response(''), callbacks => shareLink({ ...link, imageUrl: '/plate.webp', ...callbacks }), 'small blob:'],
  ['a link whose picture is lost', lost, callbacks => shareLink({ ...link, imageUrl: '/plate.webp', ...callbacks }), undefined],
  ['a mini program whose picture is slow', () => new Promise(() => {}), callbacks =>
    shareMiniProgram({ ...program, imageUrl: '/plate.webp', ...callbacks }), 'small /icon.svg'],
  ['a mini program without a picture', lost, callbacks => shareMiniProgram({ ...program, ...callbacks }), 'small /icon.svg'],
])('the card of %s', async (_, fetch, share, picture) => {
  vi.stubGlobal('fetch', fetch)
  const sent = vi.fn(async (_: Options) => {})
  phone.share = sent
  expect(await ending(share)).toEqual({ errMsg: 'share:ok' })
  expect((sent.mock.calls[0]![0].thumbUrl as string | undefined)?.replace(/(?<=blob:).*/, '')).toBe(picture)
})
