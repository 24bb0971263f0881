import type { Link } from '@/core/link'
import type { ShareSetting, StoreRecord, User } from '@/core/records'

/** A picture with a text, both chosen by the operator. */
export interface IconLabel { icon?: string, text?: string }
export type Labels = Record<string, IconLabel | undefined>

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
  user_info?: (User & { level_name?: string, integral?: number | string }) | null
  order_count?: Record<string, number | string> | null
  orders?: Labels
  rent_order_count?: Record<string, number | string> | null
  rent_orders?: Labels
  wallet?: { is_wallet?: number, re?: number, is_menu?: number }
  wallets?: Labels
  setting?: { is_order?: number, is_rent?: number }
  style?: { top?: number | string, menu?: number | string }
  menus?: MenuEntry[]
  share_setting?: ShareSetting
  copyright?: Link & IconLabel & { is_phone?: number | string, phone?: string }
  user_center_bg?: string
  permission_list?: string[]
}

declare module '@/platform/storage' {
  interface Stored { PAGES_USER_USER: UserCentre }
}

/** What an entry of the menu does. */
export type Action = 'apply' | 'share' | 'wechat' | 'update' | 'open' | 'call' | 'contact' | 'clear'
export interface MenuItem { action: Action, text: string, entry: MenuEntry }

function actionOf({ id, open_type }: MenuEntry, { share_setting, user_info }: UserCentre, grid: boolean): Action | undefined {
  if (open_type === 'tel') return 'call'
  if (open_type === 'contact') return grid ? 'contact' : undefined
  if (open_type === 'no_navigator') return 'clear'
  if (open_type !== 'navigator') return undefined
  if (id === 'fenxiao') {
    if (!(Number(share_setting?.level) > 0)) return undefined
    return Number(user_info?.is_distributor) === 1 ? 'share' : 'apply'
  }
  if (id === 'update_wechat') return grid && !user_info ? undefined : 'wechat'
  return id === 'update' ? 'update' : 'open'
}

/** The menu as this shopper gets it. */
export function menuItems(centre: UserCentre): MenuItem[] {
  const grid = Number(centre.style?.menu) === 1
  return (centre.menus ?? []).flatMap(entry => {
    const action = actionOf(entry, centre, grid)
    if (!action) return []
    return [{ action, entry, text: action === 'apply' ? entry.name_1 || '成为分销商' : entry.name ?? '' }]
  })
}

/** The five cells of an order block, with the number of orders that wait in the first three. */
export function orderCells(labels: Labels | undefined, counts: UserCentre['order_count'], defaults: string[]) {
  return defaults.map((text, status) => {
    const label = labels?.['status_' + status]
    return { status, icon: label?.icon, text: label?.text || text, count: status < 3 ? Number(counts?.['status_' + status] ?? 0) : 0 }
  })
}

/** What the operator calls a distributor. */
export const distributorWord = (store: StoreRecord | null): string => store?.share_custom_data?.words?.share_name?.name || '分销商'
