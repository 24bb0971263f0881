/*
 * Builds the designed pages that are looked up by `page_id` at the end. Small helpers turn slugs
 * into lists of goods for one kind of offer, each with its own link and price words, and the pages
 * string these together as blocks. Every page is a function, so prices, offers and the running
 * sale are read when it is asked for, not at import. Four pages go through `blockDesign`; the
 * other three return their object directly, in the "index" or the "diy" form. Slugs are written by
 * hand and have to exist in the data they are looked up in.
 */
import { picture } from '../answers.ts'
import { findOffer } from '../bargains.ts'
import { offerOf, runningSlot, serverTime } from '../flash-sale.ts'
import { findGroupGoods } from '../groups.ts'
import type { Shopper } from '../shoppers.ts'
import { blockDesign, categoryBlock, designed, goodsBlock, inMall, timeList, type Block } from './designed-blocks.ts'
import { categories, cover, goods, goodsNamed, money, type Goods } from './goods.ts'
import { cards, couponTiles, evenly, icon, list, modules, poster, wordsOn } from './home-design.ts'
import { merchants, shopRow } from './merchants.ts'
import { pointsPrice } from './points-goods.ts'
import { serviceNamed } from './services.ts'
import { topics } from './topics.ts'

/** The pages that the operator designed beside the home page. */

const named = (...slugs: string[]): Goods[] => slugs.map(goodsNamed)

/** One picture across the page. */
const banner = (name: string, url: string, height: number): Block => ({
  type: 'rubik', param: {
    style: 1, space: 0, new_minHeight: height,
    list: [{ name: wordsOn(name), pic_url: poster(name), url, new_left: 0, new_top: 0, new_width: 750, new_height: height }],
  },
})
/** A line of words above the goods that follow. */
const heading = (name: string, pic: string, url: string): Block => ({
  type: 'link', param: {
    name, url, open_type: 'navigate', is_icon: 1, icon: picture(`menu/${pic}.svg`), position: 24, left: 76, is_jiantou: 1,
  },
})
/**
 * One object that stands in a page several times, so whoever handles a block mustn't change it in
 * place.
 */
const space: Block = { type: 'line', param: { height: 10 } }
const shortcuts: Block = { type: 'float', param: { style: 0 } }

/** Goods of the running flash sale. */
const onSale = (price_content: string, ...slugs: string[]) => designed(named(...slugs),
  goods => '/miaosha/details/details?id=' + offerOf(goods)?.id,
  goods => ({ price: money(offerOf(goods)?.price ?? goods.price), price_content, rest_time: runningSlot().ends - serverTime() }))
const pointsPage = ({ id }: Goods): string => '/pages/integral-mall/goods-info/index?goods_id=' + id
/**
 * The label goes right before the price: "市场价" gives "市场价￥" and the amount, an empty one the bare
 * amount.
 */
const forPoints = (label: string) => designed(named('pencils', 'soap'), pointsPage, item =>
  ({ integral_content: pointsPrice(item).integral + '积分', original_price_content: `${label}￥${money(item.price)}` }))

/**
 * There has to be a bargain offer for the goods; without one this throws while the page is built.
 * Goods of the flash sale fall back to their usual price instead.
 */
const bargained = (slug: string) => designed(named(slug), ({ id }) => '/bargain/goods/goods?goods_id=' + id,
  ({ id }) => ({ price: money(findOffer(id)!.min_price), price_content: '底价' }))

/** Goods that friends buy together. */
const together = (...slugs: string[]) => designed(named(...slugs), ({ id }) => '/pt/details/details?gid=' + id, ({ id }) => {
  // Size and price come from the same entry, the first, so that they belong together: a size of 3
  // reads "3人团" beside the price for three. Goods that have no group offer throw here.
  const { size, price } = findGroupGoods(id)!.sizes[0]!
  return { price: money(price), price_content: size + '人团' }
})

/**
 * Takes no shopper, so its coupon tiles are the same for everybody, even though the table of
 * designs allows one to be passed.
 */
