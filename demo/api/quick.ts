/*
 * Builds the quick-order menu from the café's groups, a group of goods to take home and an empty
 * seasonal one.
 */
import { ok, type Endpoints } from '../answers.ts'
import { cafe, favoriteDishes } from '../data/cafe.ts'
import { goodsDetails } from '../data/goods-details.ts'
import { cover, goodsNamed, type Goods } from '../data/goods.ts'

/**
 * Price, choices and stock come from goodsDetails, so they match the goods page; cover and sales
 * come from the item itself.
 */
function entry(item: Goods) {
  const { id, name, price, use_attr, attr, num } = goodsDetails(item)
  return {
    id, name, cover_pic: cover(item), price, virtual_sales: item.sales, use_attr, attr, goods_num: num,
    hot_cakes: Number(favoriteDishes.includes(item.slug)),
  }
}

export const endpoints: Endpoints = {
  'quick/quick': () => ok({
    list: [
      ...cafe.map(({ id, name, dishes }) => ({ id, name, goods: dishes.map(entry) })),
      { id: 42, name: '带回家', goods: ['coffee', 'tea', 'cup', 'kettle'].map(name => entry(goodsNamed(name))) },
      { id: 90, name: '季节限定', goods: [] },
    ],
  }),
}
