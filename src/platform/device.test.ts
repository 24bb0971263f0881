// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { makePhoneCall } from './device'

test.each([
  ['021-6248 9907', 'tel:02162489907'],
  [' +86 139 1234 5678', 'tel:%2B8613912345678'],
  ['**21*13900000000#', 'tel:2113900000000'], // dialled as it stands, it would forward the shopper's calls
  ['客服', '没有电话号码'],
])('%s is dialled as a number', async (phoneNumber, outcome) => {
  const opened = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) { told = this.href })
  let told = ''
  await new Promise(done => makePhoneCall({ phoneNumber, fail: ({ errMsg }) => { told = errMsg }, complete: done }))
  expect(told).toBe(outcome)
  opened.mockRestore()
})
