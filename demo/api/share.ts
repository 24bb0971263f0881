/*
 * Lets shoppers become distributors, shows what they earned through others and pays it out. Most
 * endpoints go through forDistributor, which admits only shoppers with application state 1;
 * joining, checking and binding a parent stay open to other shoppers. Earnings come by kind from
 * earningsOf, while purseOf weighs them against withdrawals. Lists are filtered by status first
 * and cut into pages afterwards, and the totals beside the bonus and month lists cover the
 * unfiltered earnings.
 */
import { forShopper, ok, pageOf, refuse, time, type Endpoint, type Endpoints, type Fields } from '../answers.ts'
import { custom, payTypes, shareSetting } from '../data/distribution.ts'
import { cover, money } from '../data/goods.ts'
import {
  applicationOf, earningsOf, leftToday, monthsOf, purseOf, tiersOf, totalsOf, withdraw, withSum, withdrawalsOf, type Kind,
} from '../distribution.ts'
import { shoppers, type Shopper } from '../shoppers.ts'

const tierNames = ['一级', '二级', '三级']
/**
 * A missing status counts as -1, which means no filter.
 */
const all = (status: string | undefined): boolean => Number(status ?? -1) === -1

/** An endpoint for shoppers whose application the shop has agreed to. */
const forDistributor = (answer: (shopper: Shopper, fields: Fields) => ReturnType<Endpoint>): Endpoint => forShopper((shopper, fields) => {
  // The state goes along with the refusal, so the client can tell a waiting application from none.
  const is_distributor = applicationOf(shopper)
  return is_distributor === 1 ? answer(shopper, fields) : refuse('您还不是分销商', { is_distributor })
})

/** A list of bonuses for orders. It stands beside the code, with its totals. */
const bonuses = (kind: Kind): Endpoint => forDistributor((shopper, { status, page }) => {
  const earnings = earningsOf(shopper, kind)
  // Status '1' keeps the settled bonuses; another one, such as '0', keeps those still open.
  const wanted = earnings.filter(({ settled }) => all(status) || settled === (status === '1'))
  const list = pageOf(wanted, page).list.map(({ order, tier, amount, settled }) => ({
    order_no: order.order_no, status: settled ? '已完成' : '已付款', avatar_url: order.member.avatar_url, nickname: order.member.nickname,
    share_status: tierNames[tier], is_price: settled ? 1 : 0, first_price: money(amount),
    orderDetail: order.lines.map(({ goods, num, price }) => ({ pic: cover(goods), name: goods.name, num, total_price: money(price) })),
  }))
  // Built by hand instead of with ok, because list and total belong beside the code and not inside
  // the data.
  return { code: 0, msg: 'success', list, total: totalsOf(earnings) }
})

