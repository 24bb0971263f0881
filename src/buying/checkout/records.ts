/** What the previews of the checkouts tell. Every field may be missing. */

type Id = number | string
type Amount = number | string

export interface CheckoutGoods {
  goods_id?: Id
  goods_name?: string
  goods_pic?: string
  attr_list?: { attr_group_name?: string, attr_name?: string }[]
  num?: Amount
  price?: Amount
  /** 1: the shopper's level pays `level_price`. */
  is_level?: number | string
  level_price?: Amount
  /** Points that come with the goods. */
  give?: Amount
  cat_id?: Id[]
}

/** Where the shopper can fetch an order. */
export interface PickupStore {
  id: Id
  name?: string
  mobile?: string
  address?: string
  /** -1: unknown. */
  distance?: number | string
  is_default?: number | string
}

export interface Coupon {
  id?: Id
  user_coupon_id?: Id
  /** 0: can be used, 1: has been used, 2: has run out. */
  status?: number | string
  sub_price?: Amount
  min_price_desc?: string
  event_desc?: string
  begin_time?: string
  end_time?: string
  /** 1: for listed categories, 2: for listed goods, anything else: for everything. */
  appoint_type?: number | string
  cat_id_list?: Id[]
  goods_id_list?: Id[]
}

export interface PayType { payment: number | string, name?: string, icon?: string }

export interface Points { forehead_integral?: Amount, forehead?: Amount, integration?: string }

/** A card that comes with the order. */
export interface GrantedCard { pic_url?: string, content?: string }

export const isSameCoupon = (one: Coupon, other: Coupon): boolean =>
  String(one.user_coupon_id ?? one.id) === String(other.user_coupon_id ?? other.id)

/** The payment that was chosen before, as long as it is offered, or else the only one; -1 is none. */
export function choosePayment(types: PayType[], before = -1): number {
  const codes = types.map(({ payment }) => Number(payment))
  return codes.includes(before) ? before : codes.length === 1 ? codes[0]! : -1
}
