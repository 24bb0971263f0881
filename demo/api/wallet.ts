/*
 * Handles a shopper's money balance: recharging it, listing its entries by month, and buying
 * member levels with it or by an outside payment. Outside payments go through preparePayment,
 * which receives callbacks, so the balance or level changes in paid and not when the request is
 * answered. Payments from the balance take effect at once. The purse holds the entries, and the
 * helpers at the top turn them into rows for the pages.
 */
import { forShopper, ok, picture, refuse, time, type Endpoints } from '../answers.ts'
import { money } from '../data/goods.ts'
import { levels } from '../data/levels.ts'
import { spentBy } from '../order-book.ts'
import { preparePayment } from '../payments.ts'
import { addMoney, entriesOf, type Entry } from '../purse.ts'
import type { Shopper } from '../shoppers.ts'

/** What can be recharged, and what the shop puts on top. */
const offers = ([[50, 0], [100, 5], [200, 15], [300, 30], [500, 60], [1000, 150]] as const)
  .map(([pay_price, send_price]) => ({ pay_price, send_price }))

const setting = {
  status: 1, type: 1,
  pic_url: picture('ui/balance/balance_bg.svg'), p_pic_url: picture('ui/balance/help.svg'),
  ad_pic_url: picture('posters/advert-1.webp'), page_url: '/pages/list/list?cat_id=1',
  help: '1. 充值金额实时到账，可用于支付本店的所有订单。\n2. 赠送金额与充值金额一同到账，用法相同。\n3. 余额长期有效，不可转赠。\n'
    + '4. 用余额支付的订单退款后，金额原路退回余额。\n5. 需要退回未使用的充值金额，请联系客服 400-820-6677。',
}

const numberFor = (): string => time(new Date()).replace(/\D/g, '') + String(Date.now()).slice(-6)
/**
 * Needs nothing but added, so the recharge pages can pass the present moment to get the current
 * month.
 */
const monthOf = ({ added }: Pick<Entry, 'added'>): string => time(added).slice(0, 7)
const signed = (amount: number): string => (amount > 0 ? '+' : '') + money(amount)
/**
 * Tests bonus against undefined because a recharge of 50 carries a bonus of 0 and must still count
 * as a recharge.
 */
const typeOf = ({ bonus, refund_no }: Entry): string => bonus !== undefined ? 'r' : refund_no ? 'refund' : 's'

const records = (shopper: Shopper, month: string) => entriesOf(shopper, 'money').filter(entry => monthOf(entry) === month).map(entry => ({
  id: entry.id, order_type: typeOf(entry), content: entry.title, date: time(entry.added),
  price: signed(entry.amount), flag: entry.amount > 0 ? 1 : 0,
}))

/** The levels above a shopper's own, which are for sale. */
const above = ({ level }: Shopper) => levels.map((each, id) => ({ ...each, id })).slice(level + 1)

/**
 * Progress is measured against the next level: 150 spent towards 200 gives 75 percent and 50 to
 * go. At the top there is no next level, so it shows 100 percent and 0 to go. A level of -1 has no
 * entry in levels, so the name is empty, the fallback text appears and the next level is the first
 * one.
 */
function membership(shopper: Shopper) {
  const { avatar_url, nickname, level } = shopper
  const spent = spentBy(shopper)
  const now = levels[level]
  const next = levels[level + 1]
  return {
    user_info: { avatar_url, nickname, level_name: now?.name ?? '' },
    percent: next ? Math.min(100, Math.round(spent / next.from * 100)) : 100,
    order_money: money(spent), s_money: money(Math.max(0, (next?.from ?? 0) - spent)), money: money(shopper.money),
    next_level: next ? { name: next.name, buy_prompt: next.buy_prompt } : '',
    now_level: { detail: now?.detail ?? '消费满 200 元即成为银卡会员，也可以现在开通。', synopsis: now?.synopsis ?? [] },
    list: above(shopper).map(({ id, name, image, price, buy_prompt }) => ({ id, name, image, price: money(price), buy_prompt })),
    pay_type_list: [{ name: '微信支付', payment: 'WECHAT_PAY' }, { name: '余额支付', payment: 'BALANCE_PAY' }],
  }
}

export const endpoints: Endpoints = {
  'user/member': forShopper(shopper => ok(membership(shopper))),
  'user/submit-member': forShopper((shopper, { level_id, pay_type }) => {
    // Collects each level between the shopper's own and the chosen one, since a jump pays for all
    // of them: from level 0 to 2 costs the prices of 1 and 2.
    const wanted = above(shopper).filter(({ id }) => id <= Number(level_id))
    // The last level collected must be the one asked for. This refuses the shopper's own level,
    // lower ones, unknown ids and NaN.
    if (wanted.at(-1)?.id !== Number(level_id)) return refuse('您已经是这个等级的会员了')
    const price = wanted.reduce((sum, { price }) => sum + price, 0)
    const rise = () => { shopper.level = Number(level_id) }
    // Here open turns false once the shopper has reached the level some other way.
    if (pay_type !== 'BALANCE_PAY') return ok(preparePayment(price, { open: () => shopper.level < Number(level_id), paid: rise }))
    if (shopper.money < price) return refuse('余额不足，请先充值')
    addMoney(shopper, -price, '开通' + levels[Number(level_id)]!.name, numberFor())
    rise()
    return ok()
  }),

  'recharge/index': forShopper(shopper => {
    const date = monthOf({ added: new Date() })
    return ok({ money: money(shopper.money), list: records(shopper, date), setting, date })
  }),
  'recharge/record': forShopper((shopper, { date }) => ok({ list: records(shopper, date || monthOf({ added: new Date() })) })),
  'recharge/detail': forShopper((shopper, { id }) => {
    const entry = entriesOf(shopper, 'money').find(entry => entry.id === Number(id))
    if (!entry) return refuse('没有找到这条记录')
    // The amount includes the bonus, so 215 with a bonus of 15 shows as 200 paid and 15 given.
    const { amount, bonus = 0, title, added, about = '', refund_no = '' } = entry
    return ok({
      pay_price: money(amount - bonus), send_price: money(bonus), flag: amount > 0 ? 1 : 0,
      time: time(added), content: title, order_no: about, order_refund_no: refund_no,
    })
  }),
  'recharge/list': forShopper(() => ok({
    list: offers.map(({ pay_price, send_price }) => ({ pay_price: String(pay_price), send_price: String(send_price) })), balance: setting,
  })),
  'recharge/submit': forShopper((shopper, { pay_price }) => {
    const price = Number(pay_price)
    if (!(price >= 0.01 && price <= 50_000)) return refuse('每次可充值 0.01 至 50000 元')
    // The bonus needs an exact match: 200 brings 15, while 250 brings nothing.
    const bonus = offers.find(offer => offer.pay_price === price)?.send_price ?? 0
    return ok(preparePayment(price, { open: () => true, paid: () => addMoney(shopper, price + bonus, '余额充值', numberFor(), { bonus }) }))
  }),
}
