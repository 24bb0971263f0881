import { Capacitor } from '@capacitor/core'
import { nextTick, ref, shallowReactive, type Component } from 'vue'
import { turnTo } from './feedback'
import { followHistory, forget, note, type Place } from './history'
import type { Asker, Hooks, Page, Query } from './page'

export interface OpenPage extends Place {
  /** The address of the place below, where there is one. */
  below?: string
  component: Component
  vm?: Page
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
/** What tells all pages apart that the shopper can go back to, also those that aren't alive. */
export const placeIds = (): number[] => places.map(({ id }) => id)
/** Whether the page that was opened last isn't on the screen yet. */
const stillLoads = (): boolean => places.at(-1)?.id !== pages.at(-1)?.id
let load: (route: string, options: Query) => Promise<Component>
let base: PageBase = {}
let home = ''

const place = (url: string): Place => ({ id: Math.random(), url: url.startsWith('/') ? url : '/' + url })

export function splitAddress(url: string): { route: string, options: Query } {
  const [route = '', query = ''] = String(url).trim().replace(/^\/+/, '').split(/\?(.*)/s)
  return { route, options: Object.fromEntries(query.split('&').filter(Boolean).map(part => part.split(/=(.*)/s))) }
}

/** Runs the page base's hook and then the page's own. A fault in one page must not stop the stack. */
export function callHook<Name extends keyof Hooks>(
  page: OpenPage, name: Name, ...args: Parameters<Hooks[Name]>
): ReturnType<Hooks[Name]> | undefined {
  const { vm } = page
  if (!vm || !pages.includes(page)) return // a load handler may have led elsewhere
  try { base[name]?.(vm, ...args) } catch (error) { console.error(error) }
  if (pages.includes(page)) return runHook(vm, name, ...args)
}

/** Runs a page's own hook. The home page runs those of its views. */
export function runHook<Name extends keyof Hooks>(
  page: Page, name: Name, ...args: Parameters<Hooks[Name]>
): ReturnType<Hooks[Name]> | undefined {
  const own = page.$options[name] as ((...args: unknown[]) => ReturnType<Hooks[Name]>) | undefined
  try { return own?.apply(page, args) } catch (error) { console.error(error) }
}

function cover(page: OpenPage, covered: boolean): void {
  if (page.vm) page.vm.covered = covered
  callHook(page, covered ? 'onHide' : 'onShow')
}

function close(page: OpenPage): void {
  if (page.vm) page.vm.covered = true
  callHook(page, 'onUnload')
  pages.splice(pages.indexOf(page), 1)
}

/** Closes the pages below the one on screen. The way back opens them anew, unless it is to be forgotten. */
export function closeBelow({ forget = false } = {}): void {
  pages.slice(0, -1).reverse().forEach(close)
  if (forget && places.length > 1) void go(places.slice(-1))
}

/** Brings the screen in line with a list of places. */
async function show(next: Place[]): Promise<void> {
  places = next
  depth.value = next.length
  const top = next.at(-1)!
  const { route, options } = splitAddress(top.url)
  let page = pages.find(({ id }) => id === top.id)
  const component = page?.component ?? await load(route, options)
  if (places !== next) return // a later change came first
  const before = pages.at(-1)
  if (page && before === page) return
  const closed = pages.filter(({ id }) => !next.some(kept => kept.id === id)).reverse()
  if (before && !closed.includes(before)) cover(before, true)
  closed.forEach(close)
  turnTo(top.id, id => pages.some(page => page.id === id))
  noteSoon()
  if (page) return cover(page, false)
  page = shallowReactive<OpenPage>({ ...top, below: next.at(-2)?.url, component })
  pages.push(page)
  await nextTick()
  Object.assign(page.vm ?? {}, { route, options })
  callHook(page, 'onLoad', options)
  callHook(page, 'onShow')
  await nextTick()
  callHook(page, 'onReady')
}

function go(next: Place[]): Promise<void> {
  void note(next)
  return show(next)
}

/** Of all places the browser's history keeps the home page alone. The screen stays as it is. */
export function forgetPlaces(): Promise<void> {
  places = [place(home)]
  return forget(places[0]!)
}

export interface Target { url: string }

/** Opens a page on top of the current one. What leads back to it must not take its place, however deep it lies. */
export async function navigateTo({ url, leadsBack = false }: Target & { leadsBack?: boolean }): Promise<void> {
  const next = place(url)
  const shown = pages.at(-1)
  if (stillLoads()) {
    if (places.at(-1)!.url === next.url) return // a double tap
    if (shown && places.at(-2)?.id === shown.id) return redirectTo({ url }) // the shopper has changed their mind
  }
  await go([...leadsBack ? places : places.slice(0, deepest - 1), next])
}

/** Puts a page in the place of the current one. */
export const redirectTo = ({ url }: Target) => go([...places.slice(0, -1), place(url)])

/**
 * Gives a page the address of what it has become: loaded again, it must not do once more what it was opened to do. With another
 * page's address it goes on as it was.
 */
export function readdress(page: Page, { url }: Target): void {
  const { route, options } = splitAddress(url)
  if (route === page.route) page.options = options
  if (currentPage() === page && !stillLoads()) void go([...places.slice(0, -1), { ...places.at(-1)!, url }])
}

/** Closes every page and opens one; `below` waits under it and loads when the shopper goes back. */
export const reLaunch = ({ url, below }: Target & { below?: string }) => go([...below ? [place(below)] : [], place(url)])

export const navigateBack = ({ delta = 1 }: { delta?: number } = {}) => go(places.slice(0, Math.max(1, places.length - delta)))

/** Goes back to the nearest page that is wanted, from any depth. False: there is none. */
export function backTo(isWanted: (route: string, options: Query, below: number) => boolean): boolean {
  const at = places.findLastIndex(({ url }, below) => {
    const { route, options } = splitAddress(url)
    return isWanted(route, options, below)
  })
  if (at >= 0 && at < places.length - 1) void go(places.slice(0, at + 1))
  return at >= 0
}

interface Layer { close(): void, page?: Page }
const layers: Layer[] = []

/** Whether a layer lies in front of a page, by default the one on screen, or of a part of it. */
const liesOver = (below: Asker = currentPage() ?? 'client') => ({ page }: Layer): boolean =>
  !page || (below !== 'client' && below.$el.contains(page.$el))

const noteLayers = (): void => { if (places.length) void note(places) }

/** The next layer may come up in place of one that has closed. */
const noteSoon = (): void => void setTimeout(noteLayers, 100)

/** While a layer lies over the screen, the back button closes it instead of the page. Returns the release. */
export function closeOnBack(
  close: () => void,
  /** Where it is a part of a page: it counts while that page shows. */
  page?: Page,
): () => void {
  const layer = { close, page }
  layers.push(layer)
  noteLayers()
  return () => {
    if (layers.includes(layer)) layers.splice(layers.indexOf(layer), 1)
    noteSoon()
  }
}

/** Since when "back" has done nothing. */
let held = 0

/** For a moment "back" does nothing: what comes up must be read first. */
export const holdBack = (): void => { held = Date.now() }

/** Until the returned function is called, the back button leaves the page where it is. */
export function stayOn(page?: Page): () => void {
  let release = () => {}
  const stay = () => { release = closeOnBack(() => { holdBack(); stay() }, page) }
  stay()
  return () => release()
}

export const layerInFront = (below?: Asker): Layer | undefined => layers.findLast(liesOver(below))

/** Closes the layer in front, if there is one. A page that still loads over it goes first. */
function closeLayer(): boolean {
  if (Date.now() - held < 700) { // whoever goes on pressing hasn't read what has come up since
    holdBack()
    return true
  }
  if (places.length > 1 && stillLoads()) return false
  const layer = layerInFront()
  if (layer) layers.splice(layers.indexOf(layer), 1)
  layer?.close()
  return Boolean(layer)
}

/** The phone's own back button. False: there is nothing to go back to. */
export function goBack(): boolean {
  if (closeLayer()) return true
  if (places.length === 1) return false
  void navigateBack()
  return true
}

/** An address that others made: spaces before it don't count, and it never carries a login into the app. */
export function fromOutside(address: string): string {
  const [route = '', query = ''] = address.replace(/^(\s|%20|\/)+/, '').split(/\?(.*)/s)
  const rest = query.split('&').filter(part => part && !/^access_token(=|$)/i.test(decode(part))).join('&')
  return rest ? route + '?' + rest : route
}
const decode = (text: string) => { try { return decodeURIComponent(text) } catch { return text } }

export function startStack(options: { load: typeof load, base: PageBase, home: string }): Promise<void> {
  ({ load, base, home } = options)
  places = []
  let shown = Promise.resolve()
  followHistory({
    typed: () => place(fromOutside(location.hash.replace(/^#\/?/, '')) || home),
    arrive(list, isBack) {
      const next = list.filter(({ id }, at) => id !== list[at - 1]?.id)
      const leadsOn = !places.length || list.at(-1)!.id !== list.at(-2)?.id // no way forward leads to a layer that has closed
      // The way forward was written before a page below got another address.
      if (isBack ? !closeLayer() : leadsOn) shown = show(next.map(old => places.find(({ id }) => id === old.id) ?? old))
      void note(places)
    },
    layers: ({ id }) => id === pages.at(-1)?.id && !Capacitor.isNativePlatform() ? layers.filter(liesOver()).length : undefined,
  })
  return shown
}
