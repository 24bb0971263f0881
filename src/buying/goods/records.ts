import { markRaw } from 'vue'
import type { Attribute } from '@/buying/attribute-list.vue'
import { readRecord } from '@/core/address'
import { fieldsOf, isSet, listOf, numberOf, recordOf, type Figure, type Flag, type List } from '@/core/values'

export interface AttrValue {
  attr_id: Figure
  attr_name?: string
  /** The shopper chose it. */
  checked?: boolean
  /** Choosing it would complete a sold-out combination. */
  attr_num_0?: boolean
}
export interface AttrGroup {
  attr_group_id?: Figure
  attr_group_name?: string
  attr_list: AttrValue[]
  /** How often the shopper was told that a choice is missing here. */
  asked?: number
}

/** One value of each group together, with a stock, a price and a picture of their own. */
export interface AttrCombination {
  attr_list: (Pick<AttrValue, 'attr_id' | 'attr_name'> & Pick<AttrGroup, 'attr_group_name'>)[]
  num?: Figure
  price?: Figure
  integral?: Figure
  pic?: string
}

interface Merchant { id: Figure, name?: string, logo?: string, goods_num?: Figure, sale_num?: Figure }

/** A goods in the flash sale; times in seconds. */
interface Sale {
  miaosha_goods_id?: Figure
  /** The lowest price in the sale. */
  new_small_price?: Figure
  miaosha_data?: SaleFigures | null
  sell_num?: Figure
  buy_max?: Figure
  begin_time?: Figure
  end_time?: Figure
  now_time?: Figure
}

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
  /** What the choice costs; missing where nobody knows. */
  price?: Figure
  min_price?: Figure
  original_price?: Figure
  min_member_price?: Figure
  is_level?: Flag
  /** Whether the price of the choice is one for members; missing until the server has told that price. */
  is_member_price?: boolean
  /** The price is told on request; nothing can be bought here. */
  is_negotiable?: Flag
  num?: Figure
  one_buy_limit?: Figure
  use_attr?: Figure
  sales?: Figure
  unit?: string
  service_list: string[]
  max_share_price?: Figure
  is_share?: Flag
  is_favorite?: Flag
  mch?: Merchant
  attr: AttrCombination[]

  /** It can be ordered together with friends. */
  is_group?: Flag
  /** How it can be had: 1 delivered, 2 fetched, 3 both. */
  type?: Figure

  // Some kinds of goods only.
  group_price?: Figure
  single_price?: Figure
  is_only?: Flag
  group_num?: Figure
  /** The larger group whose price shows, once the server has told that. */
  priced_size?: Figure
  integral?: Figure
  miaosha?: Sale
  /** Where it can be delivered, if not everywhere. */
  content?: string
}

/** Pictures come as addresses, or as records that hold them. */
export type PictureList = List<string | { pic_url?: string }>
export const picturesOf = (list: PictureList | undefined): string[] =>
  listOf(list).flatMap(item => (typeof item === 'string' ? item : item.pic_url) || [])

type PlainFields = Omit<GoodsRecord, 'pic_list' | 'service_list' | 'attr'>

/** A goods as the servers' answers bring it. */
export type GoodsAnswer = { [Field in keyof PlainFields]?: PlainFields[Field] | null } & {
  pic_list?: PictureList
  service_list?: List<string>
  /** A list, or its JSON text. */
  attr?: List<AttrCombination>
  attr_group_list?: List<Omit<AttrGroup, 'attr_list'> & { attr_list?: List<AttrValue> }>
}

/** Brings an answer into the form that pages and parts read. */
export function readGoods({ pic_list, service_list, attr, ...answer }: GoodsAnswer): GoodsRecord {
  const { mch, miaosha } = answer
  const goods = fieldsOf<PlainFields>({ ...answer, mch: isSet(mch?.id) ? mch : null, miaosha: recordOf(miaosha) })
  const pictures = picturesOf(pic_list)
  return {
    ...goods, id: goods.id ?? '', pic_list: pictures, cover_pic: goods.cover_pic || pictures[0] || '', service_list: listOf(service_list),
    attr: markRaw(readCombinations(attr, goods)),
  }
}

/** The combinations of a goods. One without a price of its own costs what the goods costs. */
function readCombinations(attr: GoodsAnswer['attr'], { price, integral }: Partial<PlainFields>): AttrCombination[] {
  return listOf(typeof attr === 'string' ? readRecord<List<AttrCombination>>(attr) : attr).map(item => ({
    ...item, attr_list: listOf(item.attr_list),
    price: numberOf(item.price) > 0 ? item.price : price,
    integral: numberOf(item.integral) > 0 ? item.integral : integral,
  }))
}

/** A buyer's words about a goods. */
export interface GoodsComment {
  avatar_url?: string
  nickname?: string
  addtime?: string
  content?: string
  pic_list?: List<string>
  reply_content?: string
  /** What the buyer chose; only group buying tells it. */
  attr?: List<Attribute>
}

/** How many comments there are: all, good, medium and bad ones. */
export interface CommentCount { score_all?: Figure, score_3?: Figure, score_2?: Figure, score_1?: Figure }
