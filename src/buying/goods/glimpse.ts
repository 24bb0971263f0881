import { readAddress, sameAddress } from '@/core/address'
import type { Figure, Flag } from '@/core/values'
import type { Page } from '@/platform/page'

/** What a card tells about its goods. The goods' page shows it until the record has come. */
export interface Glimpse { name?: string, pic_url?: string, price?: Figure, is_negotiable?: Flag }

let tapped: { url: string, glimpse: Glimpse } | undefined

/** A card of a goods was tapped, whose page opens at an address. */
export const leaveGlimpse = (url: string, { name, pic_url, price, is_negotiable }: Glimpse): void => {
  tapped = { url: readAddress(url), glimpse: { name, pic_url, price, is_negotiable } }
}

/** It is good for one page. Whatever leads to the same goods later has told nothing. */
export function glimpseFor(page: Page): Glimpse | null {
  const left = tapped
  tapped = undefined
  return left?.url === sameAddress(page) ? left.glimpse : null
}
