import { readGoods, type GoodsAnswer, type GoodsRecord } from '@/buying/goods/records'
import { listOf, type Figure, type List } from '@/core/values'

export interface MenuGoods extends GoodsRecord { virtual_sales?: Figure | null }
export interface MenuCategory { id: Figure, name?: string, goods: MenuGoods[] }

interface Entry extends GoodsAnswer {
  virtual_sales?: Figure | null
  goods_num?: Figure | null
  /** A best seller, where it isn't 0. */
  hot_cakes?: Figure | null
}
export interface SentMenu { list?: List<{ id: Figure, name?: string | null, goods?: List<Entry> }> }

/** The id of the section of best sellers. */
export const hot = 'hot_cakes'

/** The menu without empty categories, and its best sellers before everything else. */
export function readMenu({ list }: SentMenu): MenuCategory[] {
  const best: MenuGoods[] = []
  const categories = listOf(list).map(({ id, name, goods }) => ({
    id, name: name ?? '',
    goods: listOf(goods).map(entry => {
      const item: MenuGoods = { ...readGoods({ ...entry, num: entry.goods_num }), virtual_sales: entry.virtual_sales }
      if (parseInt(String(entry.hot_cakes))) best.push(item)
      return item
    }),
  }))
  return [{ id: hot, name: '热销', goods: best }, ...categories].filter(({ goods }) => goods.length)
}
