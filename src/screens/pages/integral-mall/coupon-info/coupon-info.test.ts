// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { pointsCoupons } from '../../../../../demo/data/points-coupons.ts'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../../tests/client'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'

/**
 * Read when a payment is asked for, so a test can change it between two exchanges on the same
 * page.
 */
let ending: string
/** Keeps back what the payment service tells the shop. */
let heard: Promise<void> | undefined
// Vitest lifts this call above the imports. That works because `ending` and `heard` are only read
// inside `requestPayment`, long after they have been declared.
vi.mock('@/platform/payment', () => ({
  canPay: () => true,
  async requestPayment({ package: order }: { package: string }): Promise<object> {
    const tell = () => fetch('/web/index.php?r=api/sample/pay&package=' + order)
    // `heard` goes before `ending`: where it is set, the payment returns at once and the shop is
    // told when the promise resolves. Otherwise the shop is told before the return if the ending
    // is "paid", and not at all for another ending.
    if (heard) void heard.then(tell)
    else if (ending === 'paid') await tell()
    return { ending }
  },
}))

const lin = shoppers[0]!
beforeEach(() => {
  feedback.modals.length = 0
  logIn(openSession(lin))
})

const text = () => document.querySelector('.page')!.textContent!
async function exchange(coupon_id: number): Promise<void> {
  await openClient('/pages/integral-mall/coupon-info/index?coupon_id=' + coupon_id)
  document.querySelector<HTMLElement>('footer button')!.click()
  await settled()
}
const result = () => document.querySelector('[role=dialog]')?.textContent

test('a coupon that costs money is only exchanged once it is paid', async () => {
  ending = 'failed'
  await exchange(103)
  expect(feedback.modals[0]!.content).toBe('需要500积分+￥9.9')
  feedback.modals[0]!.answer(true)
  await settled()
  expect(feedback.modals[0]!.content).toBe('订单尚未支付')
  feedback.modals[0]!.answer(true)
  await settled()
  expect(text()).toContain('总剩余74张')
  // The failed payment has taken neither points nor a coupon, so the second try starts from the
  // same figures.
  expect(lin.integral).toBe(3260)

  ending = 'paid'
  document.querySelector<HTMLElement>('footer button')!.click()
  feedback.modals[0]!.answer(true)
  await settled()
  expect(result()).toContain('兑换成功')
  expect(text()).toContain('总剩余73张')
  // 3260 − 500 = 2760 points, and 74 − 1 = 73 coupons. The stored user record has to follow as
  // well.
  expect(lin.integral).toBe(2760)
  expect(storage.get('USER_INFO')).toMatchObject({ integral: 2760 })
})

test('a coupon isn\'t paid again while the shop hasn\'t heard of its payment, but once it has', async () => {
  let hear = () => {}
  // The executor runs at once, so `hear` is already the real resolver when the exchange starts.
  heard = new Promise(done => { hear = done })
  ending = 'paid'
  // Gives back the 500 points that the test before has spent.
  lin.integral = 3260
  await exchange(103)
  feedback.modals[0]!.answer(true)
  await settled()
  // The payment's own ending is enough for this, though the shop knows nothing yet.
  expect(result()).toContain('兑换成功')
  const left = /总剩余\d+张/.exec(text())![0]
  // Opens the client anew, so the pending payment has to be remembered beyond the page. No
  // question may come up, only the toast.
  await exchange(103) // also after a restart
  expect([feedback.modals, feedback.toast?.title]).toEqual([[], '付款正在确认，请稍候'])
  hear()
  await soon(() => expect(text()).not.toContain(left))
  // Allows one exchange more, so that a reached limit can't be what keeps the question away.
  pointsCoupons.find(({ id }) => id === 103)!.each++
  await exchange(103)
  expect(feedback.modals[0]?.content).toBe('需要500积分+￥9.9')
})

test('a coupon that is out of reach isn\'t asked for', async () => {
  await exchange(105)
  expect(result()).toBe('兑换失败！当前积分不足')
  // The refusal comes before the question about the cost, so nothing was put to the shopper.
  expect(feedback.modals).toEqual([])
})
