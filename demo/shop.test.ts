/*
 * Runs the sample shop end to end: requests go through the same entry point as a client's, while
 * the tests also reach into its orders, shoppers and coupons to set up cases and check results.
 * All tests share that in-memory state, one session and one clock, so a moment set in one test
 * still holds when the next begins.
 */
import { expect, test, vi } from 'vitest'
import type { Envelope } from './answers.ts'
import { goodsNamed } from './data/goods.ts'
import { serviceNamed } from './data/services.ts'
import { couponStatus, coupons, giveCoupon } from './data/coupons.ts'
import { offerOf, runningSlot } from './flash-sale.ts'
import { lineOf, orders, paidFor, payableUntil, payOrder, placeOrder } from './order-book.ts'
import { shop } from './shop.ts'
import { openSession, shoppers } from './shoppers.ts'

// Only Date is faked. It stands still until a test sets it, while setTimeout stays real, so code
// that awaits a timer still finishes.
vi.useFakeTimers({ toFake: ['Date'] })
const { access_token } = openSession(shoppers[0]!)

async function ask<Data = unknown>(r: string, fields: Record<string, unknown> = {}): Promise<Envelope & { data: Data }> {
  // Objects travel as JSON text inside a query field, everything else as plain text. The route and
  // token are spread last, so fields can't replace them.
  const texts = Object.entries({ ...fields, r: 'api/' + r, access_token })
    .map(([name, value]) => [name, typeof value === 'object' ? JSON.stringify(value) : String(value)])
  return (await shop('http://shop/web/index.php?' + String(new URLSearchParams(texts)))).json() as Promise<Envelope & { data: Data }>
}

test('takes a booking whose options come back with gaps', async () => {
  const form_list = {
    0: { type: 'text', name: '联系人', default: '林小满' },
    2: { type: 'checkbox', name: '需要准备', default: { 0: { name: '围裙', selected: 0 }, 4: { name: '素食茶点', selected: 1 } } },
  }
  expect(await ask('book/submit', { gid: serviceNamed('window').id, attr: {}, form_list })).toMatchObject({ code: 0 })
  expect(orders[0]!.answers).toMatchObject([{ value: '林小满' }, { value: '素食茶点' }])
})

test('offers no coupon in the flash sale that the price there is too low for', async () => {
  vi.setSystemTime(runningSlot().begins * 1000) // nothing is sold out yet
  const { id } = offerOf(goodsNamed('candle'))!
  const { data } = await ask<{ coupon_list: unknown[] }>('miaosha/submit-preview', { goods_info: { goods_id: id, num: 1 } })
  expect(data.coupon_list).toEqual([])
})

test('takes no payment for the order of a group after its time is up', async () => {
  const order = orders.find(({ kind, state }) => kind === 'group' && state === 0)!
  // One millisecond past the limit is the earliest moment that must be refused.
  vi.setSystemTime(payableUntil(order).getTime() + 1)
  expect(await ask('group/pay-data', { order_id: order.id, pay_type: 'BALANCE_PAY' })).toMatchObject({ code: 1 })
})

test('pays back what was paid, and points as soon as the order is cancelled', async () => {
  const shopper = shoppers[0]!
  const lines = [lineOf(goodsNamed('candle').id, 1, 60), lineOf(goodsNamed('tea').id, 2, 20)]
  const order = placeOrder(shopper, {
    mch_id: 0, lines, goods_price: 100, express_price: 10, coupon: 20, integral: 10, total: 80, content: '',
  })
  // Of the 80 paid, 10 is postage. The other 70 is shared by line value, 60 to 40, which gives 42
  // and 28.
  expect([paidFor(order, 0), paidFor(order, 1)]).toEqual([42, 28])
  payOrder(order, 'WECHAT_PAY')
  const { integral } = shopper
  await ask('order/revoke', { order_id: order.id })
  vi.setSystemTime(Date.now() + 61_000)
  // The answer doesn't matter here: any request makes the shop catch up on its orders, now 61
  // seconds later.
  await ask('user/index')
  expect(shopper.integral).toBe(integral + 1000)
})

test('takes a coupon until its last day ends in China', () => {
  // This is 11:00 on 1 May in China, so one day lasts until midnight after 2 May there, 16:00 UTC.
  const coupon = giveCoupon(2, { ...coupons[0]!, days: 1 }, new Date('2030-05-01T03:00:00Z'))
  const statusAt = (moment: string) => {
    vi.setSystemTime(new Date(moment))
    return couponStatus(coupon)
  }
  expect([statusAt('2030-05-02T15:59:58Z'), statusAt('2030-05-02T16:00:00Z')]).toEqual([0, 2])
})
