// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { goodsNamed } from '../../../../demo/data/goods.ts'
import { offerOf, runningSlot } from '../../../../demo/flash-sale.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { address, readRecord } from '@/core/address'
import { logIn } from '@/core/session'
import { currentPage } from '@/platform/stack'

const tap = async (text: string) => {
  // The whole trimmed label has to match, unlike a search for a part of it.
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === text)!.click()
  await settled(60)
}

/** A minute after a slot has begun nothing is sold out. */
const clock = Date.now
/**
 * The slot begins at a time in seconds, the clock counts milliseconds. If it began 600,000 ms ago,
 * early is -540,000.
 */
const early = runningSlot().begins * 1000 + 60_000 - clock()
// The mock calls the saved clock, as Date.now would call the mock again; time still runs on, only
// shifted.
vi.spyOn(Date, 'now').mockImplementation(() => clock() + early)

test('a scanned code names a goods, and everything after that its offer in the sale', async () => {
  const goods = goodsNamed('notebook')
  logIn(openSession(shoppers[0]!))
  // Not awaited yet, so that fetch is wrapped in time to record what the opening page asks for.
  const opened = openClient(address('/miaosha/details/details', { scene: `uid:3,gid:${goods.id}` }))
  const asked: string[] = []
  const shop = globalThis.fetch
  globalThis.fetch = (input, init) => {
    const { searchParams: sent } = new URL(String(input), 'http://localhost')
    // A missing scene_type is null, which join turns into nothing; hence the space at the end of
    // some expected entries.
    asked.push([sent.get('r'), sent.get('id') ?? sent.get('goods_id'), sent.get('scene_type')].join(' '))
    return shop(input, init)
  }
  await opened
  await soon(() => expect(document.querySelector('.sale')?.textContent).toContain('距离结束仅剩'))
  const { id, price } = offerOf(goods)!
  // Only the scanned id is that of the goods; the comments and attributes are asked for by the
  // offer's id.
  expect(asked).toContain(`api/miaosha/details ${goods.id} 1`)
  expect(asked).toContain(`api/miaosha/comment-list ${id} `)
  expect(document.querySelector('.prices')!.textContent).toContain(price.toFixed(2))

  await tap('立即购买')
  // The first tap on 立即购买 leads to the choice of attributes, and the second one goes on to the
  // order.
  await tap('墨蓝')
  expect(asked).toContain(`api/default/goods-attr-info ${id} `)
  await tap('立即购买')
  await soon(() => expect(currentPage()!.route).toBe('miaosha/order-submit/order-submit'))
  // The order names the offer, but its attribute still derives from the goods: goods 7 would give
  // 7001.
  expect(readRecord(currentPage()!.options.goods_info)).toMatchObject({ goods_id: id, num: 1, attr: [{ attr_id: goods.id * 1000 + 1 }] })
})
