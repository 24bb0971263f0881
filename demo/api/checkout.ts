/*
 * Turns what a shopper has picked into orders, split by seller, and hands orders over for payment.
 * The client posts parcels, each naming a seller and some goods. Preview and submission both test
 * them with complaint, turn them into wishes and price these with unitPrice, so the figures shown
 * and the figures ordered come from the same helpers. The preview changes nothing; the submission
 * uses up coupons and bargains, clears cart lines, places the orders and takes the points. Paying
 * is a separate step that works from order ids.
 */
import { forShopper, ok, readList, refuse, type Endpoints, type Fields } from '../answers.ts'
import { toBuy } from '../bargains.ts'
import { announcedCards } from '../cards.ts'
import { cartOf, listPrice, readWish, removeFromCart, shownChoices, stockOf, unitPrice, type Wish } from '../cart.ts'
import { couponRecord, couponsOf, couponStatus, covers, type HeldCoupon } from '../data/coupons.ts'
import { cover, findGoods, money } from '../data/goods.ts'
import { findMerchant } from '../data/merchants.ts'
import { bulky, deliveryForm, far, freight, payTypes, pickupStores, served, type Place } from '../delivery.ts'
import { findOrder, lineOf, payOrder, placeOrder } from '../order-book.ts'
import { payOrders } from '../payments.ts'
import { addPoints } from '../purse.ts'
import type { Shopper } from '../shoppers.ts'
import { deliveryAddress } from './addresses.ts'

/** The goods of one seller, as the client hands them over. */
interface Parcel {
  /**
   * 0 stands for the shop's own goods, which alone bring points, pickup stores and the bulky
   * goods' delivery form.
   */
  mch_id: number
  /**
   * An entry is read as a cart line first, then as a bargain, and otherwise as goods with a number
   * and choices.
   */
  goods_list: { cart_id?: number, bargain_order_id?: number, goods_id?: number, num?: number, attr?: unknown }[]
  /** What the shopper has chosen, once the order is submitted; 1: fetches it. */
  offline?: number
  /**
   * The preview sends false for "nothing chosen yet", so false can come back here and in
   * picker_coupon.
   */
  shop?: { id: number } | false
  picker_coupon?: { user_coupon_id: number } | false
  offline_name?: string
  offline_mobile?: string
  content?: string
}

/** The checkout of a single goods posts all of it side by side. */
const readParcel = ({ goods_info, offline, shop_id, user_coupon_id, address_name, address_mobile, content }: Fields): Parcel[] =>
  goods_info ? [{
    mch_id: 0, goods_list: readList(`[${goods_info}]`), offline: Number(offline), shop: { id: Number(shop_id) },
    picker_coupon: { user_coupon_id: Number(user_coupon_id) }, offline_name: address_name, offline_mobile: address_mobile, content,
  }] : []

/** What is wanted of one seller. Cart lines that are gone, and goods that aren't sold any more, are left out. */
const wishes = (shopper: Shopper, { goods_list = [] }: Parcel): Wish[] =>
  goods_list.flatMap(({ cart_id, bargain_order_id, goods_id, num, attr }) => {
    // flatMap drops the empty arrays, so the result can be shorter than goods_list. complaint
    // compares the two lengths to notice this.
    if (cart_id) return cartOf(shopper).find(line => line.cart_id === cart_id) ?? []
    if (!bargain_order_id) return readWish(goods_id, num, attr) ?? []
    // A bargain is for one piece without choices, whatever num and attr say. It stays attached to
    // the wish, so that the submission can mark it as ordered.
    const bargain = toBuy(shopper, bargain_order_id)
    const wish = bargain && readWish(bargain.goods.id, 1, [])
    return wish ? { ...wish, bargain } : []
  })

/**
 * Price times number over all wishes: two pieces at 15 and one at 8 give 38, and an empty list
 * gives 0.
 */
const sum = (wishes: Wish[], price: (wish: Wish) => number): number => wishes.reduce((sum, wish) => sum + price(wish) * wish.num, 0)

/** The coupons that hold for what is wanted at its price, which a sale sets itself. */
export const usable = (shopper: Shopper, mch_id: number, wanted: Wish[], price = listPrice): HeldCoupon[] =>
  couponsOf(shopper).filter(own => couponStatus(own) === 0 && own.coupon.mch_id === mch_id
    && sum(wanted.filter(({ goods_id }) => covers(own.coupon, goods_id)), price) >= own.coupon.min_price)

