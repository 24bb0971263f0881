/*
 * Lists the day's sale slots and their offers, shows one offer in detail, and turns a purchase
 * into an order of kind 'flash'. Preview and submit both send the goods_info text through
 * readPurchase, which gives either a complete Purchase or the text of a refusal, so they tell the
 * two apart by typeof. Then come the member's discount, the coupon and points, and the freight.
 * The preview reserves nothing; submit therefore checks stage, stock and limit anew before it
 * marks the coupon, places the order and takes the points.
 */
import { forShopper, ok, pageOf, readJson, refuse, type Endpoints } from '../answers.ts'
import { readWish, shownChoices, type Wish } from '../cart.ts'
import { findVariant, goodsDetails } from '../data/goods-details.ts'
import { cover, money } from '../data/goods.ts'
import { freight, payTypes, readDelivery } from '../delivery.ts'
import {
  findFlashOffer, leftOf, offersIn, runningSlot, saleFigures, salePrice, serverTime, slotsOn, soldOf, stageOf, type Offer,
} from '../flash-sale.ts'
import { findOrder, lineOf, placeOrder } from '../order-book.ts'
import { payOrders } from '../payments.ts'
import { addPoints } from '../purse.ts'
import { shopperOf, type Shopper } from '../shoppers.ts'
import { pointsOff, usable } from './checkout.ts'
import { commentList } from './goods.ts'
import { previewOf } from './prize-orders.ts'

/** The flash sale, from its slots to the payment. */

const row = (offer: Offer) => ({
  id: offer.id, name: offer.goods.name, cover_pic: cover(offer.goods), miaosha_price: money(offer.price), price: money(offer.goods.price),
  sell_num: soldOf(offer), miaosha_num: offer.quota, status: stageOf(offer.slot),
})

const gone = refuse('商品不存在或已下架')

/**
 * The price is that of the chosen variant before the member's discount; discount and number are
 * applied by the callers.
 */
interface Purchase { offer: Offer, wish: Wish, /** What one of them costs. */ price: number }

/** What somebody wants to buy, or why it can't be had. */
function readPurchase(text?: string): Purchase | string {
  const { goods_id, num, attr } = readJson(text || '{}') as { goods_id?: string, num?: number, attr?: unknown }
  const offer = findFlashOffer(goods_id)
  // The client's goods_id is the id of the offer, so the wish has to be read with the id of the
  // goods behind it.
  const wish = offer && readWish(offer.goods.id, num, attr)
  if (!wish) return '商品已失效，请重新选择'
  // Stage 0 is over, 1 is running and 2 is still to come, so a truthy stage other than 1 means too
  // early.
  if (stageOf(offer.slot) !== 1) return stageOf(offer.slot) ? '活动未开始' : '这一场秒杀已经结束了，看看下一场吧'
  if (!leftOf(offer)) return '手慢了，这件商品已经抢完'
  const variant = findVariant(wish.goods_id, wish.attr.map(({ attr_id }) => attr_id))!
  // Both the offer's remainder and the variant's stock bind: with 5 left of the offer but 3 of the
  // variant, a wish for 4 is refused.
  if (Math.min(leftOf(offer), variant.num) < wish.num) return '商品库存不足，请选择其它规格或数量'
  // An offer whose most is 0 or unset has no limit per order.
  return offer.most && wish.num > offer.most ? '一单限购' + offer.most : { offer, wish, price: salePrice(offer, variant) }
}

/** Members pay less, in tenths of the price. */
const discountOf = ({ level }: Shopper): number => level > -1 ? 9.5 : 10
/**
 * Brings a product back to whole cents: 10.01 * 9.5 / 10 gives 9.5095, which becomes 9.51.
 */
const round = (amount: number): number => Math.round(amount * 100) / 100

