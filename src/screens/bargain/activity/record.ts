import { numberOf, type Figure, type Flag, type List } from '@/core/values'

/** A bargain as the page shows it on which friends help. */
export interface Bargain {
  goods_id?: Figure
  goods_name?: string
  cover_pic?: string
  /** Whoever started it. */
  order_user_name?: string
  order_user_avatar?: string
  content?: string
  /** Seconds until it ends. */
  reset_time?: Figure
  /** 0: running, 1: bought, 2: over. */
  status?: Figure
  price?: Figure
  original_price?: Figure
  min_price?: Figure
  /** What has been cut so far. */
  money?: Figure
  /** How wide the bar is filled, and where the sign above it begins, on a track of 600rpx. */
  money_per?: Figure
  money_per_t?: Figure
  is_owner?: Flag
  share_title?: string
  /** This visit has cut the price, by that much. */
  bargain_status?: Flag
  bargain_price?: Figure
}

/** What one friend has cut, in the server's words. */
export interface Cut { avatar?: string, nickname?: string, price_content?: string }

export type BargainPage = Bargain & { /** One page of the friends who have helped. */ bargain_info?: List<Cut> }

const track = 600

/** How far the price has come, from 0 to 1. */
export const wayOf = ({ money_per }: Bargain): number => numberOf(money_per) / track

/** Where the sign stands that tells what was cut: it doesn't leave the track. */
export const signOf = (bargain: Bargain): { left: string } | { right: string } =>
  wayOf(bargain) >= 1 ? { right: '0' } : { left: Math.max(0, numberOf(bargain.money_per_t)) / track * 100 + '%' }

/** How a bargain ended. Nothing as long as it runs. */
export const endingOf = ({ status }: Bargain): string => ['', '砍价成功', '砍价失败'][Number(status)] ?? ''
