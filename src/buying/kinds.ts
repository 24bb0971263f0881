import { address, type Address } from '@/core/address'
import { api } from '@/core/api'
import { isOn, type Figure } from '@/core/values'
import type { Page } from '@/platform/page'
import type { GoodsState } from './goods/host'
import { goodsPages, type GoodsKind, type GoodsPageOf } from './goods/pages'
import type { GoodsRecord } from './goods/records'
import {
  choice, inModal, inToast, inWarning, open, points, pointsStock, sale, saleBegun, saleStock, stock, type Step,
} from './goods/checks'

/** The ways of buying, each with goods, orders and words of its own. Everything that they share asks here. */

export interface BuyButton {
  text: string
  /** The method of the page that the button calls. */
  run: 'addCart' | 'buyNow' | 'onlyBuy' | 'bespeakNow' | 'exchangeGoods'
  second?: boolean
  price?: 'single_price' | 'group_price'
}

interface GoodsOf {
  /** Where its "首页" leads. */
  home: Address
  /** What the goods costs: money, points with money, or what walking earns. */
  currency: 'money' | 'points' | 'steps'
  /** Stands instead of a price of nothing. */
  free?: string
  /** Merchants sell there, too, and answer comments; shoppers keep favourites, and some prices are told on request. */
  market?: true
  /** Costs less in a group than alone, and shows friends its cover. */
  inGroups?: true
  /** A sale for some hours has an id, a stock and prices of its own. */
  onSale?: true
  /** Stands before the number of units sold; without it nobody is told. */
  sold?: string
  quantity: boolean
  /** The most that one order may hold, beside the limit that any goods can have. */
  most?(goods: GoodsRecord): Figure | undefined
  /** Tells the price of a choice; without it the goods record knows. */
  prices?: { url: string, type?: string, /** The goods record lists other prices than these. */ unlisted?: true }
  comments?: string
  /** What its description is called, if not "商品详情". */
  details?: string
  /** Only kinds with a poster can be shared. */
  poster?: string
  buttons(page: GoodsState): BuyButton[]
  /** What a tap on a buy button goes through, in this order, before anything is bought. */
  steps: Step[]
}

interface Tab { status: number, text: string }

/** The tabs of an order list, counted from the first one's status on. */
const tabs = (first: -1 | 0, ...texts: string[]): Tab[] => texts.map((text, index) => ({ status: first + index, text }))

/** An operation on one order, which is named by one of its ids. */
interface OrderOperation { url: string, id: 'order_id' | 'id' }

interface OrdersOf {
  /** Takes a new order. */
  submit: string
  /** Stands on the tick of an order that costs nothing, if not "提交成功". */
  taken?: string
  /** Is asked before the balance pays, if not "是否确定使用余额支付". */
  balanceQuestion?: string
  /** Gives what the phone needs to pay a new order; without it the answer to the order brings that. */
  pay?: string
  /** Gives the same for an order that waits in the list. */
  again: OrderOperation & {
    /** Whoever brought the shopper is told, too. */
    referrer?: true
    /** What was ordered to be paid this way isn't paid here. */
    except?: number
    /** Only the list names the ways to pay; without them there are none. */
    listed?: true
  }
  /** Marks an order that is paid when it arrives. */
  onDelivery?: number
  /** The operator's mini program can take the payment: it only knows the orders of the mall. */
  miniProgram?: true
  list: {
    route: `/${'pages/order/order' | 'pt/order/order' | 'miaosha/order/order' | 'book/order/order' | 'pages/integral-mall/order/order'}`
    /** Gives the orders of one tab, page by page. */
    rows: string
    /** One answer holds all of them. */
    whole?: true
    tabs: Tab[]
    /** The tab of returns and exchanges. */
    requests?: number
    /** Shows where the address names no tab; -1 is all orders. */
    otherwise: -1 | 0
    /** An order that isn't paid ends after some time, which its list counts down. */
    hurries?: true
    /** Shows an order whose state isn't known. */
    all: -1 | 0
    /** The tab of the orders that are done. */
    finished: number
    /** Leads from an order to the table of friends who order together, and to its returns. */
    leadsOn?: true
  }
  /** Gives one order in full, with what it costs now. Groups show only those that are paid. */
  record?: OrderOperation & {
    /** Is told which page led there. */
    from?: true
  }
  /** Shows one order in full. Some kinds have the mall's screens for it, under the same names in a folder of their own. */
  detail?: {
    folder: 'pages' | 'miaosha'
    /** What the address is called, if not "收货地址". */
    address?: string
    /** The address of a goods' page. */
    goods: GoodsPageOf
  }
  /** Takes an order back. */
  revoke: OrderOperation & {
    /** What that is called once the order is paid, if not "取消". */
    paid?: string
    /** What an order is called while the shop hasn't agreed, if not "取消申请中". */
    asked?: string
  }
  /** Hears that a parcel has arrived; bookings have none. */
  confirm?: string
  /** Gives the code with which an order is fetched. */
  code: string
  /** Marks such an order in its list, if not 1. */
  fetched?: number
  /** Tells where a parcel is; bookings have none. */
  parcel?: { url: string, /** Tells the mall's endpoint whose order it is. */ type?: 'mall' | 'IN' }
  /** Asks what can be said about an order's goods, and takes it. */
  comment: { preview: string, send: string, /** Tells the mall's endpoints whose order it is. */ type?: 'mall' | 'IN' }
  /** What a clerk sees of an order whose code he has scanned, and what marks it as fetched. */
  clerk: { details: string, verify: string }
  /** Returns and exchanges; the requests themselves go to the mall's endpoints. */
  afterSales?: {
    /** The server's name for the kind. */
    orderType: 'STORE' | 'PINTUAN' | 'MIAOSHA'
    /** Tells what can be returned. */
    preview: { url: string, id: 'order_id' | 'order_detail_id' }
    /** The field of that answer by which the request names the goods. */
    goods: 'order_id' | 'order_detail_id'
    record: { url: string, route: `/${'pages' | 'pt' | 'miaosha'}/order-refund-detail/order-refund-detail` }
  }
  /** What shows an order that has just been paid; otherwise the list does. */
  paid?(order_id: Figure, alone: boolean): Address
}

