/*
 * Previews an order of the shop's own goods and places orders for goods that cost nothing but
 * their delivery. previewOf only gathers prices, address, coupons and forms and changes nothing;
 * the flash sale passes it its own prices. orderGift does the placing, and orderPrize wraps it for
 * the three games, finding the prize before and claiming it after.
 */
import { forShopper, ok, readJson, refuse, type Endpoint, type Endpoints, type Fields } from '../answers.ts'
import { announcedCards } from '../cards.ts'
import { listPrice, readWish, shownChoices, stockOf, unitPrice, type Wish } from '../cart.ts'
import { couponRecord } from '../data/coupons.ts'
import { cover, findGoods, money } from '../data/goods.ts'
import { bulky, deliveryForm, far, freight, payTypes, pickupStores, readDelivery } from '../delivery.ts'
import { lineOf, payOrder, placeOrder } from '../order-book.ts'
import { claimPrize, findPrize, type Game } from '../prizes.ts'
import type { Shopper } from '../shoppers.ts'
import { deliveryAddress } from './addresses.ts'
import { points, pointsOff, usable } from './checkout.ts'

/** The checkout of one goods: one that was won, or that is had for something else than money. */

export const wanted = ({ goods_info }: Fields): Wish | undefined => {
  const { goods_id, num, attr } = readJson(goods_info || '{}') as Record<string, unknown>
  return readWish(goods_id, num, attr)
}

/** What an order of the shop's own goods is like before it is placed. */
export function previewOf(
  shopper: Shopper, wish: Wish, { address_id, latitude, longitude }: Fields,
  { listed, paid } = { listed: listPrice(wish), paid: unitPrice(shopper, wish) },
) {
  const goods = findGoods(wish.goods_id)!
  // The customer's price counts for totals, freight and points, the listed one for the line and
  // the coupons. give is a tenth of the total, rounded down: two at 59.9 make 119.8 and give 11.
  const price = paid * wish.num
  const place = deliveryAddress(shopper, address_id) ?? deliveryAddress(shopper, '')
  return {
    list: [{
      goods_id: goods.id, goods_name: goods.name, goods_pic: cover(goods), attr_list: shownChoices(wish), num: wish.num,
      price: money(listed * wish.num), give: Math.floor(price / 10),
    }],
    total_price: money(price), express_price: money(freight(0, price, place)), address: place ?? null,
    send_type: bulky(wish) ? 1 : 0, shop_list: pickupStores(latitude, longitude), is_area: Number(far(place) && bulky(wish)),
    pay_type_list: payTypes.filter(({ payment }) => payment !== 2),
    coupon_list: usable(shopper, 0, [wish], () => listed).map(couponRecord),
    integral: { ...points(pointsOff(shopper, 0, price)), integration: '100 积分抵 1 元，最多抵扣商品金额的 10%。' },
    form: bulky(wish) ? deliveryForm : { is_form: 0, name: '', list: [] },
    offer_rule: { is_allowed: 0, msg: '' }, mch_list: [], goods_card_list: announcedCards([goods.id]),
  }
}

/** Places the order of a goods that costs no money but for its delivery. */
export function orderGift(shopper: Shopper, wish: Wish, fields: Fields, step_currency = 0): ReturnType<Endpoint> {
  // Delivery is settled first, so a refusal leaves no order behind.
  const where = readDelivery(shopper, fields)
  if (typeof where === 'string') return refuse(where)
  // Freight is reckoned from what the goods would normally cost, although the order itself charges
  // nothing for them.
  const express_price = where.address ? freight(0, unitPrice(shopper, wish) * wish.num, where.address) : 0
  // Goods with an in_mall id are booked under that id, others under their own.
  const { in_mall = wish.goods_id } = findGoods(wish.goods_id)!
  const order = placeOrder(shopper, {
    ...where, mch_id: 0, lines: [lineOf(in_mall, wish.num, 0, shownChoices(wish))], content: fields.content ?? '',
    goods_price: 0, express_price, coupon: 0, integral: 0, total: express_price, step_currency,
  })
  // Without freight there is nothing to pay, so the order counts as paid at once; otherwise
  // p_price tells the client what is due.
  if (!express_price) payOrder(order, 'BALANCE_PAY')
  return ok({ order_id: order.id, p_price: express_price && money(express_price) }, '提交成功')
}

const orderPrize = (game: Game): Endpoint => forShopper((shopper, fields) => {
  // Each game sends its own field, such as pond_id for the pond.
  const id = fields[`${game}_id`]
  const gift = findPrize(shopper, game, id)
  if (!gift) return refuse('这份奖品已经领取过了')
  const answer = orderGift(shopper, gift, fields)
  // The prize is claimed only after the order went through, so a refused delivery leaves it open
  // for another try.
  if (answer.code === 0) claimPrize(shopper, game, id)
  return answer
})

export const endpoints: Endpoints = {
  'order/submit-preview': forShopper((shopper, fields) => {
    const wish = wanted(fields)
    if (!wish) return refuse('商品已失效，请重新选择')
    // The wish goes back with the preview as goods_info, in the shape that wanted reads.
    return stockOf(wish) < wish.num ? refuse('库存不足') : ok({ ...previewOf(shopper, wish, fields), goods_info: wish })
  }),
  'pond/submit': orderPrize('pond'),
  'scratch/submit': orderPrize('scratch'),
  'lottery/submit': orderPrize('lottery'),
}
