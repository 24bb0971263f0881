import type { OrderForm } from '@/buying/checkout/form'
import { isSameCoupon, type CheckoutGoods, type Coupon, type GrantedCard, type PayType, type PickupStore, type Points } from '@/buying/checkout/records'
import type { Recipient } from '@/core/records'

export interface OfferRule { is_allowed?: number | string, msg?: string }

/** The part of a checkout that one seller delivers: the server's record with the shopper's choices. It goes back whole. */
export interface CheckoutMerchant {
  /** 0: the shop itself. */
  mch_id: number | string
  name?: string
  goods_list?: CheckoutGoods[] | null
  /** 0: delivery or pickup, 1: delivery only, 2: pickup only. */
  send_type?: number | string
  shop_list?: PickupStore[] | null
  coupon_list?: Coupon[] | null
  integral?: Points | null
  express_price?: number | string
  offer_rule?: OfferRule | null
  is_area?: number | string
  level_price?: number | string
  form?: OrderForm | null

  /** 0: delivery, 1: pickup. */
  offline?: 0 | 1
  shop?: PickupStore | false | null
  picker_coupon?: Coupon | false | null
  offline_name?: string
  offline_mobile?: string
  content?: string
  show?: boolean
  show_length?: number
}

export interface Preview {
  mch_list?: CheckoutMerchant[] | null
  pay_type_list?: PayType[] | null
  integral?: Points | null
  goods_card_list?: GrantedCard[] | null
  address?: Recipient | null
}

/** What outlives a new preview. */
export interface Inputs { integral_radio: number, payment: number, mch_list: CheckoutMerchant[] }

export const isShop = ({ mch_id }: CheckoutMerchant): boolean => Number(mch_id) === 0

/** Only an order of the shop's own goods that is fetched needs no address. */
export const needsAddress = (mch_list: CheckoutMerchant[]): boolean =>
  !(mch_list.length === 1 && isShop(mch_list[0]!) && mch_list[0]!.offline === 1)

function chooseStore({ shop_list, shop }: CheckoutMerchant, before: CheckoutMerchant['shop']): CheckoutMerchant['shop'] {
  const stores = shop_list ?? []
  const kept = before && stores.find(({ id }) => String(id) === String(before.id))
  return kept || (stores.length === 1 ? stores[0] : stores.find(({ is_default }) => Number(is_default) === 1)) || shop
}

/** A seller's part of a new preview, with what the shopper had entered and chosen as far as it still holds. */
export function withInputs(fresh: CheckoutMerchant, before: CheckoutMerchant[] = [], keepDelivery = false): CheckoutMerchant {
  const entered = before.find(({ mch_id }) => String(mch_id) === String(fresh.mch_id))
  const coupon = entered?.picker_coupon
  return {
    ...fresh,
    ...(entered && { content: entered.content, form: entered.form, offline_name: entered.offline_name, offline_mobile: entered.offline_mobile }),
    shop: chooseStore(fresh, entered?.shop),
    picker_coupon: coupon ? fresh.coupon_list?.find(offered => isSameCoupon(offered, coupon)) ?? false : fresh.picker_coupon,
    offline: Number(fresh.send_type) === 2 ? 1 : keepDelivery ? entered?.offline ?? 0 : 0,
    show: false,
    show_length: Math.max(0, (fresh.goods_list?.length ?? 0) - 1),
  }
}
