import { picture, time } from './answers.ts'
import { baskets, team, withdrawals, type SampleMember } from './data/distribution.ts'
import { goodsNamed, money, type Goods } from './data/goods.ts'
import { addMoney } from './purse.ts'
import { shoppers, type Shopper } from './shoppers.ts'

const minute = 60_000
const day = 24 * 60 * minute
const ago = (days: number): Date => new Date(Date.now() - days * day)
const cents = (amount: number): number => Number(money(amount))
const sum = (amounts: number[]): number => cents(amounts.reduce((total, amount) => total + amount, 0))

/** Somebody whom a distributor has brought to the shop. */
interface Member { id: number, by: number, nickname: string, avatar_url: string, joined: Date }

const samples: Member[] = []
function join({ name, portrait, days, brought = [] }: SampleMember, by: number): void {
  const id = 1001 + samples.length
  samples.push({ id, by, nickname: name, avatar_url: picture(`people/${portrait}.webp`), joined: ago(days + samples.length * .17 % .4) })
  brought.forEach(next => join(next, id))
}
team.forEach(member => join(member, 1))

const brought = (by: number[]): Member[] => {
  const bound = shoppers.map(({ id, parent, nickname, avatar_url, joined }) => ({ id, by: parent, nickname, avatar_url, joined }))
  return [...samples, ...bound].filter(member => by.includes(member.by))
}

/** A distributor's team: those brought directly, those whom they brought, and one tier more. */
export function tiersOf({ id }: Shopper): [first: Member[], second: Member[], third: Member[]] {
  const next = (members: Member[]) => brought(members.map(member => member.id))
  const first = brought([id])
  const second = next(first)
  return [first, second, next(second)]
}

/** An order of a team's member. */
interface TeamOrder {
  member: Member
  order_no: string
  added: Date
  /** 0: unpaid, 1: paid, 2: done; what it earns is settled then. */
  state: 0 | 1 | 2
  lines: { goods: Goods, num: number, price: number }[]
  price: number
}

const orders: TeamOrder[] = samples.flatMap((member, index) => {
  const days = (Date.now() - member.joined.getTime()) / day
  const times = [days, days * .7, days * .4, days * .15].slice(0, 2 + index % 3)
  if (index % 5 === 0) times.push(.1 + index * .02)
  return times.map((since, count): TeamOrder => {
    const added = ago(since)
    const lines = baskets[(index * 2 + count) % baskets.length]!.map(([slug, num]) => {
      const goods = goodsNamed(slug)
      return { goods, num, price: goods.price * num }
    })
    const order_no = time(added).replace(/\D/g, '') + String(7100 + index * 5 + count)
    return { member, order_no, added, lines, price: sum(lines.map(({ price }) => price)), state: since < .5 ? 0 : since < 8 ? 1 : 2 }
  })
}).sort((one, other) => other.added.getTime() - one.added.getTime())

/** What one order earns a distributor. */
interface Earning { order: TeamOrder, tier: number, amount: number, settled: boolean }

/** What there is to earn: a share of the price by the buyer's tier, and which of the paid orders count. */
const kinds = {
  order: { rates: [.08, .04, .02], counts: () => true },
  team: { rates: [.01, .01, .01], counts: ({ state }: TeamOrder) => state > 0 },
  area: { rates: [.005, .005, .005], counts: ({ state, member }: TeamOrder) => state > 0 && member.id % 2 > 0 },
  shareholder: { rates: [.003, .003, .003], counts: ({ state, price }: TeamOrder) => state > 0 && price > 150 },
}
export type Kind = keyof typeof kinds

export function earningsOf(shopper: Shopper, kind: Kind): Earning[] {
  const { rates, counts } = kinds[kind]
  const tiers = tiersOf(shopper)
  return orders.filter(counts).flatMap(order => {
    const tier = tiers.findIndex(members => members.includes(order.member))
    return tier < 0 ? [] : [{ order, tier, amount: cents(order.price * rates[tier]!), settled: order.state === 2 }]
  })
}

/** What a distributor's team bought in one month. The month is settled once it is over. */
interface Month { year: number, month: number, num: number, price: number, amount: number, settled: boolean }

