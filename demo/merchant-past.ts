/*
 * Fills the shared order list as soon as it is imported: five orders of the last hours, then up to
 * 399 days of sales, going back in time. After-sales requests are then hung on received ones, so
 * that step has to come last. Chance comes from numbered places, which keeps the picks the same
 * for the same count.
 */
import { picture, time } from './answers.ts'
import { baskets, customers, seasons } from './data/merchant-customers.ts'
import { goodsNamed, money } from './data/goods.ts'
import { afterSales, lineOf, orders, paidFor, state, type AfterSale, type Order, type State } from './order-book.ts'

/** What the merchant who can log in has sold before the shop was started: a year of orders. */

const day = 24 * 3_600_000

/** A number from 0 to 1, always the same for one place. */
const dice = (place: number): number => Math.abs(Math.sin(place * 12.9898) * 43758.5453) % 1

function stateAfter(days: number, count: number): State {
  if (count % 19 === 7) return state.cancelled
  // .01 days are about 14 minutes: the order from six minutes ago is unpaid, the one from 24
  // minutes ago is paid.
  if (days < .01) return state.unpaid
  return days < 2 ? state.paid : days < 5 ? state.sent : state.received
}

function sale(added: Date, count: number): Order {
  const days = (Date.now() - added.getTime()) / day
  // The power favours the front of the list: .5 becomes about .35. As dice stays below 1, the
  // index stays in range.
  const lines = baskets[Math.floor(dice(count) ** 1.5 * baskets.length)]!.map(([slug, num]) => lineOf(goodsNamed(slug).id, num))
  const goods_price = Number(money(lines.reduce((sum, { price, num }) => sum + price * num, 0)))
  const express_price = goods_price >= 88 ? 0 : 8
  const stands = stateAfter(days, count)
  return {
    id: 20240000 - count, kind: 'mall', order_no: time(added).replace(/\D/g, '') + String(count).padStart(4, '0'), shopper: 0, mch_id: 1,
    state: stands, lines, goods_price, express_price, coupon: 0, integral: 0, total: Number(money(goods_price + express_price)),
    pay_type: stands === state.unpaid ? '' : 'WECHAT_PAY', address: customers[Math.floor(dice(count + .5) * customers.length)],
    content: count % 9 === 4 ? '麻烦挑大一点的，谢谢。' : '', added,
    ...(stands > state.paid && { sent: new Date(added.getTime() + day) }),
  }
}

const hour = day / 24
/** Midnight in China. */
const today = Math.floor((Date.now() + 8 * hour) / day) * day - 8 * hour

const latest = [.1, .4, .9, 1.6, 5].map(hours => new Date(Date.now() - hours * hour))
orders.push(...latest.map((added, index) => sale(added, index + 1)))

/**
 * Counting goes on after the latest orders, since ids and order numbers are made from it and must
 * not repeat.
 */
let count = latest.length
for (let days = 1; days < 400; days++) {
  const season = seasons[new Date(today - days * day).getMonth()]!
  // At least one a day; in a season of 1 it is one to three. The .25 keeps this throw apart from
  // those for baskets and addresses.
  const sold = 1 + Math.floor(dice(days + .25) * 3 * season)
  for (let place = 1; place <= sold; place++) {
    count++
    // Sales fall between 8 and 22 o'clock, the latest first: of two, the first lies after 15
    // o'clock, the second before.
    orders.push(sale(new Date(today - days * day + (22 - (place - dice(count)) / sold * 14) * hour), count))
  }
}

/** What some customers wanted done about what had arrived, the latest first. */
const requests: [goods: string, type: AfterSale['type'], status: AfterSale['status'], desc: string, ...pictures: string[]][] = [
  ['orange', 1, 0, '有三个果子压坏了，流了不少汁，箱子底下都湿了，其他的也不敢给孩子吃，麻烦处理一下。', 'orange-2', 'orange-3'],
  ['apple', 2, 0, '有几个碰伤了，想换一箱。', 'apple-3'],
  ['avocado', 1, 1, '放了四天还是硬的。'],
  ['honey', 2, 2, '罐口有点漏，想换一罐。', 'honey-2'],
  ['cherry', 1, 3, '买多了，吃不完。'],
]

const received = orders.filter(order => order.mch_id === 1 && order.shopper === 0 && order.state === state.received)
for (const [index, [goods, type, status, desc, ...pictures]] of requests.entries()) {
  const order = received.slice(index * 2).find(({ lines }) => lines[0]!.goods_id === goodsNamed(goods).id)!
  // Received orders are at least five days old and left after one, so this time and the answer
  // three hours later are past.
  const asked = new Date(order.sent!.getTime() + (2 * 24 + 5) * hour)
  afterSales.push({
    id: 600 + index, order, line: 0, type, status, price: paidFor(order, 0), desc,
    pictures: pictures.map(name => picture(`goods/${name}.webp`)),
    is_agree: status === 1 || status === 2 ? 1 : 0, is_user_send: 0, asked, since: new Date(asked.getTime() + 3 * hour),
  })
}
