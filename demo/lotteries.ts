import { readWish } from './cart.ts'
import { goodsNamed } from './data/goods.ts'
import { person } from './people.ts'
import { notePrize, prizesOf } from './prizes.ts'
import { shoppers, type Shopper } from './shoppers.ts'

const minute = 60_000
const hour = 60 * minute
const started = Date.now()

/** A goods that is given away to some of those who take part. It is known by its goods. */
export interface Lottery {
  id: number
  stock: number
  ends: number
  /** People who take part beside the shop's own accounts. */
  others: number
  /** Whether the accounts win that take part. */
  lucky: boolean
}

const lottery = (slug: string, ends: number, stock: number, others: number, lucky = false): Lottery =>
  ({ id: goodsNamed(slug).id, ends: started + ends, stock, others, lucky })

/** The first one ends while somebody looks around, so that the draw can be seen. */
export const lotteries: Lottery[] = [
  lottery('clock', 6 * minute, 3, 86, true), lottery('speaker', 5 * hour, 1, 1286), lottery('candle', 27 * hour, 10, 432, true),
  lottery('diffuser', 52 * hour, 5, 318), lottery('headphones', 75 * hour, 1, 3460), lottery('cushion', 3 * hour, 6, 205),
  lottery('tea', 26 * hour, 6, 512),
  lottery('teapot', 98 * hour, 2, 174, true), lottery('bag', 30 * hour, 8, 266), lottery('fan', 8 * hour, 3, 391),
  lottery('perfume', 121 * hour, 2, 988), lottery('blanket', 49 * hour, 4, 142, true), lottery('notebook', 2 * hour, 20, 77, true),
]
const past = [
  lottery('kettle', -20 * hour, 2, 764, true), lottery('planter', -70 * hour, 12, 240, true), lottery('earbuds', -120 * hour, 1, 2105),
]

export const findLottery = (id: unknown): Lottery | undefined => [...lotteries, ...past].find(lottery => lottery.id === Number(id))

/** Somebody's part in a lottery. Each friend who comes along brings one more code. */
export interface Entry { id: number, shopper: Shopper, lottery: Lottery, joined: number, friends: Person[] }
type Person = Pick<Shopper, 'nickname' | 'avatar_url'>

const entries: Entry[] = []

export const entriesOf = (shopper: Shopper | undefined): Entry[] => entries.filter(entry => entry.shopper === shopper)
export const entryIn = (shopper: Shopper | undefined, lottery: Lottery): Entry | undefined =>
  entriesOf(shopper).find(entry => entry.lottery === lottery)

const enter = (shopper: Shopper, lottery: Lottery, joined = Date.now(), friends = 0): Entry => {
  const came = Array.from({ length: friends }, (_, at) => person(at * 5 + lottery.id))
  const entry = { id: 5000 + entries.length, shopper, lottery, joined, friends: came }
  entries.unshift(entry)
  return entry
}

/** Who has shared the link that a shopper followed to a lottery. */
const invitations = new Map<string, Shopper>()
export function invite(shopper: Shopper, lottery_id: unknown, sharer: Shopper): void {
  if (sharer !== shopper) invitations.set(`${shopper.id} ${Number(lottery_id)}`, sharer)
}

export function join(shopper: Shopper, lottery: Lottery): Entry {
  const sharer = invitations.get(`${shopper.id} ${lottery.id}`)
  entryIn(sharer, lottery)?.friends.push(shopper)
  return enter(shopper, lottery)
}

export const codeOf = (lottery: Lottery, number: number): string => String(10_000_000 + lottery.id * 1_000_003 + number * 7919).slice(-8)

/** The friends who came along, the latest first, with the codes that they brought. Here one comes every minute, up to three. */
export function friendsOf({ id, lottery, joined, friends }: Entry): (Person & { lucky_code: string })[] {
  const minutes = Math.floor((Math.min(Date.now(), lottery.ends) - joined) / minute)
  const coming = Array.from({ length: Math.max(0, Math.min(3, minutes)) }, (_, at) => person(at * 7 + id))
  /** Nobody's code changes when others come. */
  const withCodes = (people: Person[], first: number) => people.map(({ nickname, avatar_url }, at) =>
    ({ nickname, avatar_url, lucky_code: codeOf(lottery, id * 31 + first + at) })).reverse()
  return [...withCodes(friends, 4), ...withCodes(coming, 1)]
}

const giftOf = ({ id }: Lottery) => ({ type: 4, gift: readWish(id, 1, '')! }) as const

/** 0: waits for the draw, 1: has won nothing, 2: has won, 3: the goods is ordered. */
export function statusOf({ id, shopper, lottery }: Entry): 0 | 1 | 2 | 3 {
  if (Date.now() < lottery.ends) return 0
  if (!lottery.lucky) return 1
  const won = prizesOf(shopper, 'lottery').find(prize => prize.id === id)
  if (!won) notePrize(shopper, 'lottery', giftOf(lottery), { id, date: new Date(lottery.ends) })
  return won?.claimed ? 3 : 2
}

const [lin] = shoppers
const [kettle, planter, earbuds] = past
for (const [lottery, hours, friends] of [[earbuds, 140, 1], [planter, 90, 2], [kettle, 44, 0], [lotteries[2], 20, 12]] as const) {
  enter(lin!, lottery!, started - hours * hour, friends)
}
notePrize(lin!, 'lottery', giftOf(planter!), { id: entryIn(lin, planter!)!.id, date: new Date(planter!.ends), claimed: true })
