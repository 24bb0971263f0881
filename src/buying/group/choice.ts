import type { AttrChoice } from '@/buying/goods/choice'
import { address, type Address } from '@/core/address'
import { centsOf, figureOf, yuan, type Figure } from '@/core/values'

/** How somebody buys: opens a group, joins one, or buys alone. */
type PurchaseType = 'GROUP_BUY' | 'GROUP_BUY_C' | 'ONLY_BUY'

/** What the checkout of group buying gets of a purchase. */
export interface GroupChoice {
  goods_id: Figure
  attr: AttrChoice[]
  num: number
  type: PurchaseType
  /** 1: is delivered, 2: is fetched, 3: both. */
  deliver_type?: Figure
  /** The size of the group; 0 is the goods' own. */
  group_id: Figure
  /** The order of the group that is joined, or 0. */
  parent_id: Figure
}

/** What a group saves. Nobody knows it without both prices. */
export const savingOf = (original_price: Figure | null | undefined, price: Figure | null | undefined): string | undefined =>
  figureOf(original_price) === undefined || figureOf(price) === undefined
    ? undefined : yuan(Math.max(0, centsOf(original_price) - centsOf(price)))

export const groupCheckout = (goods_info: GroupChoice): Address => address('/pt/order-submit/order-submit', { goods_info })
