import { nextTick, ref, shallowReactive, type Component } from 'vue'
import type { Page, Query, ShareRecord } from './page'

/** A place on the stack. The browser keeps the whole list in each of its history's entries. */
interface Place { id: number, url: string }
export interface OpenPage extends Place { component: Component, vm?: Page, atEnd?: boolean }

interface Hooks {
  onLoad(options: Query): void
  onReady(): void
  onShow(): void
  onHide(): void
  onUnload(): void
  onPullDownRefresh(): void
  onReachBottom(): void
  onPageScroll(event: { scrollTop: number }): void
  onShareAppMessage(): ShareRecord | void
}

/** Runs before a page's own hook of the same name. */
export type PageBase = { [Name in keyof Hooks]?: (page: Page, ...args: Parameters<Hooks[Name]>) => void }

/** The pages that are alive, lowest first; App.vue draws them and shows the last. */
export const pages = shallowReactive<OpenPage[]>([])

/** The page on screen. */
export const currentPage = (): Page | undefined => pages.at(-1)?.vm

/** Browsers keep 50 entries; a page that is opened beyond this depth takes the top one's place. */
const deepest = 30

/** How many pages there are to go back through, the one on screen included. */
export const depth = ref(1)

let places: Place[] = []
let load: (route: string) => Promise<Component>
let base: PageBase = {}
let written: Promise<void> | undefined

const place = (url: string): Place => ({ id: Date.now() + Math.random(), url: url.startsWith('/') ? url : '/' + url })

export function splitAddress(url: string): { route: string, options: Query } {
  const [route = '', query = ''] = url.replace(/^\//, '').split(/\?(.*)/s)
  return { route, options: Object.fromEntries(query.split('&').filter(Boolean).map(part => part.split(/=(.*)/s))) }
}

/** Runs the page base's hook and then the page's own. A fault in one page must not stop the stack. */
export function callHook<Name extends keyof Hooks>(page: OpenPage, name: Name, ...args: Parameters<Hooks[Name]>): ReturnType<Hooks[Name]> | undefined {
  const { vm } = page
  if (!vm || !pages.includes(page)) return // a load handler may have led elsewhere
  const own = vm.$options[name] as ((...args: unknown[]) => ReturnType<Hooks[Name]>) | undefined
  try { base[name]?.(vm, ...args) } catch (error) { console.error(error) }
  if (!pages.includes(page)) return
  try { return own?.apply(vm, args) } catch (error) { console.error(error) }
}

/** Brings the screen in line with a list of places. */
async function show(next: Place[]): Promise<void> {
  places = next
  depth.value = next.length
  const top = next.at(-1)!
  const { route, options } = splitAddress(top.url)
  let page = pages.find(({ id }) => id === top.id)
  const component = page?.component ?? await load(route)
  if (places !== next) return // a later change came first
  const before = pages.at(-1)
  if (page && before === page) return
  const closed = pages.filter(({ id }) => !next.some(kept => kept.id === id)).reverse()
  if (before && !closed.includes(before)) callHook(before, 'onHide')
  for (const old of closed) {
    callHook(old, 'onUnload')
    pages.splice(pages.indexOf(old), 1)
  }
  if (page) return callHook(page, 'onShow')
  page = shallowReactive<OpenPage>({ ...top, component })
  pages.push(page)
  await nextTick()
  Object.assign(page.vm ?? {}, { route, options })
  callHook(page, 'onLoad', options)
  callHook(page, 'onShow')
  await nextTick()
  callHook(page, 'onReady')
}

/** What the browser keeps in each history entry: its own position and the whole list. */
interface Kept { at: number, places: Place[] }
const kept = () => history.state as Kept | null

/** Brings the browser's history in line with the list. */
async function write(): Promise<void> {
  const steps = places.length - 1 - kept()!.at
  if (steps < 0) await new Promise(done => { // going back is asynchronous
    addEventListener('popstate', done, { once: true })
    setTimeout(done, 300)
    history.go(steps)
  })
  const url = '#' + places.at(-1)!.url
  if (steps > 0) history.pushState({ at: kept()!.at + 1, places }, '', url)
  else if (kept()!.places !== places) history.replaceState({ at: kept()!.at, places }, '', url)
}

function go(next: Place[]): Promise<void> {
  const shown = show(next)
  const turn = written = Promise.resolve(written).then(write).catch(console.warn).then(() => { if (written === turn) written = undefined })
  return shown
}

export interface Target { url: string }

/** Opens a page on top of the current one. */
export async function navigateTo({ url }: Target): Promise<void> {
  const next = place(url)
  const top = places.at(-1)
  if (top?.url === next.url && pages.at(-1)?.id !== top.id) return // a double tap while the page loads
  await go([...places.slice(0, deepest - 1), next])
}

/** Puts a page in the place of the current one. */
export const redirectTo = ({ url }: Target) => go([...places.slice(0, -1), place(url)])

/** Closes every page and opens one; `below` waits under it and loads when the shopper goes back. */
export const reLaunch = ({ url, below }: Target & { below?: string }) => go([...below ? [place(below)] : [], place(url)])

export const navigateBack = ({ delta = 1 }: { delta?: number } = {}) => go(places.slice(0, Math.max(1, places.length - delta)))

const layers: (() => void)[] = []

/** While a layer lies over the page, the back button closes it instead of the page. Returns the release. */
export function closeOnBack(close: () => void): () => void {
  layers.push(close)
  return () => { if (layers.includes(close)) layers.splice(layers.indexOf(close), 1) }
}

/** The phone's own back button. False: there is nothing to go back to. */
export function goBack(): boolean {
  const close = layers.pop()
  if (close) close()
  else if (places.length > 1) void navigateBack()
  else return false
  return true
}

/** An address that others made never carries a login into the app. */
export function fromOutside(address: string): string {
  const [route = '', query = ''] = address.split(/\?(.*)/s)
  const rest = query.split('&').filter(part => part && !/^access_token(=|$)/i.test(decode(part))).join('&')
  return rest ? route + '?' + rest : route
}
const decode = (text: string) => { try { return decodeURIComponent(text) } catch { return text } }

export function startStack(options: { load: typeof load, base: PageBase, home: string }): Promise<void> {
  ({ load, base } = options)
  addEventListener('popstate', () => {
    if (written) return
    const at = kept()
    if (at && at.at < places.length - 1 && layers.length) {
      layers.pop()!()
      void go(places)
    } else if (at) {
      void show(at.places)
    } else { // a plain link or a typed address
      const next = [...places, place(fromOutside(location.hash.slice(1)))]
      history.replaceState({ at: next.length - 1, places: next }, '', '#' + next.at(-1)!.url)
      void show(next)
    }
  })
  const first = kept()?.places ?? [place(fromOutside(location.hash.slice(1)) || options.home)]
  if (!kept()) history.replaceState({ at: 0, places: first }, '', '#' + first[0]!.url)
  return show(first)
}
