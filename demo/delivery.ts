import { picture, type Fields } from './answers.ts'
import { deliveryAddress } from './api/addresses.ts'
import type { Wish } from './cart.ts'
import { isDish } from './data/cafe.ts'
import { findGoods } from './data/goods.ts'
import { shops, shopsNear } from './data/shops.ts'
import type { Address, Order } from './order-book.ts'
import type { Shopper } from './shoppers.ts'

export type Place = Address | undefined

/** Furniture and lamps come with their own van, which doesn't go everywhere. */
export const bulky = ({ goods_id }: Wish): boolean => [21, 22, 33].includes(findGoods(goods_id)!.cat_id)
/** What the café serves is fetched. */
export const served = ({ goods_id }: Wish): boolean => isDish(findGoods(goods_id)!)
export const far = (place: Place): boolean => place?.province === '宁夏回族自治区'

/** By seller; others have the shop's own. */
const postage: Record<number, { price: number, freeFrom: number }> = {
  1: { price: 8, freeFrom: 88 }, 2: { price: 8, freeFrom: 128 },
}

export function freight(mch_id: number, amount: number, place: Place): number {
  const { price, freeFrom } = postage[mch_id] ?? { price: 10, freeFrom: 99 }
  return !place ? 0 : (amount >= freeFrom ? 0 : price) + (far(place) ? 12 : 0)
}

const field = (name: string, type: string, more: object = {}) =>
  ({ name, type, required: 0, tip: '', default: '', default_list: [], ...more })
const options = (...names: string[]) => ({ default_list: names.map(name => ({ name, is_selected: 0 })) })

export const deliveryForm = {
  is_form: 1, name: '送货上门信息',
  list: [
    field('送货日期', 'date', { required: 1, tip: '请选择日期' }),
    field('方便时间', 'time', { tip: '请选择时间' }),
    field('有无电梯', 'radio', { required: 1, ...options('有电梯', '无电梯') }),
    field('需要服务', 'checkbox', options('拆箱组装', '带走包装', '旧物回收')),
    field('楼道照片', 'uploadImg', { tip: '方便师傅判断能否进门' }),
    field('进门说明', 'textarea', { tip: '如：门禁密码、停车位置' }),
  ],
}

/** The places to fetch an order from. The first one is offered. */
export const pickupStores = (latitude?: string, longitude?: string) =>
  shopsNear(latitude, longitude).map((shop, index) => ({ ...shop, is_default: Number(index === 0) }))

const way = (payment: number, name: string, icon: string) => ({ payment, name, icon: picture(icon) })
export const payTypes = [
  way(5, '微信支付', 'menu/wechat.svg'), way(6, '支付宝', 'ui/system/alipay.svg'), way(0, '银行卡支付', 'menu/card.svg'),
  way(3, '余额支付', 'menu/balance.svg'), way(7, '通联支付', 'ui/system/wechatapp.svg'), way(2, '货到付款', 'menu/order-unreceived.svg'),
]

/** Where the order of one seller goes, or who fetches it, as its checkout posts it. A text tells what is missing. */
export function readDelivery(
  shopper: Shopper, { address_id, address_name: name = '', address_mobile: mobile = '', shop_id }: Fields,
): string | Pick<Order, 'address' | 'shop_id' | 'contact'> {
  if (address_id) {
    const address = deliveryAddress(shopper, address_id)
    return address ? { address } : '请选择收货地址'
  }
  if (!shops.some(({ id }) => id === Number(shop_id))) return '请选择自提门店'
  return name.trim() && mobile.trim() ? { shop_id: Number(shop_id), contact: { name, mobile } } : '请填写自提联系人和联系电话'
}