/** A hundred points take off one yuan, up to a tenth of the shop's own goods. */
export const pointsOff = (shopper: Shopper, mch_id: number, amount: number): number =>
  mch_id === 0 ? Math.floor(Math.min(shopper.integral / 100, amount / 10)) : 0

/**
 * Turns yuan back into points. With 450 points and goods for 38, pointsOff takes the smaller of
 * 4.5 and 3.8, rounds down to 3, and this gives 300 points.
 */
export const points = (yuan: number) => ({ forehead_integral: yuan * 100, forehead: yuan })

/**
 * Expects a parcel that complaint has let through, because the goods of each wish are looked up
 * without a check.
 */
function preview(shopper: Shopper, parcel: Parcel, place: Place, stores: ReturnType<typeof pickupStores>) {
  const { mch_id } = parcel
  const wanted = wishes(shopper, parcel)
  const pays = (wish: Wish) => unitPrice(shopper, wish)
  // This is the sum before freight, coupon and points, and the first and last of these are worked
  // out from it.
  const amount = sum(wanted, pays)
  const shipping = freight(mch_id, amount, place)
  // Coupons are measured at the list price, usable's default, here as in the submission, so both
  // accept the same ones. An express_price of 0 stays a number instead of becoming text.
  return {
    mch_id, name: findMerchant(mch_id)?.name ?? '平台自营',
    goods_list: wanted.map(wish => {
      const goods = findGoods(wish.goods_id)!
      // For two pieces with a list price of 20 that cost this shopper 18, price is 40, level_price
      // 36, is_level 1 and, for the shop's own goods, give 3. A cat_id of 23 is sent as 23 and 2.
      return {
        cart_id: wish.cart_id, bargain_order_id: wish.bargain?.id, goods_id: goods.id, goods_name: goods.name, goods_pic: cover(goods),
        attr: wish.attr, attr_list: shownChoices(wish), num: wish.num,
        price: money(listPrice(wish) * wish.num), is_level: Number(pays(wish) < listPrice(wish)), level_price: money(pays(wish) * wish.num),
        give: mch_id === 0 ? Math.floor(pays(wish) * wish.num / 10) : 0,
        cat_id: [goods.cat_id, Math.floor(goods.cat_id / 10)],
      }
    }),
    send_type: wanted.some(served) ? 2 : mch_id === 0 && !wanted.some(bulky) ? 0 : 1, shop_list: mch_id === 0 ? stores : [],
    coupon_list: usable(shopper, mch_id, wanted).map(couponRecord), picker_coupon: false, shop: false,
    integral: points(pointsOff(shopper, mch_id, amount)), level_price: money(amount), express_price: shipping && money(shipping),
    offer_rule: mch_id === 1 && amount < 30 ? { is_allowed: 1, msg: '山野果园30元起送' } : { is_allowed: 0, msg: '' },
    is_area: Number(far(place) && wanted.some(bulky)),
    form: mch_id === 0 && wanted.some(bulky) ? deliveryForm : { is_form: 0, name: '', list: [] },
    offline_name: '', offline_mobile: '', content: '',
  }
}

/** Merchants want their money before they send. */
const offered = (parcels: Parcel[]) => payTypes.filter(({ payment }) => payment !== 2 || parcels.every(({ mch_id }) => mch_id === 0))

/** Why a seller's part can't be ordered, if there is a reason. */
function complaint(shopper: Shopper, parcel: Parcel): string | undefined {
  const wanted = wishes(shopper, parcel)
  const short = wanted.find(wish => stockOf(wish) < wish.num)
  // Goods that have gone are reported before goods that are short. An empty parcel is refused too.
  if (!wanted.length || wanted.length < parcel.goods_list.length) return '商品已失效，请重新选择'
  if (short) return `“${findGoods(short.goods_id)!.name}”库存不足`
  // Store and contact matter for pickup only. The preview passes offline as 0 to skip them, since
  // they haven't been chosen at that point.
  if (parcel.offline !== 1) return
  if (!parcel.shop) return '请选择自提门店'
  if (!parcel.offline_name?.trim() || !parcel.offline_mobile?.trim()) return '请填写自提联系人和联系电话'
}

