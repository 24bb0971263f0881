/*
 * Checks how a checkout takes the delivery part of a preview over and what it then posts. Previews
 * are handed straight to `takeDelivery` without a request, and the results are read from the page
 * or from `deliveryFields`. The map is replaced by one that answers at once with the shared
 * `latitude`. The chosen position and the places where stores were listed live in modules, not in
 * the page, so they outlast a single test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { CheckoutKind } from '@/buying/kinds'
import { feedback } from '@/platform/feedback'
import { fakePage } from '../../../tests/fake-page'
import { delivery, deliveryState, type DeliveryPage } from './delivery'
import { choosePosition } from './position'

/** Where the shopper points on the map. */
let latitude = 31
// Vitest lifts this above the imports. That works because `latitude` is read only when a place is
// chosen, long after it was set.
vi.mock('@/platform/location', () => ({
  chooseLocation: ({ success }: { success(place: object): void }) => success({ latitude, longitude: 121 }),
}))

const open = (kind: CheckoutKind, more: object = {}) => fakePage({ ...deliveryState(kind), ...delivery, ...more }) as unknown as
  DeliveryPage & typeof delivery

const stores = [{ id: 1, name: '愚园路店' }, { id: 2, name: '大学路店' }]
const address = { id: 7, name: '林小满', mobile: '138' }

// A toast left over from an earlier test would hide the modal that a later one looks for.
beforeEach(() => Object.assign(feedback, { modals: [], toast: null }))

// Name and mobile follow the address only while both still equal what the last address told.
// Typing 周苗 alone therefore keeps 138 too, instead of pairing her with the 139 of the new address.
test.each([
  [{}, ['林建国', '139']],
  [{ name: '周苗' }, ['周苗', '138']],
  [{ mobile: '182' }, ['林小满', '182']],
])('what the shopper chose stays over a new preview, and who fetches the order is one person, with %o typed', (typed, contact) => {
  const page = open('flash', { address })
  page.takeDelivery({ shop_list: stores })
  expect([page.name, page.mobile, page.shop]).toEqual(['林小满', '138', undefined])
  Object.assign(page, { ...typed, offline: 1, shop: stores[1] })
  page.address = { id: 8, name: '林建国', mobile: '139' }
  // The second look matters because `known` has moved on to the new address by then, and typed
  // values must survive that as well.
  for (let look = 0; look < 2; look++) page.takeDelivery({ shop_list: { 0: stores[0]!, 2: stores[1]! } })
  expect([page.name, page.mobile, page.shop, page.offline, page.address.id]).toEqual([...contact, stores[1], 1, 8])
})

test('a chosen store stays while the shopper looks at those near another place, and gives way once it is closed', () => {
  const page = open('flash')
  const lookNear = (place: number, ...ids: number[]) => {
    latitude = place
    choosePosition(() => page.takeDelivery({ shop_list: ids.map((id, at) => ({ id, is_default: Number(!at) })) }))
    return page.shop
  }
  lookNear(31, 1, 2)
  page.pickShop({ id: 2 })
  // Store 2 was last listed near 31, so its absence near 39 proves nothing and it stays. Back at
  // 31 it is missing from its own place, and the default store 1 takes over.
  expect([lookNear(39, 8, 9), lookNear(39, 8, 9), lookNear(31, 1, 3)]).toMatchObject([{ id: 2 }, { id: 2 }, { id: 1 }])
})

// The number posted depends on the kind: pickup is 1 for `flash` and 2 for `group`. The single
// store and the address fill in what a pickup needs.
test.each([
  ['flash', 1, 0], ['flash', '2', 1],
  ['group', 1, 1], ['group', '2', 2],
] as const)('%s: a goods that is sent only in way %s is posted as %d', (kind, send_type, offline) => {
  const page = open(kind, { address })
  page.takeDelivery({ shop_list: stores.slice(0, 1), send_type })
  expect(page.deliveryFields()).toMatchObject({ offline })
})

// Each row supplies what the row before lacked, which pins the order of the checks: store, name,
// mobile.
test.each([
  [{}, '请选择收货地址'],
  [{ offline: 1 }, '请选择门店'],
  [{ offline: 1, shop: stores[0] }, '请填写收货人'],
  [{ offline: 1, shop: stores[0], name: '林小满' }, '请填写联系方式'],
])('with %o nothing is posted, and the shopper hears why', (entered, complaint) => {
  expect(open('flash', entered).deliveryFields()).toBeUndefined()
  expect(feedback.toast?.title ?? feedback.modals[0]?.content).toBe(complaint)
})

// Words that name no price hold the order back only where there is an address to deliver to; the
// last row replaces the default page by one without.
test.each<[string, object, boolean, object?]>([
  ['null', { express_price: null }, true], ['0', { express_price: 0 }, true],
  ['missing', {}, true], ['free in words', { express_price: '包邮' }, true], ['words', { express_price: '待定' }, false],
  ['words, where it is fetched', { express_price: '待定', send_type: 2 }, true],
  ['words, before a first address', { express_price: '待定' }, true, {}],
])('a postage that is %s', (_, preview, told, held = { address }) => {
  expect(open('points', held).takeDelivery({ shop_list: stores, ...preview })).toBe(told)
})
