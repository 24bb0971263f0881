import { forShopper, ok, refuse, type Endpoint, type Endpoints } from '../answers.ts'
import { findGoods } from '../data/goods.ts'
import { setFavorite } from '../favorites.ts'

const keeping = (keep: boolean): Endpoint => forShopper((shopper, { goods_id }) => {
  const goods = findGoods(goods_id)
  if (!goods) return refuse('商品不存在或已下架')
  setFavorite(shopper, goods.id, keep)
  return ok()
})

export const endpoints: Endpoints = {
  'user/favorite-add': keeping(true),
  'user/favorite-remove': keeping(false),
}
