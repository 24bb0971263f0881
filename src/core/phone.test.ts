import { expect, test } from 'vitest'
import { isPhone } from './phone'

test.each([
  ['12345', false], ['123456', true], ['13800000001', true], ['021-62489907', true], ['12-3456789', true], ['+86 138 0000 0001', true],
  ['1234567890123', true], ['02-12345', false], ['abcdefg', false], ['', false],
])('%s: %s', (text, good) => {
  expect(isPhone(text)).toBe(good)
})
