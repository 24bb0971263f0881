/*
 * Takes a service from browsing through booking and payment to use at the shop and a comment. A
 * booking is an order of the kind 'booking' in the shared order book, with a single line and the
 * shopper's answers to the form. Its state leads from unpaid to paid to received, or to cancelled;
 * a request for a refund is a date kept beside that state, so several checks look at both. The
 * bare import of `bookings-past.ts` brings in no names and is there for what it does when loaded.
 */
import { forShopper, ok, pageOf, readList, refuse, time, type Endpoints } from '../answers.ts'
import { listPrice, readWish, shownChoices, stockOf, unitPrice } from '../cart.ts'
import { goodsDetails } from '../data/goods-details.ts'
import { cover, money, type Goods } from '../data/goods.ts'
import { findService, services, serviceSections } from '../data/services.ts'
import { shops, shopsNear } from '../data/shops.ts'
import { payTypes } from '../delivery.ts'
import '../bookings-past.ts'
import {
  cancelOrder, completeOrder, findOrder, lineOf, orders, ordersOf, payOrder, placeOrder, state, type Answer, type Order,
} from '../order-book.ts'
import { payOrders } from '../payments.ts'
import { qrCode } from '../qr-code.ts'
import { shopperOf } from '../shoppers.ts'
import { comment, commentPreview } from './after-order.ts'
import { commentList } from './goods.ts'

const gone = refuse('这项服务暂时不能预约，看看别的吧')

const row = (goods: Goods) => ({ id: goods.id, name: goods.name, cover_pic: cover(goods), price: money(goods.price) })
/**
 * A missing, zero or non-numeric `cid` gives all services.
 */
const within = (cid?: string) => Number(cid) ? services.filter(({ cat_id }) => cat_id === Number(cid)) : services
/**
 * The page is sent back as a number, with 1 for a missing or unreadable one.
 */
const paged = (cid?: string, page?: string) => ({ ...pageOf(within(cid).map(row), page, 8), page: Number(page) || 1 })

/** A service that its goods id and the chosen values name. One without attributes has a value of the client's own. */
function readBooking(gid: string | undefined, attr: string | undefined) {
  // The client sends the chosen values either as bare ids or as objects: `[3, 5]` and
  // `[{"attr_id":3},{"attr_id":5}]` come out the same. Ids that are 0 or not numbers are dropped
  // before the wish is read.
  const chosen = readList<number | { attr_id: number }>(attr)
    .map(choice => ({ attr_id: Number(typeof choice === 'object' ? choice.attr_id : choice) })).filter(({ attr_id }) => attr_id)
  const service = findService(gid)
  // The quantity is fixed at 1. If the service is unknown or the values don't fit, the result is
  // undefined, and callers unpack it with `?? {}`.
  const wish = service && readWish(service.id, 1, chosen)
  return wish && { service, wish }
}

/**
 * Keeps the order of the ids and leaves out those without a shop.
 */
const storesOf = (ids: number[]) => ids.flatMap(id => shops.filter(shop => shop.id === id))

/**
 * `default` carries the answer: text for a plain field, or the list of options with their marks
 * for a choice.
 */
interface Question { name?: string, type?: string, default?: string | { name: string, selected: unknown }[] }
/**
 * A mark may come as true, 1 or '1'. The word 'true' as text doesn't count.
 */
const isChosen = ({ selected }: { selected: unknown }) => selected === true || Number(selected) === 1

/** What the shopper has answered, as one reads it. */
const readAnswers = (form_list: string | undefined): Answer[] =>
  readList<Question>(form_list).map(({ name: key = '', type = 'text', default: answer = '' }) => ({
    key, type, value: typeof answer === 'string' ? answer : answer.filter(isChosen).map(({ name }) => name).join('、'),
  }))

/** Whether the shopper may get the money back instead. */
const isLeaving = ({ refund_asked, refund_refused }: Order): boolean => Boolean(refund_asked) && !refund_refused

/** Money that was asked back comes back, unless the shop refuses or the shopper went there all the same. */
const flags = (order: Order) => ({
  is_pay: Number(order.state > state.unpaid || Boolean(order.refund_asked)), is_use: Number(order.state === state.received),
  is_cancel: Number(order.state === state.cancelled), is_comment: Number(order.commented ?? false),
  apply_delete: Number(Boolean(order.refund_asked)),
  is_refund: !order.refund_asked ? 0 : order.state === state.cancelled ? 1 : order.refund_refused || order.state === state.received ? 2 : 0,
})

/** What the tabs from 0 on show; the last one is after-sales. */
const tabs = [state.unpaid, state.paid, state.received]
/**
 * -1 shows everything, 0 to 2 pick a state from `tabs`, and 3, the length of `tabs`, picks the
 * orders with a refund request. Such an order leaves the first three tabs even if the shop refused
 * it. A booking cancelled without a request appears under -1 alone.
 */
