import { expect, test } from 'vitest'
import { typedAmount } from './detail-record'

test.each([
  ['5', '5.00'], ['12.5', '12.50'], ['1,5', '1.50'], ['3.456', '3.46'],
  ['8元', '8.00'], ['0', ''], ['0.001', ''], ['-3', ''], ['abc', ''], ['', ''],
])('"%s" is sent as "%s"', (typed, sent) => {
  expect(typedAmount(typed)).toBe(sent)
})
