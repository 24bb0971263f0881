/*
 * Puts a ready-made history of bookings into the shared order book as soon as it is imported; it
 * exports nothing, so the import alone does the work. Each row of the table becomes one order of
 * kind "booking", priced from its service at that moment. All times are counted from the present,
 * so appointments ahead stay ahead whenever the program starts.
 */
import { picture, time } from './answers.ts'
import { serviceNamed } from './data/services.ts'
import { lineOf, orders, state, type Answer, type Order } from './order-book.ts'
import { shoppers } from './shoppers.ts'

/** What the shopper "lin" has booked before the shop was started. */

const lin = shoppers[0]!
/**
 * Takes fractions and negative numbers: 0.01 is 14 minutes and 24 seconds back, and -3 is three
 * days ahead.
 */
const ago = (days: number) => new Date(Date.now() - days * 24 * 3_600_000)
const answers = (days: number, ...more: [key: string, value: string, type?: string][]): Answer[] => [
  { key: '日期', value: time(ago(days)).slice(0, 10), type: 'date' },
  { key: '联系人', value: lin.nickname, type: 'text' }, { key: '手机号', value: lin.phone, type: 'text' },
  ...more.map(([key, value, type = 'text']) => ({ key, value, type })),
]

/**
 * The number in front is the age of the order; the appointment's own day is the number given to
 * `answers`. A row must name its state.
 */
type Past = [days: number, slug: string, more: Pick<Order, 'state'> & Partial<Order>, ...attr: [group: string, name: string][]]
const past: Past[] = [
  [0.01, 'pottery', { state: state.unpaid, answers: answers(-3, ['有没有基础', '第一次', 'radio']) }, ['器型', '杯子'], ['釉色', '雾蓝']],
  [0.4, 'tea', { state: state.paid, answers: answers(-2, ['到店时间', '14:30', 'time'], ['想坐哪里', '靠窗', 'radio']) }, ['茶单', '乌龙三道']],
  [0.9, 'interior', {
    state: state.paid, answers: answers(
      -5, ['地址', '愚园路 172 弄 9 号 302 室'], ['户型图', picture('scenes/living.webp'), 'uploadImg'], ['想看哪里', '客厅、书房', 'checkbox'],
    ),
  }],
  [1.5, 'lamp-care', { state: state.paid, refund_asked: new Date(), answers: answers(-1, ['哪里不好', '开关按下去有时不亮', 'textarea']) }],
  [4, 'window', { state: state.cancelled, answers: answers(3) }],
  [9, 'brewing', { state: state.received, answers: answers(7, ['有没有基础', '常在家做', 'radio']) }, ['场次', '下午 14:00'], ['人数', '一人']],
  [18, 'candles', { state: state.cancelled, refund_asked: ago(16), answers: answers(12) }, ['人数', '亲子两人']],
  [26, 'brunch', { state: state.received, refund_asked: ago(24), answers: answers(24, ['到店时间', '10:30', 'time']) }, ['人数', '两人桌']],
  [37, 'pan-care', { state: state.received, commented: true, answers: answers(35, ['怎么取回', '到店取', 'radio']) }],
  [3, 'candles', { state: state.paid, refund_asked: ago(2), refund_refused: true, answers: answers(-1) }, ['人数', '一人']],
]
past.forEach(([days, slug, more, ...attr], index) => {
  const { id, price } = serviceNamed(slug)
  const added = ago(days)
  // `more` is spread last, so what a row sets wins over these defaults. Numbers follow a row's
  // place, not its age: index 1 gets id 20253899 and an `order_no` that ends in 3899, so a row put
  // in between renumbers those below it.
  orders.push({
    kind: 'booking', id: 20253900 - index, order_no: time(added).replace(/\D/g, '') + String(3900 - index), shopper: lin.id, mch_id: 0,
    lines: [lineOf(id, 1, price, attr.map(([attr_group_name, attr_name]) => ({ attr_group_name, attr_name })))],
    added, content: '', pay_type: 'WECHAT_PAY', goods_price: price, express_price: 0, coupon: 0, integral: 0, total: price, ...more,
  })
})
