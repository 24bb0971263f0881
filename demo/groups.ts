import { time } from './answers.ts'
import { favoriteDishes } from './data/cafe.ts'
import { variantsOf } from './data/goods-details.ts'
import { goodsNamed, type Goods } from './data/goods.ts'
import { afterSales, cancelOrder, lineOf, orders, state, type Order } from './order-book.ts'
import { person } from './people.ts'
import { shoppers, type Shopper } from './shoppers.ts'

/** A goods that is cheaper for several buyers together. */
export interface GroupGoods {
  goods: Goods
  cat: number
  /** How many buy together, and what each of them pays; larger groups pay less. The goods' own size has no id. */
  sizes: { id: number, size: number, price: number }[]
  /** How long a group has to fill up. */
  hours: number
  /** 1: is delivered, 2: is fetched, 3: both. */
  type: 1 | 2 | 3
  /** What the leader of a group gets off. */
  colonel: number
  /** It can be bought alone, too. */
  alone: boolean
  /** Is offered until then; the days count from today. */
  days: number
}

export const groupCategories = ['吃的喝的', '餐厨', '居家', '随身'].map((name, index) => ({ id: index + 1, name }))

type Row = [slug: string, cat: number, sizes: [size: number, price: number][], more?: Partial<Omit<GroupGoods, 'goods' | 'cat' | 'sizes'>>]
const rows: Row[] = [
  ['orange', 1, [[2, 29.9], [5, 24.9]], { days: 3, colonel: 2 }],
  ['coffee', 1, [[3, 58]], { type: 3 }],
  ['nuts', 1, [[2, 85], [3, 79]]],
  ['cherry', 1, [[5, 88]], { hours: 12, days: 1, colonel: 5 }],
  ['honey', 1, [[2, 66]]],
  ['egg', 1, [[2, 39.9]], { alone: false }],
  ['cup', 2, [[2, 45], [4, 39]], { type: 3, colonel: 3 }],
  ['glass', 2, [[2, 52]]],
  ['thermos', 2, [[3, 99]]],
  ['bowl', 2, [[2, 69]]],
  ['plate', 2, [[4, 32]]],
  ['candle', 3, [[2, 89]], { type: 3 }],
  ['towel', 3, [[2, 59], [5, 49]]],
  ['cushion', 3, [[2, 69]]],
  ['soap', 3, [[3, 26]]],
  ['clock', 3, [[2, 59]]],
  ['powerbank', 4, [[2, 89]]],
  ['bottle', 4, [[3, 35]]],
  ['umbrella', 4, [[2, 59]], { type: 2 }],
  ['notebook', 4, [[2, 28]]],
]
const sizesOf = (goods: Goods, sizes: Row[2]) => sizes.map(([size, price], at) => ({ id: at && goods.id * 10 + at, size, price }))

export const groupGoods: GroupGoods[] = rows.map(([slug, cat, sizes, more]) => {
  const goods = goodsNamed(slug)
  return { goods, cat, sizes: sizesOf(goods, sizes), hours: 24, type: 1, colonel: 0, alone: true, days: 0, ...more }
})

/** What the café serves at one table's price. */
export const dishesTogether: GroupGoods[] = favoriteDishes.map(slug => {
  const goods = goodsNamed(slug)
  return { goods, cat: 0, sizes: sizesOf(goods, [[6, goods.price - 4]]), hours: 2, type: 2, colonel: 0, alone: true, days: 0 }
})

export const findGroupGoods = (id: string | number | undefined): GroupGoods | undefined =>
  [...groupGoods, ...dishesTogether].find(({ goods }) => goods.id === Number(id))

export const sizeOf = ({ sizes }: GroupGoods, id: string | number | undefined) => sizes.find(size => size.id === Number(id)) ?? sizes[0]!

interface Member { avatar_url: string, nickname: string, shopper?: number }

export interface Group {
  /** The order with which it began. */
  id: number
  offer: GroupGoods
  size: GroupGoods['sizes'][number]
  members: Member[]
  began: Date
  ends: Date
  /** Friends join the first members by themselves, one after as many seconds. */
  pace?: number
  first: number
}

const groups: Group[] = []
const memberships = new Map<number, Group>()

/** Lets others join until there are so many members. Nobody joins twice. */
function fill(members: Member[], size: number, from: number): Member[] {
  for (let at = from; members.length < size; at++) {
    const friend = person(at)
    if (!members.some(({ avatar_url }) => avatar_url === friend.avatar_url)) members.push(friend)
  }
  return members
}

/** 0: is filling up, 1: is complete, 2: has run out of time. */
export const groupState = ({ members, size, ends }: Group): 0 | 1 | 2 =>
  members.length >= size.size ? 1 : ends.getTime() < Date.now() ? 2 : 0

/** How many friends a group still needs. */
export const missing = ({ size, members }: Group): number => Math.max(0, size.size - members.length)

const membersOf = (group: Group): Order[] => orders.filter(({ id }) => memberships.get(id) === group)

/** Groups live by the clock: friends join, complete groups are sent, and who waited in vain gets the money back. */
function moveOn(group: Group): void {
  const { pace, first, members, size, began, ends } = group
  if (pace) {
    const until = Math.min(Date.now(), ends.getTime())
    const joined = first + Math.floor((until - began.getTime()) / 1000 / pace)
    fill(members, Math.min(size.size, joined), group.id)
  }
  for (const order of membersOf(group)) {
    if (order.state !== state.paid || order.paid) continue
    if (groupState(group) === 1) order.paid = new Date()
    if (groupState(group) === 2) cancelOrder(order)
  }
}

