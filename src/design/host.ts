import type { Link } from '@/core/link'
import type { TimeLeft } from '@/core/timers'
import { usePage, type Page } from '@/platform/page'

/** What the server tells about one block. Each kind of block has its own settings; every field may be missing. */
export type BlockSettings = Record<string, any>

export const isRecord = <Entry extends object>(value: unknown): value is Entry => typeof value === 'object' && value !== null

/** The entries of a list from a design; servers write one that has gaps as a record. What isn't a list is an empty one. */
export const entriesOf = (list: unknown): unknown[] => isRecord(list) ? Object.values(list) : []

/** The records of a list from a design. */
export const recordsOf = <Entry extends object>(list: unknown): Entry[] => entriesOf(list).filter(isRecord<Entry>)

/** Cards in groups: the browser lays out and paints a group only while it is near the screen. Smaller groups cost more to watch than they save. */
export const inGroups = <Card>(cards: Card[]): Card[][] => Array.from({ length: Math.ceil(cards.length / 6) }, (_, at) => cards.slice(at * 6, at * 6 + 6))

/** A block of a designed page. */
export interface DesignBlock { type: string, param?: BlockSettings }

/** A picture, an icon or a card that leads somewhere. */
export interface LinkItem extends Link { pic_url?: string, name?: string, title?: string }

/** The countdown of one goods: a label, and the time that is left. */
export interface Countdown { time_content?: string, time_list?: Partial<TimeLeft> }

/** The countdowns of a page's blocks by kind and position, as "miaosha_3". Each mirrors its block's settings. */
export type Countdowns = Record<string, { param?: {
  list?: { goods_list?: Countdown[] }[]
  /** Seconds until an activity starts and ends, for a block that counts down as a whole. */
  start_time?: number
  end_time?: number
  time_list?: Partial<TimeLeft>
} } | undefined>

/** The page that shows a design, as its blocks see it. */
export interface BlockHost extends Page {
  /** Whether there is a design to show: the first one is on its way, has come, or can't be had. */
  arrival: 'waiting' | 'here' | 'failed'
  template: DesignBlock[] | ''
  time_all: Countdowns
  /** The notice that shows in full, -1 for none. */
  show_notice: number
  /** The name of the video that plays, -1 for none. */
  play: string | number

  loadData(): void
  showNotice(template_index: number): void
  closeNotice(): void
  closeActModal(): void
  playVideo(name: string | number): void
  fullscreenchange(fullScreen: boolean): void
  /** Receives a coupon and marks it in every block that shows it. */
  receive(coupon_id: number | string): void
  /** Shows another category of a goods block. */
  catBind(cat_index: number, template_index: number): void
  /** Opens the page of a card in a goods block. */
  modalShowGoods(cat: number, goods: number, template_index: number): void
}

/** The page that a block stands on. */
export const useHost = (): BlockHost => usePage<BlockHost>()
