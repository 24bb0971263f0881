import { findVariant, variantsOf, type Variant } from './data/goods-details.ts'
import { flashPrice, goodsNamed, money, type Goods } from './data/goods.ts'
import { orders, state } from './order-book.ts'

/** The flash sale runs around the clock, in slots of two hours, each with goods that sell out. Its times are in seconds. */

const length = 2 * 3600
const perDay = 24 * 3600 / length

export const serverTime = (): number => Math.floor(Date.now() / 1000)

export interface Slot { number: number, title: string, begins: number, ends: number }

/** Slots are numbered since 1970, when it was eight o'clock in China. */
const slot = (number: number): Slot => ({
  number, title: String((number + 4) % perDay * 2).padStart(2, '0') + ':00', begins: number * length, ends: (number + 1) * length,
})
export const runningSlot = (): Slot => slot(Math.floor(serverTime() / length))

/** The slots of today, or of a later day. */
export function slotsOn(days = 0): Slot[] {
  const first = Math.floor((runningSlot().number + 4) / perDay + days) * perDay - 4
  return Array.from({ length: perDay }, (_, at) => slot(first + at))
}

/** 0: has ended, 1: runs, 2: hasn't begun. */
export const stageOf = ({ begins, ends }: Slot): 0 | 1 | 2 => ends <= serverTime() ? 0 : begins <= serverTime() ? 1 : 2

/** A goods in one slot. */
export interface Offer {
  id: number
  goods: Goods
  slot: Slot
  price: number
  /** How many there are, and how many of them one order may hold; 0 is any number. */
  quota: number
  most: number
}

/** Some goods are in every slot, others take turns. */
const always = ['cup', 'candle', 'lamp', 'earbuds', 'notebook', 'perfume', 'lipstick'].map(goodsNamed)
const inTurn = [
  'orange', 'towel', 'thermos', 'honey', 'umbrella', 'cushion', 'coffee', 'clock', 'bowl', 'powerbank', 'cherry', 'blanket', 'kettle',
  'nuts', 'soap', 'bag', 'pan', 'cream', 'glass', 'speaker',
].map(goodsNamed)
const turn = 5

const offer = (slot: Slot, goods: Goods): Offer => ({
  id: slot.number * 100 + goods.id, goods, slot, price: flashPrice(goods.price),
  quota: 30 + goods.id * 7 % 8 * 10, most: goods.id % 3 * 2,
})

export const offersIn = (slot: Slot): Offer[] => {
  const first = slot.number * turn
  const own = Array.from({ length: turn }, (_, at) => inTurn[(first + at) % inTurn.length]!)
  return [...own, ...always].map(goods => offer(slot, goods))
}

/** A goods in the running slot, or in the next one that has it. */
export const offerOf = ({ id }: Pick<Goods, 'id'>): Offer | undefined => {
  const { number } = runningSlot()
  return Array.from({ length: perDay }, (_, at) => slot(number + at)).flatMap(offersIn).find(({ goods }) => goods.id === id)
}

/** An offer by its own id, or by that of its goods. */
export function findFlashOffer(id: string | number | undefined): Offer | undefined {
  const number = Math.floor(Number(id) / 100)
  return number ? offersIn(slot(number)).find(offer => offer.id === Number(id)) : offerOf({ id: Number(id) })
}

/** How much of a goods others buy: of some all that there are, long before the slot ends. */
const appetites = [0.3, 0.4, 0.45, 0.5, 0.6, 0.65, 0.7, 0.8, 1.1, 1.8]

/** How many are gone. They go fast at first. */
export function soldOf({ goods, slot, quota }: Offer): number {
  const share = Math.min(1, Math.max(0, serverTime() - slot.begins) / length)
  const appetite = appetites[(slot.number + goods.id * 7) % appetites.length]!
  const inSlot = ({ added }: { added: Date }) => Math.floor(added.getTime() / 1000 / length) === slot.number
  const bought = orders.filter(order => order.kind === 'flash' && order.state !== state.cancelled && inSlot(order))
    .flatMap(({ lines }) => lines).reduce((sum, line) => sum + (line.goods_id === goods.id ? line.num : 0), 0)
  return Math.min(quota, Math.floor(quota * appetite * Math.sqrt(share)) + bought)
}
export const leftOf = (offer: Offer): number => offer.quota - soldOf(offer)

/** What a choice costs in the sale. Choices that cost more than the goods itself do so here, too. */
export const salePrice = ({ goods, price }: Offer, variant: Variant): number => variant.price - goods.price + price

/** What the client wants to know of a choice. Without one it is the cheapest. */
export function saleFigures(offer: Offer, attr_ids: number[] = variantsOf(offer.goods)[0]!.attr.map(({ attr_id }) => attr_id)) {
  const variant = findVariant(offer.goods.id, attr_ids)
  if (!variant) return
  const rest = Math.min(leftOf(offer), variant.num)
  return { price: money(salePrice(offer, variant)), miaosha_num: rest, rest_num: rest, is_member_price: false, pic: variant.pic }
}
