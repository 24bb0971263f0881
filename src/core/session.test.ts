// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { logIn } from './session'

test('only the same shopper finds a picked address again', () => {
  logIn({ id: 1, access_token: 't1' })
  storage.set('PICKER_ADDRESS', { id: 3 })
  logIn({ id: 1, access_token: 't2' })
  expect(storage.get('PICKER_ADDRESS')).toEqual({ id: 3 })
  logIn({ id: 2, access_token: 't3' })
  expect(storage.get('PICKER_ADDRESS')).toBe('')
})
