import { ordersOf } from '@/buying/kinds'
import { loadOrder } from '@/buying/orders/load-order'
import { address } from '@/core/address'
import type { RequestOptions } from '@/core/request'
import { isOn, listOf } from '@/core/values'
import type { Page, ShareRecord } from '@/platform/page'
import type { GroupOrder } from './order'

/** What a page holds that shows one order of group buying. */
export const groupOrderState = () => ({ order_info: null as GroupOrder | null })
type GroupOrderPage = Page & ReturnType<typeof groupOrderState>

/** Asks for the order, as its buyer or as a clerk. Where it can't be shown, the shopper's own orders are. */
export function loadGroupOrder(page: GroupOrderPage, ask: Pick<RequestOptions, 'url' | 'data'>): void {
  void loadOrder<GroupOrder>(page, ask, order => { page.order_info = order }, ordersOf('group').list.route)
}

/** Whoever gets the order from a friend sees its group. One that was bought alone has none. */
export function shareGroupOrder({ order_info }: GroupOrderPage): ShareRecord | undefined {
  const goods = isOn(order_info?.is_group) ? listOf(order_info?.goods_list)[0] : undefined
  return goods && { title: goods.name, imageUrl: goods.goods_pic, path: address('/pt/group/details', { oid: order_info?.order_id }) }
}
