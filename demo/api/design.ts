import { ok, type Endpoints } from '../answers.ts'
import { customDesigns, homeDesign, latestPurchase } from '../data/home-design.ts'

export const endpoints: Endpoints = {
  'default/index': ({ page_id = '-1' }) => ok((customDesigns[page_id] ?? (() => homeDesign(new Set())))()),
  'default/buy-data': () => {
    const { data, ...beside } = latestPurchase()
    return { ...ok(data), ...beside }
  },
}
