import type { PrizeType } from '@/screens/games/games'
import { bareAmount, type Figure } from '@/core/values'

/** A card as the server has drawn it: what it holds is known before it is scratched. */
export interface Card {
  id?: Figure
  type?: PrizeType
  /** An amount of money, a coupon's name, a number of points or a goods' name, by the type of the prize. */
  price?: Figure
  coupon?: string
  num?: Figure
  gift?: string
}

/** What stands on a card. */
export function prizeText({ type, price, coupon, num, gift }: Card): string {
  switch (parseInt(String(type))) {
    case 1: return bareAmount(price) + '元余额'
    case 2: return coupon ?? '优惠券'
    case 3: return (num ?? '') + '积分'
    case 4: return gift ?? '礼品'
    default: return '谢谢参与'
  }
}
