import { getUser } from '@/core/user'
import { noticeFailure } from '@/platform/feedback'
import { chooseLocation } from '@/platform/location'

interface Position { longitude: number | '', latitude: number | '' }
let chosen: Position & { shopper?: number } = { longitude: '', latitude: '' }

/** Where this shopper wants to fetch orders, for as long as the client runs. Empty until a place was chosen. */
export function position(): Position {
  const { shopper, ...place } = chosen
  return shopper === getUser()?.id ? place : { longitude: '', latitude: '' }
}

/** Lets the shopper choose the place that the pickup stores should be near to. `then` gets its address. */
export const choosePosition = (then: (address: string) => void): void => chooseLocation({
  success: ({ longitude, latitude, address, name }) => {
    chosen = { longitude, latitude, shopper: getUser()?.id }
    then(address || name)
  },
  fail: noticeFailure,
})
