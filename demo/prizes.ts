import { pageOf, time } from './answers.ts'
import type { Wish } from './cart.ts'
import { giveCoupon, type Coupon } from './data/coupons.ts'
import { findGoods } from './data/goods.ts'
import { addMoney, addPoints } from './purse.ts'
import type { Shopper } from './shoppers.ts'

export type Game = 'scratch' | 'pond' | 'lottery'

/** What a game gives away. The numbers are those of the client; 5 is a blank. */
export type Prize =
  | { type: 1, price: number }
  | { type: 2, coupon: Coupon }
  | { type: 3, num: number }
  | { type: 4, gift: Wish }
  | { type: 5 }

export interface WonPrize {
  id: number
  game: Game
  shopper: number
  prize: Exclude<Prize, { type: 5 }>
  won: Date
  /** A gift has to be ordered; everything else comes at once. */
  claimed: boolean
}

const won: WonPrize[] = []

export const nameOf = (prize: Prize): string => {
  switch (prize.type) {
    case 1: return prize.price + '元余额'
    case 2: return prize.coupon.name
    case 3: return prize.num + '积分'
    case 4: return findGoods(prize.gift.goods_id)!.name
    case 5: return '谢谢参与'
  }
}

/** Writes down what a shopper has won. A prize of a lottery bears the number of its entry. */
export function notePrize(
  shopper: Pick<Shopper, 'id'>, game: Game, prize: WonPrize['prize'],
  { id = won.length + 1, date = new Date(), claimed = prize.type !== 4 } = {},
): void {
  won.unshift({ id, game, shopper: shopper.id, prize, won: date, claimed })
}

/** Gives a shopper what was won; the title stands in the ledger of balance and points. */
export function awardPrize(shopper: Shopper, game: Game, prize: Prize, title: string): void {
  if (prize.type === 5) return
  if (prize.type === 1) addMoney(shopper, prize.price, title)
  if (prize.type === 2) giveCoupon(shopper.id, prize.coupon)
  if (prize.type === 3) addPoints(shopper, prize.num, title)
  notePrize(shopper, game, prize)
}

/** What a shopper has won in a game, the latest first. */
export const prizesOf = (shopper: Shopper, game: Game): WonPrize[] =>
  won.filter(entry => entry.shopper === shopper.id && entry.game === game)

const waiting = (shopper: Shopper, game: Game, id: string | number | undefined): WonPrize | undefined =>
  prizesOf(shopper, game).find(entry => entry.id === Number(id) && !entry.claimed)

const giftOf = (entry: WonPrize | undefined): Wish | undefined => entry?.prize.type === 4 ? entry.prize.gift : undefined

/** The goods that a shopper has won and not ordered yet. */
export const findPrize = (shopper: Shopper, game: Game, id: string | number | undefined): Wish | undefined =>
  giftOf(waiting(shopper, game, id))

/** The same for its order: nobody gets it a second time. */
export function claimPrize(shopper: Shopper, game: Game, id: string | number | undefined): Wish | undefined {
  const entry = waiting(shopper, game, id)
  if (entry) entry.claimed = true
  return giftOf(entry)
}

/** A page of what a shopper has won, as the client gets it; a gift that can be ordered has the status `waiting`. */
export const wonRecords = (shopper: Shopper, game: Game, page: string | undefined, waiting: number) =>
  pageOf(prizesOf(shopper, game), page).list.map(({ id, prize, won, claimed }) => ({
    id, name: nameOf(prize), create_time: time(won), status: waiting + Number(claimed), type: prize.type,
    ...prize.type === 4 && { gift_id: prize.gift.goods_id, attr: JSON.stringify(prize.gift.attr) },
  }))
