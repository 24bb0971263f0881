import { reactive, shallowRef } from 'vue'
import { insist } from '@/platform/load'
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
  Object.assign(new Image(), { onload: () => arrived.add(url), onerror: () => lost.add(url), src: url })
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
 * is back it is tried again.
 */
export function watchPictures(): void {
  for (const event of ['load', 'error']) {
    document.addEventListener(event, ({ target }) => {
      if (!(target instanceof HTMLImageElement)) return
      target.toggleAttribute('data-broken', event === 'error')
      if (event === 'error') lost.add(target.getAttribute('src') ?? '')
    }, true)
  }
  addEventListener('online', () => {
    lost.clear()
    asked.clear()
    for (const shown of document.querySelectorAll('img[data-broken][src]')) shown.setAttribute('src', shown.getAttribute('src') ?? '')
  })
}
