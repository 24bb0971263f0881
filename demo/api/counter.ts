/*
 * Answers for the merchant's side of a shop: sales figures, orders, after-sales requests, goods
 * and withdrawals. Every endpoint goes through forMerchant, directly or by way of forOrder,
 * forRequest or forGoods, which find a thing by its id among those of the merchant's own shop.
 * Handlers then check the state of what was found and change it in place or call the module that
 * keeps it. Amounts stay numbers while they are calculated and become text through money in the
 * answer.
 */
import { decide, payBack } from '../after-sales.ts'
import { forShopper, ok, pageOf, picture, refuse, time, type Endpoint, type Endpoints, type Envelope, type Fields } from '../answers.ts'
import { cover, money, type Goods } from '../data/goods.ts'
import { goodsFrom, shopOf, type Merchant } from '../data/merchants.ts'
import { balanceOf, cents, movementsOf, settlements, withdraw, withdrawalsOf } from '../merchant-account.ts'
import { deleteGoods, putOnShelf, stockFrom } from '../merchant-goods.ts'
import { afterSales, inOneLine, onDelivery, ordersFrom, recipientOf, state, type AfterSale, type Order } from '../order-book.ts'
import { parcelOf, stepsOf } from '../parcels.ts'
import { qrCode } from '../qr-code.ts'

/** What merchants do behind the counter of their own shops. */

const forMerchant = (answer: (shop: Merchant, fields: Fields) => Envelope): Endpoint => forShopper((shopper, fields) => {
  // The shop follows from the shopper and not from a field of the request, so nobody can name
  // another one.
  const shop = shopOf(shopper)
  return shop ? answer(shop, fields) : refuse('您还没有店铺')
})

/**
 * Takes the id from order_id or, without that, from id. An order of another shop gets the same
 * refusal as one that doesn't exist.
 */
const forOrder = (answer: (order: Order, fields: Fields) => Envelope): Endpoint => forMerchant(({ id }, fields) => {
  const order = ordersFrom(id).find(order => order.id === Number(fields.order_id ?? fields.id))
  return order ? answer(order, fields) : refuse('没有找到这个订单')
})

/**
 * Compares states as numbers, so paid, sent and received have to stay in rising order. flags
 * relies on this as well.
 */
const isPaid = (order: Order): boolean => order.state >= state.paid
const sumOf = (orders: Order[]): number => cents(orders.reduce((sum, { total }) => sum + total, 0))
/**
 * Keeps the first ten characters: year and month are the first seven of them, and the day starts
 * at index 8. paidIn, monthsOf and turnover cut and compare this text by position.
 */
const date = (moment: Date): string => time(moment).slice(0, 10)
/** What was paid on a day or in a month. */
const paidIn = (shop: Merchant, span: string): Order[] =>
  ordersFrom(shop.id).filter(order => isPaid(order) && date(order.added).startsWith(span))

/**
 * Keeps the order of the lines, because requestRow picks its entry by the line's index.
 */
const soldGoods = (order: Order) => order.lines.map(({ pic, name, attr, num, price }) =>
  ({ cover_pic: pic, name, attr, num, total_price: money(price * num) }))

/** What was paid once stays marked as paid, also when the money goes back. */
const flags = (order: Order) => ({
  is_pay: Number(onDelivery(order) ? order.state === state.received : isPaid(order) || Boolean(order.pay_type)),
  is_send: Number(order.state >= state.sent), is_confirm: Number(order.state === state.received),
  apply_delete: Number(order.state === state.paid && Boolean(order.refund_asked)),
})

const row = (order: Order) => ({
  id: order.id, order_no: order.order_no, addtime: time(order.added), goods_list: soldGoods(order), total_price: money(order.total),
  ...flags(order),
})

/**
 * Newest first. filter has already made a new array, so sorting doesn't reorder the shared list.
 */
const requestsTo = ({ id }: Merchant): AfterSale[] => afterSales.filter(({ order }) => order.mch_id === id)
  .sort((one, other) => other.asked.getTime() - one.asked.getTime())
/**
 * The keys are the values of a request's type; only type 1 leads to money being paid back.
 */
const requestKinds = { 1: '退货退款', 2: '换货' }

/**
 * A request concerns one line of an order, and its refund price is its own, not the line's total.
 */
const requestRow = (request: AfterSale) => ({
  id: request.id, refund_order: true, order_no: request.order.order_no, order_refund_time: time(request.asked),
  ...soldGoods(request.order)[request.line], refund_type: requestKinds[request.type], type: request.type, status: request.status,
  refund_price: money(request.price),
})

