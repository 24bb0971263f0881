import type { Link } from '@/core/link'
import type { StoreRecord } from '@/core/records'
import type { TimeLeft } from '@/core/timers'
import type { Figure, Flag, List } from '@/core/values'

/** What the server sends for designed pages. Every field may be missing or null. */

/** A page as the operator designed it: a list of blocks (`status` "diy"), or a list of modules with their content beside it. */
export interface Design extends ModuleDesign {
  status?: string
  /** The page's title. */
  info?: string
  act_modal_list?: List<ActivityPopup>
  template?: List<{ type?: string, param?: unknown }>
  /** The countdowns of the blocks by kind and place, as "miaosha_3". */
  time_all?: Partial<Record<`${string}_${number}`, { param?: Countdowns }>> | null
}

/** A picture, an icon or a card that leads somewhere. */
export interface LinkItem extends Link { pic_url?: string, name?: string, title?: string }

/** Pictures over the page when it opens. */
export interface ActivityPopup {
  page_id?: Figure
  /** Missing or 0: once while the client runs. */
  status?: Figure
  show?: Flag
  list?: List<ActivityPicture>
}
export interface ActivityPicture extends LinkItem { pic_width?: Figure, pic_height?: Figure }

/** The countdown of one goods: a label, and the time that is left. */
export interface Countdown { time_content?: string, time_list?: Partial<TimeLeft> | null }

/** The countdowns of a block: its goods' stand at the places that the goods have in the block's settings. */
export interface Countdowns extends Countdown {
  list?: List<{ goods_list?: List<Countdown> }>
  /** Seconds until an activity starts and ends, for a block that counts down as a whole. */
  start_time?: Figure
  end_time?: Figure
}

// Modules

export interface ModuleDesign {
  module_list?: List<Module>
  /** The settings of single modules. */
  update_list?: {
    notice?: NoticeSettings | null
    banner?: BannerSettings | null
    topic?: TopicLines | null
    coupon?: CouponSettings | null
    video?: List<Film>
  } | null
  block_list?: List<PictureBlock>
  nav_icon_list?: List<LinkItem>
  nav_count?: Figure
  cat_list?: List<Category>
  cat_goods_cols?: Figure
  miaosha?: FlashSale | '' | null
  pintuan?: { goods_list?: List<GroupGoods> } | null
  yuyue?: List<BookingGoods>
  mch_list?: List<ShopRow>
  store?: StoreRecord | null
}

/** An entry of a page's module list: which block stands there. */
export interface Module {
  name?: string
  /** Names its picture blocks, where `name` is none of the known kinds. */
  block_id?: Figure
  /** The one category that a "single_cat" shows. */
  cat_id?: Figure
  title?: string
  video_id?: Figure
}

export interface NoticeSettings { name?: string, content?: string, color?: string, bg_color?: string, icon?: string }

export interface BannerSettings {
  /** 2: cards, with a glimpse of their neighbours. */
  style?: Figure
  height?: Figure
  /** 0: pictures are shown whole. */
  fill?: Figure
  banner_list?: List<LinkItem>
}

/** The titles of articles, `count` (1 or 2) at a time, each behind the picture `heated`. */
export interface TopicLines {
  count?: Figure
  logo_1?: string
  logo_2?: string
  heated?: string
  topic_list?: List<List<{ title?: string }>>
}

/** `bg_1` lies behind the coupons that were received. */
export interface CouponSettings { coupon_list?: List<CouponTile>, color?: string, bg?: string, bg_1?: string }

export interface CouponTile {
  id: Figure
  is_receive?: Flag
  /** 1 a discount rate, 2 an amount off. */
  discount_type?: Figure
  sub_price?: Figure
  discount?: Figure
  /** 1 for some categories, 2 for some goods. */
  appoint_type?: Figure
  cat?: List<unknown>
  min_price?: Figure
  receive_content?: string
}

/** A video. Blocks know it by `id`, modules by `name`. */
interface Film { id?: Figure, name?: Figure, url?: string, pic_url?: string }

export interface PictureBlock { id?: Figure, style?: Figure, data?: { pic_list?: List<LinkItem> } | null }

interface CategoryGoods { id: Figure, name?: string, pic_url?: string, price?: Figure, is_negotiable?: Flag, sales?: Figure }
export interface Category { id: Figure, name?: string, pic_url?: string, goods_list?: List<CategoryGoods> }

