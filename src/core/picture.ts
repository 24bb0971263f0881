import { reactive, shallowRef } from 'vue'
import { afterDelicate } from '@/platform/http'
import { insist } from '@/platform/load'
import { follow } from './changes'
import type { PictureTable } from './records'
import { central } from './store'

/** Addresses that gave no picture. */
const lost = reactive(new Set<string>())

const signs = shallowRef<typeof import('./signs').signs>()
let loading = false

/** Our own drawing, if there is one. They are loaded when the first is missed. */
function sign(name: string): string | undefined {
  if (!signs.value && !loading) {
    loading = true
    void insist(() => import('./signs')).then(loaded => { signs.value = loaded.signs }, console.warn).finally(() => { loading = false })
  }
  return signs.value?.[name]
}

/** A picture's address, unless the picture can't be loaded. */
export const unlessLost = (url: string | undefined): string | undefined => url && !lost.has(url) ? url : undefined

/** A picture, or our own sign of that name where it is missing or can't be loaded. Mere decoration has no sign. */
export const orSign = (url: string | undefined, name: string): string | undefined => unlessLost(url) ?? sign(name)

/** One of the store's interface pictures, where the store has it and it can be loaded. */
export function storePicture(...path: string[]): string | undefined {
  const within = (entry: PictureTable[string], name: string) => typeof entry === 'object' ? entry?.[name] : undefined
  const url = [...path, 'url'].reduce(within, central.__wxapp_img)
  return typeof url === 'string' ? unlessLost(url) : undefined
}

/** The same, or else our own sign. Until the store's table is there, nothing is shown. */
export const picture = (...path: string[]): string | undefined =>
  central.__wxapp_img ? orSign(storePicture(...path), path.join('/')) : undefined

const asked = new Set<string>()
const arrived = reactive(new Set<string>())

/** Loads a picture before it is shown. */
export function loadAhead(url: string | undefined): void {
  if (!url || asked.has(url)) return
  asked.add(url)
  load(url)
}

const load = (url: string, pause?: number): void => afterDelicate(() =>
  void Object.assign(new Image(), { onload: () => arrive(url), onerror: () => lose(url, pause), src: url }))

/** When lost pictures are tried again, also where that was the last time. */
const tries = new Map<string, ReturnType<typeof setTimeout>>()

/**
 * A picture that doesn't come is tried again five times, out of sight and with longer and longer pauses: many are only late, and one that
 * the shop lacks must not flicker.
 */
function lose(url: string, pause = tries.has(url) ? Infinity : 10_000): void {
  lost.add(url)
  if (pause <= 160_000) tries.set(url, setTimeout(load, pause, url, 2 * pause))
}

function arrive(url: string): void {
  arrived.add(url)
  if (lost.delete(url)) showAgain(src => src === url)
}

/** Lets the places that a lost picture has left empty ask for it anew. Safari does so only where the address was gone. */
function showAgain(wanted: (src: string) => boolean): void {
  for (const shown of document.querySelectorAll<HTMLImageElement>('img[src]')) {
    const src = shown.getAttribute('src')!
    if (!shown.complete || shown.naturalWidth || !wanted(src)) continue
    shown.removeAttribute('src')
    shown.setAttribute('src', src)
  }
}

/**
 * A picture that lies behind a text, as a style. There is none until it has come, or where it is missing: the text needs a ground
 * colour then, under `:not([style*=url])`.
 */
export function backdrop(url: string | undefined): { backgroundImage: string } | undefined {
  loadAhead(url)
  return url && arrived.has(url) ? { backgroundImage: `url(${JSON.stringify(url)})` } : undefined
}

/**
 * A picture that can't be loaded leaves its place empty instead of showing the browser's sign for it, or to our own sign. Once the network
 * or the shopper is back it is tried again.
 */
export function watchPictures(): void {
  for (const event of ['load', 'error']) {
    document.addEventListener(event, ({ target }) => {
      if (!(target instanceof HTMLImageElement)) return
      target.toggleAttribute('data-broken', event === 'error')
      const src = target.getAttribute('src') ?? ''
      if (event === 'error') lose(src)
      else if (tries.delete(src)) arrive(src) // what comes out of sight alone, as beside a wrong `srcset`, would be tried for ever
    }, true)
  }
  const tryAgain = () => {
    tries.forEach(timer => clearTimeout(timer))
    for (const known of [lost, tries]) known.clear()
    for (const url of asked) if (!arrived.has(url)) load(url)
    showAgain(() => true)
  }
  addEventListener('online', () => afterDelicate(tryAgain))
  follow('client', [], () => lost.forEach(url => load(url)), { onReturn: true })
  // What was on its way when the page was left has told nobody of its end.
  addEventListener('pageshow', ({ persisted }) => { if (persisted) tryAgain() })
}
