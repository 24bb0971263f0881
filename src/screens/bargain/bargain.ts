import { address, type Address } from '@/core/address'
import { isFree, isNone, numberOf, type Figure } from '@/core/values'

/** The pages between which the bar at the foot of the screen leads. */
export const ways = [
  { text: '砍价会场', icon: 'icon-bargain-list', url: '/bargain/list/list' },
  { text: '我的砍价', icon: 'icon-bargain-my', url: '/bargain/order-list/order-list' },
] as const

/** The mall's checkout takes a bargain at the price that friends have reached. */
export const bargainCheckout = (bargain_order_id: Figure): Address =>
  address('/pages/new-order-submit/new-order-submit', { mch_list: [{ mch_id: 0, goods_list: [{ bargain_order_id }] }] })

/** A moment by the phone's clock; none where nobody has told it. */
type Moment = number | undefined

/** The moment that is some seconds away. Countdowns follow it, whatever the app slept through. */
export const momentIn = (seconds: Figure | null | undefined): Moment =>
  seconds === undefined || seconds === null ? undefined : Date.now() + numberOf(seconds) * 1000
export const secondsTo = (moment: Moment, now: number): number | undefined =>
  moment === undefined ? undefined : Math.max(0, Math.round((moment - now) / 1000))

/** Whether a bargain still runs. Where nobody has told how long, its state does: 0 is running. */
export const isRunning = (seconds: number | undefined, status: Figure | undefined): boolean =>
  seconds === undefined ? !Number(status) : seconds > 0

/** Friends have cut all that can be cut. Where that is the whole price, servers may tell neither figure. */
export const isAtFloor = ({ price, min_price }: { price?: Figure, min_price?: Figure }): boolean =>
  isNone(min_price) ? isNone(price) : isFree(price, numberOf(min_price))
