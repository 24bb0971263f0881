/*
 * Answers the shop list and the single shop page. The list takes shopsNear for the given position,
 * keeps shops whose joined name and address contain the trimmed keyword, and pages them by six.
 */
import { ok, pageOf, refuse, type Endpoints } from '../answers.ts'
import { shops, shopsNear } from '../data/shops.ts'

export const endpoints: Endpoints = {
  'default/shop-list': ({ latitude, longitude, keyword = '', page }) => {
    const found = shopsNear(latitude, longitude).filter(({ name, address }) => (name + address).includes(keyword.trim()))
    return ok(pageOf(found, page, 6))
  },
  'default/shop-detail': ({ shop_id }) => {
    const shop = shops.find(({ id }) => id === Number(shop_id))
    return shop ? ok({ shop }) : refuse('这家门店已经搬走了')
  },
}
