import { picture } from '../answers.ts'
import type { Shopper } from '../shoppers.ts'
import { merchants, money, type Goods } from './goods.ts'
import { blockDesign, categoryEntries, couponTiles, designed, icon, list, named, poster, settings, timeList, wordsOn } from './home-design.ts'

/** A line of words above the goods that follow. */
const heading = (name: string, pic: string, url: string) =>
  ({ type: 'link', param: { name, is_icon: 1, icon: picture(`menu/${pic}.svg`), position: 24, left: 76, is_jiantou: 1, url, open_type: 'navigate' } })
const space = { type: 'line', param: { height: 10 } }

const story = (title: string, photo: string, read_count: string, layout = 0) =>
  ({ title, cover_pic: picture(`scenes/${photo}.webp`), read_count, layout, page_url: '/pages/topic-list/topic-list' })

const at = (share: number) => (item: Goods) => ({ price: money(Math.round(item.price * share)) })

/** A week of offers for the desk, with a block of every kind. */
export const customPage = (shopper?: Shopper) => {
  const template = [
    { type: 'rubik', param: { style: 1, space: 0, new_minHeight: 440, list: [{ name: wordsOn('desk'), pic_url: poster('desk'), url: list(71), new_left: 0, new_top: 0, new_width: 750, new_height: 440 }] } },
    { type: 'time', param: { open_type: 'navigate', url: '/miaosha/miaosha' } },
    { type: 'nav', param: { count: 5, col: 1, is_slide: 'true', backgroundColor: '#fff', nav_list: [
      [icon('整点秒杀', 'flash-sale', '/miaosha/miaosha'), icon('一起拼团', 'group', '/pt/index/index'), icon('砍价', 'bargain', '/bargain/list/list'), icon('预约', 'booking', '/book/index/index'), icon('抽奖', 'lottery', '/lottery/index/index')],
      [icon('文具', 'stationery', list(71)), icon('数码', 'digital', list(6)), icon('杯壶', 'tableware', list(11)), icon('积分商城', 'points', '/pages/integral-mall/index/index'), icon('附近门店', 'store', '/pages/shop/shop')],
    ] } },
    { type: 'integral', param: { ...couponTiles(shopper), is_coupon: 1, is_goods: 0 } },
    heading('今日秒杀', 'flash-sale', '/miaosha/miaosha'),
    { type: 'miaosha', param: { ...settings, list: [{ goods_list: designed(named('notebook', 'lamp', 'earbuds', 'cup'), ({ id }) => '/miaosha/details/details?id=' + id, item => ({ ...at(0.7)(item), price_content: '' })) }] } },
    space,
    heading('叫上同事一起拼', 'group', '/pt/index/index'),
    { type: 'pintuan', param: { ...settings, list_style: 1, style: 0, buy_content: '去拼团', list: [{ goods_list: designed(named('nuts', 'coffee', 'thermos'), ({ id }) => '/pt/details/details?gid=' + id, item => ({ ...at(0.8)(item), price_content: '2人团' })) }] } },
    space,
    { type: 'bargain', param: { ...settings, list_style: 0, per: 1, type_name: '砍到底价带回家', buy_list: 3, buy_content: '喊人砍价', list: [{ goods_list: designed(named('speaker'), ({ id }) => '/bargain/goods/goods?goods_id=' + id, item => ({ ...at(0.4)(item), price_content: '底价' })) }] } },
    space,
    { type: 'video', param: { id: 'tea', url: picture('video/tea.mp4'), pic_url: picture('video/tea.webp') } },
    heading('下班以后，约一下', 'booking', '/book/index/index'),
    { type: 'book', param: { ...settings, list_style: 3, style: 2, list: [{ goods_list: [['手冲咖啡入门课', 'story-1', '￥128.00'], ['周末茶席体验', 'story-3', '￥168.00'], ['新居软装咨询', 'shop-1', '免费预约']].map(([name, photo, price_content], index) => ({ name, pic_url: picture(`scenes/${photo}.webp`), price_content, page_url: `/book/details/details?id=${index + 1}`, is_negotiable: 0 })) }] } },
    space,
    heading('抽一份好心情', 'lottery', '/lottery/index/index'),
    { type: 'lottery', param: { ...settings, list_style: 1, style: 1, buy_list: 4, buy_content: '去抽奖', list: [{ goods_list: designed(named('clock', 'diffuser'), ({ id }) => '/lottery/goods/goods?id=' + id) }] } },
    space,
    heading('积分换好物', 'points', '/pages/integral-mall/index/index'),
    { type: 'integral', param: { ...settings, is_coupon: 0, is_goods: 1, style: 2, list: [{ goods_list: designed(named('pencils', 'soap'), ({ id }) => '/pages/integral-mall/goods-info/index?goods_id=' + id, item => ({ integral_content: Math.round(item.price * 20) + '积分', original_price_content: '市场价￥' + money(item.price) })) }] } },
    space,
    { type: 'topic', param: { cat_index: 0, list: [
      { name: '桌面灵感', goods_list: [story('小户型的暖光：三盏灯就够了', 'night', '8600'), story('一张书桌的四季：从台灯到一杯热茶，把工作的地方过成家', 'desk', '2.1万', 1)] },
      { name: '茶与咖啡', goods_list: [story('在家手冲咖啡，先买哪一样', 'story-1', '1.8万')] },
      { name: '器物', goods_list: [] },
    ] } },
    { type: 'mch', param: { is_goods: 0, list: merchants } },
    { type: 'goods', param: { ...settings, is_cat: 1, cat_position: 0, cat_style: 1, cat_index: 5, list: categoryEntries } },
    { type: 'float', param: { style: 0 } },
    // A newer server may send what this client doesn't know, and operators leave blocks unfinished.
    { type: 'hologram', param: { depth: 3 } },
    { type: 'goods', param: { ...settings, list_style: 9, style: 'fancy', list: [{ name: '待上架' }] } },
    { type: 'modal' },
  ]
  const design = blockDesign('桌面焕新周', template)
  const rest = 3 * 86_400 + 5 * 3600 + 20 * 60
  return { ...design, time_all: { ...design.time_all, time_1: { param: { start_time: 0, end_time: rest, time_list: timeList(rest) } } } }
}
