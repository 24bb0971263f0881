/*
 * Serves the pages of merchants: a shop with its coupons and goods, its shelves, and the
 * searchable list of shops. One call fills the whole shop page, and the tab decides how goods are
 * chosen and whether new arrivals are added. An unknown merchant gets the same refusal from both
 * calls that need one.
 */
import { ok, pageOf, refuse, time, type Endpoints, type Fields } from '../answers.ts'
import { coupons, couponsOf, couponStatus } from '../data/coupons.ts'
import { cover, money, type Goods } from '../data/goods.ts'
import { findMerchant, goodsFrom, merchants, shelvesOf, shopRow, soldBy, trades, type Merchant } from '../data/merchants.ts'
import { shopperOf } from '../shoppers.ts'

const day = 24 * 3_600_000

/**
 * The address is joined from city, district and street without separators.
 */
const record = (merchant: Merchant) => {
  const { id, name, logo, header_bg, wechat_name, tel, service_tel, main_content, summary, region, address, latitude, longitude } = merchant
  return {
    id, name, logo, header_bg, goods_num: goodsFrom(merchant).length, sale_num: soldBy(merchant), cs_icon: 1, wechat_name, tel,
    main_content, service_tel, address: region.city.name + region.district.name + address, summary, latitude, longitude,
  }
}

const row = (item: Goods) => ({ id: item.id, name: item.name, cover_pic: cover(item), price: money(item.price) })

/** What a merchant's coupons look like to a shopper. */
function couponsFrom({ id: mch_id }: Merchant, access_token?: string) {
  const shopper = shopperOf(access_token)
  // Only coupons held with status 0 count as taken; with any other status the coupon is shown as
  // not received. The match is by object identity, so couponsOf must hand out the same objects as
  // the coupons list.
  const taken = (shopper ? couponsOf(shopper) : []).filter(own => couponStatus(own) === 0).map(({ coupon }) => coupon)
  return coupons.filter(coupon => coupon.mch_id === mch_id).map(coupon => ({
    id: coupon.id, sub_price: String(coupon.sub_price), min_price: String(coupon.min_price), is_receive: Number(taken.includes(coupon)),
  }))
}

/** By the numbers of the sort bar: composite, sales, price up, price down. */
const orders: Record<string, (one: Goods, other: Goods) => number> = {
  2: (one, other) => other.sales - one.sales,
  3: (one, other) => one.price - other.price,
  4: (one, other) => other.price - one.price,
}

function goodsOn({ tab, sort = '', cat_id }: Fields, merchant: Merchant): Goods[] {
  // Outside tab 2 the shelf and sort fields are ignored, and the best sellers come first.
  if (tab !== '2') return goodsFrom(merchant).toSorted(orders[2])
  // Shelves and their sub-shelves are searched as one flat list, so cat_id may name either.
  const shelf = shelvesOf(merchant).flatMap(shelf => [shelf, ...shelf.list]).find(({ id }) => String(id) === cat_id)
  // Without a matching shelf, all goods of the merchant are shown.
  const items = shelf?.goods ?? goodsFrom(merchant)
  // A sort number without a comparator keeps the given order. Sorting makes a copy, so the shelf
  // itself isn't rearranged.
  return orders[sort] ? items.toSorted(orders[sort]) : items
}

/** Each week two or three goods come in. */
function newGoods(merchant: Merchant) {
  const items = goodsFrom(merchant)
  // The first two goods form the latest group and the next three the one before. Empty groups are
  // dropped, so a merchant with two goods gets one date.
  const groups = [items.slice(0, 2), items.slice(2, 5)].filter(({ length }) => length)
  // The groups are dated 3 and 10 days back from now.
  return groups.map((group, weeks) => ({ date: time(new Date(Date.now() - (3 + weeks * 7) * day)).slice(0, 10), list: group.map(row) }))
}

const gone = refuse('店铺不存在或已关闭')

export const endpoints: Endpoints = {
  'mch/shop': ({ mch_id, page, access_token, ...wish }) => {
    const merchant = findMerchant(mch_id)
    if (!merchant) return gone
    return ok({
      shop: record(merchant), coupon_list: couponsFrom(merchant, access_token),
      goods_list: pageOf(goodsOn(wish, merchant), page, 6).list.map(row), new_list: wish.tab === '3' ? newGoods(merchant) : [],
    })
  },
  'mch/shop-cat': ({ mch_id }) => {
    const merchant = findMerchant(mch_id)
    if (!merchant) return gone
    return ok({ list: shelvesOf(merchant).map(({ id, name, list }) => ({ id, name, list: list.map(({ id, name }) => ({ id, name })) })) })
  },
  'mch/shop-list': ({ keyword = '', cat_id, page }) => {
    // A blank keyword matches every name, and a missing cat_id admits all trades.
    const found = merchants.filter(({ name, trade }) => name.includes(keyword.trim()) && (!cat_id || trade === Number(cat_id)))
    return ok({ list: pageOf(found, page).list.map(shopRow), cat_list: trades })
  },
}