const inTab = ({ refund_asked, state }: Order, status: number): boolean =>
  status === -1 || (status === tabs.length ? Boolean(refund_asked) : !refund_asked && state === tabs[status])

/**
 * The booking pages use their own numbers for the ways to pay: 5 becomes 0, 3 stays 3, and the
 * others are left out.
 */
const ways = payTypes.filter(({ payment }) => payment === 5 || payment === 3).map(way => ({ ...way, payment: way.payment === 5 ? 0 : 3 }))

/**
 * The code holds the path of the clerk's page with the order id as `scene`.
 */
const codeOf = (order: Order): string => qrCode('/book/clerk/clerk?scene=' + order.id)

/**
 * Name, picture and values come from the order's line, so a booking can still be shown when its
 * service is no longer found. It then has no shops, and the original price falls back to the
 * total.
 */
function details(order: Order) {
  const [line] = order.lines
  const { shops: ids = [], original_price = 0 } = findService(line?.goods_id) ?? {}
  return {
    id: order.id, goods_id: line?.goods_id, name: line?.name, cover_pic: line?.pic, attr: JSON.stringify(line?.attr),
    original_price: money(original_price || order.total), pay_price: money(order.total),
    shopList: storesOf(ids), shopListNum: ids.length, shop_id: ids.join(),
    order_no: order.order_no, addtime: time(order.added), orderForm: order.answers ?? [], offline_qrcode: '', ...flags(order),
  }
}

/**
 * A shorter form of `details` for the list. The flags are added again because the unpacking above
 * keeps just the named fields.
 */
function listed(order: Order) {
  const { id, order_no, name: goods_name, cover_pic, original_price, pay_price, offline_qrcode } = details(order)
  return { id, order_no, goods_name, cover_pic, original_price, pay_price, offline_qrcode, ...flags(order) }
}

