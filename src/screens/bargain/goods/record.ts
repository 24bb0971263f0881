import type { PictureList } from '@/buying/goods/records'
import type { Figure, List } from '@/core/values'

/** A goods that friends can make cheaper. */
export interface BargainGoods {
  id: Figure
  name?: string
  pic_list: string[]
  video_url?: string
  /** HTML. */
  detail?: string
  price?: Figure
  /** The lowest price that a bargain can reach. */
  min_price?: Figure
  num?: Figure
  /** How many people take part. */
  sale?: Figure
  /** Seconds until the shopper's own bargain ends, or else the offer. */
  reset_time?: Figure
  /** Seconds until the offer begins. */
  foreshow_time?: Figure
  begin_time?: string
  end_time?: string
  /** Where it can be delivered, if not everywhere. */
  content?: string
}

/** What one friend has cut. */
export interface Cut { avatar?: string, nickname?: string, price?: Figure }

/** The shopper's own bargain on a goods. */
export interface OwnBargain {
  order_id: Figure
  price?: Figure
  /** How far it is on its way down, in percent. */
  money_per?: Figure
  /** One page of the friends who have helped. */
  bargain_info?: List<Cut>
}

/** One without a name leads from one step to the next. */
export interface FlowStep { name?: string, url?: string }

export interface GoodsPage {
  goods?: Omit<BargainGoods, 'pic_list'> & { pic_list?: PictureList } | null
  bargain_info?: OwnBargain | false | null
  flow?: List<FlowStep>
}
