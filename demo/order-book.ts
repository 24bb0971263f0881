import { picture, time } from './answers.ts'
import { grantCards, withdrawCards } from './cards.ts'
import type { HeldCoupon } from './data/coupons.ts'
import { cover, findGoods } from './data/goods.ts'
import { levelFor } from './data/levels.ts'
import { findMerchant } from './data/merchants.ts'
import { addMoney, addPoints } from './purse.ts'
import { shoppers, type Shopper } from './shoppers.ts'
import { addCurrency } from './step-purse.ts'

/** Where an order stands; the numbers are the tabs of the order list. */
export const state = { cancelled: -2, unpaid: 0, paid: 1, sent: 2, received: 3 } as const
export type State = typeof state[keyof typeof state]

interface Line {
  goods_id: number
  name: string
  pic: string
  price: number
  num: number
  attr: { attr_group_name: string, attr_name: string }[]
}

export interface Address { id: number, name: string, mobile: string, province: string, city: string, district: string, detail: string }

/** An address as one text. Cities like 上海市 are their own province. */
export const inOneLine = ({ province, city, district, detail }: Address): string =>
  [...new Set([province, city, district, detail])].join('')

/** What a shopper has told with a booking. The value of a picture is its address. */
export interface Answer { key: string, value: string, type: string }

/** What an order came from; each kind has lists of its own. What is won in a game becomes an order of the mall. */
export type OrderKind = 'mall' | 'group' | 'flash' | 'booking' | 'points'

export interface Order {
  id: number
  kind: OrderKind
  order_no: string
  shopper: number
  mch_id: number
  state: State
  lines: Line[]
  /** What the goods cost, the postage, what coupons and points take off, and what is left to pay. */
  goods_price: number
  express_price: number
  coupon: number
  integral: number
  total: number
  /** Members pay so many tenths of what the goods cost. */
  discount?: number
  /** What it costs in points, beside the money. */
  points?: number
  /** What it costs of what walking earns. */
  step_currency?: number
  used_coupon?: HeldCoupon
  pay_type: string
  /** None where the shopper fetches the order. */
  address?: Address
  shop_id?: number
  /** Who fetches the order. */
  contact?: { name: string, mobile: string }
  content: string
  answers?: Answer[]
  added: Date
  /** Since when the shop could send it; what it has yet to get in itself waits without. */
  paid?: Date
  sent?: Date
  /** How it was sent; an empty one went without a carrier. */
  parcel?: { express: string, express_no: string }
  /** What the merchant took off the price, or put on it. */
  reduced?: number
  /** What the shop says to the shopper. */
  words?: string
  /** The shopper wants the money back for what isn't sent yet. */
  refund_asked?: Date
  /** The shop keeps it, and the booking holds. */
  refund_refused?: boolean
  commented?: boolean
  /** What its payment sets going. */
  settled?(): void
}

/** What a shopper wants done about one line of an order. */
export interface AfterSale {
  id: number
  order: Order
  line: number
  /** 1: return and refund, 2: exchange. */
  type: 1 | 2
  price: number
  /** 0: open, 1: refunded, 2: exchanged, 3: refused. */
  status: 0 | 1 | 2 | 3
  is_agree: 0 | 1
  is_user_send: 0 | 1
  /** What the shopper says and shows. */
  desc: string
  pictures: string[]
  /** The parcel in which the goods go back. */
  parcel?: { express: string, express_no: string }
  asked: Date
  /** Since when it stands as it does. */
  since: Date
}

export const orders: Order[] = []
export const afterSales: AfterSale[] = []

let last = 20260000

type NewOrder = Omit<Order, 'id' | 'kind' | 'order_no' | 'shopper' | 'state' | 'added' | 'pay_type'> & {
  /** The mall, if not given. */
  kind?: OrderKind
}

export function placeOrder(shopper: Shopper, order: NewOrder): Order {
  const added = new Date()
  const placed: Order = {
    kind: 'mall', ...order, id: ++last, order_no: time(added).replace(/\D/g, '') + String(last).slice(-4),
    shopper: shopper.id, state: state.unpaid, pay_type: '', added,
  }
  orders.unshift(placed)
  for (const { goods_id, num } of order.lines) {
    const goods = findGoods(goods_id)
    if (goods) { goods.num -= num; goods.sales += num }
  }
  return placed
}

const latestFirst = (one: Order, other: Order): number => other.added.getTime() - one.added.getTime()

export const ordersOf = (shopper: Shopper, kind: OrderKind = 'mall'): Order[] =>
  orders.filter(order => order.shopper === shopper.id && order.kind === kind).sort(latestFirst)

