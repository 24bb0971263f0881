import type { BlockSettings, Countdown, Countdowns } from './host'

type Figure = string | number

/** A goods as an operator placed it in a block, with the texts that its kind shows. */
export interface DesignedGoods {
  page_url?: string
  goods_id?: Figure
  pic_url?: string
  name?: string
  price?: Figure
  price_content?: string
  original_price?: Figure
  original_price_content?: string
  integral_content?: string
  is_negotiable?: Figure
}

/** A card knows its place, by which the page finds it again. */
interface Card { goods: DesignedGoods, index: number }

export const isOn = (value: unknown): boolean => Number(value) === 1

export const shownEntry = (param: BlockSettings): number => Number(param.cat_index) || 0

export const cardsOf = (entry: { goods_list?: DesignedGoods[] } | null | undefined): Card[] =>
  Array.isArray(entry?.goods_list) ? entry.goods_list.flatMap((goods, index) => goods ? [{ goods, index }] : []) : []

/** The settings of a goods list; what an operator left out or mistyped becomes a list of two columns without frames. */
export function readLayout({ list_style, style }: BlockSettings) {
  const known = (value: unknown, last: number, otherwise: number) => [...Array(last + 1).keys()].find(number => String(number) === String(value)) ?? otherwise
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

export function priceLines(kind: string, { columns, centred }: Layout, goods: DesignedGoods): PriceLines {
  const { price, price_content, original_price, original_price_content = '', integral_content } = goods
  if (kind === 'goods' || kind === 'book') return { amount: String(price_content ?? '').replace(/^[￥¥]\s*/, '') }
  if (columns > 2) return {}
  if (kind === 'integral') return { amount: integral_content, below: columns ? original_price_content : '' }
  const listPrice = original_price ? '￥' + original_price : ''
  return {
    ...kind === 'lottery' ? { amount: '免费' } : { label: price_content, amount: price },
    struck: columns || centred ? '' : listPrice,
    below: columns && listPrice ? original_price_content + listPrice : '',
  }
}

export function canBuy(kind: string, { columns, centred }: Layout, { buy }: BlockSettings, { is_negotiable }: DesignedGoods): boolean {
  const roomy = columns === 1 || (!centred && (columns === 0 || (columns === 2 && ['goods', 'book'].includes(kind))))
  return isOn(buy) && String(is_negotiable) === '0' && roomy
}

/** The countdowns of the goods that a block shows. */
export const countdownsOf = (all: Countdowns | undefined, kind: string, template_index: number, entry: number): Countdown[] =>
  all?.[`${kind}_${template_index}`]?.param?.list?.[entry]?.goods_list ?? []
