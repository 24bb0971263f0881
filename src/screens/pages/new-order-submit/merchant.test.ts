/*
 * Runs the checkout's per-seller functions on small made-up records. The first tests pass a new
 * preview and an earlier record through withInputs, which pairs them by mch_id and decides what of
 * the shopper's choices survives. Its result then goes through asOrdered, to see which values are
 * filled in before an order is posted. The rest checks needsAddress and isPriced on whole lists of
 * sellers, since both judge an order as a whole.
 */
import { expect, test } from 'vitest'
import { asOrdered, isPriced, needsAddress, withInputs, type CheckoutMerchant, type MerchantPreview } from './merchant'

const near = { id: 1, name: '近', is_default: 1 }
const far = { id: 2, name: '远', is_default: 0 }
const coupon = { id: 5, user_coupon_id: 50, sub_price: '20' }
const nothing = { goods_list: [], shop_list: [], coupon_list: [] }
/**
 * Three goods, so that show_length comes out as max(0, 3 - 1) = 2.
 */
const fresh: MerchantPreview = {
  mch_id: 0, send_type: 0, goods_list: [{}, {}, {}], shop_list: [near, far], coupon_list: [coupon], shop: false, picker_coupon: false,
}

// Each row holds what the shopper had before, what the new preview changes, and what must come
// out. Where send_type allows one way only, it beats the earlier choice: '1' turns offline 1 into
// 0, and '2' gives 1 without any choice.
test.each<[string, Partial<CheckoutMerchant>, Partial<MerchantPreview>, object]>([
  ['the chosen store wins over the default one', { shop: far }, {}, { shop: far }],
  ['a store that is gone gives way', { shop: { id: 9 } }, {}, { shop: near }],
  ['a single store is chosen at once', {}, { shop_list: [far] }, { shop: far }],
  ['without a default the shopper chooses', {}, { shop_list: [far, { id: 3 }] }, { shop: false }],
  ['a coupon stays while it is offered', { picker_coupon: { ...coupon } }, {}, { picker_coupon: coupon }],
  ['another coupon of the same kind is not the same', { picker_coupon: { ...coupon, user_coupon_id: 51 } }, {}, { picker_coupon: false }],
  ['a refused coupon stays refused', { picker_coupon: false }, { picker_coupon: coupon }, { picker_coupon: false }],
  ['entries stay', { content: '轻放', offline_name: '林' }, {}, { content: '轻放', offline_name: '林', show_length: 2, show: false }],
  ['the way of delivery stays', { offline: 1 }, {}, { offline: 1 }],
  ['pickup only', {}, { send_type: '2' }, { offline: 1 }],
  ['delivery only', { offline: 1 }, { send_type: '1' }, { offline: 0 }],
  ['lists with gaps', {}, { shop_list: { 0: near, 2: far }, goods_list: null }, { shop_list: [near, far], goods_list: [] }],
])('%s', (_, before, now, outcome) => {
  // The earlier record says '0' where the preview says 0, so entries survive only if the ids are
  // compared regardless of their type. Just the fields named in the outcome are compared.
  expect(withInputs({ ...fresh, ...now }, [{ ...nothing, mch_id: '0', ...before }])).toMatchObject(outcome)
})

// Neither undefined nor null counts as a choice: both fall through to the preview's coupon. A
// false would stay, as that is the shopper's refusal.
test.each([undefined, null])('a coupon that the server chooses only later, after %j, holds', first => {
  const before = withInputs({ ...fresh, picker_coupon: first })
  expect(withInputs({ ...fresh, picker_coupon: coupon }, [before]).picker_coupon).toEqual(coupon)
})

test.each([undefined, null, ''])('what nobody has touched is ordered as empty or false where the preview tells %j', told => {
  const preview = { mch_id: 0, shop: told, picker_coupon: told, content: told, offline_name: told, offline_mobile: told }
  // The trip through JSON drops keys that are undefined, as posting would, so a field that
  // asOrdered leaves undefined fails here.
  expect(JSON.parse(JSON.stringify(asOrdered(withInputs(preview as MerchantPreview))))).toMatchObject({
    shop: false, picker_coupon: false, content: '', offline_name: '', offline_mobile: '',
  })
})

test('only an order of the shop alone that is fetched needs no address', () => {
  const own: CheckoutMerchant = { ...nothing, mch_id: 0, offline: 1 }
  const other = { ...own, mch_id: 2 }
  // Each of the other lists breaks one condition: a second seller, delivery instead of pickup, or
  // a seller other than 0.
  expect([[own], [own, other], [{ ...own, offline: 0 as const }], [other]].map(needsAddress)).toEqual([false, true, true, true])
})

// The two flags are the results with an address and without one. A missing or unreadable
// express_price matters only with an address, and not where send_type is 2.
test.each<[string, Partial<CheckoutMerchant>[], boolean, boolean]>([
  ['a free delivery', [{ level_price: '5.00', express_price: null }], true, true],
  ['a seller without a price', [{ level_price: '5.00', express_price: 0 }, { express_price: 0 }], false, false],
  ['a goods for nothing', [{ goods_list: [{ goods_id: 1 }] }], true, true],
  ['a goods whose price is lost on the way', [{ goods_list: [{ price: '5.00' }] }], false, false],
  ['goods that have gone', [{ level_price: '0.00', goods_list: [] }], false, false],
  ['a delivery without a price', [{ level_price: '5.00' }], true, true],
  ['a delivery priced in words', [{ level_price: '5.00', express_price: '待定' }], false, true],
  ['what can only be fetched', [{ level_price: '5.00', send_type: '2', express_price: '待定' }], true, true],
  ['nothing', [], false, false],
])('the price of an order is known, with an address and without: %s', (_, sellers, sent, open) => {
  // The position becomes the mch_id, and a row without a goods_list of its own gets one goods at
  // 5.00.
  const mch_list = sellers.map((seller, mch_id) => ({ ...nothing, mch_id, goods_list: [{ price: '5.00' }], ...seller }))
  expect([isPriced(mch_list, { id: 1 }), isPriced(mch_list, undefined)]).toEqual([sent, open])
})
