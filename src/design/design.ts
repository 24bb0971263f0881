import { timeLeft } from '@/core/timers'
import { isOn, listOf, placesOf } from '@/core/values'
import type { ActivityPopup, Countdown, Countdowns, Design, DesignBlock } from './records'

export const isBlockDesign = ({ status, template, module_list }: Design): boolean => status === 'diy' || (!module_list && Boolean(template))

/** The blocks of a design, each with settings, if empty ones, and with its countdowns. */
export const blocksOf = ({ template, time_all }: Design): DesignBlock[] => placesOf(template).map(([place, { type, param }]) => ({
  type,
  param: typeof param === 'object' && param ? param : {},
  countdowns: time_all?.[`${type}_${place}`]?.param,
}) as DesignBlock)

/** The popups of a design that have a picture and are switched on. */
export const popupsOf = ({ act_modal_list }: Design): ActivityPopup[] => listOf(act_modal_list)
  .map(popup => ({ ...popup, list: listOf(popup.list).filter(({ pic_url }) => pic_url) }))
  .filter(({ show, list }) => isOn(show) && list.length)

/** Leaves out popups that show once and have been let through already; of several for one page only the last comes. */
export function popupsToShow(list: ActivityPopup[], shown: Set<string>): ActivityPopup[] {
  return list.toReversed().filter(({ status, page_id }) => {
    if (shown.has(String(page_id)) && Number(status ?? 0) === 0) return false
    return shown.add(String(page_id))
  }).reverse()
}

/** What the server tells about the latest purchase. */
export interface Purchase { type?: string, url?: string, user?: string, avatar_url?: string, address?: string, content?: string }

/** The same for the ticker, with the time since then. */
export interface PurchaseBubble extends Purchase { time: string }

const shortened = (text: string | undefined, length: number): string =>
  text && text.length > length ? text.slice(0, length) + '...' : text ?? ''

export function purchaseBubble(purchase: Purchase, age: number): PurchaseBubble {
  const [minutes, seconds] = [Math.floor(age / 60) % 60, age % 60]
  return {
    ...purchase, user: shortened(purchase.user, 4), address: shortened(purchase.address, 7),
    time: (minutes ? minutes + '分' : '') + seconds + '秒',
  }
}

const secondsOf = (time: Countdown['time_list']): number => {
  const { d = 0, h = 0, m = 0, s = 0 } = time ?? {}
  return ((Number(d) * 24 + Number(h)) * 60 + Number(m)) * 60 + Number(s)
}

/**
 * The countdowns of a page's blocks: the seconds that the longest runs, and what brings all up to date when some of them have passed.
 * It tells whether one has ended since the last time.
 */
export function countdownsIn(blocks: DesignBlock[]): { longest: number, update(passed: number): boolean } {
  let before = 0
  const running: { record: Countdowns, begin: number, end: number }[] = []
  const add = (record: Countdowns, begin: number, seconds: number) => {
    if (seconds > 0) running.push({ record, begin, end: begin + seconds })
  }
  for (const { countdowns } of blocks) {
    if (!countdowns) continue
    const { time_list, start_time, end_time, list } = countdowns
    const first = secondsOf(time_list)
    add(countdowns, 0, first)
    if (Number(start_time) > 0) add(countdowns, first, Number(end_time) - Number(start_time)) // once begun, it runs to its end
    for (const { goods_list } of listOf(list)) for (const goods of listOf(goods_list)) add(goods, 0, secondsOf(goods.time_list))
  }
  return {
    longest: Math.max(0, ...running.map(({ end }) => end)),
    update(passed) {
      for (const { record, begin, end } of running) {
        if (passed < begin) continue
        record.time_list = timeLeft(end - passed)
        if (begin) record.start_time = 0
      }
      const ended = running.some(({ end }) => end > before && end <= passed)
      before = passed
      return ended
    },
  }
}
