import type { Shopper } from './shoppers.ts'

/** The goods that each shopper keeps, the latest first. */
const kept = new Map<number, number[]>()

export const favoritesOf = (shopper: Shopper): number[] => kept.get(shopper.id) ?? []
export const isFavorite = (shopper: Shopper | undefined, goods_id: number): boolean => Boolean(shopper && favoritesOf(shopper).includes(goods_id))

export function setFavorite(shopper: Shopper, goods_id: number, keep: boolean): void {
  const others = favoritesOf(shopper).filter(id => id !== goods_id)
  kept.set(shopper.id, keep ? [goods_id, ...others] : others)
}
