import { leaveGlimpse } from '@/buying/goods/glimpse'
import { goodsOf } from '@/buying/kinds'
import { openLink } from '@/core/link'
import { fieldsOf, isOff, isOn, placesOf, withSign, type Figure, type List } from '@/core/values'
import type { Page } from '@/platform/page'
import type { Activity, Countdown, Countdowns, DesignBlock, DesignedGoods, GoodsSettings } from '../records'

export type GoodsKind = 'goods' | 'integral' | Activity
const activities = new Set<string>(['miaosha', 'pintuan', 'bargain', 'book', 'lottery'] satisfies Activity[])
/** Whether a block holds the goods of one activity. */
export const isActivity = (block: DesignBlock): block is Extract<DesignBlock, { type: Activity }> => activities.has(block.type)

/** The place of the category that shows. Until the shopper or the operator chooses one it is the first. */
export const shownPlace = ({ list, cat_index }: { list?: List<unknown>, cat_index?: Figure }): number =>
  Number(cat_index) || (placesOf(list)[0]?.[0] ?? 0)

export const atPlace = <Item>(list: List<Item> | undefined, place: number): Item | undefined =>
  placesOf(list).find(([own]) => own === place)?.[1]

/** Opens the page of a card. */
export function openGoods(page: Page, goods: DesignedGoods): void {
  const url = goods.page_url || (goods.goods_id ? goodsOf('mall').page(goods.goods_id) : '')
  leaveGlimpse(url, goods)
  openLink(page, { url })
}

/** The settings of a goods list; what an operator left out or mistyped becomes a list of two columns without frames. */
export function readLayout({ list_style, style }: GoodsSettings) {
  const known = (value: Figure | undefined, last: number, otherwise: number) =>
    [...Array(last + 1).keys()].find(number => String(number) === String(value)) ?? otherwise
  const frame = known(style, 3, 0)
  return {
    /** 0 one large card a row, 1 a row with the picture beside the text, 2 two a row, 3 three a row, 4 a strip. */
    columns: known(list_style, 4, 2),
    framed: frame === 1 || frame === 3,
    centred: frame > 1,
  }
}
type Layout = ReturnType<typeof readLayout>

/** What a card tells about its price: a label before the amount, the list price struck out beside it, or a line below. */
interface PriceLines { label?: string, amount?: Figure, struck?: string, below?: string }

export function priceLines(kind: GoodsKind, { columns, centred }: Layout, goods: DesignedGoods): PriceLines {
  const { price, price_content, original_price, original_price_content, integral_content } = fieldsOf<DesignedGoods>(goods)
  if (kind === 'goods' || kind === 'book') return { amount: price_content }
  if (columns > 2) return {}
  if (kind === 'integral') return { amount: integral_content, below: columns ? original_price_content : '' }
  const listPrice = original_price ? withSign(original_price) : ''
  return {
    ...kind === 'lottery' ? { amount: '免费' } : { label: price_content, amount: price },
    struck: columns || centred ? '' : listPrice,
    below: columns && listPrice ? (original_price_content ?? '') + listPrice : '',
  }
}

export function canBuy(kind: GoodsKind, { columns, centred }: Layout, { buy }: GoodsSettings, { is_negotiable }: DesignedGoods): boolean {
  const roomy = columns === 1 || (!centred && (columns === 0 || (columns === 2 && ['goods', 'book'].includes(kind))))
  return isOn(buy) && isOff(is_negotiable) && roomy
}

/** The countdowns of the goods in a category, by the goods' places. */
export const countdownsAt = (all: Countdowns | undefined, place: number): Map<number, Countdown> =>
  new Map(placesOf(atPlace(all?.list, place)?.goods_list))
