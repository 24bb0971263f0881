// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { makePhoneCall, preparePhone } from './device'
import { line } from './http'

test.each([
  ['021-6248 9907', 'tel:02162489907'],
  [' +86 139 1234 5678', 'tel:%2B8613912345678'],
  ['400-800-1234 转 2', 'tel:4008001234'],
  ['电话：（021）62489907／62489908', 'tel:02162489907'],
  ['\u202A+86 21-5555 0000\u202C', 'tel:%2B862155550000'],
  ['**21*13900000000#', 'tel:2113900000000'], // dialled as it stands, it would forward the shopper's calls
  ['+1 (415)-555-0132', 'tel:%2B14155550132'],
  ['021（62489907）（8001）', 'tel:02162489907'],
  ['400-820-8820（9:00-21:00）', 'tel:4008208820'],
  ['24小时热线 +86（21）6248 9907 9-21点', 'tel:%2B862162489907'],
  ['7x24小时 400-820-8820', 'tel:4008208820'],
  ['24/7 400-820-8820', 'tel:4008208820'],
  ['热线1：021-6248 9907 热线2：021-6248 9908', 'tel:02162489907'],
  ['138 0000 0001 139 0000 0002', 'tel:13800000001'],
  ['客服', '没有电话号码'],
])('%s is dialled as a number', async (phoneNumber, outcome) => {
  const opened = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) { told = this.href })
  let told = ''
  await new Promise(done => makePhoneCall({ phoneNumber, fail: ({ errMsg }) => { told = errMsg }, complete: done }))
  expect(told).toBe(outcome)
  opened.mockRestore()
})

test.each([true, false])('a page that the browser brings back asks again only where an answer got lost (%s)', async lost => {
  vi.useFakeTimers()
  await preparePhone()
  const asked = vi.fn(() => { line.lost = false })
  addEventListener('online', asked)
  line.lost = lost
  dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  await vi.advanceTimersByTimeAsync(5000)
  removeEventListener('online', asked)
  vi.useRealTimers()
  expect(asked).toHaveBeenCalledTimes(Number(lost))
})
