/*
 * Answers with the design that page_id names, or the home design if there is none, and with the
 * latest purchase, whose remaining fields go beside the envelope's data.
 */
import { ok, type Endpoints } from '../answers.ts'
import { customDesigns } from '../data/custom-page.ts'
import { homeDesign, latestPurchase } from '../data/home-design.ts'
import { shopperOf } from '../shoppers.ts'

export const endpoints: Endpoints = {
  'default/index': ({ page_id = '-1', access_token }) => ok((customDesigns[page_id] ?? homeDesign)(shopperOf(access_token))),
  'default/buy-data': () => {
    const { data, ...beside } = latestPurchase()
    return { ...ok(data), ...beside }
  },
}