export const workOnGroups = (): void => groups.forEach(moveOn)

export const findGroup = (id: string | number | undefined): Group | undefined =>
  memberships.get(Number(id)) ?? groups.find(group => group.id === Number(id))

/** The groups of a goods that still take friends. */
export const openGroups = ({ goods }: GroupGoods): Group[] =>
  groups.filter(({ offer }) => offer.goods.id === goods.id).filter(group => groupState(group) === 0)

/** Buys a place in a group, once the order is paid: in an open one, or as the leader of a new one. */
export function joinGroup(shopper: Shopper, order: Order, offer: GroupGoods, size: Group['size'], open?: Group): void {
  order.settled = () => {
    const { id, nickname, avatar_url } = shopper
    order.paid = undefined // nothing is sent before the group is complete
    const group = open && groupState(open) === 0 ? open : {
      id: order.id, offer, size, members: [], began: new Date(), ends: new Date(Date.now() + offer.hours * 3_600_000), pace: 90, first: 1,
    }
    if (!groups.includes(group)) groups.unshift(group)
    group.members.push({ shopper: id, nickname, avatar_url })
    memberships.set(order.id, group)
  }
}

/** Groups that others have opened. Some fill up while somebody looks, some don't. */
type Begun = [slug: string, size: number, members: number, minutes: number, pace?: number]
const begun: Begun[] = [
  ['orange', 0, 1, 40], ['orange', 1, 3, 200, 60], ['orange', 1, 2, 600], ['orange', 0, 1, 900], ['cherry', 0, 3, 300],
  ['coffee', 0, 2, 90], ['cup', 1, 3, 25], ['cup', 0, 1, 500], ['towel', 1, 4, 120], ['thermos', 0, 2, 700], ['candle', 0, 1, 15],
]
begun.forEach(([slug, size, members, minutes, pace], at) => {
  const offer = groupGoods.find(({ goods }) => goods.slug === slug)!
  const began = new Date(Date.now() - minutes * 60_000)
  groups.push({
    id: 901 + at, offer, size: offer.sizes[size]!, members: fill([], members, at * 3),
    began: pace ? new Date() : began, ends: new Date(began.getTime() + offer.hours * 3_600_000), pace, first: members,
  })
})

const minute = 60_000
const address = { id: 1, name: '林小满', mobile: '13800000001', province: '上海市', city: '上海市', district: '静安区', detail: '愚园路 172 弄 9 号 302 室' }

/** What "lin" has bought with friends, the latest first. Groups that still run have some minutes left. */
const past: [slug: string, members: number, hours: number, more: Partial<Order>, left?: number][] = [
  ['bowl', 0, .3, { state: state.unpaid }],
  ['candle', 1, 3, { pay_type: 'BALANCE_PAY' }, 1260],
  ['latte', 3, .5, { pay_type: 'WECHAT_PAY', shop_id: 1, kind: 'mall' }, 90],
  ['cup', 2, 30, { pay_type: 'WECHAT_PAY', shop_id: 1 }],
  ['towel', 2, 52, { pay_type: 'WECHAT_PAY', state: state.sent }],
  ['coffee', 3, 200, { pay_type: 'BALANCE_PAY', state: state.received }],
  ['cherry', 4, 400, { pay_type: 'BALANCE_PAY', state: state.cancelled }],
  ['glass', 2, 290, { pay_type: 'BALANCE_PAY', state: state.received, commented: true }],
]

past.forEach(([slug, members, hours, more, left = -1], at) => {
  const offer = [...groupGoods, ...dishesTogether].find(({ goods }) => goods.slug === slug)!
  const size = offer.sizes[0]!
  const added = new Date(Date.now() - hours * 60 * minute)
  const attr = variantsOf(offer.goods)[0]!.attr.filter(({ attr_name }) => attr_name !== '默认')
  const order: Order = {
    kind: 'group', mch_id: 0, shopper: 1, state: state.paid, content: '', pay_type: '', express_price: 0, coupon: 0, integral: 0, added,
    id: 20252000 - at, order_no: time(added).replace(/\D/g, '') + String(2900 - at),
    lines: [lineOf(offer.goods.id, 1, size.price, attr)], goods_price: size.price, total: size.price,
    ...more.shop_id ? { contact: address } : { address }, ...more,
    ...Number(more.state) > state.paid && { sent: new Date(added.getTime() + 9 * 60 * minute) },
  }
  orders.push(order)
  if (!members) return joinGroup(shoppers[0]!, order, offer, size)
  const { nickname, avatar_url } = shoppers[0]!
  const group: Group = {
    id: order.id, offer, size, began: added, ends: new Date(Date.now() + left * minute), first: members,
    members: fill([{ shopper: 1, nickname, avatar_url }], members, at * 5),
  }
  groups.push(group)
  memberships.set(order.id, group)
})

const returned = orders.find(({ kind, commented }) => kind === 'group' && commented)!
afterSales.push({
  id: 390, order: returned, line: 0, type: 1, price: returned.total, status: 0, is_agree: 1, is_user_send: 0,
  desc: '杯口有一处小缺口', pictures: [], asked: returned.added, since: returned.added,
})
