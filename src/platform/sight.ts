import { isSeen, type Asker } from './page'

const screenOf = (asker: Asker): Element | null | undefined => asker === 'client' ? null : asker.$el.parentElement?.closest('.screen')

/** Which part of a page is on the screen or near it, from 0 at its beginning to 1 at its end. */
export function partInSight(asker: Asker): { from: number, to: number } {
  if (!isSeen(asker)) return { from: Infinity, to: -Infinity }
  const { scrollTop, clientHeight, scrollHeight } = screenOf(asker) ?? { scrollTop: 0, clientHeight: 0, scrollHeight: 0 }
  if (!scrollHeight) return { from: 0, to: 1 }
  return { from: (scrollTop - 2 * clientHeight) / scrollHeight, to: (scrollTop + 3 * clientHeight) / scrollHeight }
}

/** A page that was closed is never scrolled again. */
export const nextScroll = (asker: Asker): Promise<unknown> =>
  new Promise(done => screenOf(asker)?.addEventListener('scroll', done, { once: true, passive: true }))

const nearEnd = new WeakSet<EventTarget>()

/**
 * Tells when somebody who scrolls comes near the end, once for each end. What stands at the end may change its height without that:
 * while a list is asked for and doesn't come, it even scrolls by itself.
 */
export function comesToEnd({ target }: Event, margin: number): boolean {
  const { scrollTop, clientHeight, scrollHeight } = target as HTMLElement
  const wasNear = nearEnd.delete(target!)
  const isNear = scrollHeight > 0 && scrollTop + clientHeight > scrollHeight - margin
  if (isNear) nearEnd.add(target!)
  return isNear && !wasNear
}

/** More has come into a list, or something else shows: whoever is near the end comes to a new one. */
export function moveEnd(part: Element): void {
  for (let around = part.parentElement; around; around = around.parentElement) nearEnd.delete(around)
}
