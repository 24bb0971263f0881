/*
 * Checks which lines moneyLines leaves out and how it writes amounts. The lines are joined into
 * one text, so their order counts too.
 */
import { expect, test } from 'vitest'
import { moneyLines, type PricedOrder } from './money'

const always = '商品总额￥59.00 商品数量×1 运费￥8.00'
const everything: PricedOrder = {
  user_coupon_id: 7, coupon_sub_price: '5.00', integral: { forehead: '2.00' }, discount: 9.5,
  before_update: '商家改价', money: '50.00', colonel: '1.00', words: '谢谢',
}

test.each<[string, PricedOrder, string]>([
  ['nothing taken off', { user_coupon_id: '0', integral: { forehead: 0 }, discount: 10, colonel: '0.00' }, always],
  ['no discount at all', { discount: '0', integral: null }, always],
  ['signs and texts of the server\'s own', { goods_total_price: '￥59.00', before_update: '', content: '' }, always],
  ['everything', everything, [
    '商品总额￥59.00 商品数量×1 优惠券优惠-￥5.00 积分抵扣-￥2.00 会员折扣9.5折',
    '商家改价￥50.00 团长优惠￥1.00 运费￥8.00 商家留言谢谢',
  ].join(' ')],
])('the amount with %s', (_, order, text) => {
  // The row's fields come last and may replace these.
  const lines = moneyLines({ goods_total_price: '59.00', num: 1, express_price: '8.00', ...order })
  expect(lines.map(({ label, value, text }) => label + (text ?? value)).join(' ')).toBe(text)
})