const gifts = () => blockDesign('送礼不费心', [
  banner('giving', list(24), 360),
  goodsBlock('miaosha', onSale('秒杀价', 'candle', 'perfume', 'lipstick'), { list_style: 1, style: 0 }),
  categoryBlock({ cat_position: 0, cat_style: 0 }, evenly),
  goodsBlock('integral', forPoints(''), { ...couponTiles(), is_coupon: 1, is_goods: 1 }),
  { type: 'mch', param: { is_goods: 1, price: 1, list: merchants.map(shopRow) } },
  shortcuts,
])

const story = (wanted: string) => {
  // Topics are found by their `text`, not by title or id. An unknown one throws as soon as the
  // page is built, because undefined can't be taken apart.
  const { id, title, cover_pic, reads, layout } = topics.find(({ text }) => text === wanted)!
  return { title, cover_pic, read_count: reads, layout, page_url: '/pages/topic/topic?id=' + id }
}
const service = (slug: string) => {
  const found = serviceNamed(slug)
  // A price of 0 counts as false, so a service without charge reads "免费预约" instead of "￥" and a
  // zero.
  const price_content = found.price ? '￥' + money(found.price) : '免费预约'
  return { name: found.name, pic_url: cover(found), price_content, page_url: '/book/details/details?id=' + found.id, is_negotiable: 0 }
}

/** A week of offers for the desk, with a block of every kind. */
const deskWeek = (shopper?: Shopper) => {
  // 278,400 seconds, which is 3 days, 5 hours and 20 minutes. It is fixed and not counted towards
  // a date, so the countdown starts afresh each time the page is built. `end_time` and `timeList`
  // below both take it and have to agree.
  const rest = 3 * 86_400 + 5 * 3600 + 20 * 60
  // The shopper matters only to the coupon tiles and may be missing. The key "time_1" at the end
  // carries the place of the time block, which is 1 when counted from 0; keep that in mind when
  // putting a block before it.
  return blockDesign('桌面焕新周', [
    banner('desk', list(71), 440),
    { type: 'time', param: { open_type: 'navigate', url: '/miaosha/miaosha' } },
    { type: 'nav', param: { count: 5, col: 1, is_slide: 'true', backgroundColor: '#fff', nav_list: [
      [
        icon('整点秒杀', 'flash-sale', '/miaosha/miaosha'), icon('一起拼团', 'group', '/pt/index/index'),
        icon('砍价', 'bargain', '/bargain/list/list'), icon('预约', 'booking', '/book/index/index'),
        icon('抽奖', 'lottery', '/lottery/index/index'),
      ],
      [
        icon('文具', 'stationery', list(71)), icon('数码', 'digital', list(6)), icon('杯壶', 'tableware', list(11)),
        icon('积分商城', 'points', '/pages/integral-mall/index/index'), icon('附近门店', 'store', '/pages/shop/shop'),
      ],
    ] } },
    { type: 'integral', param: { ...couponTiles(shopper), is_coupon: 1, is_goods: 0 } },
    heading('今日秒杀', 'flash-sale', '/miaosha/miaosha'),
    goodsBlock('miaosha', onSale('', 'notebook', 'lamp', 'earbuds', 'cup')),
    space,
    heading('叫上同事一起拼', 'group', '/pt/index/index'),
    goodsBlock('pintuan', together('nuts', 'coffee', 'thermos'), { list_style: 1, style: 0, buy_content: '去拼团' }),
    space,
    goodsBlock('bargain', bargained('headphones'), { list_style: 0, per: 1, type_name: '砍到底价带回家', buy_list: 3, buy_content: '喊人砍价' }),
    space,
    { type: 'video', param: { id: 'tea', url: picture('video/tea.mp4'), pic_url: picture('video/tea.webp') } },
    heading('下班以后，约一下', 'booking', '/book/index/index'),
    goodsBlock('book', ['brewing', 'tea', 'interior'].map(service), { list_style: 3, style: 2 }),
    space,
    heading('抽一份好心情', 'lottery', '/lottery/index/index'),
    goodsBlock('lottery', designed(named('clock', 'diffuser'), ({ id }) => '/lottery/goods/goods?id=' + id),
      { list_style: 1, buy_list: 4, buy_content: '去抽奖' }),
    space,
    heading('积分换好物', 'points', '/pages/integral-mall/index/index'),
    goodsBlock('integral', forPoints('市场价'), { is_goods: 1, style: 2 }),
    space,
    { type: 'topic', param: { cat_index: 0, list: [
      { name: '桌面灵感', goods_list: [
        story('lamp'), story('desk'), story('breakfast'),
      ] },
      { name: '茶与咖啡', goods_list: [story('coffee')] },
      { name: '器物', goods_list: [] },
    ] } },
    { type: 'mch', param: { is_goods: 0, list: merchants.map(shopRow) } },
    categoryBlock({ cat_position: 0, cat_style: 1, cat_index: 5 }),
    shortcuts,
    // A newer server may send what this client doesn't know, and operators leave blocks unfinished.
    { type: 'hologram', param: { depth: 3 } },
    goodsBlock('goods', [], { list_style: 9, style: 'fancy' }),
    { type: 'modal' },
  ], { time_1: { param: { start_time: 0, end_time: rest, time_list: timeList(rest) } } })
}

