/*
 * Serves the categories, the lists of goods and the search. Goods from all these paths become rows
 * through the same function, and the search then replaces the price, and for flash sales the id,
 * to suit its scope. Lists are sorted or searched as a whole and cut into pages afterwards.
 */
import { ok, pageOf, picture, type Endpoints, type Fields } from '../answers.ts'
import { catalogue, findByWord, goodsOf, priceOf } from '../data/catalogue.ts'
import { cover, money, type Goods } from '../data/goods.ts'
import { offerOf } from '../flash-sale.ts'
import { groupGoods } from '../groups.ts'

const row = (item: Goods) => ({
  id: item.id, name: item.name, pic_url: cover(item), ...priceOf(item),
  original_price: money(item.original_price), sales: item.sales + item.unit,
})

/** By the numbers of the sort bar: composite, newest, price up (0) or down (1), sales. */
function sorted(items: Goods[], { sort, sort_type }: Fields): Goods[] {
  // With prices of 10 and 30 the difference is -20, which puts the cheaper one first; a
  // `sort_type` of '1' turns it into 20 and so puts the dearer one first.
  const orders: Record<string, (one: Goods, other: Goods) => number> = {
    1: (one, other) => other.id - one.id,
    2: (one, other) => (one.price - other.price) * (sort_type === '1' ? -1 : 1),
    3: (one, other) => other.sales - one.sales,
  }
  const order = orders[sort ?? '']
  // Composite, or a number without an entry, keeps the order of the catalogue. `toSorted` makes a
  // copy, so the list passed in is not reordered.
  return order ? items.toSorted(order) : items
}

/** What a search can look through. */
const scopes = [
  { id: 1, name: '商城', key: 's', url: '/pages/goods/goods?id=' },
  { id: 2, name: '拼团', key: 'pt', url: '/pt/details/details?gid=' },
  { id: 3, name: '秒杀', key: 'ms', url: '/miaosha/details/details?id=' },
]

interface Found { id: number, name: string, pic_url: string, price: string }

function search(keyword: string, key: string): Found[] {
  const found = findByWord(keyword)
  if (key === 's') return found.map(row)
  if (key === 'ms') {
    // Goods without an offer drop out here. The id becomes that of the offer, because the link of
    // this scope is completed with it.
    return found.flatMap(goods => offerOf(goods) ?? []).map(({ id, goods, price }) => ({ ...row(goods), id, price: money(price) }))
  }
  // Reached with the key 'pt'. The rows keep the id of the goods and show the price of the first
  // group size, so each entry needs at least one size.
  return groupGoods.filter(({ goods }) => found.includes(goods))
    .map(({ goods, sizes }) => ({ ...row(goods), price: money(sizes[0]!.price) }))
}

export const endpoints: Endpoints = {
  'default/cat-list': () => ok({
    list: catalogue.map(({ id, name, icon, shelves }) => ({
      id, name, pic_url: icon, big_pic_url: picture(`posters/category-${id}.webp`),
      advert_pic: picture(`posters/advert-${id}.webp`), advert_url: '/pages/list/list?cat_id=' + id,
      list: shelves.map(({ id, name, slug }) =>
        ({ id, name, pic_url: picture(`goods/${slug}-1.webp`), big_pic_url: picture(`posters/category-${id}.webp`) })),
    })),
  }),
  'default/goods-list': ({ cat_id, goods_id, page, ...order }) => {
    // An optional list such as '3,7' narrows the category down to those ids.
    const chosen = goods_id ? goods_id.split(',').map(Number) : undefined
    const items = goodsOf(cat_id).filter(({ id }) => !chosen || chosen.includes(id))
    const found = pageOf(sorted(items, order), page)
    return ok({ ...found, list: found.list.map(row) })
  },
  'default/cat-goods-list': () => ok({
    list: catalogue.map(({ id, name }) => ({ id, name, goods: goodsOf(String(id)).map(item => ({ ...row(item), num: 0 })) })),
  }),
  'default/cats': () => ok({ list: scopes, default_cat: scopes[0] }),
  'default/search': ({ keyword = '', defaultCat = '[]', page }) => {
    // The scope arrives as JSON text. The default '[]' has no key, so the search falls back to the
    // first scope, the whole mall.
    const { key } = JSON.parse(defaultCat) as { key?: string }
    const scope = scopes.find(scope => scope.key === key) ?? scopes[0]!
    return ok(pageOf(search(keyword, scope.key).map(item => ({ ...item, url: scope.url + item.id })), page, 8))
  },
}
