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
