import { time } from '../answers.ts'

/** How the first shopper came to what she has, apart from the orders of `order-samples.ts`. All of it adds up. */

const day = 24 * 3_600_000

function past(days: number, amount: number, title: string, more: { about?: string, bonus?: number, refund_no?: string } = {}) {
  const hours = 4 + days * 7 % 9 + days * 13 % 60 / 60 // some time in a Chinese afternoon
  const added = new Date((Math.floor(Date.now() / day) - days) * day + hours * 3_600_000)
  return { shopper: 1, amount, title, about: time(added).replace(/\D/g, '') + String(4000 + days), added, ...more }
}

export const pastMoney = [
  past(11, 38.6, '佣金提现到余额'),
  past(18, 560, '余额充值', { bonus: 60 }),
  past(62, 330, '余额充值', { bonus: 30 }),
  past(71, 79, '订单退款', { refund_no: 'T20260714000071' }),
  past(74, -79, '购买商品'),
  past(97, -118, '购买商品'),
  past(118, -86, '购买商品'),
  past(130, 560, '余额充值', { bonus: 60 }),
]

export const pastPoints = [
  past(24, 1096, '会员日奖励', { about: '' }),
  past(52, 1200, '金卡升级礼', { about: '' }),
  past(96, 888, '生日礼', { about: '' }),
  past(130, 500, '新朋友见面礼', { about: '' }),
]
