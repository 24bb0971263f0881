/*
 * Serves the goods page: details, comments, the price of a chosen variant, the poster and related
 * goods. Goods are looked up by id first, and a failed lookup ends in a refusal. The shopper is
 * optional here: without one the answers leave out the member price and use 0 in the poster's
 * name.
 */
import { ok, pageOf, readList, refuse, type Endpoints, type Envelope } from '../answers.ts'
import { priceOf } from '../data/catalogue.ts'
import { commentsOn } from '../data/goods-comments.ts'
import { findVariant, goodsDetails, memberPrice } from '../data/goods-details.ts'
import { cover, findGoods, goods, money, type Goods } from '../data/goods.ts'
import { findMerchant, goodsFrom, soldBy } from '../data/merchants.ts'
import { isFavorite } from '../favorites.ts'
import { findFlashOffer, saleFigures } from '../flash-sale.ts'
import { dishesTogether } from '../groups.ts'
import { shopperOf } from '../shoppers.ts'

const gone = refuse('商品不存在或已下架')

/**
 * Gives null for goods whose mch_id belongs to no merchant.
 */
function merchantOf({ mch_id }: Goods) {
  const merchant = findMerchant(mch_id)
  if (!merchant) return null
  const { id, name, logo } = merchant
  return { id, name, logo, goods_num: goodsFrom(merchant).length, sale_num: soldBy(merchant) }
}

/** Other goods, those of the same category first. */
const related = (to: Goods): Goods[] => {
  // The smaller the nearer: for category 23, another 23 gives 0, 21 gives 1 for sharing the tens,
  // and 35 gives 2. filter makes a new array, so sorting leaves the shared goods list alone.
  const distance = ({ cat_id }: Goods) => cat_id === to.cat_id ? 0 : Math.floor(cat_id / 10) === Math.floor(to.cat_id / 10) ? 1 : 2
  return goods.filter(({ id }) => id !== to.id).sort((one, other) => distance(one) - distance(other))
}

export function commentList(goods: Goods | undefined, page?: string): Envelope {
  if (!goods) return gone
  const comments = commentsOn(goods)
  const scored = (score: number) => comments.filter(comment => comment.score === score).length
  // Counted over all comments, not just those of the page asked for.
  const comment_count = { score_all: comments.length, score_3: scored(3), score_2: scored(2), score_1: scored(1) }
  return ok({ ...pageOf(comments, page), comment_count })
}

export const endpoints: Endpoints = {
  'default/goods': ({ id, access_token }) => {
    const wanted = findGoods(id)
    // Goods with an in_mall id are replaced by the goods it names, and everything below describes
    // those.
    const found = findGoods(wanted?.in_mall ?? id)
    if (!found || found.off) return gone
    const together = dishesTogether.find(offer => offer.goods === found)
    return ok({
      ...goodsDetails(found), is_favorite: Number(isFavorite(shopperOf(access_token), found.id)), mch: merchantOf(found),
      is_group: Number(Boolean(together)), type: together?.type,
    })
  },
  'default/comment-list': ({ goods_id, page }) => commentList(findGoods(goods_id), page),
  'default/goods-attr-info': ({ goods_id, attr_list, type, access_token }) => {
    const choice = readList<number>(attr_list)
    // Flash sales have their own figures and are answered before the ordinary variant is looked
    // up.
    if (type === 'ms') {
      const offer = findFlashOffer(goods_id)
      const miaosha = offer && saleFigures(offer, choice)
      return miaosha ? ok({ miaosha }) : refuse('没有这个规格')
    }
    const found = findGoods(goods_id)
    const variant = findVariant(goods_id, choice)
    if (!found || !variant) return refuse('没有这个规格')
    // No shopper, or one without a level, counts as -1 and pays the normal price; level 0 already
    // counts as a member.
    const forMember = (shopperOf(access_token)?.level ?? -1) > -1 ? memberPrice(found, variant.price) : undefined
    return ok({ price: money(forMember ?? variant.price), num: variant.num, pic: variant.pic, is_member_price: forMember !== undefined })
  },
  'default/goods-qrcode': ({ goods_id, access_token }) => {
    const found = findGoods(goods_id)
    return found ? ok({ pic_url: `/web/posters/goods-${found.id}-${shopperOf(access_token)?.id ?? 0}.svg` }) : gone
  },
  'default/goods-recommend': ({ goods_id, page }) => {
    const found = findGoods(goods_id)
    if (!found) return gone
    const list = related(found).map(item =>
      ({ id: item.id, name: item.name, pic_url: cover(item), ...priceOf(item), sales: item.sales + item.unit }))
    // The page number is lowered by one for pageOf, so a request for page 2 passes on "1".
    return ok(pageOf(list, String(Number(page) - 1)))
  },
}
