import type { StoreRecord } from '@/core/records'
import { storage } from '@/platform/storage'

interface Label { name?: string, icon?: string }
type Labels = Record<string, Label | null | undefined>

/** What the operator calls things on the screens of distribution. */
export interface CustomWords { menus?: Labels | null, words?: Labels | null, share_name?: Label | null }

declare module '@/platform/storage' {
  interface Stored { CUSTOM: CustomWords }
}

const menus = {
  qrcode: '推广码', order: '分销订单', money: '分销佣金', cash: '提现明细', team: '我的团队',
  team_money: '团队奖金', month: '月度奖金', area: '区域代理奖金', shareholder: '股东分红',
}

const words = {
  parent_name: '推荐人', can_be_presented: '可提现佣金', cash: '提现',
  all_share_money: '累计佣金', order_money: '已结算佣金', order_money_un: '未结算佣金',
  already_presented: '已提现佣金', pending_money: '待打款佣金', user_instructions: '用户须知', apply_cash: '申请提现',
  cash_money: '提现金额', cash_type: '提现方式',
}

/** The operator's words and icons as the distribution centre last got them. Where one is missing, the usual one stands. */
export function labels() {
  const custom = storage.get('CUSTOM') || {}
  const word = ([key, usual]: [string, string]) => [key, custom.words?.[key]?.name || usual]
  const menu = ([key, usual]: [string, string]) => {
    const { icon, name } = custom.menus?.[key] ?? {}
    return [key, { icon: icon || `/static/images/share-${key}.png`, name: name || usual }]
  }
  return {
    words: Object.fromEntries(Object.entries(words).map(word)) as typeof words,
    menus: Object.fromEntries(Object.entries(menus).map(menu)) as Record<keyof typeof menus, { icon: string, name: string }>,
    share_name: custom.share_name?.name || '分销商',
  }
}

/** What the operator calls a distributor, for those who are none yet: they have no words of the centre. */
export const distributorWord = (store: StoreRecord | null): string => store?.share_custom_data?.words?.share_name?.name || '分销商'
