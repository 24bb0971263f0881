/*
 * Turns the order samples into full orders as the module loads and appends them to the shared
 * `orders`. Each sample goes through `pastOrder`, which dates it relative to now, prices its lines
 * and derives the total. On the way it adds after-sales cases to `afterSales` and writes matching
 * balance and points entries with `note`, which leaves the shopper's purse itself unchanged.
 */
import { time } from './answers.ts'
import { home, samples, type Sample } from './data/order-samples.ts'
import { flashPrice, goodsNamed, type Goods } from './data/goods.ts'
import { afterSales, lineOf, orders, paidFor, pointsWith, state, type Order } from './order-book.ts'
import { note } from './purse.ts'

/** What the shopper "lin" has ordered in the mall and its flash sale before the shop was started. */

const minute = 60_000
const day = 24 * 60 * minute

function pastOrder({ days, goods, after_sale, coupon = 0, integral = 0, express_price = 0, ...more }: Sample, index: number): Order {
  // Midnight in UTC+8, whatever zone the server runs in: 20:00 UTC becomes 04:00 of the next day,
  // is cut to 00:00 and shifted back to 16:00 UTC.
  const today = Math.floor((Date.now() + 8 * 60 * minute) / day) * day - 8 * 60 * minute
  // Below one day the age counts back from now, since a fixed clock time could still lie ahead.
  const added = new Date(days < 1 ? Date.now() - days * day : today - Math.floor(days) * day + (11 * 60 + index * 47) * minute)
  const sent = new Date(today - Math.floor(days - 1) * day + (9 * 60 + index * 7) * minute)
  const priceOf = ({ price }: Goods) => more.kind === 'flash' ? flashPrice(price) : price
  const lines = goods.map(([slug, num, ...attr]) => {
    const item = goodsNamed(slug)
    return lineOf(item.id, num, priceOf(item), attr.map(([attr_group_name, attr_name]) => ({ attr_group_name, attr_name })))
  })
  const goods_price = lines.reduce((sum, { price, num }) => sum + price * num, 0)
  const order: Order = {
    kind: 'mall', mch_id: 0, content: '', pay_type: '', ...more, ...more.shop_id && { contact: home },
    coupon, integral, express_price, goods_price, lines, added,
    id: 20251000 - index, order_no: time(added).replace(/\D/g, '') + String(1900 - index),
    shopper: 1, total: goods_price + express_price - coupon - integral,
    ...(more.state > state.paid && { sent }),
  }
  if (after_sale) afterSales.push({
    id: 300 + index, order, line: 0, price: paidFor(order, 0), is_agree: 0, is_user_send: 0,
    desc: '', pictures: [], asked: added, since: added, ...after_sale,
  })
  // A zero amount leaves no entry, so orders without a points discount add nothing to the ledger.
  const past = (purse: 'money' | 'integral', amount: number, title: string, added: Date) => {
    if (amount) note(purse, { shopper: 1, amount, title, about: order.order_no, added })
  }
  if (order.pay_type === 'BALANCE_PAY') past('money', -order.total, '购买商品', added)
  past('integral', -integral * 100, '购物抵扣', added)
  if (order.state === state.received) past('integral', pointsWith(order), '购物赠送', new Date(sent.getTime() + day))
  return order
}
orders.push(...samples.map(pastOrder))
