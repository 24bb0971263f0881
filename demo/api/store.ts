/*
 * Tells the app how the shop is set up: its settings, page titles, bottom tabs and bar colours,
 * and takes uploaded pictures. Nearly everything is fixed data, gathered by default/store into one
 * answer together with the share settings and the picture table. The exception is the store
 * object, which is shared and can be changed by the parameters of that same endpoint. The small
 * helpers tab and titles spell out the repeated parts of the tab and title lists.
 */
import { ok, picture, refuse, type Endpoints } from '../answers.ts'
import { shareSetting } from '../data/distribution.ts'
import { pictureTable } from '../picture-table.ts'
import { keepUpload } from '../uploads.ts'

/**
 * One object for the whole process, exported so that other modules can read the same settings. The
 * endpoint default/store writes cat_style and buy_member into it, so readers should take these
 * fields at the moment they need them instead of copying them at load. Switches are the numbers 0
 * and 1, not booleans, except the quick_navigation type, which is text. The position in lal is
 * text too, latitude first.
 */
export const store = {
  name: 'Tessamo 生活馆',
  logo: picture('logo.webp'),
  contact_tel: '400-820-6677',
  is_comment: 1, is_sales: 1, is_member_price: 1, is_share_price: 1,
  purchase_frame: 1,
  /** How the category page looks, from 1 to 6. */
  cat_style: 4,
  cut_thread: 1,
  /** 1: member levels are sold, 0: the member centre shows what the shopper's level gives. */
  buy_member: 1,
  quick_navigation: { type: '0', home_img: '' },
  dial: 1, dial_pic: picture('menu/phone.svg'),
  good_negotiable: { contact: 1, web_contact: 0, tel: 1 },
  option: {
    phone_auth: 0,
    quick_map: { status: 1, icon: picture('menu/map.svg'), lal: '31.2213,121.4457', address: '上海市静安区愚园路 608 号' },
    web_service_status: 1, web_service: picture('menu/service.svg'), web_service_url: '/web/pages/service.html',
    step: { currency_name: '活力币' },
  },
  copyright: 'Tessamo 生活馆 · 用心过日子',
  copyright_pic_url: '', copyright_url: '',
  share_custom_data: { words: { share_name: { name: '分销商' } } },
}

/**
 * Gives the address under both url and new_url. An icon name stands for two pictures, so home
 * needs nav/home.svg for the resting tab and nav/home-on.svg for the active one.
 */
const tab = (new_url: string, text: string, icon: string) => ({
  url: new_url, new_url, text, icon: picture(`nav/${icon}.svg`), active_icon: picture(`nav/${icon}-on.svg`),
  color: '#5f5f6a', active_color: '#d02723', open_type: 'redirect', params: {},
})

/** Titles of pages that lie in folders of their own names. */
const titles = (folder: string, names: Record<string, string>) =>
  Object.entries(names).map(([name, title]) => ({ url: `${folder}/${name}/${name}`, title }))

/**
 * In default/store a parameter left out yields undefined, which Object.assign skips. The text 0 is
 * not empty and so counts as given, which lets buy_member=0 through. Either change reaches the
 * answers to all shoppers. Page titles go by path: titles turns the folder step and the name top
 * into step/top/top. The upload looks at the first file alone and refuses when there is none or
 * its type does not begin with image/.
 */
export const endpoints: Endpoints = {
  // `&cat_style=5` chooses another look for the category page, `&buy_member=0` one for the member centre, until the shop restarts.
  'default/store': ({ cat_style, buy_member }) => ok({
    store: Object.assign(store, cat_style && { cat_style: Number(cat_style) }, buy_member && { buy_member: Number(buy_member) }),
    share_setting: shareSetting,
    wxapp_img: pictureTable,
    wx_bar_title: [
      { url: 'pages/user/user', title: '我的' }, { url: 'pages/cart/cart', title: '购物车' },
      { url: 'pages/cat/cat', title: '分类' }, { url: 'pages/cat/index', title: '全部商品' },
      { url: 'pages/favorite/favorite', title: '我的收藏' },
      { url: 'pages/coupon/coupon', title: '我的优惠券' }, { url: 'pages/coupon-list/coupon-list', title: '领券中心' },
      { url: 'pages/share/index', title: '分销中心' },
      { url: 'mch/shop/shop', title: '店铺' }, { url: 'mch/shop-list/shop-list', title: '好店' },
      { url: 'mch/shop-cat/shop-cat', title: '店铺分类' }, { url: 'mch/shop-summary/shop-summary', title: '店铺简介' },
      { url: 'mch/apply/apply', title: '商家入驻' }, { url: 'mch/m/setting/setting', title: '店铺设置' },
      { url: 'pt/index/index', title: '一起拼团' }, { url: 'book/index/index', title: '预约' },
      { url: 'pages/integral-mall/index/index', title: '积分商城' }, { url: 'pages/integral-mall/register/index', title: '每日签到' },
      { url: 'pages/integral-mall/coupon-info/index', title: '兑换优惠券' },
      { url: 'pages/fxhb/open/open', title: '领红包' },
      ...titles('lottery', {
        index: '0元抽奖', detail: '0元抽奖', goods: '抽奖详情', 'lucky-code': '我的幸运码', prize: '我的抽奖', rule: '抽奖流程',
      }),
      ...['scratch', 'pond'].flatMap(game => [
        { url: `${game}/prize/prize`, title: '中奖记录' }, { url: `${game}/rule/rule`, title: '活动规则' },
      ]),
      ...titles('bargain', { list: '砍价会场', goods: '砍价商品', activity: '帮忙砍价', 'order-list': '我的砍价', rule: '活动规则' }),
      ...titles('step', {
        index: '步数换好礼', detail: '活力币明细', goods: '商品详情', dare: '步数挑战', join: '报名参赛', log: '参赛记录', rules: '玩法说明', top: '步数排行', friend: '助力好友',
        share: '晒步数',
      }),
      ...titles('mch/m', {
        myshop: '我的店铺', goods: '商品管理', order: '订单管理', 'order-detail': '订单详情', 'order-send': '订单配送', 'order-refund': '售后处理',
        tongji: '数据统计', account: '资产', 'account-log': '收支记录', 'cash-log': '提现记录', settle_detail: '结算明细', cash: '提现',
        'shop-qrcode': '店铺二维码',
      }),
      { url: 'pages/topic-list/topic-list', title: '专题' }, { url: 'pages/topic/topic', title: '专题' },
    ],
    wechat_mp_config: { g_id: 'gh_tessamo' },
    update_config: { in_audit: '' },
  }),
  'default/navbar': () => ok({
    navs: [
      tab('/pages/index/index', '首页', 'home'),
      tab('/pages/cat/cat', '分类', 'category'),
      tab('/pages/cart/cart', '购物车', 'cart'),
      tab('/pages/user/user', '我的', 'user'),
    ],
  }),
  'default/navigation-bar-color': () => ok({ frontColor: '#000000', backgroundColor: '#ffffff', bottomBackgroundColor: '#ffffff' }),
  'default/upload-image': (_, [file]) => file?.type.startsWith('image/') ? ok({ url: keepUpload(file) }) : refuse('请选择图片'),
}
