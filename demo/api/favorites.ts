/*
 * Keeps and lists the goods and topics that a shopper has marked. Both lists store ids only and
 * look up the rest when they are shown.
 */
import { forShopper, ok, pageOf, refuse, type Endpoint, type Endpoints } from '../answers.ts'
import { priceOf } from '../data/catalogue.ts'
import { cover, findGoods } from '../data/goods.ts'
import { topicRow, topics } from '../data/topics.ts'
import { favoritesOf, favoriteTopics, setFavorite } from '../favorites.ts'

/**
 * Makes the endpoints for adding and removing, which differ only in the flag. The id stored is
 * that of the goods found, not the posted text.
 */
const keeping = (keep: boolean): Endpoint => forShopper((shopper, { goods_id }) => {
  const goods = findGoods(goods_id)
  if (!goods) return refuse('商品不存在或已下架')
  setFavorite(shopper, goods.id, keep)
  return ok()
})

export const endpoints: Endpoints = {
  'user/favorite-add': keeping(true),
  'user/favorite-remove': keeping(false),
  'user/favorite-list': forShopper((shopper, { page }) => ok(pageOf(favoritesOf(shopper).map(id => {
    // Relies on every stored id still leading to goods, as nothing is checked here.
    const item = findGoods(id)!
    return { goods_id: id, name: item.name, goods_pic: cover(item), ...priceOf(item) }
  }), page))),
  'user/topic-favorite': forShopper((shopper, { topic_id, action }) => {
    // Only action "1" keeps the topic; anything else removes it.
    const topic = topics.find(({ id }) => id === Number(topic_id))
    if (!topic) return refuse('专题不存在')
    favoriteTopics.set(shopper, topic.id, action === '1')
    return ok(null, action === '1' ? '已收藏' : '已取消收藏')
  }),
  'user/topic-favorite-list': forShopper((shopper, { page }) =>
    ok(pageOf(favoriteTopics.of(shopper).map(id => topicRow(topics.find(topic => topic.id === id)!)), page))),
}
