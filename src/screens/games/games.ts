import { address, readRecord } from '@/core/address'
import { api } from '@/core/api'
import { navigateTo } from '@/core/navigation'
import { listOf, numberOf, type Figure, type List } from '@/core/values'
import type { Page } from '@/platform/page'

interface GameRecord {
  setting: string
  /** Where it lists what was won; the lottery has a screen of its own for that. */
  prizes?: string
  /** The status of a gift that can be ordered. In the next one a prize is done. */
  waiting?: number
}

export type Game = 'scratch' | 'pond' | 'lottery'

export const games: Record<Game, GameRecord> = {
  scratch: { setting: api.scratch.setting, prizes: api.scratch.prize, waiting: 1 },
  pond: { setting: api.pond.setting, prizes: api.pond.prize, waiting: 0 },
  lottery: { setting: api.lottery.setting },
}

/** The game that a page belongs to. */
export const gameOf = ({ route }: Pick<Page, 'route'>): Game => route.split('/')[0] as Game

/** 1: balance, 2: coupon, 3: points, 4: goods, anything else: nothing. */
export type PrizeType = Figure

export interface WonPrize {
  id: Figure
  name?: string
  create_time?: string
  status?: Figure
  type?: PrizeType
  /** The goods, and its attributes as JSON text. */
  gift_id?: Figure
  attr?: string | List<unknown>
}

/** What can be done about a prize, or has been done. Only goods have to be ordered. */
export function markOf(game: Game, { status, type }: WonPrize): '立即兑换' | '已兑换' | '已发放' | undefined {
  const isGift = Number(type) === 4
  const { waiting = NaN } = games[game]
  if (numberOf(status) === waiting + 1) return isGift ? '已兑换' : '已发放'
  if (numberOf(status) === waiting && isGift) return '立即兑换'
}

/** A goods' attributes, which mostly come as JSON text; undefined where they can't be read. */
export const readAttr = (attr: WonPrize['attr']): unknown[] | undefined =>
  typeof attr === 'string' && attr ? readRecord<unknown[]>(attr) : listOf(attr)

/** Orders a gift. One whose attributes can't be read would be a wrong one. */
export function orderGift(page: Page, game: Game, { id, gift_id, attr: text }: WonPrize): void {
  const attr = readAttr(text)
  if (attr) void navigateTo(page, {
    url: address('/pages/order-submit/order-submit', { [game + '_id']: id, goods_info: { goods_id: gift_id, attr, num: 1 } }),
  })
}
