import type { OrderForm } from '@/buying/checkout/form'
import {
  chooseStore, isSameCoupon, type CheckoutGoods, type ChosenStore, type Coupon, type PickupStore, type Points,
} from '@/buying/checkout/records'
import { isCostTold, isTold } from '@/buying/checkout/total'
import type { GrantedCard } from '@/buying/payment/order'
import type { PayTypes } from '@/buying/payment/ways'
import type { Recipient } from '@/core/records'
import { isSame, listOf, type Figure, type Flag, type List } from '@/core/values'

export interface OfferRule { is_allowed?: Flag, msg?: string }

/** The part of a checkout that one seller delivers: the server's record with the shopper's choices. It goes back whole. */
export interface CheckoutMerchant {
  /** 0: the shop itself. */
  mch_id: Figure
  name?: string
  goods_list: CheckoutGoods[]
  /** 0: delivery or pickup, 1: delivery only, 2: pickup only. */
  send_type?: Figure
  shop_list: PickupStore[]
  coupon_list: Coupon[]
  integral?: Points | null
  express_price?: Figure | null
  offer_rule?: OfferRule | null
  is_area?: Flag
  level_price?: Figure
  form?: OrderForm | null
  shop?: ChosenStore
  picker_coupon?: Coupon | false | null

  /** 0: delivery, 1: pickup. */
  offline?: number
  offline_name?: string
  offline_mobile?: string
  content?: string
  show?: boolean
  show_length?: number
}

/** The same as the server previews it. */
export type MerchantPreview = Omit<Partial<CheckoutMerchant>, 'mch_id' | 'goods_list' | 'shop_list' | 'coupon_list'> & {
  mch_id: Figure
  goods_list?: List<CheckoutGoods>
  shop_list?: List<PickupStore>
  coupon_list?: List<Coupon>
}

export interface Preview {
  mch_list?: List<MerchantPreview>
  pay_type_list?: PayTypes
  integral?: Points | null
  goods_card_list?: List<GrantedCard>
}

export const isShop = ({ mch_id }: CheckoutMerchant): boolean => Number(mch_id) === 0

/** Whether the goods are fetched at a store that the shopper picks. Who has no stores hands them out himself. */
export const picksStore = ({ shop_list }: CheckoutMerchant): boolean => shop_list.length > 0

/** Only an order of the shop's own goods that is fetched needs no address. */
export const needsAddress = (mch_list: CheckoutMerchant[]): boolean =>
  !(mch_list.length === 1 && isShop(mch_list[0]!) && mch_list[0]!.offline === 1)

/** Whether the server has told what is bought and what all of it costs, with the delivery to an address that is known. */
export const isPriced = (mch_list: CheckoutMerchant[], address: Recipient | undefined): boolean =>
  mch_list.length > 0 && mch_list.every(({ goods_list, level_price, express_price, send_type }) =>
    isCostTold(level_price, goods_list) && (!address || Number(send_type) === 2 || isTold(express_price)))

/** A seller's part of a new preview, with what the shopper had entered and chosen as far as it still holds. */
export function withInputs(fresh: MerchantPreview, before: CheckoutMerchant[] = []): CheckoutMerchant {
  const entered = before.find(({ mch_id }) => isSame(mch_id, fresh.mch_id))
  const { content, form, offline_name, offline_mobile } = entered ?? fresh
  const coupon = entered?.picker_coupon
  const [goods_list, shop_list, coupon_list] = [listOf(fresh.goods_list), listOf(fresh.shop_list), listOf(fresh.coupon_list)]
  const onlyWay = { 1: 0, 2: 1 } as const
  return {
    ...fresh, goods_list, shop_list, coupon_list, content, form, offline_name, offline_mobile,
    shop: chooseStore(shop_list, fresh.shop, entered?.shop),
    picker_coupon: coupon ? coupon_list.find(offered => isSameCoupon(offered, coupon)) ?? false : coupon ?? fresh.picker_coupon,
    offline: onlyWay[Number(fresh.send_type) as 1 | 2] ?? entered?.offline ?? 0,
    show: false,
    show_length: Math.max(0, goods_list.length - 1),
  }
}

/** A seller's part as it is ordered: what nobody has touched is named, too, as empty or false. */
export const asOrdered = (merchant: CheckoutMerchant): CheckoutMerchant => ({
  ...merchant, shop: merchant.shop || false, picker_coupon: merchant.picker_coupon || false,
  content: merchant.content ?? '', offline_name: merchant.offline_name ?? '', offline_mobile: merchant.offline_mobile ?? '',
})
