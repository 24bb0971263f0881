import { nextTick } from 'vue'
import { isSeen, type Asker } from './page'

const screenOf = (asker: Asker): Element | null | undefined => asker === 'client' ? null : asker.$el.parentElement?.closest('.screen')

/** Which part of a page is on the screen or near it, from 0 at its beginning to 1 at its end. */
export function partInSight(asker: Asker): { from: number, to: number } {
  if (!isSeen(asker) || document.hidden) return { from: Infinity, to: -Infinity }
  const { scrollTop, clientHeight, scrollHeight } = screenOf(asker) ?? { scrollTop: 0, clientHeight: 0, scrollHeight: 0 }
  if (!scrollHeight) return { from: 0, to: 1 }
  return { from: (scrollTop - 2 * clientHeight) / scrollHeight, to: (scrollTop + 3 * clientHeight) / scrollHeight }
}

/** A page that was closed is never scrolled again. */
export const nextScroll = (asker: Asker): Promise<unknown> =>
  new Promise(done => screenOf(asker)?.addEventListener('scroll', done, { once: true, passive: true }))

/** When a finger has last moved something, which may go on by itself. */
let moving = 0
const isMoving = () => Date.now() - moving < 100
const goOn = ({ type }: Event) => { if (type === 'touchmove' || isMoving()) moving = Date.now() }
for (const type of ['touchmove', 'scroll']) addEventListener(type, goOn, { capture: true, passive: true })

/** The smallest parts that are in sight, without what stays there when somebody scrolls. */
function partsBetween(top: number, bottom: number, around: Element): Element[] {
  return [...around.children].flatMap(part => {
    const place = part.getBoundingClientRect()
    if (place.bottom <= top || place.top >= bottom || /fixed|sticky/.test(getComputedStyle(part).position)) return []
    return part.childElementCount ? partsBetween(top, bottom, part) : part
  })
}

/** What was kept last on a page, and how far the page was scrolled then. */
const anchors = new WeakMap<Element, { part?: Element, place: number }>()

/**
 * What is in sight stays there while a list changes above it. Only the browsers of iPhones don't see to that by themselves. A list that
 * a finger has set going is left alone: it would stop.
 */
export function keepPlace(asker: Asker): void {
  if (isMoving() || CSS.supports('overflow-anchor', 'auto')) return
  const screen = screenOf(asker)
  if (!screen || screen.scrollTop <= 0) return
  const topOf = (part: Element) => part.getBoundingClientRect().top
  const parts = partsBetween(topOf(screen), screen.getBoundingClientRect().bottom, screen).map(part => {
    const range = new Range() // leaves what is taken out, even if that comes back elsewhere
    range.setStart(part, 0)
    return { part, range, top: topOf(part) }
  })
  // Until somebody scrolls it is the same part: what one answer takes out above it, the next one may bring back.
  const { part: anchor, place } = anchors.get(screen) ?? {}
  if (place === screen.scrollTop) parts.unshift(...parts.filter(({ part }) => part === anchor))
  void nextTick(() => {
    const kept = parts.find(({ part, range }) => range.startContainer === part && part.getClientRects().length)
    const moved = kept ? Math.round(topOf(kept.part) - kept.top) : 0
    if (moved) screen.scrollTop += moved
    anchors.set(screen, { part: kept?.part, place: screen.scrollTop })
  })
}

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
