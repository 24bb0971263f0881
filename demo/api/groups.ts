/*
 * Serves group buying from the catalogue through the offer and group pages to the purchase.
 * Preview and submit both pass the client's JSON through one parser, which returns either a
 * checked purchase or the text of a refusal, so both reckon the goods amount alike. Submit places
 * the order first and then puts it into a group unless it was bought alone; payment is a later
 * call with the order's id. The countdown helpers also serve the pages of group orders.
 */
import { forShopper, ok, pageOf, picture, readJson, readList, refuse, type Endpoints } from '../answers.ts'
import { readWish, shownChoices, stockOf, type Wish } from '../cart.ts'
import { commentsOn } from '../data/goods-comments.ts'
import { findVariant, goodsDetails } from '../data/goods-details.ts'
import { cover, money } from '../data/goods.ts'
import { findService } from '../data/services.ts'
import { freight, payTypes, pickupStores, readDelivery } from '../delivery.ts'
import {
  dishesTogether, findGroup, findGroupGoods, groupCategories, groupGoods, groupState, joinGroup, missing, openGroups, sizeOf,
  type Group, type GroupGoods,
} from '../groups.ts'
import { findOrder, lineOf, placeOrder } from '../order-book.ts'
import { payOrders } from '../payments.ts'
import { shopperOf, type Shopper } from '../shoppers.ts'
import { deliveryAddress } from './addresses.ts'

/** The time left, for phones whose clock is wrong. */
export function left(until: Date) {
  // Clamping to 0 makes a past date give zeros instead of negative parts. For 90061 seconds the
  // totals are 1501 minutes and 25 hours, which the remainders turn into 1 day, 1 hour, 1 minute
  // and 1 second.
  const seconds = Math.max(0, Math.floor((until.getTime() - Date.now()) / 1000))
  const [minutes, hours] = [Math.floor(seconds / 60), Math.floor(seconds / 3600)]
  return { days: Math.floor(hours / 24), hours: hours % 24, mins: minutes % 60, secs: seconds % 60 }
}

/** A moment as the client counts down to it, by the phone's own clock. */
export const moment = (date: Date) =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes(), date.getSeconds()]

/**
 * The first size sets the price and the group number, so an offer needs at least one. Sales are a
 * quarter of those of the goods, rounded down: 1001 gives 250. Up to three open groups show the
 * picture of their first member.
 */
const row = (offer: GroupGoods) => ({
  id: offer.goods.id, name: offer.goods.name, cover_pic: cover(offer.goods), price: money(offer.sizes[0]!.price),
  original_price: money(offer.goods.price), virtual_sales: Math.floor(offer.goods.sales / 4), group_num: offer.sizes[0]!.size,
  groupList: openGroups(offer).slice(0, 3).map(({ members }) => ({ avatar_url: members[0]!.avatar_url })),
})
/**
 * Pages hold six rows. The page number is echoed as a number, and a missing, zero or unreadable
 * one is echoed as 1.
 */
const paged = (offers: GroupGoods[], page?: string) => {
  const { list, page_count, row_count } = pageOf(offers.map(row), page, 6)
  return { list, page: Number(page) || 1, page_count, row_count }
}
/**
 * A missing, zero or non-numeric cid means no filter, which is how the index page gets all offers.
 */
const within = (cid?: string) => Number(cid) ? groupGoods.filter(({ cat }) => cat === Number(cid)) : groupGoods

const slide = (photo: string, page_url: string, title: string) => ({ pic_url: picture(`posters/${photo}.webp`), page_url, title })

const gone = refuse('这件商品的拼团已经结束了')

/** Comments there tell what was bought. */
const withAttr = (comment: ReturnType<typeof commentsOn>[number], at: number) =>
  ({ ...comment, attr: at % 2 ? [] : [{ attr_group_name: '购买方式', attr_name: at % 3 ? '拼团' : '单独购买' }] })

/** A group as its page shows it to somebody. Empty places have no picture. */
function groupInfo(group: Group, shopper: Shopper | undefined) {
  // Prices follow the size this group was opened with, not the first size of the offer. For
  // inGroup a member without a shopper id is ruled out first; otherwise it would match a guest,
  // whose id is undefined as well.
  const { offer, size, members, ends } = group
  // Spread first into goods, so the cover, prices and limit set after it win. A one_buy_limit of 0
  // becomes 5.
  const details = goodsDetails(offer.goods)
  return {
    goods: {
      ...details, cover_pic: cover(offer.goods), price: money(size.price), original_price: money(offer.goods.price), group_num: size.size,
      group_price: money(offer.goods.price - size.price), class_group: size.id, type: offer.type, one_buy_limit: details.one_buy_limit || 5,
    },
    groupList: Array.from({ length: size.size }, (_, at) => ({ avatar_url: members[at]?.avatar_url ?? 0 })),
    surplus: missing(group), limit_time_ms: moment(ends), groupFail: groupState(group), oid: group.id,
    inGroup: members.some(member => member.shopper !== undefined && member.shopper === shopper?.id),
    attr_group_list: details.attr_group_list, groupRuleId: 4,
    goodsList: (offer.cat ? groupGoods : dishesTogether).filter(other => other !== offer).slice(0, 6).map(row),
  }
}

