/*
 * Keeps the goods of merchants: three drafts of merchant 1 start off the shelf and outside the
 * shop's list, enter it once shown, and stay in it afterwards with only their marks changing.
 */
import { goods, type Goods } from './data/goods.ts'

const draft = (id: number, slug: string, name: string, price: number, num: number, cat_id = 41): Goods =>
  ({ id, slug, name, cat_id, price, original_price: price + 20, sales: 0, num, unit: '箱', mch_id: 1, off: true })

/** What merchants have in store and never sold yet. */
const drafts = [
  draft(901, 'orange', '赣南脐橙 年货礼盒 净重9斤', 79, 300),
  draft(902, 'apple', '洛川红富士 小果尝鲜装 5斤', 32.8, 150),
  draft(903, 'honey', '秦岭土蜂蜜 两罐礼盒', 158, 40, 44),
]
const deleted = new Set<Goods>()

/** Everything that a merchant keeps, the latest first. */
export const stockFrom = (mch_id: number): Goods[] =>
  [...drafts, ...goods.filter(item => !drafts.includes(item)).reverse()].filter(item => item.mch_id === mch_id && !deleted.has(item))

export function putOnShelf(item: Goods, on: boolean): void {
  item.off = !on
  // A draft joins the list once, however often it is switched; stockFrom skips drafts there, so it
  // isn't shown twice.
  if (!goods.includes(item)) goods.push(item)
}

export function deleteGoods(item: Goods): void {
  item.off = true
  deleted.add(item)
}
