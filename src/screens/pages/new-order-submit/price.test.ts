/*
 * Checks what priceOf makes of made-up sellers: the total as a string, and the reasons against
 * ordering. Each list is priced twice, with integral_radio 1, which takes the points off, and with
 * 2, which leaves them. The sellers all derive from one base record, so a changed amount there
 * shifts most of the expected totals.
 */
import { expect, test } from 'vitest'
import type { CheckoutMerchant } from './merchant'
import { priceOf } from './price'

const nothing = { goods_list: [], shop_list: [], coupon_list: [] }
/**
 * With points this seller costs 100 + 10 - 5 = 105, without them 110.
 */
const shop: CheckoutMerchant = { ...nothing, mch_id: 0, level_price: '100', express_price: '10', offline: 0, integral: { forehead: 5 } }
const fetched = { offline: 1 } as const
/**
 * The first goods has two categories. A coupon that names both, 11 and 1, still counts its price
 * once: min(30, 20) = 20 comes off, and 110 - 20 leaves 90.
 */
const goods_list = [{ goods_id: 7, cat_id: [11, 1], price: '20' }, { goods_id: 8, cat_id: [12], price: '30' }]
/**
 * Without points both totals of a row are the same, so only the coupon makes a difference.
 */
const withCoupon = (sub_price: number, more: object = {}): CheckoutMerchant =>
  ({ ...shop, integral: undefined, goods_list, picker_coupon: { sub_price, ...more } })
/**
 * Comes to 30 - 50 + 8 = -12. The floor of zero applies to the sum and not to each seller, so the
 * 12 lower the next seller's 105 to 93 and 110 to 98.
 */
const overpaid = { ...withCoupon(50), level_price: 30, express_price: 8 }

test.each<[string, CheckoutMerchant[], string, string]>([
  ['points and postage', [shop], '105.00', '110.00'],
  ['fetched: no postage', [{ ...shop, ...fetched }], '95.00', '100.00'],
  ['a coupon takes off no more than its goods cost', [withCoupon(30, { appoint_type: 1, cat_id_list: ['11', '1'] })], '90.00', '90.00'],
  ['a coupon for goods that cost more', [withCoupon(30, { appoint_type: 1, cat_id_list: [11, 12] })], '80.00', '80.00'],
  ['a coupon for named goods', [withCoupon(25, { appoint_type: '2', goods_id_list: ['7'] })], '90.00', '90.00'],
  ['a coupon that matches no row counts in full', [withCoupon(30, { appoint_type: 1, cat_id_list: [99] })], '80.00', '80.00'],
  ['never below nothing', [overpaid], '0.00', '0.00'],
  ['what one seller has left over helps the next', [overpaid, { ...shop, mch_id: 3 }], '93.00', '98.00'],
  ['amounts with signs and commas', [{ ...shop, level_price: '￥1,299.00', express_price: '￥10.00' }], '1304.00', '1309.00'],
  ['nothing ordered', [], '0.00', '0.00'],
  ['an empty record', [{ ...nothing, mch_id: 0 }], '0.00', '0.00'],
])('%s', (_, merchants, withPoints, without) => {
  expect([priceOf(merchants, 1).new_total_price, priceOf(merchants, 2).new_total_price]).toEqual([withPoints, without])
})

test('only what is delivered can be refused for its area or its amount', () => {
  const refused = { ...shop, is_area: '1', offer_rule: { is_allowed: '1', msg: '30元起送' } }
  // The second seller has no rule of its own, and the search from the end passes over it to the
  // one that refuses.
  expect(priceOf([refused, { ...shop, mch_id: 1 }], 1)).toMatchObject({ is_area: 1, offer_rule: { msg: '30元起送' } })
  // Pickup takes the seller out before area and rule are looked at, which leaves 0 and an empty
  // rule.
  expect(priceOf([{ ...refused, ...fetched }], 1)).toMatchObject({ is_area: 0, offer_rule: {} })
})
