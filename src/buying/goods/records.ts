import { markRaw } from 'vue'

/** The server writes numbers as numbers or as text. */
export type Figure = number | string

export interface AttrValue {
  attr_id: number
  attr_name?: string
  /** The shopper chose it. */
  checked?: boolean
  /** Choosing it would complete a sold-out combination. */
  attr_num_0?: boolean
}
export interface AttrGroup { attr_group_id?: Figure, attr_group_name?: string, attr_list: AttrValue[] }

/** One value of each group together, with a stock, a price and a picture of their own. */
export interface AttrCombination {
  attr_list: Pick<AttrValue, 'attr_id' | 'attr_name'>[]
  num?: Figure
  price?: Figure
  integral?: Figure
  pic?: string
}

interface Merchant { id: Figure, name?: string, logo?: string, goods_num?: Figure, sale_num?: Figure }

/** Figures of a choice in a flash sale. */
export interface SaleFigures { price?: Figure, miaosha_num?: Figure, rest_num?: Figure, is_member_price?: boolean, pic?: string }

export interface GoodsRecord {
  id: Figure
  name?: string
  /** HTML. */
  detail?: string
  cover_pic: string
  pic_list: string[]
  /** The picture of the chosen combination. */
  attr_pic?: string
  video_url?: string
  price?: Figure
  min_price?: Figure
  original_price?: Figure
  min_member_price?: Figure
  is_level?: boolean
  is_member_price?: boolean
  /** The price is told on request; nothing can be bought here. */
  is_negotiable?: Figure | boolean
  num?: Figure
  one_buy_limit?: Figure
  use_attr?: Figure
  sales?: Figure
  unit?: string
  service_list?: string[]
  max_share_price?: Figure
  is_share?: Figure | boolean
  is_favorite?: Figure
  mch?: Merchant | null
  attr: AttrCombination[]

  // Some kinds of goods only.
  group_price?: Figure
  single_price?: Figure
  is_only?: Figure
  group_num?: Figure
  integral?: Figure
  miaosha?: { buy_max?: Figure, begin_time?: Figure, end_time?: Figure, now_time?: Figure, [further: string]: unknown } | null
  /** Where it can be delivered, if not everywhere. */
  content?: string
}

/** A goods as the servers' answers bring it. */
export type GoodsAnswer = Omit<Partial<GoodsRecord>, 'pic_list' | 'attr'> & {
  pic_list?: (string | { pic_url?: string })[] | null
  attr?: AttrCombination[] | string | null
  attr_group_list?: Partial<AttrGroup>[]
}

/** Brings an answer into the form that pages and parts read. */
export function readGoods({ pic_list, attr, id = '', ...rest }: GoodsAnswer): GoodsRecord {
  const pictures = (pic_list ?? []).flatMap(item => (typeof item === 'string' ? item : item.pic_url) || [])
  return { ...rest, id, pic_list: pictures, cover_pic: pictures[0] ?? rest.cover_pic ?? '', attr: markRaw(readCombinations(attr)) }
}

function readCombinations(attr: GoodsAnswer['attr']): AttrCombination[] {
  try {
    const list: unknown = typeof attr === 'string' ? JSON.parse(attr) : attr
    return Array.isArray(list) ? list : []
  } catch {
    return []
  }
}

/** A buyer's words about a goods. */
export interface GoodsComment { avatar_url?: string, nickname?: string, addtime?: string, content?: string, pic_list?: string[], reply_content?: string }

/** How many comments there are: all, good, medium and bad ones. */
export interface CommentCount { score_all?: Figure, score_3?: Figure, score_2?: Figure, score_1?: Figure }
