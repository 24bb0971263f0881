// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { variantsOf } from '../../../../demo/data/goods-details.ts'
import { goodsNamed } from '../../../../demo/data/goods.ts'
import { offerOf, soldOf } from '../../../../demo/flash-sale.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { address } from '@/core/address'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'

/** A minute after a slot has begun nothing is sold out. The shop's older orders go by the same clock. */
const early = vi.hoisted(() => {
  // vi.hoisted runs this before the imports, so modules that read the date while they load already
  // get the fake one. Timers stay real, and the clock moves on from here.
  const now = new Date('2026-03-10T12:01+08:00')
  vi.useFakeTimers({ toFake: ['Date'], now, shouldAdvanceTime: true })
  return now
})

/** How many were sold by then, together with what the test has bought since: others buy all the time. */
function soldLamps(): number {
  const now = Date.now()
  // The count depends on the time, so the clock is turned back for this one reading and then
  // restored. Nothing is awaited in between, so no other code runs at the earlier time.
  vi.setSystemTime(early)
  const sold = soldOf(offerOf(goodsNamed('lamp'))!)
  vi.setSystemTime(now)
  return sold
}

const lin = shoppers[0]!
/**
 * Filled by the wrapper in open() with the fields of the last order that was sent.
 */
let posted: URLSearchParams
beforeEach(() => {
  feedback.modals.length = 0
  logIn(openSession(lin))
})

async function open(slug: string, num = 1): Promise<void> {
  const goods = goodsNamed(slug)
  // The sale knows the goods by the id of its offer, not by that of the goods itself. The first
  // variant stands for the shopper's choice.
  const goods_info = { goods_id: offerOf(goods)!.id, num, attr: variantsOf(goods)[0]!.attr }
  await openClient(address('/miaosha/order-submit/order-submit', { goods_info }))
  const shop = globalThis.fetch
  globalThis.fetch = (input, init) => {
    // Requests to this address that aren't a POST pass without being kept, so posted holds just
    // the order itself.
    if (String(input).includes('miaosha/submit') && init?.method === 'POST') posted = new URLSearchParams(String(init.body))
    return shop(input, init)
  }
  await settled()
}
async function tap(label: string): Promise<void> {
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === label)!.click()
  await settled()
}
const total = () => document.querySelector('footer .total')!.textContent

test('a lamp is bought at the price of the sale, with a member\'s discount and without points', async () => {
  await open('lamp')
  expect(total()).toBe('总计：￥197.50') // 230.00 less 5% and 21.00 in points
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  await settled()
  // Without points the 21.00 are due again: 197.50 + 21.00 = 218.50, which is 230.00 less the
  // member's 11.50.
  expect(total()).toBe('总计：￥218.50')
  // 提交 is tapped twice: once before the way of payment is chosen, and once after it, which leads
  // to the question with the amount.
  await tap('提交')
  await tap('余额支付')
  // Read right before the purchase and compared after it. Both readings are for the same early
  // minute, so the difference of one can only be this lamp.
  const sold = soldLamps()
  await tap('提交')
  await soon(() => expect(feedback.modals[0]?.content).toBe('是否确定使用余额支付（￥218.50）'))
  feedback.modals[0]!.answer(true)
  await soon(() => expect(currentPage()!.route).toBe('miaosha/order/order'))
  expect(Object.fromEntries(posted)).toMatchObject({ offline: '0', address_id: '1', use_integral: '2', payment: '3' })
  expect(currentPage()!.options).toEqual({ status: '-1' })
  await soon(() => expect(document.querySelector('article')?.textContent).toContain('￥218.50'))
  expect(soldLamps()).toBe(sold + 1)
})

test('what the sale doesn\'t allow leads back, with the shop\'s words', async () => {
  await open('candle', 500)
  // The refusal comes while the page opens, before anything is tapped. beforeEach has emptied the
  // modals, so the first one belongs to this test.
  expect(feedback.modals[0]?.content).toBe('商品库存不足，请选择其它规格或数量')
})
