import { expect, test, vi } from 'vitest'

const phone = { platform: 'ios', location: 'prompt', coarseLocation: 'prompt', photos: 'prompt', steps: 'prompt', answer: 'granted' }
vi.mock('@capacitor/core', () => ({
  Capacitor: { isNativePlatform: () => true, getPlatform: () => phone.platform },
  registerPlugin: () => ({
    checkPermissions: async () => {
      if (phone.steps === 'no plug-in') throw new Error('"Steps.checkPermissions()" is not implemented on android')
      return phone
    },
  }),
}))
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: {
    checkPermissions: async () => {
      if (phone.location === 'off') throw new Error('Location services are not enabled')
      return phone
    },
    requestPermissions: async () => { phone.location = phone.answer },
  },
}))
vi.mock('@capacitor/camera', () => ({
  Camera: {
    checkPermissions: async () => phone,
    requestPermissions: async () => { phone.photos = phone.answer },
  },
}))

const { authorize, getSetting } = await import('./permissions')
type Settings = Parameters<NonNullable<Parameters<typeof getSetting>[0]['success']>>[0]
const settings = async () => (await new Promise<Settings>(success => getSetting({ success }))).authSetting

test.each([
  ['never asked', { location: 'prompt', photos: 'prompt' }, {}],
  ['refused once, may be asked again', { location: 'prompt-with-rationale', photos: 'denied' }, { 'scope.writePhotosAlbum': false }],
  ['only roughly', { location: 'denied', coarseLocation: 'granted' }, { 'scope.userLocation': true }],
  ['some pictures', { photos: 'limited' }, { 'scope.writePhotosAlbum': true }],
  ['location switched off', { location: 'off' }, { 'scope.userLocation': false }],
  ['steps are kept back', { steps: 'denied' }, { 'scope.steps': false }],
  ['nothing counts steps', { steps: 'no plug-in' }, { 'scope.steps': true }],
  ['Android needs no leave to add pictures', { platform: 'android', photos: 'denied' }, { 'scope.writePhotosAlbum': true }],
])('%s', async (_, state, expected) => {
  Object.assign(phone, { platform: 'ios', location: 'prompt', coarseLocation: 'prompt', photos: 'prompt', steps: 'prompt' }, state)
  expect(await settings()).toEqual(expected)
})

test.each([
  ['granted', 'authorize:ok'],
  ['denied', 'authorize:fail auth deny'],
])('asked, the shopper answers "%s"', async (answer, expected) => {
  Object.assign(phone, { platform: 'ios', location: 'prompt', coarseLocation: 'prompt', answer })
  const message = await new Promise(done => authorize({ scope: 'scope.userLocation', complete: ({ errMsg }) => done(errMsg) }))
  expect(message).toBe(expected)
})