export function monthsOf(shopper: Shopper): Month[] {
  const today = time(new Date()).slice(0, 7)
  const bought = earningsOf(shopper, 'team').map(({ order }) => order)
  return [...new Set(bought.map(({ added }) => time(added).slice(0, 7)))].map(name => {
    const inMonth = bought.filter(({ added }) => time(added).startsWith(name))
    const price = sum(inMonth.map(order => order.price))
    const num = inMonth.flatMap(({ lines }) => lines).reduce((total, line) => total + line.num, 0)
    const [year = 0, month = 0] = name.split('-').map(Number)
    return { year, month, num, price, amount: cents(price * .015), settled: name < today }
  })
}

/** The months with one entry above them for all of them, whose year is 0. */
export function withSum(months: Month[]): Month[] {
  const all = (field: 'num' | 'price' | 'amount') => sum(months.map(month => month[field]))
  if (!months.length) return []
  return [{ year: 0, month: 0, num: all('num'), price: all('price'), amount: all('amount'), settled: false }, ...months]
}

interface Amount { amount: number, settled: boolean }

export const totalsOf = (amounts: Amount[]) => ({
  total: money(sum(amounts.map(({ amount }) => amount))),
  order_money: money(sum(amounts.filter(({ settled }) => settled).map(({ amount }) => amount))),
  order_money_un: money(sum(amounts.filter(({ settled }) => !settled).map(({ amount }) => amount))),
})

/** Commission that a distributor wants to be paid. */
export interface Withdrawal {
  shopper: number
  amount: number
  /** 0: being checked, 1: agreed, 2: paid, 3: refused. */
  status: 0 | 1 | 2 | 3
  /** The place of the way in the shop's list. */
  type: number
  name: string
  mobile: string
  bank_name: string
  added: Date
  /** The shop still works on it. */
  running?: boolean
}

const accounts = [
  { mobile: 'linxiaoman', bank_name: '' }, { mobile: '13800000001', bank_name: '' }, { mobile: '6222021001112223334', bank_name: '中国工商银行' },
]
const book: Withdrawal[] = withdrawals.map(([days, amount, status, type], index) => ({
  shopper: 1, amount, status, type, name: type === 3 ? '' : '林小满', ...accounts[type] ?? { mobile: '', bank_name: '' },
  added: ago(days + index * .13 % .4),
}))

export function withdraw(shopper: Shopper, wish: Pick<Withdrawal, 'amount' | 'type' | 'name' | 'mobile' | 'bank_name'>): void {
  const atOnce = wish.type === 3
  book.unshift({ ...wish, shopper: shopper.id, status: atOnce ? 2 : 0, added: new Date(), running: !atOnce })
  if (atOnce) addMoney(shopper, wish.amount, '佣金提现到余额')
}

/** The shop works by the clock: after a minute it agrees, after another one it has paid. */
export function withdrawalsOf(shopper: Shopper): Withdrawal[] {
  const own = book.filter(entry => entry.shopper === shopper.id)
  for (const entry of own.filter(({ running }) => running)) {
    const minutes = (Date.now() - entry.added.getTime()) / minute
    entry.status = minutes < 1 ? 0 : minutes < 2 ? 1 : 2
  }
  return own
}

/** Whatever a distributor has earned, by what for. */
export function purseOf(shopper: Shopper) {
  const earned = totalsOf([
    ...(Object.keys(kinds) as Kind[]).flatMap(kind => earningsOf(shopper, kind)),
    ...monthsOf(shopper),
  ])
  const own = withdrawalsOf(shopper)
  const part = (...states: number[]) => sum(own.filter(({ status }) => states.includes(status)).map(({ amount }) => amount))
  return { earned, left: cents(Number(earned.order_money) - part(0, 1, 2)), paid: part(2), open: part(0, 1) }
}

/** What can still be paid today to all distributors together. */
export const leftToday = (): number =>
  Math.max(0, cents(2000 - sum(book.filter(({ added, status }) => status !== 3 && added > ago(1)).map(({ amount }) => amount))))

/** A minute after an application the shop has agreed. */
export function applicationOf(shopper: Shopper): number {
  if (shopper.is_distributor === 2 && shopper.applied && Date.now() - shopper.applied.getTime() > minute) shopper.is_distributor = 1
  return shopper.is_distributor
}
