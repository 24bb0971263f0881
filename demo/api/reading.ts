/*
 * Serves topics, videos and articles to read, looking them up by numeric id and loading the text
 * through article only for a single page. Lists carry no text. Guests can read too; a token only
 * adds the favorite mark and the id in the poster's path.
 */
import { ok, pageOf, refuse, type Endpoints } from '../answers.ts'
import { article } from '../article.ts'
import { articles } from '../data/articles.ts'
import { topicRow, topics, topicTypes } from '../data/topics.ts'
import { videos } from '../data/videos.ts'
import { favoriteTopics } from '../favorites.ts'
import { shopperOf } from '../shoppers.ts'

const everything = 0
const selected = -1

/**
 * A missing id becomes NaN, which equals no topic's id.
 */
const findTopic = (id: string | undefined) => topics.find(topic => topic.id === Number(id))

export const endpoints: Endpoints = {
  'default/topic-type': () => ok({ list: topicTypes }),
  'default/topic-list': ({ type = everything, page }) => {
    const wanted = Number(type)
    // Type 0 takes all topics, -1 those marked as chosen, and another number the topics of that
    // type.
    const found = topics.filter(topic => wanted === everything || (wanted === selected ? topic.chosen : topic.type === wanted))
    return ok(pageOf(found.map(topicRow), page, 8))
  },
  'default/topic': ({ id, access_token }) => {
    const topic = findTopic(id)
    if (!topic) return refuse('专题不存在或已下架')
    const shopper = shopperOf(access_token)
    // Without a known shopper the mark is 0.
    const is_favorite = Number(Boolean(shopper && favoriteTopics.of(shopper).includes(topic.id)))
    return ok({ ...topicRow(topic), addtime: topic.addtime, is_favorite, content: article('topics/' + topic.text) })
  },
  'default/topic-qrcode': ({ goods_id, access_token }) => {
    const topic = findTopic(goods_id)
    return topic ? ok({ pic_url: `/web/posters/topic-${topic.id}-${shopperOf(access_token)?.id ?? 0}.svg` }) : refuse('专题不存在或已下架')
  },
  'default/video-list': ({ page }) => ok(pageOf(videos, page, 4)),
  'default/article-list': ({ cat_id }) =>
    ok({ list: articles.filter(item => item.cat_id === Number(cat_id)).map(({ id, title }) => ({ id, title })) }),
  'default/article-detail': ({ id }) => {
    const found = articles.find(item => item.id === Number(id))
    return found ? ok({ id: found.id, title: found.title, content: article(found.text) }) : refuse('文章不存在或已删除')
  },
}
