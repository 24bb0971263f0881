import type { TimeLeft } from '@/core/timers'
import type { BlockSettings, LinkItem } from './host'

/** What the server sends for the modules of a page. Every field may be missing. */

/** An entry of a page's module list: which block stands there. */
export interface Module {
  name: string
  /** Names its picture blocks, where `name` is none of the known kinds. */
  block_id?: number | string
  /** The one category that a "single_cat" shows. */
  cat_id?: number | string
  title?: string
  video_id?: number | string
}

export interface PictureBlock { id?: number | string, style?: number | string, data?: { pic_list?: LinkItem[] } }

export interface CategoryGoods {
  id: number | string
  name?: string
  pic_url?: string
  price?: string | number
  is_negotiable?: number | string
  sales?: number | string
}
export interface Category { id: number | string, name?: string, pic_url?: string, goods_list?: CategoryGoods[] }

export interface FlashGoods { id: number | string, pic?: string, name?: string, miaosha_price?: string | number, price?: string | number }

/** The running or the next slot of the flash sale. */
export interface FlashSale {
  date?: string
  name?: string
  /** It hasn't begun: nothing counts down. */
  ms_next?: boolean | number | string
  rest_time?: number
  times?: Partial<TimeLeft>
  goods_list?: FlashGoods[]
}

export interface GroupGoods { id: number | string, pic?: string, name?: string, price?: string | number, sale_num?: string | number }
export interface GroupBuying { goods_list?: GroupGoods[] }

export interface BookingGoods { id: number | string, cover_pic?: string, name?: string, price?: string | number }

export interface ShopRow { id: number | string, logo?: string, name?: string }

export interface CouponTile {
  id: number | string
  is_receive?: number | string
  /** 1 a discount rate, 2 an amount off. */
  discount_type?: number | string
  sub_price?: number | string
  discount?: number | string
  /** 1 for some categories, 2 for some goods. */
  appoint_type?: number | string
  cat?: unknown[]
  min_price?: number | string
  receive_content?: string
}

/** The settings of single modules by the module's name; "video" holds a list. */
export interface ModuleSettings extends Record<'notice' | 'banner' | 'topic' | 'coupon', BlockSettings | undefined> { video?: BlockSettings[] }

export interface ActivityPicture extends LinkItem { pic_width?: number | string, pic_height?: number | string }

/** Pictures over the page when it opens. */
export interface ActivityPopup {
  page_id?: number | string
  /** Missing or 0: once while the client runs. */
  status?: number | string
  show?: boolean | number | string
  list?: ActivityPicture[]
}

/** What the purchase ticker shows. */
export interface PurchaseBubble { time: string, type?: string, url?: string, user: string, avatar_url?: string, address: string, content?: string }
