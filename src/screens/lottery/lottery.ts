import { isSet, type Figure, type Flag, type List } from '@/core/values'

/** Where the lottery's screens lead to one another. */
export const ways = [
  { text: '抽奖会场', icon: 'lottery-list', url: '/lottery/index/index' },
  { text: '我的抽奖', icon: 'icon-bargain-my', url: '/lottery/prize/prize' },
] as const

/** A goods that is given away. */
export interface LotteryItem {
  id: Figure
  goods?: { cover_pic?: string, name?: string } | null
  /** How many take part, and how many pieces there are. */
  num?: Figure
  stock?: Figure
  original_price?: Figure
  /** In seconds since 1970. */
  end_time?: Figure
  /** 0: the shopper takes part already. */
  status?: Flag
}

/** Whether the shopper may still join. */
export const isOpen = ({ status }: { status?: Flag }): boolean => isSet(status)

export interface Player { avatar_url?: string, nickname?: string }

/** The shopper's part in a lottery. */
export interface Entry {
  id: Figure
  lottery_id?: Figure
  goods_id?: Figure
  attr?: string | List<unknown>
  /** 0: waits for the draw, 1: has won nothing, 2: has won, 3: the goods is ordered. */
  status?: Figure
  /** When it began or was drawn, in the server's words. */
  time?: string
  lucky_code?: Figure
  gift?: { cover_pic?: string, name?: string, original_price?: Figure } | null
  lottery?: { stock?: Figure } | null
  /** Friends who came along, and people who have won. */
  parent_num?: Figure
  pe_num?: Figure
}

/** The moment of the draw; none where nobody has told it. */
export const endOf = (item: Pick<LotteryItem, 'end_time'> | null): number | undefined => Number(item?.end_time) * 1000 || undefined

/** Days and hours; in the last hour minutes and seconds. */
export function restText(seconds: number): string {
  const [days, hours, minutes] = [Math.floor(seconds / 86_400), Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60]
  return days || hours ? `${days}天${hours}小时` : `${minutes}分${seconds % 60}秒`
}
