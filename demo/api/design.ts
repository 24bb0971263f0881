import { ok, type Endpoints } from '../answers.ts'
import { customPage } from '../data/custom-page.ts'
import { customDesigns, homeDesign, latestPurchase } from '../data/home-design.ts'
import { shopperOf } from '../shoppers.ts'

export const endpoints: Endpoints = {
  'default/index': ({ page_id = '-1', access_token }) => ok(page_id === '2' ? customPage(shopperOf(access_token)) : customDesigns[page_id]?.() ?? homeDesign(shopperOf(access_token))),
  'default/buy-data': () => {
    const { data, ...beside } = latestPurchase()
    return { ...ok(data), ...beside }
  },
}
