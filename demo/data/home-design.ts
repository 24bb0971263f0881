/*
 * Puts together the data for the home page and invents the purchase ticker shown with it. Small
 * builders turn goods, posters and links into tiles, and homeDesign sets their results beside
 * module_list, which gives the order of the page. The names in that list tie to the rest of the
 * answer: a block by its id, a category by its cat_id, a video by its name. Most of it is built
 * afresh on each call, while bookings is worked out once on load. latestPurchase stands apart and
 * depends on the clock, the goods and the list of buyers.
 */
import { picture } from '../answers.ts'
import { offersIn, runningSlot, serverTime } from '../flash-sale.ts'
import { groupGoods } from '../groups.ts'
import type { Shopper } from '../shoppers.ts'
import { couponOffers } from './coupons.ts'
import { inMall, ofCategory } from './designed-blocks.ts'
import { categories, cover, goods, money, type Goods } from './goods.ts'
import { merchants } from './merchants.ts'
import { serviceNamed } from './services.ts'
import { topics } from './topics.ts'

/** The home page as the shop's operator designed it. */

export const poster = (name: string): string => picture(`posters/${name}.webp`)
/** What stands on the posters, for those who can't see them. */
const words: Record<string, string> = {
  kitchen: '慢下来好好做顿饭', fruit: '果园里今早刚摘的', tea: '半日清闲从一盏茶开始', living: '把家布置得再软一点', desk: '收拾好再开工', night: '睡前一小时留给自己',
  gift: '送礼不费心', coffee: '手冲咖啡角', breakfast: '十分钟早餐', bath: '三条毛巾一周好心情', welcome: '20 元优惠券', giving: '香薰礼物',
  bargain: '叫上朋友砍到底价', 'bargain-help': '帮朋友砍一刀',
}
/**
 * The ! only quiets the type checker: a poster without an entry in words gets undefined as its
 * title. A new poster used through banner or pictures therefore needs its words too.
 */
export const wordsOn = (name: string): string => words[name]!

export const icon = (name: string, pic: string, url: string) => ({ name, pic_url: picture(`menu/${pic}.svg`), url, open_type: 'navigate' })
/**
 * Takes ids of both category levels: list(4) opens all food, while list(42) opens tea and coffee,
 * the second child of category 4 (4 * 10 + 2).
 */
export const list = (cat_id: number): string => '/pages/list/list?cat_id=' + cat_id
const page = (page_id: number): string => '/pages/diy/index?page_id=' + page_id

/**
 * Prices go out as text with two decimals, so 39.9 becomes "39.90"; do any arithmetic on the
 * goods, not on these cards.
 */
export const cards = (items: Goods[]) => items.map(item =>
  ({ id: item.id, name: item.name, pic_url: cover(item), price: money(item.price), is_negotiable: 0, sales: item.sales }))
/** Up to six goods in full rows of two. */
export const evenly = (items: Goods[]): Goods[] => items.slice(0, Math.min(6, items.length - items.length % 2))

/**
 * The running slot is fetched once and serves the title, the time left and the offers, so the
 * three can't disagree when one slot gives way to the next during a call. In each offer
 * miaosha_price is the sale price and price the ordinary one.
 */
const flashSale = () => {
  const slot = runningSlot()
  return {
    date: '', name: slot.title + ' 场', ms_next: false, rest_time: slot.ends - serverTime(),
    goods_list: offersIn(slot).slice(0, 8).map(({ id, goods, price }) =>
      ({ id, pic: cover(goods), name: goods.name, miaosha_price: money(price), price: money(goods.price) })),
  }
}

/** A poster that leads somewhere. */
export const banner = (photo: string, page_url: string) =>
  ({ pic_url: poster(photo), title: wordsOn(photo), page_url, open_type: 'navigate' })

/** The coupons that the shop offers, as far as this shopper may still take them. */
export const couponTiles = (shopper?: Shopper) => ({
  coupon_list: couponOffers(shopper).map(offer => ({
    ...offer, appoint_type: Number(offer.appoint_type ?? 1) === 1 ? 1 : 2, receive_content: offer.is_receive ? '已领取' : '立即领取',
  })),
  bg: picture('ui/coupon/index.svg'), bg_1: picture('ui/coupon/no.svg'), color: '#fff',
})

const newest = '全场满 99 元包邮（生鲜另计），江浙沪次日达。\n春节期间照常接单，2 月 8 日起陆续发货。祝大家新的一年，日子过得热气腾腾。'

/**
 * Runs while the module loads, so later changes to a service don't reach these tiles. map also
 * hands serviceNamed the index and the array, which matters if that function ever gains a second
 * parameter.
 */
const bookings = ['brewing', 'tea', 'interior', 'pottery'].map(serviceNamed)
  .map(service => ({ id: service.id, name: service.name, cover_pic: cover(service), price: money(service.price) }))

/**
 * Each name is a kind, or a kind and a value joined by a colon. 'single_cat:3' gives { name:
 * 'single_cat', cat_id: 3 }, 'video:tea' gives video_id 'tea', and 'mch:好店推荐' gives a title. A
 * bare 'search' gets a title of undefined, which JSON leaves out.
 */