export const endpoints: Endpoints = {
  'order/new-submit-preview': forShopper((shopper, { mch_list, address_id, latitude, longitude }) => {
    const parcels = readList<Parcel>(mch_list)
    const missing = parcels.map(parcel => complaint(shopper, { ...parcel, offline: 0 })).find(Boolean)
    if (!parcels.length || missing) return refuse(missing ?? '请先选择商品')
    // The preview goes on without any address and then sends null, whereas the submission insists
    // on one for delivery.
    const place = deliveryAddress(shopper, address_id) ?? deliveryAddress(shopper, '')
    const list = parcels.map(parcel => preview(shopper, parcel, place, pickupStores(latitude, longitude)))
    return ok({
      mch_list: list, address: place ?? null, pay_type_list: offered(parcels),
      goods_card_list: announcedCards(list.flatMap(({ goods_list }) => goods_list.map(({ goods_id }) => goods_id))),
      integral: {
        ...points(list.reduce((sum, { integral }) => sum + integral.forehead, 0)),
        integration: '100 积分抵 1 元，每笔订单最多抵扣自营商品金额的 10%。',
      },
    })
  }),

  'order/new-submit': forShopper((shopper, fields) => {
    const { mch_list, address_id, use_integral, payment } = fields
    const parcels = mch_list ? readList<Parcel>(mch_list) : readParcel(fields)
    // There is no fallback to another address here: an order goes only where the request says.
    const place = address_id ? deliveryAddress(shopper, address_id) : undefined
    // All parcels are checked before the first is placed, so a refusal leaves cart, coupons and
    // points as they were.
    const wrong = parcels.map(parcel => complaint(shopper, parcel)).find(Boolean)
    if (!parcels.length || wrong) return refuse(wrong ?? '请先选择商品')
    if (!place && parcels.some(({ offline }) => offline !== 1)) return refuse('请选择收货地址')
    if (!offered(parcels).some(way => way.payment === Number(payment))) return refuse('请选择支付方式')

    const placed = parcels.map(parcel => {
      const { mch_id, offline, shop, picker_coupon, content = '', offline_name: name = '', offline_mobile: mobile = '' } = parcel
      const wanted = wishes(shopper, parcel)
      const goods_price = sum(wanted, wish => unitPrice(shopper, wish))
      // The coupon is looked up again among the usable ones. One that no longer holds is passed
      // over, and the order goes ahead at the full price.
      const own = picker_coupon
        ? usable(shopper, mch_id, wanted).find(({ user_coupon_id }) => user_coupon_id === picker_coupon.user_coupon_id) : undefined
      const coupon = own?.coupon.sub_price ?? 0
      const integral = Number(use_integral) === 1 ? pointsOff(shopper, mch_id, goods_price) : 0
      const express_price = offline === 1 ? 0 : freight(mch_id, goods_price, place)
      if (own) own.used = true
      for (const { bargain } of wanted) if (bargain) bargain.ordered = true
      removeFromCart(shopper, wanted.flatMap(({ cart_id }) => cart_id ?? []))
      // The total can't fall below 0: goods for 38 and freight of 6, less a coupon of 10 and 3 for
      // points, make 31. An order carries either a store with a contact or an address.
      const order = placeOrder(shopper, {
        mch_id, lines: wanted.map(wish => lineOf(wish.goods_id, wish.num, unitPrice(shopper, wish), shownChoices(wish))),
        goods_price, express_price, coupon, integral, used_coupon: own,
        total: Math.max(0, goods_price + express_price - coupon - integral), content,
        ...(offline === 1 ? { shop_id: shop ? shop.id : 0, contact: { name, mobile } } : { address: place }),
      })
      // Comes after placeOrder because the entry names the order number; 3 yuan off cost 300
      // points.
      addPoints(shopper, -integral * 100, '购物抵扣', order.order_no)
      return order
    })
    const total = placed.reduce((sum, { total }) => sum + total, 0)
    // No total is negative, so a sum of 0 means that every order is free. These are settled at
    // once, as there is nothing left to pay.
    if (total === 0) for (const order of placed) payOrder(order, 'BALANCE_PAY')
    const ids = placed.map(({ id }) => id)
    return ok({ order_id: ids[0], ...(ids.length > 1 && { order_id_list: ids }), p_price: total && money(total) }, '提交成功')
  }),

  'order/pay-data': forShopper((shopper, { order_id, order_id_list, pay_type }) => {
    const ids = order_id_list ? readList(order_id_list) : [order_id]
    const orders = ids.map(id => findOrder(shopper, String(id)))
    // If a single order isn't found, an empty list is passed on, so that the others aren't paid
    // without it.
    return payOrders(shopper, orders.every(order => order !== undefined) ? orders : [], pay_type)
  }),
}
