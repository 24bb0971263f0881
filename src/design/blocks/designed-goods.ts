import { markRaw } from 'vue'
import { leaveGlimpse } from '@/buying/goods/glimpse'
import type { GoodsAnswer } from '@/buying/goods/records'
import { goodsPages } from '@/buying/goods/pages'
import { api } from '@/core/api'
import { openLink } from '@/core/link'
import { ask } from '@/core/request'
import { central } from '@/core/store'
import { fieldsOf, isOff, isOn, placesOf, withSign, type Figure, type List } from '@/core/values'
import { showLoading, showToast } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'
import { splitAddress } from '@/platform/stack'
import type { BlockHost } from '../host'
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

/** The whole price of a goods. Points goods and free bookings have theirs in words. */
const priceOf = (kind: GoodsKind, { price, price_content, integral_content }: DesignedGoods): Figure | undefined =>
  kind === 'integral' ? integral_content : kind === 'goods' || kind === 'book' ? price_content ?? price : price

/** Opens the page of a card. */
function openGoods(page: Page, kind: GoodsKind, goods: DesignedGoods): void {
  const url = goods.page_url || (goods.goods_id ? goodsPages.mall(goods.goods_id) : '')
  leaveGlimpse(url, { ...goods, price: priceOf(kind, goods) })
  openLink(page, { url })
}

/** The id of a goods that the mall itself sells; those of its activities have other pages. */
function mallIdOf({ page_url, goods_id }: DesignedGoods): Figure | undefined {
  if (!page_url) return goods_id
  const { route, options } = splitAddress(page_url)
  return route === 'pages/goods/goods' ? options.id : undefined
}

/** Sells a goods over the page, where that can be done without its own. */
async function buyHere(host: BlockHost, kind: GoodsKind, goods: DesignedGoods): Promise<void> {
  const id = mallIdOf(goods)
  if (id === undefined || isOn(central.__user_info?.blacklist)) return openGoods(host, kind, goods)
  const loaded = showLoading({ mask: true })
  const [code, end] = await Promise.all([
    import('@/buying/goods/buy-here').catch(console.warn),
    ask<GoodsAnswer>(host, { url: api.default.goods, data: { id } }),
  ])
  loaded()
  if (end === 'lost' || end === 'handled' || !isSeen(host)) return
  if (end.code !== 0 || !end.data.id) showToast({ title: end.msg || '商品不存在或已下架' })
  else if (!code || isOn(end.data.is_negotiable)) openGoods(host, kind, goods)
  else host.sale = { window: markRaw(code.default), answer: end.data }
}

/** A tap on a card opens its page, and one on its invitation to buy sells it right there. */
export const tapGoods = (host: BlockHost, kind: GoodsKind, goods: DesignedGoods, { target }: Event): void =>
  (target as Element).closest('.buy') ? void buyHere(host, kind, goods) : openGoods(host, kind, goods)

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
  const { price_content, original_price, original_price_content } = fieldsOf<DesignedGoods>(goods)
  const amount = priceOf(kind, fieldsOf<DesignedGoods>(goods))
  if (kind === 'goods' || kind === 'book') return { amount }
  if (columns > 2) return {}
  if (kind === 'integral') return { amount, below: columns ? original_price_content : '' }
  const listPrice = original_price ? withSign(original_price) : ''
  return {
    ...kind === 'lottery' ? { amount: '免费' } : { label: price_content, amount },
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