export const endpoints: Endpoints = {
  'book/index': () => ok({ cat: serviceSections.map(({ id, name }) => ({ id, name })), cat_show: 1, goods: paged() }),
  'book/list': ({ cid, page }) => ok(paged(cid, page)),
  'book/details': ({ gid }) => {
    const service = findService(gid)
    if (!service) return gone
    // These three are taken out because the client wants them under other names or in another
    // place; the rest of the details goes through as it is.
    const { attr_group_list, num, service_list, ...info } = goodsDetails(service)
    return ok({
      info: {
        ...info, pic_list: info.pic_list.map(({ pic_url }) => pic_url), cover_pic: cover(service), stock: num, service: service_list,
        price: info.min_price, shop_id: service.shops.join(), shopListNum: service.shops.length,
      },
      attr_group_list: info.use_attr ? attr_group_list : [], shopList: storesOf(service.shops),
    })
  },
  'book/goods-attr-info': ({ goods_id, attr_list, access_token }) => {
    const { wish } = readBooking(goods_id, attr_list) ?? {}
    if (!wish) return refuse('没有这个规格')
    const shopper = shopperOf(access_token)
    // Without a shopper the list price applies. The price is marked as a member's only if it is
    // really lower, so a visitor doesn't see that mark.
    const price = shopper ? unitPrice(shopper, wish) : listPrice(wish)
    return ok({ price: money(price), num: stockOf(wish), pic: '', is_member_price: price < listPrice(wish) })
  },
  'book/goods-comment': ({ goods_id, page }) => commentList(findService(goods_id), page),
  'book/goods-qrcode': ({ goods_id, access_token }) =>
    findService(goods_id) ? ok({ pic_url: `/web/posters/book-${goods_id}-${shopperOf(access_token)?.id ?? 0}.svg` }) : gone,
  'book/shop-list': ({ ids = '', latitude, longitude, keyword = '', page }) => {
    const wanted = ids.split(',').map(Number)
    // A shop has to be among the wanted ids and contain the keyword in its name or address. An
    // empty keyword lets all wanted shops through.
    const found = shopsNear(latitude, longitude)
      .filter(({ id, name, address }) => wanted.includes(id) && (name + address).includes(keyword.trim()))
    return ok({ ...pageOf(found, page, 6), page: Number(page) || 1 })
  },

  'book/submit-preview': forShopper((shopper, { gid, attr }) => {
    const { service, wish } = readBooking(gid, attr) ?? {}
    if (!service || !wish) return gone
    // Being full is told apart from an unknown service or choice, so that the shopper knows
    // another time may work.
    if (stockOf(wish) < 1) return refuse('这一场已经约满了，换个时间吧')
    const { id, name, original_price } = service
    return ok({
      goods: { id, name, cover_pic: cover(service), original_price: money(original_price), price: money(listPrice(wish)) },
      level_price: money(unitPrice(shopper, wish)), form_list: service.form(new Date()), option: { balance: 1, wechat: 1 },
    })
  }),
  'book/submit': forShopper((shopper, { gid, attr, form_list, pay_type }) => {
    const { wish } = readBooking(gid, attr) ?? {}
    // Stock is checked again, since the preview holds no place and the last one may have gone in
    // the meantime.
    if (!wish || stockOf(wish) < 1) return refuse('这一场已经约满了，换个时间吧')
    const answers = readAnswers(form_list)
    // The required questions are recognised by their label. Just the questions that were sent are
    // checked, and an answer of nothing but spaces counts as empty.
    const missing = answers.find(({ key, value }) => ['联系人', '手机号', '地址'].includes(key) && !value.trim())
    if (missing) return refuse('请填写' + missing.key)
    // The price is worked out anew from the shopper and the wish, not taken from the request.
    const total = unitPrice(shopper, wish)
    // This has to come before `placeOrder`: a shopper with too little balance then leaves no
    // unpaid booking behind.
    if (pay_type === 'BALANCE_PAY' && shopper.money < total) return refuse('余额不足，请先充值')
    const order = placeOrder(shopper, {
      kind: 'booking', mch_id: 0, lines: [lineOf(wish.goods_id, 1, total, shownChoices(wish))], answers, content: '',
      goods_price: total, express_price: 0, coupon: 0, integral: 0, total,
    })
    if (total) return { ...payOrders(shopper, [order], pay_type), type: pay_type === 'BALANCE_PAY' ? 1 : 0 }
    // A total of 0 leaves nothing to pay, so the booking skips `payOrders` and is marked as paid
    // directly. It answers with the same `type` 1 as a payment from the balance.
    payOrder(order, '')
    return { ...ok(null, '预约成功'), type: 1 }
  }),

  'book/order-list': forShopper((shopper, { status = '-1', page }) => {
    // The orders are filtered first and paged afterwards, so the counts belong to the chosen tab,
    // and details are worked out just for the page shown.
    const { list, ...count } = pageOf(ordersOf(shopper, 'booking').filter(order => inTab(order, Number(status))), page, 6)
    return ok({ ...count, list: list.map(listed), pay_type_list: ways })
  }),
  'book/order-details': forShopper((shopper, { id }) => {
    const order = findOrder(shopper, id, 'booking')
    return order ? ok(details(order)) : refuse('没有找到这个预约')
  }),
  'book/order-pay': forShopper((shopper, { id, pay_type }) =>
    payOrders(shopper, [findOrder(shopper, id, 'booking') ?? []].flat(), pay_type)),
  'book/order-cancel': forShopper((shopper, { id }) => {
    const order = findOrder(shopper, id, 'booking')
    // A missing order fails this test as well, because undefined is not the unpaid state. Paid
    // bookings go through `book/apply-refund` instead.
    if (order?.state !== state.unpaid) return refuse('这个预约现在不能取消')
    cancelOrder(order)
    return ok(null, '预约已取消')
  }),
  'book/apply-refund': forShopper((shopper, { order_id }) => {
    const order = findOrder(shopper, order_id, 'booking')
    // One request per booking: the date stays after a refusal, so asking again is turned down.
    if (order?.state !== state.paid || order.refund_asked) return refuse('这个预约现在不能申请退款')
    // The state remains paid while the shop decides. Until then `is_refund` is 0; it becomes 1
    // once the order is cancelled, and 2 if the shop refuses or the booking is used.
    order.refund_asked = new Date()
    return ok(null, '申请已提交')
  }),
  'book/get-qrcode': forShopper((shopper, { order_no }) => {
    const order = ordersOf(shopper, 'booking').find(order => order.order_no === order_no)
    // While a refund is pending there is no code to show. After a refusal the booking can be used
    // again, and so the code comes back.
    return order?.state === state.paid && !isLeaving(order) ? ok({ url: codeOf(order) }) : refuse('这个预约没有核销码')
  }),

  'book/clerk-order-details': forShopper((shopper, { id }) => {
    // Searches the bookings of all shoppers, because a clerk opens those of others.
    const order = orders.find(order => order.kind === 'booking' && order.id === Number(id))
    // Anyone who is neither the owner nor a clerk gets the same answer as for a booking that
    // doesn't exist.
    if (!order || (order.shopper !== shopper.id && !shopper.is_clerk)) return refuse('没有找到这个预约')
    // `details` gives the values as JSON text; this page gets the list itself.
    return ok({ ...details(order), attr: order.lines[0]?.attr })
  }),
  'book/clerk': forShopper(({ is_clerk }, { order_id }) => {
    const order = orders.find(order => order.kind === 'booking' && order.id === Number(order_id))
    // Comes before the checks on the order, so others learn nothing about its state.
    if (!is_clerk) return refuse('您不是核销员，不能核销预约')
    if (order?.state !== state.paid || isLeaving(order)) return refuse('这个预约现在不能核销')
    completeOrder(order)
    return ok(null, '核销成功')
  }),

  'book/comment-preview': commentPreview('booking'),
  'book/submit-comment': comment('booking'),
}
