import { time } from './answers.ts'
import { state, type Address, type Order } from './order-book.ts'

/** Who carries an order, and under which number; both are empty where nobody does. */
export const parcelOf = (order: Order): { express: string, express_no: string } =>
  order.parcel ?? (order.sent && order.address
    ? { express: '顺丰速运', express_no: 'SF' + String(order.id * 7919).padStart(13, '1') }
    : { express: '', express_no: '' })

/** Where a parcel is, by the hours since it left. */
const wayTo = ({ city, district }: Pick<Address, 'city' | 'district'>): [hours: number, text: string][] => [
  [0, '商家已发货，包裹等待揽收'],
  [3, '【上海市】快递员已收取快件'],
  [9, '【上海市】快件在上海浦东集散中心完成分拣，准备发往下一站'],
  [21, `【${city}】快件已到达${district}营业点`],
  [23, `【${city}】快件交给陈师傅，正在派送途中（电话 138****6021）`],
]

/** How far a parcel has come, the latest place first. */
export function stepsOf(order: Order): { detail: string, datetime: string }[] {
  const { sent, address } = order
  if (!sent || !address) return []
  const hours = (Date.now() - sent.getTime()) / 3_600_000
  const steps = wayTo(address).filter(([at]) => at <= hours)
  if (order.state === state.received) steps.push([Math.min(26, hours), `您的快件已签收，感谢使用${parcelOf(order).express}`])
  return steps.map(([at, detail]) => ({ detail, datetime: time(new Date(sent.getTime() + at * 3_600_000)) })).reverse()
}
