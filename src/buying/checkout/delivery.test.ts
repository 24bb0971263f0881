import { beforeEach, expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { fakePage } from '../../../tests/fake-page'
import { delivery, deliveryState, type DeliveryPage } from './delivery'

const open = (first: 0 | 1, more: object = {}) => fakePage({ ...deliveryState(first), ...delivery, ...more }) as unknown as
  DeliveryPage & typeof delivery

const stores = [{ id: 1, name: '愚园路店' }, { id: 2, name: '大学路店' }]
const address = { id: 7, name: '林小满', mobile: '138' }

beforeEach(() => Object.assign(feedback, { modals: [], toast: null }))

test('what the shopper typed and chose stays over a new preview, the rest follows it', () => {
  const page = open(0)
  page.takeDelivery({ address, shop_list: stores })
  expect([page.name, page.mobile, page.shop]).toEqual(['林小满', '138', undefined])
  Object.assign(page, { name: '周苗', offline: 1, shop: stores[1] })
  page.address = { id: 8, name: '林建国', mobile: '139' }
  page.takeDelivery({ address, shop_list: { 0: stores[0]!, 2: stores[1]! } })
  expect([page.name, page.mobile, page.shop, page.offline, page.address.id]).toEqual(['周苗', '139', stores[1], 1, 8])
})

test.each([
  [0, 1, 0], [0, '2', 1],
  [1, 1, 1], [1, '2', 2],
] as const)('ways counted from %d: a goods that is sent only in way %s is posted as %d', (first, send_type, offline) => {
  const page = open(first)
  page.takeDelivery({ address, shop_list: stores.slice(0, 1), send_type })
  expect(page.deliveryFields()).toMatchObject({ offline })
})

test.each([
  [{}, '请选择收货地址'],
  [{ offline: 1 }, '请选择门店'],
  [{ offline: 1, shop: stores[0] }, '请填写收货人'],
  [{ offline: 1, shop: stores[0], name: '林小满' }, '请填写联系方式'],
])('with %o nothing is posted, and the shopper hears why', (entered, complaint) => {
  expect(open(0, entered).deliveryFields()).toBeUndefined()
  expect(feedback.toast?.title ?? feedback.modals[0]?.content).toBe(complaint)
})