export const endpoints: Endpoints = {
  'share/index': forShopper(() => ok({ share_setting: shareSetting })),
  'share/bind-parent': forShopper((shopper, { parent_id }) => {
    const parent = shoppers.find(({ id, is_distributor }) => id === Number(parent_id) && is_distributor === 1)
    // A parent is bound once and for good here: a second try is refused, as are oneself and
    // anybody who isn't an agreed distributor.
    if (!parent || parent === shopper || shopper.parent) return refuse('不能绑定')
    shopper.parent = parent.id
    return ok(parent.nickname)
  }),
  'share/check': forShopper(shopper => ok(applicationOf(shopper))),
  'share/join': forShopper((shopper, { name, mobile }) => {
    if (shopper.is_distributor) return refuse('您已经提交过申请')
    if (shareSetting.share_condition === 1 && !(name && mobile)) return refuse('请填写姓名和手机号')
    // Condition 2 agrees at once with state 1; otherwise the application waits in state 2. Either
    // is truthy, so joining again is refused above.
    shopper.is_distributor = shareSetting.share_condition === 2 ? 1 : 2
    shopper.applied = new Date()
    return ok(null, '申请已提交')
  }),

  'share/get-info': forDistributor(shopper => {
    const { earned, left, paid } = purseOf(shopper)
    const total = (kind: Kind) => totalsOf(earningsOf(shopper, kind)).total
    return ok({
      price: { price: money(left), total_price: earned.order_money, total_cash: money(paid) },
      all_share_money: earned.total, order_money: earned.order_money, order_money_un: earned.order_money_un,
      share_order_money: total('order'), team_count: tiersOf(shopper).flat().length,
      total_team_money: total('team'), total_month_money: totalsOf(monthsOf(shopper)).total,
      total_area_money: total('area'), total_shareholder_money: total('shareholder'),
      custom,
    })
  }),
  'share/get-price': forDistributor(shopper => {
    const { earned, left, paid, open } = purseOf(shopper)
    // The first entry is taken as the latest withdrawal, which relies on the order of
    // withdrawalsOf. It supplies earlier details for the form and is undefined before the first
    // withdrawal.
    const [last] = withdrawalsOf(shopper)
    return ok({
      price: { total_price: earned.order_money, price: money(left), cash_price: money(paid), un_pay: money(open) },
      cash_max_day: leftToday(),
      cash_last: last && { name: last.name, mobile: last.mobile, bank_name: last.bank_name, type: last.type },
      service_content: '提现免手续费，审核通过后 1 至 3 个工作日到账',
      pay_type_list: payTypes,
    })
  }),
  'share/get-qrcode': forDistributor(({ id }) => ok(`/web/posters/share-${id}`)),

  'share/apply': forDistributor((shopper, { cash, name = '', mobile = '', bank_name = '', pay_type }) => {
    const [amount, type] = [Number(cash), Number(pay_type)]
    // The negated comparison also catches NaN: a cash of 'abc' is not >= the minimum and is
    // refused, whereas a plain < would let it pass.
    if (!(amount >= Number(shareSetting.min_money))) return refuse(`提现金额不能低于${shareSetting.min_money}元`)
    if (amount > purseOf(shopper).left) return refuse('可提现佣金不足')
    if (amount > leftToday()) return refuse('今日提现额度已用完，请明天再来')
    // The type is an index into payTypes, so the order of that list matters. A missing type
    // becomes NaN and finds nothing.
    if (!payTypes[type]) return refuse('请选择提现方式')
    withdraw(shopper, { amount, type, name, mobile, bank_name })
    // Type 3 goes straight to the balance, and the others wait for approval.
    return ok(null, type === 3 ? '提现成功，已转入余额' : '申请成功，请等待审核')
  }),
  'share/cash-detail': forDistributor((shopper, { status, page }) => {
    const wanted = withdrawalsOf(shopper).filter(entry => all(status) || entry.status === Number(status))
    // The position in the list is the withdrawal's status number: 0 waits for approval and 3 was
    // turned down.
    const states = ['待审核', '待打款', null, '已驳回']
    const list = pageOf(wanted, page).list.map(({ amount, added, status }) =>
      ({ price: money(amount), addtime: time(added), status: states[status] }))
    return ok({ list })
  }),

  'share/get-team': forDistributor((shopper, { status, page }) => {
    const tiers = tiersOf(shopper)
    const [first, second, third] = tiers.map(({ length }) => length)
    const bought = earningsOf(shopper, 'team').map(({ order }) => order)
    // Status counts tiers from 1, so '2' picks the second. A missing or unknown one gives an empty
    // list, while the three sizes are still sent.
    const list = pageOf(tiers[Number(status) - 1] ?? [], page).list.map(member => {
      // Those a member brought are looked for within the shopper's own tiers only.
      const brought = tiers.flat().filter(({ by }) => by === member.id)
      // A member's figures join their own orders with those of the people they brought directly:
      // orders of 100 and 50 show as a count of 2 and a price of 150.
      const orders = bought.filter(order => [member, ...brought].includes(order.member))
      return {
        avatar_url: member.avatar_url, nickname: member.nickname, time: time(member.joined), child_count: brought.length,
        team_price: money(orders.reduce((sum, { price }) => sum + price, 0)), count: orders.length,
      }
    })
    return ok({ first, second, third, list })
  }),
  'share/get-order': forDistributor((shopper, { status, page }) => {
    // Here the status is the state of the order, 0 unpaid, 1 paid and 2 done, and not whether the
    // bonus is settled.
    const wanted = earningsOf(shopper, 'order').filter(({ order }) => all(status) || order.state === Number(status))
    return ok(pageOf(wanted, page).list.map(({ order, tier, amount, settled }) => ({
      order_no: order.order_no, status: ['待付款', '已付款', '已完成'][order.state], avatar_url: order.member.avatar_url,
      nickname: order.member.nickname, share_status: tierNames[tier], is_price: settled ? 1 : 0, share_money: money(amount),
      orderDetail: order.lines.map(({ goods, num }) => ({ goods_pic: cover(goods), name: goods.name, num })),
    })))
  }),
  'share/get-team-order': bonuses('team'),
  'share/get-area-order': bonuses('area'),
  'share/get-shareholder-order': bonuses('shareholder'),
  'share/get-month-order': forDistributor((shopper, { status, page }) => {
    const months = monthsOf(shopper)
    // Only the unfiltered list goes through withSum; a filtered one holds the bare months.
    const wanted = all(status) ? withSum(months) : months.filter(({ settled }) => settled === (status === '1'))
    // The higher level needs more than 2000: exactly 2000 is still silver.
    const list = pageOf(wanted, page).list.map(({ year, month, num, price, amount, settled }) => ({
      year, month, team_total_num: num, team_total_price: money(price), cat_name: '全部商品', level: price > 2000 ? '金牌' : '银牌',
      is_price: settled ? 1 : 0, team_month_price: money(amount),
    }))
    // Totals are taken from months and not from wanted, so neither the filter nor withSum affects
    // them.
    return { code: 0, msg: 'success', list, total: totalsOf(months) }
  }),
}
