import { stopWith } from '@/platform/endings'
import { listOf, type Figure, type List } from './values'

/** Runs again and again until it is stopped or its owner ends, but not while it is still at work. Returns the stop. */
export function every(owner: object, milliseconds: number, run: () => void | Promise<void>): () => void {
  let atWork = false
  const timer = setInterval(() => {
    const work = atWork ? undefined : run()
    if (!work) return
    atWork = true
    void work.finally(() => { atWork = false })
  }, milliseconds)
  return stopWith(owner, () => clearInterval(timer))
}

export function after(owner: object, milliseconds: number, run: () => void): () => void {
  const timer = setTimeout(() => { stop(); run() }, milliseconds)
  const stop = stopWith(owner, () => clearTimeout(timer))
  return stop
}

/** How long a server in trouble is left alone: longer each time, up to a minute, and by no two phones alike. */
export const pauseAfter = (failures: number): number => Math.min(5000 * 2 ** failures, 30_000) * (1 + Math.random())

/** Tells the seconds that are left, each second down to 0. It follows the clock, so that a paused app doesn't show too much. */
export function countdown(owner: object, seconds: number, tick: (left: number) => void): () => void {
  const end = Date.now() + seconds * 1000
  const stop = every(owner, 1000, () => {
    const left = Math.max(0, Math.round((end - Date.now()) / 1000))
    if (left === 0) stop()
    tick(left)
  })
  return stop
}

export interface TimeLeft { d: number, h: string, m: string, s: string, content: string, content_1: string, content_ms: string }

/** The moment that servers write as year, month, day, hour, minute and second of the shopper's own time; 0 without one. */
export function momentOf(parts: List<Figure> | undefined): number {
  const [year, month = 1, ...rest] = listOf(parts).map(Number)
  const [day = 1, hour = 0, minute = 0, second = 0] = rest
  return year ? new Date(year, month - 1, day, hour, minute, second).getTime() : 0
}

/** The time left as servers count it. The days may be missing, however many there are. */
export type ServerTimeLeft = { days?: Figure, hours?: Figure, mins?: Figure, secs?: Figure } | string | null

/** When something ends of which the server tells the time left: it counts before the moment, which the phone's clock may have wrong. */
export function endOf(left: ServerTimeLeft | undefined, parts: List<Figure> | undefined): number {
  const moment = momentOf(parts)
  if (typeof left !== 'object' || !left) return moment
  const { days, hours, mins, secs } = left
  const [day, rest] = [86_400_000, ((Number(hours ?? 0) * 60 + Number(mins ?? 0)) * 60 + Number(secs ?? 0)) * 1000]
  if (Number.isNaN(rest)) return moment
  const whole = Number(days ?? (moment && Math.max(0, Math.round((moment - Date.now() - rest) / day))))
  return whole || rest ? Date.now() + whole * day + rest : 1 // long over: nobody waits for that again
}

/**
 * A moment that the server names, by the phone's clock, which may be wrong: `now` is the server's own time in the same answer.
 * Both are in seconds. Without a moment it is 0.
 */
export const byPhone = (moment: Figure | null | undefined, now: Figure | null | undefined): number =>
  Number(moment) ? Date.now() + (Number(moment) - (Number(now) || Date.now() / 1000)) * 1000 : 0

export const twoDigits = (value: number): string => String(Math.max(0, value)).padStart(2, '0')

export function timeLeft(seconds: number): TimeLeft {
  const left = Math.max(0, Math.floor(seconds))
  const d = Math.floor(left / 86400)
  const hours = Math.floor(left % 86400 / 3600)
  const [h, m, s] = [twoDigits(hours), twoDigits(Math.floor(left % 3600 / 60)), twoDigits(left % 60)]
  const days = d ? d + '天' : ''
  return {
    d, h, m, s,
    content: `${days}${h}小时${m}分${s}秒`,
    content_1: `${days}${h}:${m}:${s}`,
    content_ms: `${days}${d || hours ? h + ':' : ''}${m}:${s}`,
  }
}
