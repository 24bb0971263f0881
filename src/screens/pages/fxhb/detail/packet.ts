import type { GoodsSummary } from '@/buying/goods/goods-card.vue'
import { recordOf, type Figure, type Flag, type List } from '@/core/values'

/** Somebody who has taken a place, and the share that came out of it. */
export interface Guest { avatar_url?: string, nickname?: string, coupon_money?: Figure, /** The largest share. */ is_best?: Flag }

export interface Packet {
  /** The packet itself: whether it has been split, and whether its time ran out before. */
  hongbao?: { id?: Figure, is_finish?: Flag, is_expire?: Flag } | null
  /** The places in their order. One that is free holds nothing, however the server writes that. */
  hongbao_list?: List<Guest | unknown[] | Figure | null>
  is_my_hongbao?: Flag
  /** How many are still missing. */
  rest_user_num?: Figure
  coupon_total_money?: Figure
  /** In seconds. */
  rest_time?: Figure | null
  my_coupon?: Coupon | unknown[] | string | null
  goods_list?: List<RecommendedGoods>
  rule?: string
  share_title?: string
  share_pic?: string
}

export interface Coupon { use_minimum?: Figure, money?: Figure }
export interface RecommendedGoods extends GoodsSummary { original_price?: Figure }

export const placesOf = ({ hongbao_list: list }: Packet): (Guest | undefined)[] =>
  Object.values(typeof list === 'object' && list ? list : []).map(place => recordOf(place))

export const couponOf = ({ my_coupon }: Packet): Coupon | undefined => recordOf(my_coupon)
