import { expect, test } from 'vitest'
import type { CheckoutMerchant } from './merchant'
import { priceOf } from './price'

const nothing = { goods_list: [], shop_list: [], coupon_list: [] }
const shop: CheckoutMerchant = { ...nothing, mch_id: 0, level_price: '100', express_price: '10', offline: 0, integral: { forehead: 5 } }
const goods = [{ goods_id: 7, cat_id: [11, 1], price: '20' }, { goods_id: 8, cat_id: [12], price: '30' }]
const coupon = (sub_price: number, scope: object = {}) => ({ picker_coupon: { sub_price, ...scope }, goods_list: goods, integral: undefined })
const fetched = { offline: 1 } as const

test.each<[string, CheckoutMerchant[], string, string]>([
  ['points and postage', [shop], '105.00', '110.00'],
  ['fetched: no postage', [{ ...shop, ...fetched }], '95.00', '100.00'],
  ['a coupon takes off no more than its goods cost', [{ ...shop, ...coupon(30, { appoint_type: 1, cat_id_list: ['11', '1'] }) }], '90.00', '90.00'],
  ['a coupon for goods that cost more', [{ ...shop, ...coupon(30, { appoint_type: 1, cat_id_list: [11, 12] }) }], '80.00', '80.00'],
  ['a coupon for named goods', [{ ...shop, ...coupon(25, { appoint_type: '2', goods_id_list: ['7'] }) }], '90.00', '90.00'],
  ['a coupon that matches no row counts in full', [{ ...shop, ...coupon(30, { appoint_type: 1, cat_id_list: [99] }) }], '80.00', '80.00'],
  ['never below nothing', [{ ...shop, ...coupon(50), level_price: 30, express_price: 8 }], '0.00', '0.00'],
  ['what one seller has left over helps the next', [{ ...shop, ...coupon(50), level_price: 30, express_price: 0 }, { ...shop, mch_id: 3, integral: undefined }], '90.00', '90.00'],
  ['nothing ordered', [], '0.00', '0.00'],
  ['an empty record', [{ ...nothing, mch_id: 0 }], '0.00', '0.00'],
])('%s', (_, merchants, withPoints, without) => {
  expect([priceOf(merchants, 1).new_total_price, priceOf(merchants, 2).new_total_price]).toEqual([withPoints, without])
})

test('only what is delivered can be refused for its area or its amount', () => {
  const refused = { ...shop, is_area: '1', offer_rule: { is_allowed: '1', msg: '30元起送' } }
  expect(priceOf([refused, { ...shop, mch_id: 1 }], 1)).toMatchObject({ is_area: 1, offer_rule: { msg: '30元起送' } })
  expect(priceOf([{ ...refused, ...fetched }], 1)).toMatchObject({ is_area: 0, offer_rule: {} })
})
