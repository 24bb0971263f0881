import type { AttrCombination, GoodsRecord } from '@/buying/goods/records'
import { centsOf, figureOf, isOff, isSame, keyOf, yuan, type Figure, type Flag } from '@/core/values'

/** The pieces of one goods in one combination of its attributes. */
export interface QuickLine {
  goods_id: Figure
  goods_name?: string
  /** The merchant who sells it, if it isn't the mall itself. */
  mch_id?: Figure
  attr: AttrCombination['attr_list']
  /** The goods has attributes to choose. */
  use_attr?: Flag
  price?: Figure
  /** How many the shop has, where it tells that. */
  stock?: Figure
  num: number
}

const keyOfLine = ({ goods_id, attr }: QuickLine): string => `${goods_id}:${keyOf(attr.map(({ attr_id }) => attr_id))}`
const find = (lines: QuickLine[], line: QuickLine) => lines.find(own => keyOfLine(own) === keyOfLine(line))

/** What a goods becomes in the cart. Without attributes there is one way to have it. */
export function lineOf(goods: GoodsRecord, combination: AttrCombination | undefined = goods.attr[0]): QuickLine {
  const { attr_list: attr = [], num: stock = goods.num } = combination ?? {}
  const price = isOff(goods.use_attr) ? goods.price : combination?.price ?? goods.price
  return { goods_id: goods.id, goods_name: goods.name, mch_id: goods.mch?.id, attr, use_attr: goods.use_attr, price, stock, num: 0 }
}

export const countOf = (lines: QuickLine[], line: QuickLine): number => find(lines, line)?.num ?? 0

/** The pieces of a goods, whatever their attributes. */
export const piecesOf = (lines: QuickLine[], id: Figure): number =>
  lines.reduce((sum, { goods_id, num }) => sum + (isSame(goods_id, id) ? num : 0), 0)

/** The line of a goods that has no attributes. */
export const plainLineOf = (lines: QuickLine[], id: Figure): QuickLine | undefined =>
  lines.find(({ goods_id, use_attr }) => isSame(goods_id, id) && isOff(use_attr))

/** What a line costs; nothing where the price of one piece is unknown. */
export const priceOf = ({ price, num }: QuickLine): string | undefined =>
  figureOf(price) === undefined ? undefined : yuan(centsOf(price) * num)

export function totalOf(lines: QuickLine[]): { total_num: number, total_price?: string } {
  const prices = lines.map(priceOf)
  return {
    total_num: lines.reduce((sum, { num }) => sum + num, 0),
    total_price: prices.includes(undefined) ? undefined : yuan(prices.reduce((sum, price) => sum + centsOf(price), 0)),
  }
}

/** The cart as the checkout takes it, by merchant. */
export const handOff = (lines: QuickLine[]) => [...new Set(lines.map(({ mch_id = 0 }) => String(mch_id)))].map(seller => ({
  mch_id: Number(seller),
  goods_list: lines.filter(({ mch_id = 0 }) => isSame(mch_id, seller)).map(({ goods_id, num, attr }) => ({ goods_id, num, attr })),
}))
export type HandOff = ReturnType<typeof handOff>

/** The cart with another number of pieces in one line, which may be new to it. */
export function withPieces(lines: QuickLine[], line: QuickLine, num: number): QuickLine[] {
  const own = find(lines, line)
  const changed = own ? lines.map(each => each === own ? { ...each, num } : each) : [...lines, { ...line, num }]
  return changed.filter(({ num }) => num > 0)
}

/** The cart with so many more pieces of these lines, or fewer. */
export const withMore = (lines: QuickLine[], more: QuickLine[], sign: 1 | -1 = 1): QuickLine[] =>
  more.reduce((cart, line) => withPieces(cart, line, countOf(cart, line) + sign * line.num), lines)

/** The cart with today's prices and stocks, as far as these goods tell them. */
export const renewed = (lines: QuickLine[], goods: GoodsRecord[]): QuickLine[] => lines.map(line => {
  const fresh = goods.filter(({ id }) => isSame(id, line.goods_id))
    .flatMap(item => item.attr.length ? item.attr.map(combination => lineOf(item, combination)) : lineOf(item))
  const { price = line.price, stock } = find(fresh, line) ?? line
  return { ...line, price, stock }
})
