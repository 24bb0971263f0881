import { figureOf, numberOf, type Figure } from '@/core/values'

/** 0: has ended, 1: runs, 2: hasn't begun. */
export type Stage = Figure

/** A goods in one slot of the flash sale. */
export interface SlotGoods {
  id: Figure
  name?: string
  cover_pic?: string
  miaosha_price?: Figure
  price?: Figure
  /** How many are gone, of how many. */
  sell_num?: Figure
  miaosha_num?: Figure
  status?: Stage
}

/** How much of a goods is gone, and whether it can be bought now. Without its quota nobody knows what is left. */
export function standing({ sell_num, miaosha_num, status }: SlotGoods) {
  const [sold, quota] = [numberOf(sell_num), figureOf(miaosha_num)]
  const left = quota === undefined ? undefined : Math.max(0, quota - sold)
  return { sold, quota, left, percent: quota ? Math.min(100, sold * 100 / quota) : 0, open: Number(status) === 1 && left !== 0 }
}
