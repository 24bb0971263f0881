import type { Attribute } from '@/buying/attribute-list.vue'
import { isOn, isSame, type Figure, type Flag, type List } from '@/core/values'
import { position } from './position'

/** What the previews of the checkouts tell. Every field may be missing or null. */

export interface CheckoutGoods {
  goods_id?: Figure
  goods_name?: string
  goods_pic?: string
  attr_list?: List<Attribute>
  num?: Figure
  price?: Figure
  /** 1: the shopper's level pays `level_price`. */
  is_level?: Flag
  level_price?: Figure
  /** Points that come with the goods. */
  give?: Figure
  cat_id?: List<Figure>
}

/** Where the shopper can fetch an order. */
export interface PickupStore {
  id: Figure
  name?: string
  mobile?: string
  address?: string
  /** -1: unknown. */
  distance?: Figure
  is_default?: Flag
}

export interface Coupon {
  id?: Figure
  user_coupon_id?: Figure
  /** 0: can be used, 1: has been used, 2: has run out. */
  status?: Figure
  sub_price?: Figure
  min_price_desc?: string
  event_desc?: string
  begin_time?: string
  end_time?: string
  /** 1: for listed categories, 2: for listed goods, anything else: for everything. */
  appoint_type?: Figure
  cat_id_list?: List<Figure>
  goods_id_list?: List<Figure>
}

export interface Points { forehead_integral?: Figure, forehead?: Figure, integration?: string }

export const isSameCoupon = (one: Coupon, other: Coupon): boolean =>
  isSame(one.user_coupon_id ?? one.id, other.user_coupon_id ?? other.id)

/** The coupon that was chosen before, as long as it is offered. */
export const keepCoupon = (offered: Coupon[], before: Coupon | false): Coupon | false =>
  before && (offered.find(coupon => isSameCoupon(coupon, before)) ?? false)

export type ChosenStore = PickupStore | false | null | undefined

/** Near which place each store was listed last. Of those near another one it may be missing, and still be there. */
const listedNear = new Map<string, string>()

/** The store that was chosen before, as long as there is one, or else the only one, the default one or what the server names. */
export function chooseStore(stores: PickupStore[], offered: ChosenStore, before: ChosenStore): ChosenStore {
  const place = Object.values(position()).join()
  for (const { id } of stores) listedNear.set(String(id), place)
  const isElsewhere = ({ id }: PickupStore) => (listedNear.get(String(id)) ?? place) !== place
  const kept = before && (stores.find(({ id }) => isSame(id, before.id)) ?? (isElsewhere(before) && before))
  return kept || (stores.length === 1 ? stores[0] : stores.find(({ is_default }) => isOn(is_default))) || offered
}