export const endpoints: Endpoints = {
  'miaosha/list': () => {
    const running = runningSlot()
    const [next] = slotsOn(1)
    return ok({
      list: slotsOn().map(slot => ({
        title: slot.title, status: stageOf(slot), status_text: ['已结束', '抢购中', '即将开始'][stageOf(slot)],
        active: slot.number === running.number, start_time: slot.number,
        begin_time: slot.begins, end_time: slot.ends, now_time: serverTime(),
      })),
      next_list: { list: offersIn(next!).map(row), time: '明日 ' + next!.title },
    })
  },
  'miaosha/goods-list': ({ time, page }) => {
    // A missing or unknown time matches no slot and falls back to the running one.
    const slot = slotsOn().find(({ number }) => number === Number(time)) ?? runningSlot()
    return ok(pageOf(offersIn(slot).map(row), page, 8))
  },
  'miaosha/details': ({ id }) => {
    const offer = findFlashOffer(id)
    if (!offer) return gone
    const { goods, slot, price, most } = offer
    const details = { ...goodsDetails(goods), id: offer.id }
    // An offer that is over still shows its goods, but with miaosha null. The figures below are
    // read only for the other stages.
    if (stageOf(slot) === 0) return ok({ ...details, sales: soldOf(offer), miaosha: null })
    const figures = saleFigures(offer)!
    return ok({
      ...details, original_price: money(goods.price), min_member_price: 0, num: leftOf(offer),
      miaosha: {
        new_small_price: money(price), miaosha_data: { ...figures, rest_num: leftOf(offer) }, miaosha_goods_id: offer.id,
        begin_time: slot.begins, end_time: slot.ends, now_time: serverTime(), buy_max: most, sell_num: soldOf(offer),
      },
    })
  },
  'miaosha/comment-list': ({ goods_id, page }) => commentList(findFlashOffer(goods_id)?.goods, page),
  'miaosha/goods-qrcode': ({ goods_id, access_token }) => {
    const offer = findFlashOffer(goods_id)
    return offer ? ok({ pic_url: `/web/posters/ms-${offer.goods.id}-${shopperOf(access_token)?.id ?? 0}.svg` }) : gone
  },

  'miaosha/submit-preview': forShopper((shopper, fields) => {
    const purchase = readPurchase(fields.goods_info)
    if (typeof purchase === 'string') return refuse(purchase)
    const { wish, price, offer } = purchase
    const discount = discountOf(shopper)
    // Coupons in the preview are judged by the listed price, the totals by the paid one.
    const preview = previewOf(shopper, wish, fields, { listed: price, paid: price * discount / 10 })
    return ok({
      ...preview, list: preview.list.map(goods => ({ ...goods, coupon: 1, is_discount: Number(discount < 10) })),
      level_price: preview.total_price, level: discount < 10 ? { discount } : '',
      goods_info: { goods_id: offer.id, attr: wish.attr, num: wish.num }, pay_type_list: payTypes,
    })
  }),
  'miaosha/submit': forShopper((shopper, fields) => {
    const purchase = readPurchase(fields.goods_info)
    const where = readDelivery(shopper, fields)
    if (typeof purchase === 'string') return refuse(purchase)
    if (typeof where === 'string') return refuse(where)
    const { wish, price } = purchase
    const discount = discountOf(shopper)
    // For a member, two pieces at 100 make 100 * 2 * 9.5 / 10 = 190.
    const paid = round(price * wish.num * discount / 10)
    // The coupon is looked up among those usable for this very purchase, so an id that is unknown
    // or doesn't fit simply takes nothing off.
    const used_coupon = usable(shopper, 0, [wish], () => price)
      .find(({ user_coupon_id }) => user_coupon_id === Number(fields.user_coupon_id))
    const coupon = used_coupon?.coupon.sub_price ?? 0
    const integral = Number(fields.use_integral) === 1 ? pointsOff(shopper, 0, paid) : 0
    // Freight depends on the discounted sum before coupon and points; without an address the goods
    // are collected and it is 0.
    const express_price = where.address ? freight(0, paid, where.address) : 0
    if (used_coupon) used_coupon.used = true
    // The goods never cost less than 0.01: 19 paid with a coupon of 20 gives 0.01, and the freight
    // is added after that floor.
    const order = placeOrder(shopper, {
      ...where, kind: 'flash', mch_id: 0, content: fields.content ?? '',
      lines: [lineOf(wish.goods_id, wish.num, price, shownChoices(wish))],
      goods_price: price * wish.num, express_price, coupon, integral, used_coupon, discount,
      total: round(Math.max(0.01, paid - coupon - integral) + express_price),
    })
    // The integral of the order is in yuan, at 100 points each, so 1.5 off takes 150 points. The
    // entry needs the number of the placed order.
    addPoints(shopper, -integral * 100, '购物抵扣', order.order_no)
    return ok({ order_id: order.id, p_price: money(order.total) }, '提交成功')
  }),
  'miaosha/pay-data': forShopper((shopper, { order_id, pay_type }) =>
    payOrders(shopper, [findOrder(shopper, order_id, 'flash') ?? []].flat(), pay_type)),
}