/** The words of a checkout, and what else differs there. */
interface CheckoutOf {
  /** How orders reach the shopper: by parcel, or fetched at a store. The numbers are the server's. */
  ways: [delivered: [way: number, name: string], fetched: [way: number, name: string]]
  /** Name and number of who fetches the order: what stands before them, and what in their empty fields. */
  contact: { labels?: string[], hints: [name: string, mobile: string] }
  store: {
    /** Stand before its name, number and address. */
    labels?: string[]
    /** So many stores, and the shopper can open their list. */
    least: number
    /** Stands above the list. */
    heading: string
  }
  /** Stand where something is missing, if not "请选择门店" and "请填写收货人". */
  missing?: { store?: string, contact?: string }
  /** What ways to pay are called, by their codes; others have the server's name. */
  payments?: Record<number, string>
  /** Stands above the ways to pay. */
  payWith?: string
  /** Stands before the points that a goods brings. */
  gives?: string
  freight?: string
  /** Stands in the empty field for a message. */
  message: string
}

/** What most of the checkouts with one seller say. */
const ownWords: Pick<CheckoutOf, 'contact' | 'store' | 'payments' | 'message'> = {
  contact: { labels: ['联系人：', '联系电话：'], hints: ['可以手动填写', '可以手动填写'] },
  store: { labels: ['门店名称：', '门店电话：', '自提门店：'], least: 1, heading: '门店列表（仅展示离您最近的30家门店）' },
  payments: { 0: '线上支付', 2: '货到付款', 3: '账户余额支付' },
  message: '你有什么想对商家说的都可以填写在这哦~',
}

/** What is won or exchanged. */
const prizeCheckout: CheckoutOf = {
  ...ownWords,
  ways: [[0, '快递配送'], [1, '到店自提']],
  contact: { labels: ['联系人：'], hints: ['请填写姓名', '请填写电话'] },
  store: { labels: ['门店名称：', '门店电话：', '门店地址：'], least: 2, heading: '门店列表（仅展示您最近的30家门店）' },
  missing: { contact: '请填写联系人' },
  payWith: '请选择支付方式', gives: '订单完成返回', message: '请填写备注',
}

const home = '/pages/index/index'

const mallOrders: OrdersOf = {
  submit: api.order.new_submit,
  pay: api.order.pay_data,
  again: { url: api.order.pay_data, id: 'order_id', listed: true },
  onDelivery: 2,
  miniProgram: true,
  list: {
    route: '/pages/order/order', rows: api.order.list, otherwise: -1, all: -1, finished: 3, requests: 4, leadsOn: true,
    tabs: tabs(0, '待付款', '待发货', '待收货', '已完成', '售后'),
  },
  record: { url: api.order.detail, id: 'order_id', from: true },
  detail: { folder: 'pages', goods: goodsPages.mall },
  revoke: { url: api.order.revoke, id: 'order_id', paid: '退款', asked: '退款申请中' },
  confirm: api.order.confirm, code: api.order.get_qrcode,
  parcel: { url: api.order.express_detail, type: 'mall' },
  comment: { preview: api.order.comment_preview, send: api.order.comment, type: 'mall' },
  clerk: { details: api.order.clerk_detail, verify: api.order.clerk },
  afterSales: {
    orderType: 'STORE',
    preview: { url: api.order.refund_preview, id: 'order_detail_id' }, goods: 'order_detail_id',
    record: { url: api.order.refund_detail, route: '/pages/order-refund-detail/order-refund-detail' },
  },
}

