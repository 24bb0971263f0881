/*
 * Runs bargains, in which a shopper starts on a goods and each helper takes a part off the price
 * until min_price is reached or a day has passed. No timer is involved: friends are worked out
 * from the clock whenever a bargain is looked up, and letFriendsHelp adds those due since the last
 * look. Prices and time left are derived from the cuts and the start, not stored. Loading the
 * module sets up the offers and some earlier bargains.
 */
import { goodsNamed, type Goods } from './data/goods.ts'
import { person } from './people.ts'
import { shoppers, type Shopper } from './shoppers.ts'

const second = 1000
const hour = 3600 * second
const day = 24 * hour

/** A goods that friends can make cheaper, for a while. */
export interface Offer { goods: Goods, min_price: number, num: number, sale: number, begins: number, ends: number, content: string }

/**
 * Taken once, so that offers and the earlier bargains count from the same moment.
 */
const started = Date.now()
/** Offers begin and end on the hour. */
const fullHour = (days: number): number => Math.ceil((started + days * day) / hour) * hour
const offer = (slug: string, min_price: number, num: number, sale: number, { begins = -2, ends = 5, content = '' } = {}): Offer =>
  ({ goods: goodsNamed(slug), min_price, num, sale, begins: fullHour(begins), ends: fullHour(ends), content })

export const offers: Offer[] = [
  offer('kettle', 149, 36, 1284), offer('candle', 49, 120, 2306), offer('headphones', 499, 12, 3871),
  offer('lamp', 168, 15, 642, { content: '台灯由专车送货上门，暂不送往宁夏。' }), offer('thermos', 59, 80, 1967), offer('blanket', 99, 44, 815),
  offer('perfume', 199, 20, 0, { begins: 1.2, ends: 8 }), offer('pan', 129, 30, 1120, { ends: .3 }), offer('vase', 58, 0, 486),
  offer('diffuser', 79, 60, 733), offer('clock', 29, 90, 2654), offer('nuts', 49, 150, 4102),
]
export const findOffer = (goods_id: unknown): Offer | undefined => offers.find(({ goods }) => goods.id === Number(goods_id))

/**
 * A cut with a shopper id comes from a real shopper, one without from a friend sent by the clock.
 * letFriendsHelp counts by this difference.
 */
interface Cut { nickname: string, avatar_url: string, price: number, shopper?: number }

/** What a shopper has started. It lasts a day. */
export interface Bargain {
  id: number
  shopper: Shopper
  goods: Goods
  min_price: number
  began: number
  /** How long the next friend takes to come. */
  pace: number
  cuts: Cut[]
  /**
   * Once set, no time is left and no more friends come, so the price stands still.
   */
  ordered?: boolean
}

/**
 * Newest first. Nothing is removed, which keeps the ids that begin takes from the length unique.
 */
const bargains: Bargain[] = []

/** How much of the way down each friend goes; the first one is whoever started. */
const shares = [.2, .09, .13, .06, .11, .05, .08, .07, .04, .08, .05, .04]

/**
 * Rounds to cents after each calculation, so that tiny errors of floating point do not leave a
 * remainder to cut.
 */
const rounded = (price: number): number => Math.round(price * 100) / 100
export const wayDown = ({ goods, min_price }: Bargain): number => rounded(goods.price - min_price)
export const cutSoFar = ({ cuts }: Bargain): number => rounded(cuts.reduce((sum, { price }) => sum + price, 0))
export const priceNow = (bargain: Bargain): number => rounded(bargain.goods.price - cutSoFar(bargain))
export const secondsLeft = ({ began, ordered }: Bargain): number =>
  ordered ? 0 : Math.max(0, Math.ceil((began + day - Date.now()) / second))

