/*
 * Fills in a points history for the first shopper when the module loads: daily sign-ins, two
 * exchanged coupons and six orders paid with points. `change` only notes entries, because the
 * shopper's points already hold the outcome; the last statement adds an opening entry that makes
 * the ledger add up. That is why `orders-past.ts` is imported for its effect alone: its points
 * entries must be there before the sum is taken.
 */
import { time } from './answers.ts'
import { goodsNamed } from './data/goods.ts'
import { home, office } from './data/order-samples.ts'
import { exchangeCoupon, pointsCoupons } from './data/points-coupons.ts'
import { pointsPrice } from './data/points-goods.ts'
import { lineOf, orders, state, type Order } from './order-book.ts'
import './orders-past.ts'
import { entriesOf, note } from './purse.ts'
import { shoppers } from './shoppers.ts'
import { dayBefore, dayText, daysInARow, signIn, signInRules } from './sign-ins.ts'

/** How the shopper "lin" came to her points, and what she had for them before the shop was started. */

const lin = shoppers[0]!
const ago = (days: number) => new Date(Date.now() - days * 24 * 3_600_000)
const change = (added: Date, amount: number, title: string, about?: string) =>
  note('integral', { shopper: lin.id, amount, title, about, added })
/** She signs in over breakfast. */
const morning = (days: number) => new Date(new Date().setHours(8, days * 13 % 50, days * 29 % 60) - days * 24 * 3_600_000)

/**
 * Days ago without a sign-in. Between 45 days ago and yesterday they leave runs of 3, 7, 7, 7, 7
 * and 6 days.
 */
const missed = [7, 8, 16, 17, 25, 33, 34, 42]
// Runs from the oldest day to yesterday; today is left for the shopper to sign in.
for (let days = 45; days > 0; days--) {
  if (missed.includes(days)) continue
  const day = dayBefore(dayText(new Date()), days)
  signIn(lin, day)
  const { register_integral, register_continuation, register_reward } = signInRules
  // Asked after `signIn`, so that the day itself is already on record.
  const rewarded = daysInARow(lin, day) >= register_continuation
  const title = rewarded ? '每日签到，连续签到加赠' : '每日签到'
  change(morning(days), register_integral + (rewarded ? register_reward : 0), title)
}

// The exchange and its cost are two separate records, so both get the same age.
exchangeCoupon(lin.id, pointsCoupons[0]!, ago(40))
change(ago(40), -pointsCoupons[0]!.integral, '兑换优惠券：' + pointsCoupons[0]!.name)
exchangeCoupon(lin.id, pointsCoupons[1]!, ago(4))
change(ago(4), -pointsCoupons[1]!.integral, '兑换优惠券：' + pointsCoupons[1]!.name)

type PastOrder = [days: number, slug: string, more: Pick<Order, 'state'> & Partial<Order>, ...attr: [group: string, name: string][]]
const past: PastOrder[] = [
  [0.03, 'cup', { state: state.unpaid, address: home }, ['釉色', '雾蓝'], ['容量', '240ml'], ['配件', '单杯']],
  [0.3, 'notebook', { state: state.paid, shop_id: 1, contact: { name: home.name, mobile: home.mobile } }, ['封面', '墨蓝']],
  [1.1, 'planter', { state: state.paid, address: home }],
  [3.2, 'soap', { state: state.sent, sent: ago(1.2), address: office }],
  [19.2, 'toothbrush', { state: state.received, sent: ago(18), address: home }],
  [31.2, 'pencils', { state: state.received, sent: ago(30), address: office, commented: true }],
]
past.forEach(([days, slug, more, ...attr], index) => {
  const item = goodsNamed(slug)
  const { integral: points, price } = pointsPrice(item)
  const line = lineOf(item.id, 1, price, attr.map(([attr_group_name, attr_name]) => ({ attr_group_name, attr_name })))
  const added = ago(days)
  const order_no = time(added).replace(/\D/g, '') + String(2900 - index)
  // `more` comes last, so that a sample's state, address or contact wins over the defaults.
  // `total` is the money part alone; the points part stands in `points`.
  orders.push({
    kind: 'points', id: 20252900 - index, order_no, shopper: lin.id, mch_id: 0, lines: [line], added, content: '', pay_type: 'WECHAT_PAY',
    goods_price: price, express_price: 0, coupon: 0, integral: 0, points, total: price, ...more,
  })
  change(ago(days), -points, '兑换商品：' + item.name, order_no)
})

// Must stay the last entry: it is the difference between the points held and all entries so far.
// With 500 held and entries adding up to 120, it notes 380. A points entry for this shopper noted
// before the start but after this line would leave the ledger out of step.
change(ago(140), lin.integral - entriesOf(lin, 'integral').reduce((sum, { amount }) => sum + amount, 0), '旧会员卡积分转入')