/**
 * Searches only the requests to this shop, so an id from another shop is refused like an unknown
 * one.
 */
const forRequest = (answer: (request: AfterSale, fields: Fields) => Envelope): Endpoint => forMerchant((shop, fields) => {
  const request = requestsTo(shop).find(({ id }) => id === Number(fields.id))
  return request ? answer(request, fields) : refuse('没有找到这张售后单')
})

/**
 * The first entry is also the one that the order page preselects.
 */
const companies = ['顺丰速运', '京东物流', '中通快递', '圆通速递', '韵达速递', '申通快递', '极兔速递', '邮政 EMS', '德邦快递']

/**
 * Needs a text for each state, as the order page and the settlement list look texts up without a
 * fallback.
 */
const stateTexts = {
  [state.cancelled]: '已取消', [state.unpaid]: '待付款', [state.paid]: '待配送', [state.sent]: '待收货', [state.received]: '已完成',
}

/**
 * parcelOf is spread after the fields above it, so its values win over any of the same name. An
 * order without an address counts as pickup. max_sub_price stays one cent below the total, 19.99
 * for 20, in line with what the price change accepts.
 */
function detail(order: Order) {
  const { address } = order
  const recipient = recipientOf(order)
  return {
    id: order.id, status_text: order.refund_asked && order.state === state.paid ? '退款申请中' : stateTexts[order.state],
    order_no: order.order_no, addtime: time(order.added), goods_list: soldGoods(order),
    express_price: money(order.express_price), pay_price: money(order.total), max_sub_price: money(Math.max(0, order.total - .01)),
    express_type: address ? '快递配送' : '到店自提', name: recipient?.name ?? '', mobile: recipient?.mobile ?? '',
    address: address ? inOneLine(address) : null, ...flags(order), is_express: Number(Boolean(parcelOf(order).express)), ...parcelOf(order),
    express_data: { data: { list: stepsOf(order) } },
    default_express: companies[0], express_list: companies.map(express => ({ express })),
    words: order.words ?? '',
  }
}

/** The states in which a merchant's list shows orders, by its tabs. */
const tabs: Record<string, Order['state']> = { 1: state.unpaid, 2: state.paid, 3: state.sent, 4: state.received, 6: state.cancelled }

/** Goods in the states that the merchant's list shows, by its tabs. */
const shelves: Record<string, (goods: Goods) => boolean> = {
  // Goods taken off the shelf appear under 3 whatever their stock, and not under 1 or 2. Tab 4
  // shows everything.
  1: ({ off, num }) => !off && num > 0, 2: ({ off, num }) => !off && num <= 0, 3: ({ off }) => Boolean(off), 4: () => true,
}

/**
 * Looks in this shop's stock only, so status changes and deletions can't reach another shop's
 * goods.
 */
const forGoods = (answer: (goods: Goods, fields: Fields) => Envelope): Endpoint => forMerchant((shop, fields) => {
  const found = stockFrom(shop.id).find(({ id }) => id === Number(fields.id))
  return found ? answer(found, fields) : refuse('没有找到这个商品')
})

const names = 'JAN FEB MAR APR MAY JUN JUL AUG SEP OCT NOV DEC'.split(' ')

/** The months in which a shop has sold something, and this one, as "2026-01". */
const monthsOf = (shop: Merchant): string[] =>
  [...new Set([...ordersFrom(shop.id).map(({ added }) => added), new Date()].map(moment => date(moment).slice(0, 7)))].sort()

/**
 * Expects a month out of monthsOf. It is compared with the last earlier month in that list, which
 * needn't be the calendar month before.
 */
function turnover(shop: Merchant, month: string) {
  // Comparing as text works because year and month have fixed widths; the list is sorted, so the
  // last match is the nearest.
  const earlier = monthsOf(shop).filter(other => other < month).at(-1)
  const [sold, before] = [sumOf(paidIn(shop, month)), earlier ? sumOf(paidIn(shop, earlier)) : 0]
  const [year = 0, number = 0] = month.split('-').map(Number)
  // The current month counts the days up to today, a past one its full length. Day 0 of a month is
  // the last day of the one before, and as Date counts months from 0, number 2 gives the end of
  // February.
  const days = date(new Date()).startsWith(month) ? Number(date(new Date()).slice(8)) : new Date(year, number, 0).getDate()
  const rate = (sold / before - 1) * 100
  // Sales of 150 after 120 give "+25.0%". Without earlier sales the division has no useful result,
  // so "-" is shown.
  return { daily_avg: money(sold / days), month_count: money(sold), up_rate: before ? `${rate > 0 ? '+' : ''}${rate.toFixed(1)}%` : '-' }
}

