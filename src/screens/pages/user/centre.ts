import type { Link } from '@/core/link'
import type { ShareSetting, User } from '@/core/records'
import { isOn, listOf, numberOf, type Figure, type Flag, type List } from '@/core/values'

/** A picture with a text, both chosen by the operator. */
interface IconLabel { icon?: string, text?: string }
type Labels = Record<string, IconLabel | null | undefined>
type Counts = Record<string, Figure | null | undefined>

export interface MenuEntry {
  id?: string
  name?: string
  /** What the distribution entry says to somebody who isn't a distributor yet. */
  name_1?: string
  icon?: string
  url?: string
  open_type?: string
  tel?: string
}

/** What the server tells about the shopper's account and how the screen is laid out. */
export interface UserCentre {
  user_info?: User | null
  order_count?: Counts | null
  orders?: Labels | null
  rent_order_count?: Counts | null
  rent_orders?: Labels | null
  wallet?: { is_wallet?: Flag, re?: Flag, is_menu?: Flag } | null
  wallets?: Labels | null
  setting?: { is_order?: Flag, is_rent?: Flag } | null
  style?: { top?: Figure, menu?: Figure } | null
  menus?: List<MenuEntry>
  share_setting?: ShareSetting | null
  copyright?: Link & IconLabel & { is_phone?: Flag, phone?: string } | null
  user_center_bg?: string | null
  permission_list?: List<string>
}

declare module '@/platform/storage' {
  interface Stored { PAGES_USER_USER: UserCentre }
}

/** What an entry of the menu does. */
type Action = 'apply' | 'share' | 'wechat' | 'update' | 'open' | 'call' | 'contact' | 'clear'
export interface MenuItem { action: Action, text: string, entry: MenuEntry }

function actionOf({ id, open_type }: MenuEntry, { share_setting, user_info }: UserCentre, grid: boolean): Action | undefined {
  if (open_type === 'tel') return 'call'
  if (open_type === 'contact') return grid ? 'contact' : undefined
  if (open_type === 'no_navigator') return 'clear'
  if (open_type !== 'navigator') return undefined
  if (id === 'fenxiao') {
    if (!(numberOf(share_setting?.level) > 0)) return undefined
    return isOn(user_info?.is_distributor) ? 'share' : 'apply'
  }
  if (id === 'update_wechat') return grid && !user_info ? undefined : 'wechat'
  return id === 'update' ? 'update' : 'open'
}

/** How the menu looks. Of any other style there is none. */
const menuStyles: Record<string, 'list' | 'grid'> = { 0: 'list', 1: 'grid' }
export const menuStyle = ({ style }: UserCentre) => menuStyles[String(style?.menu)]

/** The menu as this shopper gets it. */
export function menuItems(centre: UserCentre): MenuItem[] {
  const style = menuStyle(centre)
  if (!style || !isOn(centre.wallet?.is_menu)) return []
  return listOf(centre.menus).flatMap(entry => {
    const action = actionOf(entry, centre, style === 'grid')
    return action ? [{ action, entry, text: action === 'apply' ? entry.name_1 || '成为分销商' : entry.name ?? '' }] : []
  })
}

/** The five cells of an order block, with the number of orders that wait in the first three. */
export function orderCells(labels: UserCentre['orders'], counts: UserCentre['order_count'], defaults: string[]) {
  return defaults.map((text, status) => {
    const label = labels?.['status_' + status]
    return { status, icon: label?.icon, text: label?.text || text, count: status < 3 ? numberOf(counts?.['status_' + status]) : 0 }
  })
}
