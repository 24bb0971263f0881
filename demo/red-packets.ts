import { giveCoupon } from './data/coupons.ts'
import { person } from './people.ts'
import { shoppers, type Shopper } from './shoppers.ts'

const hour = 3_600_000
const turn = 20_000

type Guest = Pick<Shopper, 'nickname' | 'avatar_url'>

/** A red packet that friends split once all its places are taken. */
interface Packet {
  id: number
  started: number
  /** Whoever started it comes first. */
  guests: Guest[]
  /** Since when one more friend comes along every twenty seconds: somebody has told them. */
  told?: number
  split: boolean
}

/** What each place gets, in yuan. */
export const shares = [3.6, 2.4, 6.8, 4.5, 2.7]
export const total = 20

const packets: Packet[] = []

const put = (guests: Guest[], hours: number, split = false): void => {
  packets.push({ id: 801 + packets.length, started: Date.now() - hours * hour, guests, split })
}
const [lin] = shoppers
const people = (count: number) => Array.from({ length: count }, (_, at) => person(at * 5 + 2))
put(people(3), 2)
put([lin!, ...people(4)], 50, true)
put([lin!, ...people(1)], 30)
put(people(5), 20, true)

export const secondsLeft = ({ started }: Packet): number => Math.floor((started + 24 * hour - Date.now()) / 1000)
export const isOpen = (packet: Packet): boolean => !packet.split && secondsLeft(packet) > 0

/** Everybody who has an account here gets a coupon over the share. */
function split(packet: Packet): void {
  packet.split = true
  packet.guests.forEach((guest, place) => {
    const shopper = shoppers.find(shopper => shopper === guest)
    const sub_price = shares[place]!
    if (shopper) giveCoupon(shopper.id, { id: 900, name: '红包瓜分券', sub_price, min_price: leastFor(sub_price), mch_id: 0, days: 7 })
  })
}
/** The order from which such a coupon holds. */
export const leastFor = (share: number): number => Math.ceil(share) * 10

function moveOn(packet: Packet): Packet {
  while (isOpen(packet) && packet.told && Date.now() - packet.told > turn) {
    packet.told += turn
    packet.guests.push(person(packet.guests.length * 7 + packet.id))
    if (packet.guests.length === shares.length) split(packet)
  }
  return packet
}

export const findPacket = (id: unknown): Packet | undefined => {
  const packet = packets.find(packet => packet.id === Number(id))
  return packet && moveOn(packet)
}

/** The packet that a shopper has under way. */
export const ownPacket = (shopper: Shopper): Packet | undefined =>
  packets.find(packet => packet.guests[0] === shopper && isOpen(moveOn(packet)))

export function startPacket(shopper: Shopper): Packet {
  put([shopper], 0)
  const packet = packets.at(-1)!
  packet.told = packet.started
  return packet
}

export function joinPacket(packet: Packet, shopper: Shopper): void {
  packet.guests.push(shopper)
  packet.told ??= Date.now()
  if (packet.guests.length === shares.length) split(packet)
}
