// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openStorage, storage } from './storage'

const settled = () => new Promise(done => setTimeout(done, 10))

test('what is stored survives a restart and cannot be changed by its readers', async () => {
  await openStorage(() => {})
  storage.set('SHARE_SETTING', { level: 1 })
  Object.assign(storage.get('SHARE_SETTING') || {}, { level: 9 })
  expect(storage.get('SHARE_SETTING')).toEqual({ level: 1 })
  storage.remove('SHARE_SETTING')
  expect(storage.get('SHARE_SETTING')).toBe('')
})

test('a full storage says so and keeps the old value for the next start', async () => {
  const full = vi.fn()
  await openStorage(full)
  storage.set('ACCESS_TOKEN', 'old')
  await settled()
  const write = vi.spyOn(window.localStorage, 'setItem').mockImplementation(() => { throw new DOMException('full', 'QuotaExceededError') })
  storage.set('ACCESS_TOKEN', 'new')
  await settled()
  write.mockRestore()
  expect(full).toHaveBeenCalledOnce()
  expect(storage.get('ACCESS_TOKEN')).toBe('new')
  await openStorage(full)
  expect(storage.get('ACCESS_TOKEN')).toBe('old')
})

test('a page that the browser brings back as it stood knows what was stored since, unless that can\'t be read', async () => {
  const followed = vi.fn()
  await openStorage(() => {}, followed)
  storage.set('ACCESS_TOKEN', 'lin')
  storage.set('PARENT_ID', 7)
  await settled()
  localStorage.setItem('CapacitorStorage.ACCESS_TOKEN', '"gao"')
  localStorage.removeItem('CapacitorStorage.PARENT_ID')
  const comeBack = () => dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  comeBack()
  await vi.waitFor(() => expect(followed).toHaveBeenCalledOnce())
  expect([storage.get('ACCESS_TOKEN'), storage.get('PARENT_ID')]).toEqual(['gao', ''])

  const forbidden = vi.spyOn(window, 'localStorage', 'get').mockImplementation(() => { throw new DOMException('no', 'SecurityError') })
  comeBack()
  await vi.waitFor(() => expect(followed).toHaveBeenCalledTimes(2))
  forbidden.mockRestore()
  expect(storage.get('ACCESS_TOKEN')).toBe('gao')
})
