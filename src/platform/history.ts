/** Keeps the browser's history in line with a list of places. It knows nothing of pages. */

/**
 * A place on the stack. Each entry of the history keeps the list up to its own place, which stands there once more for each layer over it,
 * for "back" to take.
 */
export interface Place { id: number, url: string }

interface Traveller {
  /** What an entry leads to that the client didn't write: a plain link or a typed address. */
  typed(): Place
  /** The shopper has gone through the history to this list, or entered an address. */
  arrive(list: Place[], isBack: boolean): void
  /** How many layers lie over a place; nothing where it isn't on the screen. */
  layers(place: Place): number | undefined
}
let traveller: Traveller

/** The list of the entry on show. Safari's `history.state` may stand still when the client itself has gone back. */
let entry: Place[] = []

/**
 * When the shopper last tapped, unless they have gone back since. "Back" passes over what a page has added without a tap: Chromium's
 * over the pages below, too, and Safari's, which forgets a tap after ten seconds, whatever the entry holds later.
 */
let tapped = -Infinity
const hasTapped = (): boolean => performance.now() - tapped < 9000

/** How long the list is in the last entry that is known to be the client's. */
let furthest = 0

/** Safari refuses more than 100 lists in half a minute. */
function put(list: Place[], isNew = false): void {
  history[isNew ? 'pushState' : 'replaceState'](list, '', '#' + list.at(-1)!.url)
  entry = list
  if (isNew) furthest = list.length
}

/** Goes through the history, which takes a moment. */
const travel = (steps: number) => new Promise<void>(done => {
  addEventListener('popstate', () => done(), { once: true })
  setTimeout(done, 2000)
  history.go(steps)
})

/**
 * The places with their layers. Only the one on the screen loses any, and it gets more only while nothing lies above it: they would push
 * that up. Without a tap they take no more entries than lie ahead.
 */
function withLayers(places: Place[]): Place[] {
  const list: Place[] = []
  for (const place of places) {
    const there = entry.filter(({ id }) => id === place.id).length || 1
    const most = place !== places.at(-1) ? there : hasTapped() ? Infinity : Math.max(1, furthest - list.length)
    const layers = (place === places.at(-1) || hasTapped() ? traveller.layers(place) : undefined) ?? there - 1
    list.push(...Array<Place>(Math.min(1 + layers, most)).fill(place))
  }
  return list
}

/** Brings the history in line with a list of places, from the lowest one that changes. */
async function write(places: Place[]): Promise<void> {
  const next = withLayers(places)
  const changed = next.findIndex(({ id }, at) => id !== entry[at]?.id)
  const steps = (changed < 0 ? next.length : changed + 1) - entry.length
  if (steps < 0) await travel(steps)
  for (let count = Math.min(entry.length, next.length); count <= next.length; count++) {
    if (count > entry.length && count <= furthest && !hasTapped()) await travel(1) // what lies ahead takes the list
    count = Math.min(count, entry.length + 1) // the shopper may have gone back meanwhile
    const list = next.slice(0, count)
    const { id, url } = list.at(-1)!
    const top = entry.at(-1)!
    if (count > entry.length) put(list, true)
    else if (top.id !== id || top.url !== url) put(list)
  }
}

let written: Promise<void> | undefined

/** Writes one list of places after the other. Meanwhile the screen doesn't follow the history. */
export function note(places: Place[]): Promise<void> {
  const turn = written = Promise.resolve(written).then(() => write(places)).catch(console.warn)
    .then(() => { if (written === turn) written = undefined })
  return turn
}

/** Keeps one entry alone. */
export async function forget(lowest: Place): Promise<void> {
  await written
  furthest = 0
  await note([lowest, { ...lowest, id: 0 }]) // a new entry ends the way forward
  await note([lowest])
}

/** Tells where the shopper goes in the history, and first of all where the client starts. */
export function followHistory(whose: Traveller): void {
  traveller = whose
  const { typed, arrive } = whose
  // When the browser brings the client back, another site may lie ahead.
  addEventListener('pagehide', () => { furthest = entry.length })
  // Rubbing a card open ends without a click, and a key without a pointer. Scrolling ends with neither.
  for (const end of ['pointerup', 'click']) {
    addEventListener(end, ({ isTrusted }) => { if (isTrusted) tapped = performance.now() }, true)
  }
  addEventListener('popstate', ({ state }) => {
    const before = entry
    const isOwn = Array.isArray(state)
    // The address on show was entered once more, or Safari has lost the second of two quick swipes.
    if (!isOwn && new URL('#' + before.at(-1)!.url, location.href).href === location.href) return put(before)
    if (isOwn) entry = state
    else put([...before, typed()])
    furthest = isOwn ? Math.max(furthest, entry.length) : entry.length
    if (written && isOwn) return
    tapped = -Infinity
    // No way forward ends at a layer that has closed.
    const isClosed = entry.length > before.length && entry.at(-1)!.id === entry.at(-2)?.id
    if (isClosed && furthest > entry.length) return history.go(1)
    arrive(entry, entry.length < before.length)
  })
  put(Array.isArray(history.state) ? history.state : [typed()])
  furthest = entry.length
  arrive(entry, false)
}