/** Three hundred goods, as a big shop's operator puts them on one page. */
const many = Array.from({ length: 300 }, (_, index) => ({ ...goods[index % goods.length]!, id: index % goods.length + 1 }))

/** Every goods of the big shop, thirty to a category. */
const allByCategory = () => ({
  status: 'index', info: '全场好物', module_list: modules('cat'), cat_goods_cols: 2,
  cat_list: Array.from({ length: 10 }, (_, at) => ({
    id: at + 1, name: categories[at % categories.length]!.name,
    goods_list: cards(many.slice(at * 30, at * 30 + 30)).map((item, index) => ({ ...item, id: `${item.id}&n=${index}` })),
  })),
})

/** Designs by their `page_id`; the last two are as no operator should leave them. */
export const customDesigns: Record<string, (shopper?: Shopper) => object> = {
  1: gifts,
  2: deskWeek,
  // `many` walks round the list of goods until it has 300 entries, so goods and their ids repeat
  // once the list is used up. Nothing that shows this page can take an id for unique.
  3: () => blockDesign('全部好物', [goodsBlock('goods', designed(many, inMall))]),
  // The one page here that sets `cat_position` to 1; the other category blocks pass 0.
  4: () => blockDesign('侧边分类', [categoryBlock({ cat_position: 1 })]),
  7: allByCategory,
  // Written out by hand so that the gaps stay as they are: a param that is null, absent or empty,
  // a list with an empty entry, a block without a type, and null in place of a block. A reader has
  // to check the block, its type and its param in that order. Keys that are whole numbers are
  // enumerated in rising order, so standing after 7 changes nothing.
  5: () => ({
    status: 'diy', info: '还没设计完',
    template: [
      { type: 'hologram', param: {} }, { type: 'goods', param: null }, { type: 'goods' }, { type: 'miaosha', param: null },
      { type: 'integral', param: { is_coupon: 1, is_goods: 1 } }, { type: 'mch', param: {} }, { type: 'rubik', param: { list: [{}] } },
      { type: 'modal' }, { type: 'video' }, { type: 'float' }, {}, null,
    ],
  }),
  // Names the modules but leaves out what they show, with a different kind of nothing for each: an
  // empty object, null or an empty string. "block:9" points to a block while `block_list` is null,
  // and the only category has no `goods_list` and is followed by null.
  6: () => ({
    status: 'index', info: '还没填完',
    module_list: [
      ...modules('search', 'banner', 'nav', 'notice', 'coupon', 'miaosha', 'pintuan', 'yuyue', 'topic', 'cat', 'mch', 'video'),
      ...modules('hologram', 'block:9'), {}, null,
    ],
    update_list: {}, block_list: null, miaosha: '', pintuan: null, yuyue: {}, mch_list: null, cat_list: [{ id: 1, name: '空类目' }, null],
  }),
}
