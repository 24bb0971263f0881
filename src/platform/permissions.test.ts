import { beforeEach, expect, test, vi } from 'vitest'
import type { Scope, Settings } from './permissions'

const asked = { platform: 'ios', location: 'prompt', coarseLocation: 'prompt', adding: 'granted', steps: 'prompt', answer: 'granted' }
const phone = { ...asked }
const refusal = (code: string) => Object.assign(new Error(), { code })
/** A plug-in takes every name for a method, `then` too. */
const plugin = (methods: object) => new Proxy(methods, { get: (known, name) => Reflect.get(known, name) ?? (() => rest) })
const rest = new Promise<never>(() => {}) // iOS never answers a call that the plug-in doesn't know
vi.mock('@capacitor/core', () => ({
  Capacitor: {
    isNativePlatform: () => true, getPlatform: () => phone.platform,
    Plugins: { Steps: { read() {}, checkPermissions() {} } },
  },
  registerPlugin: () => ({ checkPermissions: () => phone.steps === 'silent' ? rest : phone }),
}))
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: plugin({
    checkPermissions: async () => {
      if (phone.location === 'off') throw refusal('OS-PLUG-GLOC-0007')
      return phone
    },
    requestPermissions: async () => ({ location: phone.answer, coarseLocation: phone.answer }),
  }),
}))
vi.mock('@capacitor-community/media', () => ({
  Media: plugin({ savePhoto: async () => { throw refusal(phone.adding === 'granted' ? 'downloadError' : 'accessDenied') } }),
}))

const { authorize, getSetting } = await import('./permissions')

beforeEach(() => void Object.assign(phone, asked))

test.each<[string, Partial<typeof phone>, Scope, boolean | undefined]>([
  ['never asked', { steps: 'silent' }, 'scope.userLocation', undefined],
  ['refused once, may be asked again', { location: 'prompt-with-rationale' }, 'scope.userLocation', undefined],
  ['only roughly', { location: 'denied', coarseLocation: 'granted' }, 'scope.userLocation', true],
  ['pictures may be added', {}, 'scope.writePhotosAlbum', true],
  ['pictures may not be added', { adding: 'denied' }, 'scope.writePhotosAlbum', false],
  ['Android needs no leave to add pictures', { platform: 'android', adding: 'denied' }, 'scope.writePhotosAlbum', true],
  ['steps are kept back', { steps: 'denied' }, 'scope.steps', false],
])('%s', async (_, state, scope, allowed) => {
  Object.assign(phone, state)
  const { authSetting, off } = await new Promise<Settings>(success => getSetting({ scope, success }))
  expect(authSetting[scope]).toBe(allowed)
  expect(off).toBeUndefined()
})

test('a phone whose location is switched off says so', async () => {
  phone.location = 'off'
  const { off } = await new Promise<Settings>(success => getSetting({ scope: 'scope.userLocation', success }))
  expect(off).toContain('定位服务已关闭')
})

test.each([
  ['granted', 'authorize:ok'],
  ['denied', 'authorize:fail auth deny'],
])('asked, the shopper answers "%s"', async (answer, expected) => {
  phone.answer = answer
  const message = await new Promise(done => authorize({ scope: 'scope.userLocation', complete: ({ errMsg }) => done(errMsg) }))
  expect(message).toBe(expected)
})