/** The running or the next slot of the flash sale. */
export interface FlashSale {
  date?: string
  name?: string
  /** It hasn't begun: nothing counts down. */
  ms_next?: Flag
  rest_time?: Figure
  times?: Partial<TimeLeft>
  goods_list?: List<FlashGoods>
}
export interface FlashGoods { id: Figure, pic?: string, name?: string, miaosha_price?: Figure, price?: Figure }

export interface GroupGoods { id: Figure, pic?: string, name?: string, price?: Figure, sale_num?: Figure }

export interface BookingGoods { id: Figure, cover_pic?: string, name?: string, price?: Figure }

export interface ShopRow { id: Figure, logo?: string, name?: string }

// Blocks

/** Goods as an operator laid them out, in one category or several. */
export interface GoodsSettings extends BuySettings {
  list?: List<{ name?: string, goods_list?: List<DesignedGoods> }>
  /** The place in the list of the category that shows. */
  cat_index?: Figure
  is_cat?: Flag
  /** 1: the categories stand beside the goods. */
  cat_position?: Flag
  /** 1: they are pills. */
  cat_style?: Flag
  list_style?: Figure
  style?: Figure
  /** Lower pictures. */
  per?: Flag
  /** Pictures fill their place. */
  fill?: Flag
  mark?: Flag
  mark_url?: string
  time?: Flag
  /** Stands beside the countdown. */
  type_name?: string
  name?: Flag
  price?: Flag
  buy?: Flag
}

/** How an invitation to buy looks: below 2 a picture, else a text in one of four frames. */
export interface BuySettings { buy_list?: Figure, buy_content?: string }

/** A goods in a block, with the texts that its kind shows. */
export interface DesignedGoods {
  page_url?: string
  goods_id?: Figure
  pic_url?: string
  name?: string
  price?: Figure
  price_content?: string
  original_price?: Figure
  original_price_content?: string
  integral_content?: string
  is_negotiable?: Flag
}

export interface ShopSettings { /** 0: only the shops. */ is_goods?: Flag, price?: Flag, list?: List<ShopWithGoods> }
export interface ShopWithGoods extends ShopRow {
  goods_count?: Figure
  sell_goods_count?: Figure
  goods_list?: List<ShopGoods>
}
export interface ShopGoods { page_url?: string, cover_pic?: string, price?: Figure }

/** Pictures at places of their own, or one below the other (`style` 0). */
export interface CubeSettings { style?: Figure, space?: Figure, new_minHeight?: Figure, list?: List<CubeCell> }
export interface CubeCell extends LinkItem { new_width?: Figure, new_height?: Figure, new_left?: Figure, new_top?: Figure }

/** Icons in groups. `count` stand in a row, and with `col` above 1 a group has several rows. */
export interface IconSettings { nav_list?: List<List<LinkItem>>, count?: Figure, col?: Figure, is_slide?: Flag, backgroundColor?: string }

export interface BarSettings extends Link {
  name?: string
  color?: string
  backgroundColor?: string
  is_icon?: Flag
  icon?: string
  /** How far icon and text stand from the left edge. */
  position?: Figure
  left?: Figure
  is_jiantou?: Flag
}

export interface TopicSettings { list?: List<{ name?: string, goods_list?: List<TopicCard> }>, cat_index?: Figure }
/** `layout` 0: a small picture beside the title. */
interface TopicCard { title?: string, cover_pic?: string, read_count?: Figure, layout?: Figure, page_url?: string }

export interface CountdownSettings extends Link { pic_url?: string, pic_url_1?: string }
export interface SpaceSettings { height?: Figure, backgroundColor?: string }

/** Shortcuts over the page: the store's (`style` 0) or the block's own. */
interface ShortcutSettings { style?: Figure, setnavi?: StoreRecord['quick_navigation'], store?: StoreRecord | null }

export type Activity = 'miaosha' | 'pintuan' | 'bargain' | 'book' | 'lottery'

interface BlockKinds extends Record<Activity, GoodsSettings> {
  goods: GoodsSettings
  integral: GoodsSettings & CouponSettings & { is_goods?: Flag, is_coupon?: Flag }
  mch: ShopSettings
  topic: TopicSettings
  rubik: CubeSettings
  nav: IconSettings
  link: BarSettings
  line: SpaceSettings
  time: CountdownSettings
  video: Film
  float: ShortcutSettings
}

/** A block of a designed page. What a newer server may send beside these kinds draws nothing. */
export type DesignBlock = {
  [Kind in keyof BlockKinds]: { type: Kind, param: BlockKinds[Kind], countdowns?: Countdowns }
}[keyof BlockKinds]
