/*
 * Sells a fixed set of goods for points, some with a part in yuan on top. Rows and details both
 * get their figures from `pointsPrice`, which looks an item up in a map by object identity.
 * Callers therefore have to pass the goods object itself, since a copy would count as having no
 * yuan part.
 */
import { goodsDetails, variantsOf } from './goods-details.ts'
import { categories, cover, goodsNamed, money, type Goods } from './goods.ts'

/** What can be had for points, and the yuan that some of it costs beside them. */
const offers = new Map(([
  ['pencils'], ['cup', 9.9], ['soap'], ['notebook'], ['thermos', 39], ['towel'], ['candle', 29], ['planter'], ['glass'], ['cushion', 19],
  ['chocolate'], ['umbrella'], ['clock'], ['earbuds', 99], ['toothbrush'], ['bottle'], ['powerbank', 49], ['plate'], ['nuts', 29],
  ['diffuser', 39], ['bag'], ['lipstick', 49], ['vase', 59], ['fan', 59], ['speaker', 199],
] as [slug: string, price?: number][]).map(([slug, price = 0]) => [goodsNamed(slug), price]))

const pointsGoods: Goods[] = [...offers.keys()]

/** Twenty points are worth a yuan here. */
export const pointsPrice = (item: Goods, price = item.price) => {
  const yuan = offers.get(item) ?? 0
  // The yuan part comes off before the rest turns into points: 59 yuan with 9.9 in cash leaves
  // 49.1, which makes 982 points.
  return { integral: Math.round((price - yuan) * 20), price: yuan }
}

/**
 * A `cat_id` holds its category in the digits before the last one, so 21 falls under category 2.
 * Categories without points goods drop out.
 */
export const pointsCategories = categories
  .filter(({ id }) => pointsGoods.some(({ cat_id }) => Math.floor(cat_id / 10) === id))
  .map(({ id, name, icon }) => ({ id, name, pic_url: icon }))

export const pointsGoodsRow = (item: Goods) => {
  const { id, name, original_price, num, unit } = item
  const { integral, price } = pointsPrice(item)
  return { id, name, cover_pic: cover(item), integral, price: money(price), original_price: money(original_price), goods_num: num, unit }
}

/** Everything that the page of such a goods shows. */
export function pointsGoodsDetails(item: Goods) {
  const { detail, pic_list, video_url, use_attr, service_list, attr_group_list } = goodsDetails(item)
  // A dearer choice costs more points, while its yuan part stays that of the goods.
  return {
    goods: {
      ...pointsGoodsRow(item), detail, goods_pic_list: pic_list.map(({ pic_url }) => pic_url), video_url, use_attr,
      service_list: service_list.filter(promise => !promise.startsWith('满')),
      attr: variantsOf(item).map(({ attr, price, num, pic }) => ({
        attr_list: attr.map(({ attr_id, attr_name }) => ({ attr_id, attr_name })),
        integral: pointsPrice(item, price).integral, price: money(pointsPrice(item).price), num, pic,
      })),
    },
    attr_group_list,
  }
}

export const findPointsGoods = (id: string | number | undefined): Goods | undefined => pointsGoods.find(item => item.id === Number(id))
/**
 * Category 0 means everything and hands out the shared array itself, so callers must not sort or
 * change it.
 */
export const inCategory = (cat_id: number): Goods[] =>
  cat_id ? pointsGoods.filter(item => Math.floor(item.cat_id / 10) === cat_id) : pointsGoods
