import { api } from '@/core/api'
import type { GoodsState } from './host'

/** The kinds of goods that have a page of their own. */
export type PageType = 'STORE' | 'PINTUAN' | 'MIAOSHA' | 'BOOK' | 'INTEGRAL' | 'STEP'

export interface BuyButton {
  text: string
  /** The method of the page that the button calls. */
  run: 'addCart' | 'buyNow' | 'onlyBuy' | 'bespeakNow' | 'exchangeGoods'
  second?: boolean
  price?: 'single_price' | 'group_price'
}

interface Kind {
  /** What the goods costs: money, points with money, or what walking earns. */
  currency: 'money' | 'points' | 'steps'
  /** Stands instead of a price of nothing. */
  free?: string
  /** Stands before the number of units sold; without it nobody is told. */
  sold?: string
  quantity: boolean
  /** Tells the price of a choice; without it the goods record knows. */
  prices?: { url: string, type?: string }
  comments?: string
  /** Only kinds with a poster can be shared. */
  poster?: string
  home: string
  buttons(page: GoodsState): BuyButton[]
}

const home = '/pages/index/index'

export const pageTypes: Record<PageType, Kind> = {
  STORE: {
    currency: 'money', sold: '销量：', quantity: true, home,
    prices: { url: api.default.goods_attr_info },
    comments: api.default.comment_list,
    poster: api.default.goods_qrcode,
    buttons: () => [{ text: '加入购物车', run: 'addCart', second: true }, { text: '立即购买', run: 'buyNow' }],
  },
  PINTUAN: {
    currency: 'money', quantity: true, home: '/pt/index/index',
    prices: { url: api.group.goods_attr_info },
    poster: api.group.goods_qrcode,
    buttons: ({ goods, oid }) => [
      ...Number(goods?.is_only) === 1 ? [{ text: '单独购买', run: 'onlyBuy', price: 'single_price', second: true } as const] : [],
      { text: Number(oid) ? '参团' : '拼团', run: 'buyNow', price: 'group_price' },
    ],
  },
  MIAOSHA: {
    currency: 'money', sold: '已抢：', quantity: true, home,
    prices: { url: api.default.goods_attr_info, type: 'ms' },
    comments: api.miaosha.comment_list,
    poster: api.miaosha.goods_qrcode,
    buttons: () => [{ text: '立即购买', run: 'buyNow' }],
  },
  BOOK: {
    currency: 'money', free: '免费预约', sold: '销量：', quantity: false, home: '/book/index/index',
    prices: { url: api.book.goods_attr_info },
    comments: api.book.goods_comment,
    poster: api.book.goods_qrcode,
    buttons: () => [{ text: '立即预约', run: 'bespeakNow' }],
  },
  INTEGRAL: {
    currency: 'points', quantity: false, home,
    buttons: () => [{ text: '立即兑换', run: 'exchangeGoods' }],
  },
  STEP: {
    currency: 'steps', quantity: true, home,
    prices: { url: api.default.goods_attr_info },
    buttons: () => [{ text: '立即兑换', run: 'exchangeGoods' }],
  },
}
