import { picture } from './answers.ts'
import { cover, findGoods } from './data/goods.ts'
import type { Shopper } from './shoppers.ts'

/** Where an order stands; the numbers are the tabs of the order list. */
export const state = { cancelled: -2, unpaid: 0, paid: 1, sent: 2, received: 3 } as const
export type State = typeof state[keyof typeof state]

export interface Line { goods_id: number, name: string, pic: string, price: number, num: number, attr: { attr_group_name: string, attr_name: string }[] }

export interface Address { id: number, name: string, mobile: string, province: string, city: string, district: string, detail: string }

export interface Order {
  id: number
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
  pay_type: string
  /** None where the shopper fetches the order. */
  address?: Address
  shop_id?: number
  content: string
  added: Date
}

export const orders: Order[] = []

let last = 20260000

export function placeOrder(shopper: Shopper, order: Omit<Order, 'id' | 'order_no' | 'shopper' | 'state' | 'added' | 'pay_type'>): Order {
  const added = new Date()
  const placed: Order = {
    ...order, id: ++last, order_no: added.toISOString().replace(/\D/g, '').slice(0, 14) + String(last).slice(-4), shopper: shopper.id, state: state.unpaid, pay_type: '', added,
  }
  orders.unshift(placed)
  for (const { goods_id, num } of order.lines) {
    const goods = findGoods(goods_id)
    if (goods) { goods.num -= num; goods.sales += num }
  }
  return placed
}

export const ordersOf = (shopper: Shopper): Order[] => orders.filter(order => order.shopper === shopper.id)

export const findOrder = (shopper: Shopper, id: string | number | undefined): Order | undefined =>
  ordersOf(shopper).find(order => order.id === Number(id))

/** The payment service reports a payment, or the balance has paid. */
export function payOrder(order: Order, pay_type: string): void {
  if (order.state !== state.unpaid) return
  order.state = state.paid
  order.pay_type = pay_type
}

export const lineOf = (goods_id: number, num: number, price?: number, attr: Line['attr'] = []): Line => {
  const goods = findGoods(goods_id)
  return { goods_id, name: goods?.name ?? '', pic: goods ? cover(goods) : picture('logo.webp'), price: price ?? goods?.price ?? 0, num, attr }
}