/**
 * The purchase as the client sends it. ONLY_BUY buys alone, GROUP_BUY_C joins the group named by
 * parent_id, and group_id picks a size of the offer.
 */
interface Purchase extends Wish { type?: string, group_id?: number, parent_id?: number }
/**
 * A purchase that passed the checks. The price is for one piece, open is set only when joining a
 * group, and sent keeps the client's own data for the type and for the preview to echo.
 */
interface Wanted { offer: GroupGoods, wish: Wish, size: Group['size'], price: number, open?: Group, sent: Purchase }

/** What somebody wants to buy, at whose price, and why that can't be. */
function readPurchase(text?: string): Wanted | string {
  const sent = readJson(text || '{}') as Purchase
  const offer = findGroupGoods(sent.goods_id)
  // A wish can exist only if the offer does, so the one check below covers both.
  const wish = offer && readWish(sent.goods_id, sent.num, sent.attr)
  if (!wish) return '商品已失效，请重新选择'
  if (stockOf(wish) < wish.num) return '库存不足'
  // A group is looked up only for joining, and it must still have state 0; a full or ended one is
  // refused before any order is placed.
  const open = sent.type === 'GROUP_BUY_C' ? findGroup(sent.parent_id) : undefined
  if (sent.type === 'GROUP_BUY_C' && (!open || groupState(open) !== 0)) return '这个团已经满了，再开一个吧'
  // Whoever joins a group of this offer gets that group's size, whatever group_id was sent.
  // Otherwise group_id decides.
  const size = open?.offer === offer ? open.size : sizeOf(offer, sent.group_id)
  // The lookup must succeed here, so readWish has to return only choices that make up a real
  // variant.
  const own = findVariant(wish.goods_id, wish.attr.map(({ attr_id }) => attr_id))!.price
  // The group discount is taken off the variant's own price. With goods at 30, a group price of 20
  // and a variant at 35, a group buyer pays 35 - 30 + 20 = 25, and somebody buying alone pays 35.
  return { offer, wish, size, open, sent, price: sent.type === 'ONLY_BUY' ? own : own - offer.goods.price + size.price }
}

/**
 * Only the one who opens a group gets the reduction; joining or buying alone gives 0.
 */
const leaderOff = ({ offer, sent }: Wanted) => sent.type === 'GROUP_BUY' ? offer.colonel : 0

/** Friends at one table have a page of their own, which shows no other group. Whoever has paid comes to that of all groups. */
function showGroup(id: string | undefined, token: string | undefined, atTable: boolean) {
  // At a table, an offer with a category is answered as not found. The token may belong to nobody,
  // as guests can look at a group too.
  const group = findGroup(id)
  return group && !(atTable && group.offer.cat) ? ok(groupInfo(group, shopperOf(token))) : refuse('没有找到这个团')
}
const poster = forShopper((shopper, { order_id }) => ok({ pic_url: `/web/posters/group-${order_id}-${shopper.id}.svg` }))