export const modules = (...names: string[]) => names.map(name => {
  const [kind = '', value] = name.split(':')
  // A block keeps its whole name, 'block:2', where the other kinds lose the part after the colon.
  // Its block_id has to equal the id of an entry in block_list.
  if (kind === 'block') return { name, block_id: Number(value) }
  return { name: kind, ...(kind === 'single_cat' ? { cat_id: Number(value) } : kind === 'video' ? { video_id: value } : { title: value }) }
})
const pictures = (id: number, ...items: [name: string, url: string][]) => ({
  id, name: '图片魔方', style: 0,
  data: { pic_list: items.map(([name, url]) => ({ name: wordsOn(name), pic_url: poster(name), url, open_type: 'navigate' })) },
})

/** What costs less for more friends has several prices. */
const span = (prices: number[]): string => [...new Set([Math.min(...prices), Math.max(...prices)])].map(money).join('-')

/**
 * The shopper affects only the coupon tiles. A block, category or video added to module_list needs
 * its counterpart in block_list, cat_list or update_list.video. Group prices show as a range: 30
 * and 25 become "25.00-30.00", and equal prices fold into one through the Set.
 */
export const homeDesign = (shopper?: Shopper) => ({
  status: 'index',
  module_list: modules(
    'search', 'banner', 'nav', 'notice', 'coupon', 'miaosha', 'block:1', 'pintuan', 'topic', 'single_cat:1', 'block:2', 'single_cat:2',
    'mch:好店推荐', 'single_cat:3', 'block:3', 'single_cat:4', 'video:tea', 'yuyue', 'single_cat:6', 'single_cat:7',
  ),
  update_list: {
    banner: {
      style: 1, height: 360, fill: 1,
      banner_list: [banner('kitchen', list(1)), banner('fruit', list(4)), banner('tea', list(42)), banner('living', list(3))],
    },
    notice: { name: '公告', content: newest, color: '#fff', bg_color: '#c4503a', icon: '' },
    topic: {
      count: 2, logo_1: picture('design/stories-1.svg'), logo_2: picture('design/stories-2.svg'), heated: picture('design/hot.svg'),
      topic_list: [0, 2, 4].map(at => topics.slice(at, at + 2).map(({ title }) => ({ title }))),
    },
    coupon: couponTiles(shopper),
    video: [{ name: 'tea', url: picture('video/tea.mp4'), pic_url: picture('video/tea.webp') }],
  },
  nav_count: 1,
  nav_icon_list: [
    icon('整点秒杀', 'flash-sale', '/miaosha/miaosha'), icon('一起拼团', 'group', '/pt/index/index'), icon('砍价', 'bargain', '/bargain/list/list'),
    icon('领券中心', 'coupon', '/pages/coupon-list/coupon-list'), icon('签到', 'sign-in', '/pages/integral-mall/index/index'),
    icon('全部商品', 'tableware', '/pages/cat/index'), icon('家居', 'home', list(2)), icon('鲜果', 'fruit', list(41)),
    icon('送礼', 'gift', page(1)), icon('附近门店', 'store', '/pages/shop/shop'),
  ],
  block_list: [
    pictures(1, ['gift', page(1)], ['coffee', '/pages/quick-purchase/index/index'], ['breakfast', list(13)]),
    pictures(2, ['night', list(24)]),
    pictures(3, ['bath', list(32)]),
  ],
  miaosha: flashSale(),
  pintuan: { goods_list: groupGoods.slice(0, 6).map(({ goods: { id, name, sales }, goods, sizes }) =>
    ({ id, pic: cover(goods), name, price: span(sizes.map(({ price }) => price)), sale_num: Math.floor(sales / 4) })) },
  yuyue: bookings,
  mch_list: merchants.map(({ id, name, logo }) => ({ id, name, logo })),
  cat_goods_cols: 2,
  cat_list: categories.map(({ id, name, icon }) => ({ id, name, pic_url: icon, goods_list: cards(evenly(ofCategory(id))) })),
  act_modal_list: [{ page_id: -1, status: 0, show: 1, list: [{
    name: wordsOn('welcome'), pic_url: poster('welcome'), pic_width: 600, pic_height: 700,
    open_type: 'navigate', url: '/pages/coupon-list/coupon-list',
  }] }],
})

const buyers = ['杭州的小鹿', '成都的阿木', '苏州的小林', '厦门的海风', '北京的老周', '长沙的辣椒', '青岛的安然']

/** Somebody buys something every 25 seconds. */
export function latestPurchase() {
  const seconds = Math.floor(Date.now() / 1000)
  // Numbers the stretches of 25 seconds, so every call within one stretch gets the same goods,
  // buyer and md5, and nothing has to be stored.
  const turn = Math.floor(seconds / 25)
  // Steps of 7 reach all 52 listed goods before repeating, because 7 and 52 share no factor. With
  // 56 goods only 8 of them would ever come up.
  const item = goods[turn * 7 % goods.length]!
  const user = buyers[turn % buyers.length]!
  // At second 1000 the turn is 40: 280 % 52 picks goods[20], the blanket, 40 % 7 picks buyers[5],
  // and the portrait is number 5. cha_time starts at 6 and climbs to 30 before the next turn. The
  // text keeps only the part of the goods' name before the first space.
  return {
    md5: 'purchase-' + turn, cha_time: seconds % 25 + 6,
    data: {
      type: 'goods', url: inMall(item), user, address: '', avatar_url: picture(`people/${turn % 12 + 1}.webp`),
      content: `${user}刚买了${item.name.split(' ')[0]}`,
    },
  }
}
