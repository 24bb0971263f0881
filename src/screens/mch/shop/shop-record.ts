import type { GoodsSummary } from '@/buying/goods/goods-card.vue'
import type { Figure, Flag, List } from '@/core/values'

/** A merchant's shop, as shoppers see it. */
export interface Shop {
  id: Figure
  name?: string
  logo?: string
  header_bg?: string
  goods_num?: Figure
  sale_num?: Figure
  /** Shoppers can ask the shop. */
  cs_icon?: Flag
  wechat_name?: string
  tel?: Figure
  service_tel?: Figure
  main_content?: string
  address?: string
  summary?: string
  latitude?: Figure
  longitude?: Figure
}

export interface ShopCoupon {
  id: Figure
  /** 1: takes off a rate, which `discount` tells; otherwise an amount. */
  discount_type?: Figure
  discount?: Figure
  sub_price?: Figure
  min_price?: Figure
  is_receive?: Flag
}

interface ShopGoods { id: Figure, name?: string, cover_pic?: string, price?: Figure }

export interface ShopFront {
  shop?: Shop
  coupon_list?: List<ShopCoupon>
  goods_list?: List<ShopGoods>
  /** What came in, by day. */
  new_list?: List<{ date?: string, list?: List<ShopGoods> }>
}

export const cardOf = ({ id, name, cover_pic, price }: ShopGoods): GoodsSummary => ({ id, name, pic_url: cover_pic, price })

declare module '@/platform/storage' {
  interface Stored {
    /** Shops that were seen before, by id: their headers show without waiting. */
    [key: `shop_data_mch_id_${string}`]: { shop: Shop }
  }
}