export const endpoints: Endpoints = {
  'group/index': ({ page }) => ok({
    cat: groupCategories, goods: paged(within(), page), ad: [],
    banner: [
      slide('fruit', '/pt/details/details?gid=' + groupGoods[0]!.goods.id, '脐橙拼着买'),
      slide('tea', '/pt/index/index?cid=1', '吃的喝的'), slide('bath', '/pt/index/index?cid=3', '居家'),
    ],
  }),
  'group/list': ({ cid, page }) => ok(paged(within(cid), page)),
  'group/search': ({ keyword = '', page }) => ok(paged(groupGoods.filter(({ goods }) => goods.name.includes(keyword.trim())), page)),
  'group/details': ({ gid }) => {
    const offer = findGroupGoods(gid)
    if (!offer) return gone
    // The first size is the one priced on the page. Only the further ones are offered as choices,
    // so an offer with a single size sends null for them.
    const { goods, sizes, days, type, alone } = offer
    const { attr_group_list, service_list, ...details } = goodsDetails(goods)
    const end = new Date()
    // Counts whole days to a local midnight: 1 is the coming midnight, 2 the one after. With 0
    // days the end is the start of today, so the time left is all zeros, and limit_time_ms is
    // omitted because spreading 0 adds nothing.
    end.setHours(24 * days, 0, 0, 0)
    const comments = commentsOn(goods)
    return ok({
      info: {
        ...details, service: service_list, min_price: '', min_member_price: 0,
        price: money(sizes[0]!.price), group_price: money(sizes[0]!.price),
        single_price: money(goods.price), original_price: money(goods.price), is_only: Number(alone),
        group_num: sizes[0]!.size, type, limit_time: days,
        ...days && { limit_time_ms: moment(end) }, virtual_sales: row(offer).virtual_sales, cover_pic: cover(goods),
      },
      attr_group_list,
      attr_group_num: sizes.length > 1
        ? { attr_group_name: '拼团人数', attr_list: sizes.slice(1).map(({ id, size }) => ({ id, group_num: size })) } : null,
      limit_time_res: left(end),
      groupList: openGroups(offer).map(group => ({
        id: group.id, ...group.members[0]!, surplus: missing(group), limit_time_ms: moment(group.ends),
      })),
      groupRuleId: 4, comment: comments.slice(0, 2).map(withAttr), commentNum: comments.length,
    })
  },
  'group/goods-attr-info': ({ goods_id, group_id, attr_list }) => {
    const offer = findGroupGoods(goods_id)
    const variant = findVariant(goods_id, readList(attr_list))
    if (!offer || !variant) return refuse('没有这个规格')
    // Must stay in step with readPurchase, or the price shown would differ from the one charged. A
    // variant at 48, goods at 40 and a size at 32 give 40.
    const price = variant.price - offer.goods.price + sizeOf(offer, group_id).price
    return ok({ price: money(price), single_price: money(variant.price), num: variant.num, pic: variant.pic, is_member_price: false })
  },
  'group/goods-qrcode': ({ goods_id, access_token }) =>
    ok({ pic_url: `/web/posters/pt-${goods_id}-${shopperOf(access_token)?.id ?? 0}.svg` }),
  'group/comment': ({ gid, page }) => {
    const offer = findGroupGoods(gid)
    // The id may also be that of a service, whose comments go out without a note on how it was
    // bought.
    const goods = offer?.goods ?? findService(gid)
    if (!goods) return gone
    // Positions are counted within the page, so on each page withAttr marks the first comment as
    // bought alone and the third as bought in a group.
    const { list } = pageOf(commentsOn(goods), page)
    return ok({ comment: offer ? list.map(withAttr) : list })
  },
  'group/group-info': ({ oid, access_token }) => showGroup(oid, access_token, false),
  'order/group-info': ({ order_id, access_token }) => showGroup(order_id, access_token, true),
  'group/order/goods-qrcode': poster,
  'order/group-goods-qrcode': poster,

  'group/submit-preview': forShopper((shopper, { goods_info, address_id, latitude, longitude }) => {
    const purchase = readPurchase(goods_info)
    if (typeof purchase === 'string') return refuse(purchase)
    const { offer: { goods }, wish, price, sent } = purchase
    // If the chosen address isn't found, a second lookup with a blank id is tried. Without any
    // result the address goes out as an empty string.
    const place = deliveryAddress(shopper, address_id) ?? deliveryAddress(shopper, '')
    // Covers the goods only; the opener's reduction and the freight are sent as separate fields.
    const total = money(price * wish.num)
    return ok({
      list: [{
        goods_id: goods.id, goods_pic: cover(goods), goods_name: goods.name, attr_list: shownChoices(wish), num: wish.num,
        price: total, is_level: false, level_price: total,
      }],
      total_price: total, colonel: leaderOff(purchase), express_price: freight(0, price * wish.num, place), address: place ?? '',
      shop: '', shop_list: pickupStores(latitude, longitude), pay_type_list: payTypes.filter(({ payment }) => payment !== 7),
      goods_info: sent, is_area: 0,
    })
  }),
  'group/submit': forShopper((shopper, { goods_info, content = '', ...fields }) => {
    const purchase = readPurchase(goods_info)
    // Both inputs are read before either is checked, and a problem with the goods is reported
    // ahead of one with the delivery.
    const where = readDelivery(shopper, fields)
    if (typeof purchase === 'string') return refuse(purchase)
    if (typeof where === 'string') return refuse(where)
    const { offer, wish, size, price, open, sent } = purchase
    const [goods_price, coupon] = [price * wish.num, leaderOff(purchase)]
    // Without an address the order is picked up, so there is no freight.
    const express_price = where.address ? freight(0, goods_price, where.address) : 0
    // The reduction can't push the goods below 0.01, and freight is added after that floor. Goods
    // at 20 with 5 off and freight of 6 total 21; with 25 off they total 6.01.
    const order = placeOrder(shopper, {
      ...where, kind: 'group', mch_id: 0, lines: [lineOf(wish.goods_id, wish.num, price, shownChoices(wish))], content,
      goods_price, express_price, coupon, integral: 0, total: Math.max(.01, goods_price - coupon) + express_price,
    })
    // Joining comes after placing because the group takes the order itself.
    if (sent.type !== 'ONLY_BUY') joinGroup(shopper, order, offer, size, open)
    return ok({ order_id: order.id, p_price: money(order.total) }, '提交成功')
  }),
  'group/pay-data': forShopper((shopper, { order_id, pay_type }) => {
    // The search is limited to the shopper's own group orders. If nothing is found, payOrders gets
    // an empty list and decides the answer.
    const order = findOrder(shopper, order_id, 'group')
    return payOrders(shopper, order ? [order] : [], pay_type)
  }),
}