const ways = [
  [2, '支付宝', 'ui/system/alipay.svg'], [1, '微信', 'menu/wechat.svg'], [3, '银行卡', 'menu/card.svg'], [4, '余额', 'menu/balance.svg'],
] as const

export const endpoints: Endpoints = {
  'mch/user/myshop': forMerchant(shop => {
    const today = paidIn(shop, date(new Date()))
    // data2 is worked out from other counts and not measured: 5 goods and 2 orders today give 106.
    // data4 counts pieces, data3 orders.
    return ok({
      mch: { id: shop.id, name: shop.name, is_open: 1 },
      data1: money(sumOf(today)), data2: goodsFrom(shop).length * 12 + today.length * 23, data3: today.length,
      data4: today.flatMap(({ lines }) => lines).reduce((sum, { num }) => sum + num, 0),
      data5: '平台通知：本周日 23:00 至 24:00 升级提现服务，期间暂停提现，请提前安排。',
      pc_url: 'https://mall.example/web/mch.php?store_id=1',
    })
  }),

  'mch/user/tongji-year-list': forMerchant(shop => {
    const months = monthsOf(shop)
    // monthsOf adds the present month even to a shop without orders, so there is always a last
    // entry to split.
    const [current_year, current_month] = months.at(-1)!.split('-').map(Number)
    const years = [...new Set(months.map(month => Number(month.slice(0, 4))))]
    return ok({
      current_year, current_month,
      year_list: years.map(year => ({
        year, active: year === current_year,
        month_list: months.filter(month => month.startsWith(String(year))).map(month => Number(month.slice(5))).map(month =>
          ({ month, name_en: names[month - 1], name_cn: month + '月', active: year === current_year && month === current_month })),
      })),
    })
  }),
  'mch/user/tongji-month-data': forMerchant((shop, fields) => {
    // Pads the month to two digits, "3" to "03", to match monthsOf. A missing month becomes a text
    // that isn't in that list and is refused.
    const month = `${fields.year}-${fields.month?.padStart(2, '0')}`
    return monthsOf(shop).includes(month) ? ok(turnover(shop, month)) : refuse('没有这个月的数据')
  }),

  'mch/order/list': forMerchant((shop, { status = '1', page, keyword = '' }) => {
    // An empty keyword is contained in every order number and so filters nothing. An order without
    // an address is still searched by number and goods.
    const wanted = ({ order_no, address, lines }: Order) =>
      [order_no, address?.name, address?.mobile, ...lines.map(({ name }) => name)].some(text => text?.includes(keyword))
    // Tab 5 shows requests instead of orders and is answered here, as tabs has no entry for it. A
    // status unknown to tabs matches no order.
    if (status === '5') return ok(pageOf(requestsTo(shop).filter(({ order }) => wanted(order)).map(requestRow), page))
    return ok(pageOf(ordersFrom(shop.id).filter(order => order.state === tabs[status] && wanted(order)).map(row), page))
  }),
  'mch/order/refund-detail': forRequest(request => {
    // status is an index into the four texts below: 0 is open, 1 refunded, 2 exchanged and 3
    // refused.
    const { id, order, status, desc, pictures } = request
    return ok({
      ...requestRow(request), status_text: ['待处理', '已退款', '已换货', '已拒绝'][status], order_time: time(order.added),
      order_refund_no: 'T' + order.order_no + id, desc, pic_list: pictures,
    })
  }),
  'mch/order/refund': forRequest((request, { action }) => {
    // Only an open request gets past this line, which keeps a decided one from being decided or
    // paid back again.
    if (request.status !== 0) return refuse('这张售后单已经处理过了')
    // Any action other than "pass" counts as a refusal.
    decide(request, action === 'pass')
    if (action === 'pass' && request.type === 1) payBack(request)
    return ok(null, action === 'pass' ? '已同意' : '已拒绝')
  }),
  'mch/order/detail': forOrder(order => ok({ order: detail(order) })),
  'mch/order/edit-price': forOrder((order, { type, price }) => {
    // A positive change lowers the price, a negative one raises it. With a total of 20, "sub" and
    // 5 give 15, any other type and 5 give 25.
    const change = cents(Number(price)) * (type === 'sub' ? 1 : -1)
    if (flags(order).is_pay || order.state === state.cancelled) return refuse('订单已经付款或取消，不能改价')
    if (!change) return refuse('请输入金额')
    // The total has to stay above 0, so a reduction by the whole amount is refused too. Raising
    // the price always passes.
    if (change >= order.total) return refuse(`最多可优惠${money(order.total - .01)}元`)
    order.total = cents(order.total - change)
    // Adds up over several changes with their signs: 5 off and then 2 on leaves 3.
    order.reduced = cents((order.reduced ?? 0) + change)
    return ok(null, '改价成功')
  }),
  'mch/order/send': forOrder((order, { send_type, express = '', express_no = '', words = '' }) => {
    if (order.refund_asked && order.state === state.paid) return refuse('买家正在申请退款，现在不能配送')
    // An order already sent may be sent again, which replaces its parcel details.
    if (order.state !== state.paid && order.state !== state.sent) return refuse('这个订单现在不能配送')
    if (send_type === 'express' && !express.trim()) return refuse('请选择快递公司')
    if (send_type === 'express' && !express_no.trim()) return refuse('请填写快递单号')
    // Without a courier both fields are left empty, and detail then reports is_express as 0.
    order.parcel = send_type === 'express' ? { express, express_no: express_no.trim() } : { express: '', express_no: '' }
    // Blank words keep the earlier ones, and the sending time below stays that of the first
    // sending.
    order.words = words.trim() || order.words
    order.sent ??= new Date()
    order.state = state.sent
    return ok(null, '发货成功')
  }),

  'mch/goods/list': forMerchant(({ id }, { status = '1', page, keyword = '' }) => {
    // An unknown status has no shelf, so the optional call gives undefined and the list is empty.
    const found = stockFrom(id).filter(goods => shelves[status]?.(goods) && goods.name.includes(keyword))
    return ok(pageOf(found.map(goods => ({
      id: goods.id, name: goods.name, cover_pic: cover(goods), price: money(goods.price), goods_num: goods.num, sale_num: goods.sales,
      status: Number(!goods.off),
    })), page, 6))
  }),
  'mch/goods/set-status': forGoods((goods, { status }) => {
    // Only "1" puts goods on the shelf; any other value takes them off.
    putOnShelf(goods, status === '1')
    return ok({ status: Number(status) }, status === '1' ? '上架成功' : '下架成功')
  }),
  'mch/goods/delete': forGoods(goods => {
    deleteGoods(goods)
    return ok(null, '删除成功')
  }),

  'mch/user/account': forMerchant(({ id, header_bg }) => {
    const total = (settled: boolean) => money(sumOf(settlements(id, settled)))
    return ok({
      header_bg, account_money: money(balanceOf(id)), no_settle_price: total(false), settle_price: total(true),
      desc: '订单发货 7 天后，货款扣除 0.6% 的交易手续费，结算到您的账户。提现不再收取费用。',
    })
  }),
  'mch/user/account-log': forMerchant(({ id }, { page }) => ok(pageOf(movementsOf(id).map(({ desc, amount, added }) =>
    ({ desc, addtime: time(added), type: amount > 0 ? 1 : 2, price: money(Math.abs(amount)) })), page, 15))),
  'mch/user/cash-preview': forMerchant(({ id }) =>
    ok({ money: money(balanceOf(id)), type_list: ways.map(([id, name, icon]) => ({ id, name, icon: picture(icon) })) })),
  'mch/user/cash': forMerchant(({ id }, { cash_val }) => {
    const amount = cents(Number(cash_val))
    // Written as a negation so that NaN is refused too, since every comparison with NaN is false.
    if (!(amount >= 1)) return refuse('提现金额不能低于1元')
    // The balance is read afresh here and not taken from the preview, as it may have changed
    // since.
    if (amount > balanceOf(id)) return refuse('账户余额不足')
    withdraw(id, amount)
    return ok(null, '申请已提交，1 至 3 个工作日内到账')
  }),
  'mch/user/cash-log': forMerchant(({ id }, { page }) => ok(pageOf(withdrawalsOf(id).map(({ money: amount, status, added }) =>
    ({ money: money(amount), status, addtime: time(added) })), page, 15))),
  'mch/user/settle-log': forMerchant(({ id }, { settle_type, page }) => ok(pageOf(settlements(id, settle_type === '1').map(order => ({
    order_status: stateTexts[order.state],
    price: money(order.total), order_no: order.order_no, goods_name: order.lines.map(({ name }) => name).join('、'),
  })), page))),

  'mch/user/shop-qrcode': forMerchant(({ id, name, logo, header_bg }) =>
    ok({ header_bg, shop_logo: logo, shop_name: name, qrcode_pic: qrCode('/mch/shop/shop?mch_id=' + id) })),
}
