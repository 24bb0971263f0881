import { randomUUID } from 'node:crypto'
import { ok, refuse, type Endpoints, type Envelope } from './answers.ts'
import { money } from './data/goods.ts'
import { isPayable, payOrder, type Order } from './order-book.ts'
import { addMoney } from './purse.ts'
import type { Shopper } from './shoppers.ts'
import { delayOf } from './untidy.ts'

interface Payment {
  /** Whether it can still be paid. */
  open(): boolean
  paid(): void
}

/** Payments that have been prepared, by the payment service's id. */
const prepared = new Map<string, Payment>()

/** Prepares a payment on the phone. Gives what the payment service wants to know. */
export function preparePayment(price: number, payment: Payment) {
  const id = randomUUID().replaceAll('-', '')
  prepared.set(id, payment)
  return {
    price: money(price), amount: '¥' + money(price), timeStamp: String(Math.floor(Date.now() / 1000)), nonceStr: id.slice(0, 16),
    partnerId: '1900000001', package: 'prepay_id=' + id, signType: 'MD5', paySign: id,
  }
}

/** Pays orders of any kind: by the balance at once, on the phone once the payment service has reported it. */
export function payOrders(shopper: Shopper, orders: Order[], pay_type = ''): Envelope {
  const open = () => orders.every(isPayable)
  if (!orders.length) return refuse('没有找到这个订单')
  if (orders.every(({ total }) => !total)) return ok({ price: money(0) }) // it was paid as soon as it was placed
  if (!open()) return refuse('订单已经付款或取消，请到订单列表查看')
  const pay = (by: string) => () => { for (const order of orders) payOrder(order, by) }
  const price = orders.reduce((sum, { total }) => sum + total, 0)
  if (pay_type === 'HUODAO_PAY') {
    pay(pay_type)()
    return ok()
  }
  if (pay_type === 'BALANCE_PAY') {
    if (shopper.money < price) return refuse('余额不足，请换一种支付方式')
    addMoney(shopper, -price, '购买商品', orders[0]!.order_no)
    pay(pay_type)()
    return ok()
  }
  return ok(preparePayment(price, { open, paid: pay(pay_type === 'APP_ALI_PAY' ? pay_type : 'WECHAT_PAY') }))
}

export const endpoints: Endpoints = {
  /** Stands for the payment service, which tells the shop what has been paid. */
  'sample/pay': ({ package: order = '', orderInfo = '' }) => {
    const [, id = ''] = /prepay_id=(\w+)/.exec(order || orderInfo) ?? []
    const payment = prepared.get(id)
    if (!payment?.open()) return refuse('这笔付款已失效，请重新下单')
    prepared.delete(id)
    const delay = delayOf(id)
    if (delay) setTimeout(() => payment.paid(), delay)
    else payment.paid()
    return ok()
  },
}
