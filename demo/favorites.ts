/*
 * Remembers in memory which goods and topics each shopper keeps, in two separate lists made by the
 * same closure. A restart brings back the initial ones.
 */
import { goods } from './data/goods.ts'
import type { Shopper } from './shoppers.ts'

/** What each shopper keeps, the latest first. The first shopper has been here for a while. */
const keeping = (first: number[]) => {
  const kept = new Map([[1, first]])
  const of = (shopper: Shopper): number[] => kept.get(shopper.id) ?? []
  return {
    of,
    set(shopper: Shopper, id: number, keep: boolean): void {
      // Taking the id out first prevents duplicates and moves something kept again to the front.
      const others = of(shopper).filter(other => other !== id)
      kept.set(shopper.id, keep ? [id, ...others] : others)
    },
  }
}

/**
 * Starts with every goods whose id leaves 2 when divided by 3: 2, 5, 8 and so on.
 */
const keptGoods = keeping(goods.filter(({ id }) => id % 3 === 2).map(({ id }) => id))
export const favoritesOf = keptGoods.of
export const setFavorite = keptGoods.set
export const isFavorite = (shopper: Shopper | undefined, goods_id: number): boolean =>
  Boolean(shopper && favoritesOf(shopper).includes(goods_id))

export const favoriteTopics = keeping([1, 2, 3, 5])
