import { findGoods, goodsNamed } from './data/goods.ts'
import type { Shopper } from './shoppers.ts'

/** What a shopper chose in one of a goods' attribute groups. */
export interface Choice { attr_group_id: number, attr_group_name: string, attr_id: number, attr_name: string }

/** A goods as somebody wants it: from the cart, or bought at once. */
export interface Wish { goods_id: number, num: number, attr: Choice[], cart_id?: number }

export interface CartLine extends Wish { cart_id: number, shopper: number, checked: boolean }

const lines: CartLine[] = []

export function putIntoCart(shopper: number, { goods_id, num, attr }: Wish): void {
  const same = lines.find(line => line.shopper === shopper && line.goods_id === goods_id && JSON.stringify(line.attr) === JSON.stringify(attr))
  if (same) same.num += num
  else lines.push({ cart_id: (lines.at(-1)?.cart_id ?? 0) + 1, shopper, goods_id, num, attr, checked: false })
}

export const cartOf = (shopper: Shopper): CartLine[] => lines.filter(line => line.shopper === shopper.id)

export function removeFromCart(shopper: Shopper, cart_ids: number[]): void {
  for (const line of cartOf(shopper)) if (cart_ids.includes(line.cart_id)) lines.splice(lines.indexOf(line), 1)
}

/** Choices as the client sends them: a list, or its JSON text. */
export function readChoices(_goods_id: string | number | undefined, attr: unknown): Choice[] {
  const value: unknown = typeof attr === 'string' ? JSON.parse(attr || '[]') : attr
  return Array.isArray(value) ? value : []
}

export const unitPrice = ({ goods_id }: Wish): number => findGoods(goods_id)?.price ?? 0
export const stockOf = ({ goods_id }: Wish): number => findGoods(goods_id)?.num ?? 0

const seed = (slug: string, num: number, ...chosen: [attr_group_name: string, attr_name: string][]) => putIntoCart(1, {
  goods_id: goodsNamed(slug).id, num, attr: chosen.map(([attr_group_name, attr_name], index) => ({ attr_group_id: index + 1, attr_group_name, attr_id: index + 1, attr_name })),
})
seed('cup', 2, ['颜色', '砂岩白'], ['容量', '240ml'])
seed('candle', 1, ['香调', '雪松与琥珀'])
seed('orange', 1, ['规格', '净重5斤'], ['果径', '80-85mm'])
seed('tea', 1, ['包装', '150g罐装'])
