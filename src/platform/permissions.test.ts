import { beforeEach, expect, test, vi } from 'vitest'
import type { Scope, Settings } from './permissions'

const asked = { platform: 'ios', adding: 'granted', steps: 'prompt' }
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
vi.mock('@capacitor-community/media', () => ({
  Media: plugin({ savePhoto: async () => { throw refusal(phone.adding === 'granted' ? 'downloadError' : 'accessDenied') } }),
}))

const { authorize, getSetting } = await import('./permissions')

beforeEach(() => void Object.assign(phone, asked))

test.each<[string, Partial<typeof phone>, Scope, boolean | undefined]>([
  ['never asked', {}, 'scope.steps', undefined],
  ['refused once, may be asked again', { steps: 'prompt-with-rationale' }, 'scope.steps', undefined],
  ['pictures may be added', { steps: 'silent' }, 'scope.writePhotosAlbum', true],
  ['pictures may not be added', { adding: 'denied' }, 'scope.writePhotosAlbum', false],
  ['Android needs no leave to add pictures', { platform: 'android', adding: 'denied' }, 'scope.writePhotosAlbum', true],
  ['steps are kept back', { steps: 'denied' }, 'scope.steps', false],
])('%s', async (_, state, scope, allowed) => {
  Object.assign(phone, state)
  const { authSetting } = await new Promise<Settings>(success => getSetting({ scope, success }))
  expect(authSetting[scope]).toBe(allowed)
})

test.each([
  ['granted', 'authorize:ok'],
  ['denied', 'authorize:fail auth deny'],
])('asked, the shopper answers "%s"', async (answer, expected) => {
  phone.adding = answer
  const message = await new Promise(done => authorize({ scope: 'scope.writePhotosAlbum', complete: ({ errMsg }) => done(errMsg) }))
  expect(message).toBe(expected)
})
