import { time } from './answers.ts'
import { readWish } from './cart.ts'
import { coupons } from './data/coupons.ts'
import { goodsNamed } from './data/goods.ts'
import { awardPrize, type Game, type Prize } from './prizes.ts'
import { addPoints } from './purse.ts'
import type { Shopper } from './shoppers.ts'

export const gift = (slug: string): Prize & { type: 4 } => ({ type: 4, gift: readWish(goodsNamed(slug).id, 1, '')! })
export const couponNamed = (name: string): Prize & { type: 2 } => ({ type: 2, coupon: coupons.find(coupon => coupon.name === name)! })

/** A game that is played a few times a day. Everybody wins the same prizes in the same order. */
export function rounds(game: Game, title: string, chances: number, deck: Prize[]) {
  /** Rounds played, by shopper and day. */
  const played = new Map<string, number>()
  const today = ({ id }: Shopper) => `${id} ${time(new Date()).slice(0, 10)}`
  const count = (shopper: Shopper) => played.get(today(shopper)) ?? 0
  const next = (shopper: Shopper): Prize => deck[count(shopper) % deck.length]!
  const left = (shopper: Shopper): number => chances - count(shopper)
  /** Points that one round costs; whoever is no member yet plays for nothing. */
  const cost = ({ level }: Shopper): number => level > -1 ? 10 : 0

  return {
    next, left, cost,
    /** Counts the rounds of a day. */
    count,
    /** Why nothing can be played now, if there is a reason. */
    closed: (shopper: Shopper): string | undefined =>
      left(shopper) < 1 ? '今天的机会用完了，明天再来' : shopper.integral < cost(shopper) ? '积分不足' : undefined,
    play(shopper: Shopper): Prize {
      const prize = next(shopper)
      addPoints(shopper, -cost(shopper), title)
      awardPrize(shopper, game, prize, title + '奖品')
      played.set(today(shopper), count(shopper) + 1)
      return prize
    },
  }
}
