// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from './feedback'

/** An Android phone, and what the shopper has allowed. */
const phone = { location: 'granted', coarseLocation: 'granted', hasMap: true }
vi.mock('@capacitor/core', () => ({ Capacitor: { getPlatform: () => 'android', isNativePlatform: () => true } }))
let leave = (): void => {}
vi.mock('@capacitor/app', () => ({
  App: { addListener: async (_: string, listener: () => void) => {
    leave = listener
    return { remove: async () => {} }
  } },
}))
const find = vi.fn(async (_: object) => ({ coords: { latitude: 31, longitude: 121 } }))
vi.mock('@capacitor/geolocation', () => ({
  Geolocation: {
    checkPermissions: async () => {
      if (phone.location === 'off') throw Object.assign(new Error(), { code: 'OS-PLUG-GLOC-0007' })
      return phone
    },
    getCurrentPosition: find,
  },
}))

/** What was handed to the phone. Where an app takes it, the client leaves the screen. */
const opened: string[] = []
vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
  opened.push(this.href.split(/[:?]/).slice(0, 2).join(':'))
  if (phone.hasMap) setTimeout(leave, 300)
})

const { chooseLocation, getLocation, navigate } = await import('./location')

beforeEach(() => {
  Object.assign(phone, { location: 'granted', coarseLocation: 'granted', hasMap: true })
  opened.length = 0
  find.mockClear()
})

test.each([
  [true, ['geo:31,121']],
  [false, ['geo:31,121', 'https://www.openstreetmap.org/directions']],
])('a place opens in the phone\'s map (%s), or else in a page', async (hasMap, addresses) => {
  vi.useFakeTimers()
  phone.hasMap = hasMap
  void navigate({ latitude: 31, longitude: 121, name: '', address: '' })
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  expect(opened).toEqual(addresses)
})

test.each([
  ['the precise place is allowed', 'granted', 'granted', true],
  ['nobody was asked', 'prompt', 'prompt', true],
  ['only the approximate place is allowed', 'denied', 'granted', false],
])('%s', async (_, location, coarseLocation, enableHighAccuracy) => {
  Object.assign(phone, { location, coarseLocation })
  await new Promise(complete => getLocation({ complete }))
  expect(find).toHaveBeenCalledWith(expect.objectContaining({ enableHighAccuracy }))
})

test('where the phone\'s location is off, nobody waits for it', async () => {
  phone.location = 'off'
  const { errMsg } = await new Promise<{ errMsg: string }>(fail => getLocation({ fail }))
  expect(errMsg).toContain('请打开定位')
  expect(find).not.toHaveBeenCalled()
})

test('whoever leaves the page while the phone looks for its place gets no map over the next one', async () => {
  const end = new Promise<{ errMsg: string }>(fail => chooseLocation({ fail }))
  feedback.page++
  expect((await end).errMsg).toContain('cancel')
})

test.each([
  ['', 1],
  ['https://tiles.example/{z}/{x}/{y}.png', 0],
])('OpenStreetMap is asked for an address only where it draws the map, too (%j)', async (tiles, times) => {
  vi.stubEnv('VITE_SITE_ROOT', 'https://mall.example')
  vi.stubEnv('VITE_MAP_TILES', tiles)
  vi.resetModules()
  const ask = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ address: { road: '愚园路' } }))
  const { addressAt } = await import('./location')
  expect(await addressAt({ latitude: 31, longitude: 121 })).toBe(times ? '愚园路' : '')
  expect(ask).toHaveBeenCalledTimes(times)
  ask.mockRestore()
  vi.unstubAllEnvs()
})
