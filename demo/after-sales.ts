import { picture } from './answers.ts'
import { findGoods, money } from './data/goods.ts'
import { findMerchant } from './data/merchants.ts'
import { afterSales, orders, paidFor, state, type AfterSale, type Order } from './order-book.ts'
import { addMoney } from './purse.ts'
import { shoppers } from './shoppers.ts'

/** The id by which a line of an order can be returned. */
export const lineId = (order: Order, line: number): number => order.id * 100 + line

/** A line of a shopper's order by that id. A flash sale's order has one line and stands for it. */
export function findLine(shopper: number, id: string | undefined): { order: Order, line: number } | undefined {
  const order = orders.find(order => order.shopper === shopper && (order.id === Number(id) || order.id === Math.floor(Number(id) / 100)))
  const line = order?.id === Number(id) ? 0 : Number(id) % 100
  return order?.lines[line] && { order, line }
}

export const requestsFor = (order: Order): AfterSale[] => afterSales.filter(request => request.order === order)

const day = 24 * 3_600_000

/** Whether goods of an order can go back: for thirty days, once they are there. */
export const takesReturns = (order: Order): boolean => order.state === state.received && Date.now() - order.added.getTime() < 30 * day

/** What speaks against the return or exchange of a line. */
export function objection({ order, line }: { order: Order, line: number }): string | undefined {
  if (requestsFor(order).some(request => request.line === line)) return '这件商品已经申请过售后了'
  if (!takesReturns(order)) return order.state === state.received ? '这个订单已经过了售后期限' : '收到货以后才能申请售后'
}

/** Asks for a return or an exchange. Tells what speaks against it. */
export function askForReturn(
  found: { order: Order, line: number }, { type, desc, pictures }: Pick<AfterSale, 'type' | 'desc' | 'pictures'>,
): string | undefined {
  const wrong = objection(found)
  if (wrong) return wrong
  const { order, line } = found
  afterSales.unshift({
    id: 400 + afterSales.length, order, line, type, desc, pictures,
    price: paidFor(order, line), status: 0, is_agree: 0, is_user_send: 0, asked: new Date(), since: new Date(),
  })
}

/** The seller's answer. Goods that are returned are paid back once they have arrived. */
export function decide(request: AfterSale, agrees: boolean): void {
  request.is_agree = agrees ? 1 : 0
  request.since = new Date()
  if (!agrees) request.status = 3
  else if (request.type === 2) request.status = 2
}

export function payBack(request: AfterSale): void {
  const { order, price } = request
  request.status = 1
  request.since = new Date()
  if (order.pay_type !== 'BALANCE_PAY') return
  addMoney(shoppers.find(({ id }) => id === order.shopper)!, price, '售后退款', order.order_no, { refund_no: 'T' + order.order_no })
}

const halfMinute = 30_000

/**
 * The shop answers after half a minute, and what comes back has arrived half a minute later. Fresh food stays sold.
 * A merchant who can log in answers himself.
 */
function moveOn(request: AfterSale): void {
  const { order, line, type, status, is_agree, is_user_send, since } = request
  if (status !== 0 || Date.now() - since.getTime() < halfMinute || findMerchant(order.mch_id)?.owner) return
  const fresh = [41, 44].includes(findGoods(order.lines[line]!.goods_id)?.cat_id ?? 0)
  if (!is_agree) decide(request, !fresh)
  else if (is_user_send && type === 1) payBack(request)
}

export const workOnReturns = (): void => afterSales.forEach(moveOn)

const carriers = [
  '顺丰速运', '圆通速递', '中通快递', '韵达速递', '京东物流', '邮政 EMS', '申通快递', '极兔速递', '德邦快递', '优速快递',
  '跨越速运', '中通快运', '安能物流', '壹米滴答', '百世快运', '顺心捷达', '宅急送', '天天快递', '丹鸟物流', '苏宁物流',
]

/** A request as the client's own page shows it. */
export function requestRecord({ id, order, line, type, price, status, is_agree, is_user_send, desc, pictures, parcel }: AfterSale) {
  const { pic, name, attr, num } = order.lines[line]!
  return {
    order_refund_id: id, refund_type: type, refund_status: status, is_agree, is_user_send,
    order_refund_status_bg: picture('ui/store/order_status_bar.svg'),
    re_name: 'Tessamo 售后仓', re_mobile: '021-62489907', re_address: '上海市嘉定区沪宜公路 3638 号 2 号库',
    express_list: carriers.map(name => ({ name })),
    user_send_express: parcel?.express ?? '', user_send_express_no: parcel?.express_no ?? '',
    goods_pic: pic, name, attr, num, refund_price: money(price), refund_desc: desc, refund_pic_list: pictures,
  }
}
