/** The browser's history: what only browsers teach. It knows lists of places, and nothing of pages. */

/** A place on the stack. Each entry of the history keeps the list up to its own place. */
export interface Place { id: number, url: string }

/** The list of the entry on show. An address that was typed, or a plain link, has none. */
export const kept = (): Place[] | null => Array.isArray(history.state) ? history.state as Place[] : null

/**
 * When the shopper last tapped, unless they have gone back since. "Back" passes over what a page has added without a tap: Chromium's
 * over the pages below, too, and Safari's, which forgets a tap after ten seconds, whatever the entry holds later.
 */
let tapped = -Infinity
export const hasTapped = (): boolean => performance.now() - tapped < 9000

/** How long the list is in the last entry that is known to be the client's. */
let furthest = 0
export const liesAhead = (length: number): boolean => furthest >= length

/** Goes through the history, which takes a moment. An address that is typed meanwhile has no list. */
const travel = (steps: number) => new Promise<void>(done => {
  const arrive = (): void => addEventListener('popstate', () => kept() ? done() : arrive(), { once: true })
  arrive()
  setTimeout(done, 2000)
  history.go(steps)
})

/** Brings the history in line with a list of places, from the lowest one that changes. */
async function write(next: Place[]): Promise<void> {
  const before = kept() ?? next
  const changed = next.findIndex(({ id }, at) => id !== before[at]?.id)
  const steps = (changed < 0 ? next.length : changed + 1) - before.length
  if (steps < 0) await travel(steps)
  // An address that was typed while the client wrote has made an entry without a list.
  if (!kept()) history.replaceState(next, '', '#' + next.at(-1)!.url)
  for (let count = Math.min(kept()!.length, next.length); count <= next.length; count++) {
    const list = next.slice(0, count)
    const { id, url } = list.at(-1)!
    if (count > kept()!.length && liesAhead(count) && !hasTapped()) await travel(1) // what lies ahead takes the list
    const top = kept()?.at(-1)
    if (top && count > kept()!.length) {
      history.pushState(list, '', '#' + url)
      furthest = count
    } else if (top?.id !== id || top.url !== url) history.replaceState(list, '', '#' + url)
  }
}

let written: Promise<void> | undefined

/** Writes one list after the other, as it stands by then. Meanwhile the screen doesn't follow the history. */
export function note(list: () => Place[]): Promise<void> {
  const turn = written = Promise.resolve(written).then(() => write(list())).catch(console.warn)
    .then(() => { if (written === turn) written = undefined })
  return turn
}

/** Keeps one entry alone; `other` is any other place. */
export async function forget(lowest: Place, other: Place): Promise<void> {
  await written
  furthest = 0
  await note(() => [lowest, other]) // a new entry ends the way forward
  await note(() => [lowest])
}

interface Traveller {
  /** What an entry leads to that the client didn't write: a plain link or a typed address. */
  typed(): Place
  /** Where such an entry lies. */
  below(): Place[]
  /** An address was typed while the client wrote. */
  open(place: Place): void
  /** The shopper has gone through the history to this list. */
  arrive(list: Place[]): void
}

/** Tells where the shopper goes in the history, and first of all where the client starts. */
export function followHistory({ typed, below, open, arrive }: Traveller): void {
  const look = (): void => {
    if (!kept()) {
      const list = [...below(), typed()]
      history.replaceState(list, '', '#' + list.at(-1)!.url)
      furthest = list.length
    }
    furthest = Math.max(furthest, kept()!.length)
    arrive(kept()!)
  }
  // When the browser brings the client back, another site may lie ahead.
  addEventListener('pagehide', () => { furthest = kept()?.length ?? 0 })
  // Rubbing a card open ends without a click, and a key without a pointer. Scrolling ends with neither.
  for (const end of ['pointerup', 'click']) {
    addEventListener(end, ({ isTrusted }) => { if (isTrusted) tapped = performance.now() }, true)
  }
  addEventListener('popstate', () => {
    if (written) {
      if (!kept()) open(typed())
      return
    }
    tapped = -Infinity
    look()
  })
  look()
}
