import { readList } from './answers.ts'
import { priceNow, type Bargain } from './bargains.ts'
import { findVariant, memberPrice, variantsOf, type Choice, type Variant } from './data/goods-details.ts'
import { findGoods, goodsNamed } from './data/goods.ts'
import type { Shopper } from './shoppers.ts'

/** A goods as somebody wants it: from the cart, or bought at once. */
export interface Wish {
  goods_id: number
  num: number
  attr: Choice[]
  cart_id?: number
  /** What friends have made of the price. */
  bargain?: Bargain
}

export interface CartLine extends Wish { cart_id: number, shopper: number }

/** Reads a wish as the client sends it; the choices are a list of ids or its JSON text. Nothing where the shop doesn't sell that. */
export function readWish(goods_id: unknown, num: unknown, attr: unknown): Wish | undefined {
  const goods = findGoods(Number(goods_id))
  const choices = typeof attr === 'string' ? readList<Choice>(attr) : (attr ?? []) as Choice[]
  const variant = goods && (choices.length ? findVariant(goods.id, choices.map(({ attr_id }) => attr_id)) : variantsOf(goods)[0])
  return variant && !goods!.off && Number(num) > 0 ? { goods_id: goods!.id, num: Number(num), attr: variant.attr } : undefined
}

const variantOf = ({ goods_id, attr }: Wish): Variant => findVariant(goods_id, attr.map(({ attr_id }) => attr_id))!

export const stockOf = (wish: Wish): number => findGoods(wish.goods_id)!.off ? 0 : variantOf(wish).num
export const listPrice = (wish: Wish): number => wish.bargain ? priceNow(wish.bargain) : variantOf(wish).price
export const unitPrice = ({ level }: Shopper, wish: Wish): number =>
  (level > -1 && !wish.bargain ? memberPrice(findGoods(wish.goods_id)!, listPrice(wish)) : undefined) ?? listPrice(wish)

/** A goods without attributes has a value of its own that nobody needs to read. */
export const shownChoices = ({ attr }: Wish): Choice[] => attr.filter(({ attr_name }) => attr_name !== '默认')

const lines: CartLine[] = []
const isSame = (one: Wish, other: Wish): boolean =>
  one.goods_id === other.goods_id && one.attr.every(({ attr_id }, at) => attr_id === other.attr[at]?.attr_id)

export const cartOf = (shopper: Pick<Shopper, 'id'>): CartLine[] => lines.filter(line => line.shopper === shopper.id)

export const findInCart = (shopper: Pick<Shopper, 'id'>, wish: Wish): CartLine | undefined =>
  cartOf(shopper).find(line => isSame(line, wish))

let last = 0
export function putIntoCart(shopper: Pick<Shopper, 'id'>, wish: Wish): void {
  const same = findInCart(shopper, wish)
  if (same) same.num += wish.num
  else lines.push({ ...wish, cart_id: ++last, shopper: shopper.id })
}

export function removeFromCart(shopper: Shopper, cart_ids: number[]): void {
  for (const line of cartOf(shopper)) if (cart_ids.includes(line.cart_id)) lines.splice(lines.indexOf(line), 1)
}

for (const [slug, num, variant] of [['cup', 2, 0], ['candle', 1, 0], ['thermos', 1, 3], ['orange', 1, 0], ['tea', 1, 0]] as const) {
  const goods = goodsNamed(slug)
  putIntoCart({ id: 1 }, { goods_id: goods.id, num, attr: variantsOf(goods)[variant]!.attr })
}