const kinds = {
  mall: {
    goods: {
      home,
      currency: 'money', market: true, sold: '销量：', quantity: true,
      prices: { url: api.default.goods_attr_info },
      comments: api.default.comment_list,
      poster: api.default.goods_qrcode,
      buttons: () => [{ text: '加入购物车', run: 'addCart', second: true }, { text: '立即购买', run: 'buyNow' }],
      steps: [open, inToast(stock, choice)],
    },
    orders: mallOrders,
    checkout: {
      ways: [[0, '外卖配送'], [1, '到店自取']],
      contact: { hints: ['请输入联系人', '请输入联系电话'] },
      store: { least: 2, heading: '门店列表（仅展示您最近的30家门店）' },
      missing: { contact: '请填写联系人' },
      gives: '订单完成赠送', message: '请填写备注',
    },
  },
  group: {
    goods: {
      home: '/pt/index/index',
      currency: 'money', inGroups: true, quantity: true,
      prices: { url: api.group.goods_attr_info, unlisted: true },
      poster: api.group.goods_qrcode,
      buttons: ({ goods, oid }) => [
        ...isOn(goods?.is_only) ? [{ text: '单独购买', run: 'onlyBuy', price: 'single_price', second: true } as const] : [],
        { text: Number(oid) ? '参团' : '拼团', run: 'buyNow', price: 'group_price' },
      ],
      steps: [open, inWarning(stock, choice)],
    },
    orders: {
      submit: api.group.submit,
      pay: api.group.pay_data,
      again: { url: api.group.pay_data, id: 'order_id', referrer: true },
      list: {
        route: '/pt/order/order', rows: api.group.order.list, otherwise: -1, all: -1, finished: 2, requests: 4, hurries: true,
        tabs: tabs(-1, '全部', '待付款', '拼团中', '拼团成功', '拼团失败', '售后'),
      },
      revoke: { url: api.group.order.revoke, id: 'order_id' }, confirm: api.group.order.confirm, code: api.group.order.get_qrcode,
      parcel: { url: api.group.order.express_detail },
      comment: { preview: api.group.order.comment_preview, send: api.group.order.comment },
      clerk: { details: api.group.order.clerk_order_details, verify: api.group.order.clerk },
      afterSales: {
        orderType: 'PINTUAN',
        preview: { url: api.group.order.refund_preview, id: 'order_id' }, goods: 'order_detail_id',
        record: { url: api.group.order.refund_detail, route: '/pt/order-refund-detail/order-refund-detail' },
      },
      paid: (oid, alone) => alone ? '/pt/order/order?status=2' : address('/pt/group/details', { oid }),
    },
    checkout: { ...ownWords, ways: [[1, '快递配送'], [2, '到店自提']], missing: { store: '请选择核销门店' } },
  },
  flash: {
    goods: {
      home,
      currency: 'money', onSale: true, sold: '已抢：', quantity: true,
      most: ({ miaosha }) => miaosha?.buy_max,
      prices: { url: api.default.goods_attr_info, type: 'ms', unlisted: true },
      comments: api.miaosha.comment_list,
      poster: api.miaosha.goods_qrcode,
      buttons: () => [{ text: '立即购买', run: 'buyNow' }],
      steps: [inModal(sale), open, inWarning(saleStock, saleBegun, stock, choice)],
    },
    orders: {
      submit: api.miaosha.submit,
      pay: api.miaosha.pay_data,
      again: { url: api.miaosha.pay_data, id: 'order_id', referrer: true },
      onDelivery: 2,
      list: {
        route: '/miaosha/order/order', rows: api.miaosha.order_list, otherwise: 0, all: -1, finished: 3, requests: 4,
        tabs: tabs(0, '待付款', '待配送', '待收货', '已完成', '售后'),
      },
      record: { url: api.miaosha.order_details, id: 'order_id' },
      detail: { folder: 'miaosha', address: '地址', goods: goodsPages.flash },
      revoke: { url: api.miaosha.order_revoke, id: 'order_id' }, confirm: api.miaosha.confirm, code: api.order.get_qrcode,
      parcel: { url: api.miaosha.express_detail },
      comment: { preview: api.miaosha.comment_preview, send: api.miaosha.comment },
      clerk: mallOrders.clerk,
      afterSales: {
        orderType: 'MIAOSHA',
        // A flash sale's order holds one goods, and stands for it.
        preview: { url: api.miaosha.refund_preview, id: 'order_detail_id' }, goods: 'order_id',
        record: { url: api.miaosha.refund_detail, route: '/miaosha/order-refund-detail/order-refund-detail' },
      },
    },
    checkout: {
      ...ownWords,
      ways: [[0, '快递配送'], [1, '到店自提']],
      store: { ...ownWords.store, least: 2, heading: '门店列表（仅展示里您最近的30家门店）' },
      payments: { ...ownWords.payments, 0: '在线支付' }, gives: '订单完成返回', freight: '运费：',
    },
  },
  booking: {
    goods: {
      home: '/book/index/index',
      currency: 'money', free: '免费预约', sold: '销量：', quantity: false, details: '预约详情',
      prices: { url: api.book.goods_attr_info },
      comments: api.book.goods_comment,
      poster: api.book.goods_qrcode,
      buttons: () => [{ text: '立即预约', run: 'bespeakNow' }],
      steps: [open, inModal(choice)],
    },
    orders: {
      submit: api.book.submit, balanceQuestion: '是否使用余额',
      again: { url: api.book.order_pay, id: 'id', referrer: true },
      list: {
        route: '/book/order/order', rows: api.book.order_list, otherwise: -1, all: -1, finished: 2,
        tabs: tabs(-1, '全部', '待支付', '待使用', '已使用', '售后'),
      },
      record: { url: api.book.order_details, id: 'id' },
      revoke: { url: api.book.order_cancel, id: 'id' }, code: api.book.get_qrcode,
      comment: { preview: api.book.comment_preview, send: api.book.submit_comment },
      clerk: { details: api.book.clerk_order_details, verify: api.book.clerk },
    },
  },
  points: {
    goods: {
      home,
      currency: 'points', quantity: false,
      buttons: () => [{ text: '立即兑换', run: 'exchangeGoods' }],
      steps: [open, inWarning(choice, points, pointsStock)],
    },
    orders: {
      submit: api.integral.submit,
      again: { url: api.integral.order_submit, id: 'id', except: 1 },
      list: {
        route: '/pages/integral-mall/order/order', rows: api.integral.list, whole: true, otherwise: 0, all: 0, finished: 3,
        tabs: tabs(0, '待付款', '待配送', '待收货', '已完成'),
      },
      revoke: { url: api.integral.revoke, id: 'order_id' }, confirm: api.integral.confirm, code: api.integral.get_qrcode, fetched: 2,
      parcel: { ...mallOrders.parcel!, type: 'IN' },
      comment: { ...mallOrders.comment, type: 'IN' },
      clerk: { details: api.integral.clerk_order_details, verify: api.integral.clerk },
    },
    checkout: { ...ownWords, ways: [[1, '快递配送'], [2, '到店自提']], store: { ...ownWords.store, least: 0 } },
  },
  step: {
    goods: {
      home,
      currency: 'steps', quantity: true,
      prices: { url: api.default.goods_attr_info },
      buttons: () => [{ text: '立即兑换', run: 'exchangeGoods' }],
      steps: [open, inWarning(choice)],
    },
    orders: { ...mallOrders, submit: api.step.submit, taken: '兑换成功' },
    checkout: prizeCheckout,
  },
  /** What is ordered by a link that the server has made. */
  linked: { orders: mallOrders, checkout: prizeCheckout },
  // What is won in a game becomes an order of the mall.
  pond: { orders: { ...mallOrders, submit: api.pond.submit }, checkout: prizeCheckout },
  scratch: { orders: { ...mallOrders, submit: api.scratch.submit }, checkout: prizeCheckout },
  lottery: { orders: { ...mallOrders, submit: api.lottery.submit }, checkout: prizeCheckout },
} satisfies Record<string, { goods?: GoodsOf, orders?: OrdersOf, checkout?: CheckoutOf }>

type Kinds = typeof kinds
type Kind = keyof Kinds
/** The kinds that are ordered here, and those whose order can be sent or fetched. */
export type OrderKind = { [Name in Kind]: Kinds[Name] extends { orders: OrdersOf } ? Name : never }[Kind]
export type CheckoutKind = { [Name in Kind]: Kinds[Name] extends { checkout: CheckoutOf } ? Name : never }[Kind]

export const goodsOf = (kind: GoodsKind): GoodsOf => kinds[kind].goods
export const ordersOf = (kind: OrderKind): OrdersOf => kinds[kind].orders
export const checkoutOf = (kind: CheckoutKind): CheckoutOf => kinds[kind].checkout

const folders: Record<string, OrderKind> = { pages: 'mall', pt: 'group', miaosha: 'flash', book: 'booking' }

/** The kind of buying that a page belongs to. The mall's pages show orders of the points mall, too, which come as `inId`. */
export const kindOf = ({ route, options }: Pick<Page, 'route' | 'options'>): OrderKind =>
  options.inId ? 'points' : folders[route.split('/')[0]!]!