/** What shoppers have ordered of a merchant. */
export const ordersFrom = (mch_id: number): Order[] =>
  orders.filter(order => order.mch_id === mch_id && order.kind === 'mall').sort(latestFirst)

export const findOrder = (shopper: Shopper, id: string | number | undefined, kind?: OrderKind): Order | undefined =>
  ordersOf(shopper, kind).find(order => order.id === Number(id))

export const isPayable = (order: Order): boolean => order.state === state.unpaid

/** How long an order of a group waits for its payment; others wait until somebody cancels them. */
export const payableUntil = ({ added }: Order): Date => new Date(added.getTime() + 30 * minute)

/** It is paid when it arrives, or is fetched. */
export const onDelivery = ({ pay_type }: Order): boolean => pay_type === 'HUODAO_PAY'

/** Who gets an order, or fetches it. */
export const recipientOf = ({ address, contact }: Order) => address ?? contact

/** The payment service reports a payment, or the balance has paid. */
export function payOrder(order: Order, pay_type: string): void {
  if (order.state !== state.unpaid) return
  order.state = state.paid
  order.pay_type = pay_type
  order.paid = new Date()
  grantCards(order)
  order.settled?.()
}

/** The shopper has got all of an order: the points that came with its goods are due, and perhaps a higher level. */
export function completeOrder(order: Order): void {
  const shopper = shoppers.find(({ id }) => id === order.shopper)!
  order.state = state.received
  addPoints(shopper, pointsWith(order), '购物赠送', order.order_no)
  shopper.level = Math.max(shopper.level, levelFor(spentBy(shopper)))
}

/** What a shopper has spent on orders that are done. */
export const spentBy = (shopper: Shopper): number => orders
  .filter(order => order.shopper === shopper.id && order.state === state.received).reduce((sum, { total }) => sum + total, 0)

/** A point for ten yuan, on the shop's own goods. */
export const pointsWith = ({ mch_id, lines }: Pick<Order, 'mch_id' | 'lines'>): number =>
  mch_id === 0 ? lines.reduce((sum, { price, num }) => sum + Math.floor(price * num / 10), 0) : 0

export function cancelOrder(order: Order): void {
  const shopper = shoppers.find(({ id }) => id === order.shopper)!
  if (order.state === state.paid && order.pay_type === 'BALANCE_PAY') {
    addMoney(shopper, order.total, '订单退款', order.order_no, { refund_no: 'T' + order.order_no })
  }
  addPoints(shopper, order.integral * 100 + (order.points ?? 0), '订单取消退回', order.order_no)
  addCurrency(shopper, order.step_currency ?? 0, 1, order.lines[0]?.name)
  if (order.used_coupon) order.used_coupon.used = false
  order.state = state.cancelled
  withdrawCards(order.id)
  for (const { goods_id, num } of order.lines) {
    const goods = findGoods(goods_id)
    if (goods) { goods.num += num; goods.sales -= num }
  }
}

const minute = 60_000
const day = 24 * 60 * minute

/**
 * The shop works by the clock: a minute after the payment the parcel leaves, or the money goes back to who asked for it.
 * A merchant who can log in sends the parcels himself, and has a day for it.
 */
function moveOn(order: Order): void {
  const since = (date: Date) => Date.now() - date.getTime()
  if (order.kind === 'group' && order.state === state.unpaid && since(payableUntil(order)) > 0) cancelOrder(order)
  if (order.state !== state.paid) return
  const patience = findMerchant(order.mch_id)?.owner ? day : minute
  if (order.refund_asked && !order.refund_refused) {
    if (since(order.refund_asked) > minute) cancelOrder(order)
  } else if (order.address && order.paid && since(order.paid) > patience) {
    order.state = state.sent
    order.sent = new Date(order.paid.getTime() + patience)
  }
}

export const workOnOrders = (): void => orders.forEach(moveOn)

/** What was paid for one line of an order, without the postage: what came off the price came off all lines alike. */
export function paidFor({ lines, total, express_price }: Order, line: number): number {
  const priceUpTo = (end: number): number => lines.slice(0, end).reduce((sum, { price, num }) => sum + price * num, 0)
  const paid = Math.max(0, total - express_price)
  const centsUpTo = (end: number): number => Math.round(paid * 100 * priceUpTo(end) / (priceUpTo(lines.length) || 1))
  return (centsUpTo(line + 1) - centsUpTo(line)) / 100 // together all lines give every cent back
}

export const lineOf = (goods_id: number, num: number, price?: number, attr: Line['attr'] = []): Line => {
  const goods = findGoods(goods_id)
  const pic = goods ? cover(goods) : picture('logo.webp')
  return { goods_id, name: goods?.name ?? '', pic, price: price ?? goods?.price ?? 0, num, attr }
}
