/*
 * Checks isPhone against texts in many spellings, each with the verdict that it must give.
 */
import { expect, test } from 'vitest'
import { isPhone } from './phone'

// Nine digits must follow the 13 of a mobile number: 1380000000 has eight and 138000000011 ten, so
// both are refused as mistyped, though their length would pass.
test.each([
  ['12345', false], ['123456', true], ['13800000001', true], ['021-62489907', true], ['12-3456789', true], ['+86 138 0000 0001', true],
  ['1234567890123', true], ['02-12345', false], ['abcdefg', false], ['', false],
  ['1380000000', false], ['138-0000-000', false], ['138-0000000', false], ['+86 138 0000 000', false], ['1380000000 林', false],
  ['138000000011', false], ['13800000001-1234', true], ['13800000001（林）', true],
  ['02162489907', true], ['62489907', true], ['4008206677', true], ['+86 10 6248 9907', true],
  ['138-0000-0001-1', true], ['1-415-555-2671', true],
  ['+85291234567', true], ['+1 415 555 2671', true], ['+1 305 555 267', true], ['8613800000', true], ['0912345678', true],
])('%s: %s', (text, good) => {
  expect(isPhone(text)).toBe(good)
})
