import { entriesOf, isRecord, recordsOf, type Countdown, type Countdowns, type DesignBlock, type LinkItem } from './host'
import type {
  ActivityPopup, BookingGoods, Category, FlashSale, GroupBuying, Module, ModuleSettings, PictureBlock, PurchaseBubble, ShopRow,
} from './records'
import type { StoreRecord } from '@/core/records'
import { timeLeft, type TimeLeft } from '@/core/timers'

/** A page as the operator designed it: a list of blocks (`status` "diy"), or a list of modules with their content beside it. */
export interface Design extends Partial<ReturnType<typeof designContent>> {
  status?: string
  /** The page's title. */
  info?: string
}

/** What a page shows of its design. */
export const designContent = () => ({
  template: '' as DesignBlock[] | '',
  time_all: {} as Countdowns,
  act_modal_list: [] as ActivityPopup[],
  module_list: [] as Module[],
  update_list: {} as Partial<ModuleSettings>,
  block_list: [] as PictureBlock[],
  nav_icon_list: [] as LinkItem[],
  nav_count: 1 as number | string,
  cat_list: [] as Category[],
  cat_goods_cols: 0 as number | string,
  miaosha: '' as FlashSale | '',
  pintuan: { goods_list: [] } as GroupBuying,
  yuyue: [] as BookingGoods[],
  mch_list: [] as ShopRow[],
  store: null as StoreRecord | null,
})

const fields = Object.keys(designContent()) as (keyof Design)[]

/** The fields that an answer brings; what it lacks stays as it is on the page. A list that isn't one is empty. */
export function contentOf(design: Design): Partial<Design> {
  const initial: Design = designContent()
  const read = (name: keyof Design) => {
    const value = design[name]
    if (Array.isArray(initial[name])) return recordsOf(value)
    return value ?? initial[name]
  }
  return Object.fromEntries(fields.filter(name => name in design).map(name => [name, read(name)]))
}

/** The blocks of a design, each with settings, if empty ones. */
export const blocksOf = ({ template }: Design): DesignBlock[] =>
  (entriesOf(template) as (DesignBlock | null)[]).map(block => ({ type: '', ...block, param: isRecord(block?.param) ? block.param : {} }))

export const isBlockDesign = ({ status }: Design): boolean => status === 'diy'

export const isShowing = ({ show }: ActivityPopup): boolean => Boolean(show) && Number(show) !== 0

/** Leaves out popups that never show, and those that show once and have been let through already. */
export function popupsToShow(list: ActivityPopup[], shown: Set<string>): ActivityPopup[] {
  return [...list].reverse().filter(({ status, page_id, show }) => {
    const seen = shown.has(String(page_id)) && Number(status ?? 0) === 0
    if (seen || show === false || Number(show) === 0) return false
    shown.add(String(page_id))
    return true
  }).reverse()
}

/** What the server tells about the latest purchase; `cha_time` is its age in seconds. */
export interface Purchase { type?: string, url?: string, user?: string, avatar_url?: string, address?: string, content?: string }

const shortened = (text = '', length: number): string => text.length > length ? text.slice(0, length) + '...' : text

export function purchaseBubble({ type, url, user, avatar_url, address, content }: Purchase, age: number): PurchaseBubble {
  const [minutes, seconds] = [Math.floor(age / 60) % 60, age % 60]
  return {
    time: (minutes ? minutes + '分' : '') + seconds + '秒',
    user: shortened(user, 4), address: shortened(address, 7), type, url, avatar_url, content,
  }
}

const secondsOf = ({ d = 0, h = '0', m = '0', s = '0' }: Partial<TimeLeft>): number => ((Number(d) * 24 + Number(h)) * 60 + Number(m)) * 60 + Number(s)

/** The countdowns of a page's blocks: the seconds that the longest runs, and what brings all up to date when some of them have passed. */
export function countdownsIn(all: Countdowns): { longest: number, update(passed: number): void } {
  const running: { record: { time_list?: Partial<TimeLeft> }, seconds: number }[] = []
  const add = (record: { time_list?: Partial<TimeLeft> }) => {
    const seconds = secondsOf(record.time_list ?? {})
    if (seconds > 0) running.push({ record, seconds })
  }
  for (const record of Object.values(all)) {
    if (!record?.param) continue
    add(record.param)
    for (const entry of recordsOf<{ goods_list?: unknown }>(record.param.list)) recordsOf<Countdown>(entry.goods_list).forEach(add)
  }
  return {
    longest: Math.max(0, ...running.map(({ seconds }) => seconds)),
    update(passed) {
      for (const { record, seconds } of running) record.time_list = timeLeft(seconds - passed)
    },
  }
}