function addCut(bargain: Bargain, { nickname, avatar_url }: Pick<Shopper, 'nickname' | 'avatar_url'>, shopper?: number): number {
  const left = rounded(wayDown(bargain) - cutSoFar(bargain))
  const share = shares[bargain.cuts.length]
  // The shares add up to 1. With 100 to go the first cut takes 20 and the second 9. After twelve
  // cuts the next one takes whatever rounding has left, and the minimum keeps the price from
  // falling below min_price.
  const price = Math.min(left, share ? rounded(wayDown(bargain) * share) : left)
  if (price > 0) bargain.cuts.push({ nickname, avatar_url, price, shopper })
  return price
}

/** Friends come by the clock, as long as there is something to cut. */
function letFriendsHelp(bargain: Bargain): Bargain {
  // Friends stop at the end of the day, even when the bargain is looked up much later.
  const until = Math.min(Date.now(), bargain.began + day)
  const came = () => bargain.cuts.filter(({ shopper }) => !shopper).length
  // Friend number n is due n paces after the start. With a pace of 15 seconds, a look after 47
  // seconds brings three. Cuts by real shoppers do not delay the next friend.
  while (!bargain.ordered && bargain.began + (came() + 1) * bargain.pace <= until) {
    // A cut of 0 adds no friend, so came would stand still and the loop would not end without this
    // break.
    if (!addCut(bargain, person(came() * 5 + bargain.id))) break
  }
  return bargain
}

/** Somebody's own cut. Nobody cuts the same price twice. */
export function help(bargain: Bargain, shopper: Shopper): number {
  const done = bargain.cuts.some(cut => cut.shopper === shopper.id)
  return done || !secondsLeft(bargain) ? 0 : addCut(bargain, shopper, shopper.id)
}

type Aim = Pick<Offer, 'goods' | 'min_price'>
/**
 * Makes no cut itself. The starter's own cut is a separate call, and should come first to get the
 * largest share.
 */
export function begin(shopper: Shopper, { goods, min_price }: Aim, began = Date.now(), pace = 15 * second): Bargain {
  const bargain = { id: 700 + bargains.length, shopper, goods, min_price, began, pace, cuts: [] }
  bargains.unshift(bargain)
  return bargain
}

export const bargainsOf = (shopper: Shopper | undefined): Bargain[] =>
  bargains.filter(bargain => bargain.shopper === shopper).map(letFriendsHelp)
/**
 * A finished or ordered bargain has 0 seconds left and drops out here.
 */
export const runningOn = (shopper: Shopper | undefined, goods_id: unknown): Bargain | undefined =>
  bargainsOf(shopper).find(bargain => bargain.goods.id === Number(goods_id) && secondsLeft(bargain))
export function findBargain(id: unknown): Bargain | undefined {
  const found = bargains.find(bargain => bargain.id === Number(id))
  return found && letFriendsHelp(found)
}

/** What a shopper may buy at the price that friends have reached. */
export const toBuy = (shopper: Shopper, id: unknown): Bargain | undefined =>
  bargainsOf(shopper).find(bargain => bargain.id === Number(id) && secondsLeft(bargain))

const [lin, , gao] = shoppers as [Shopper, Shopper, Shopper]
/**
 * The order matters: the shopper cuts first, then the friends of the time gone by catch up, and
 * ordered is set last because it would keep them away.
 */
const past = (shopper: Shopper, slug: string, min_price: number, age: number, pace: number, ordered = false): void => {
  const bargain = begin(shopper, { goods: goodsNamed(slug), min_price }, started - age, pace)
  addCut(bargain, shopper, shopper.id)
  letFriendsHelp(bargain)
  Object.assign(bargain, { ordered })
}
// Began nine days ago, but the day's limit lets in just four friends at five hours each.
past(lin, 'cushion', 39, 9 * day, 5 * hour)
past(lin, 'cup', 19.9, 6 * day, hour, true)
past(lin, 'lamp', 168, 3 * day, 7 * hour)
past(lin, 'headphones', 499, 5 * hour, 1.6 * hour)
past(lin, 'kettle', 149, hour, 2 * 60 * second)
past(gao, 'thermos', 59, 2 * hour, .7 * hour)
