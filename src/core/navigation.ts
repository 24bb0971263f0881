import { watch } from 'vue'
import { isSeen, type Asker, type Query } from '@/platform/page'
import * as stack from '@/platform/stack'
import { readAddress, sameAddress, type Address } from './address'
import { central } from './store'
import { leadsTo, viewOf } from './tabs'

/** Where pages lead. Whoever asks is named: what the shopper has left or covered leads nowhere any more. */
export interface Target { url: Address }

const home = 'pages/index/index'
const nowhere = Promise.resolve()

/** Opens a page on top of the current one. */
export const navigateTo = (asker: Asker, { url }: Target): Promise<void> =>
  isSeen(asker) ? stack.navigateTo({ url, leadsBack: url.startsWith('/pages/login/') }) : nowhere

/** Ends once a page that opens is there, or the shopper has gone back or elsewhere before it came. */
export function shownOrLeft(shown: Promise<void>): Promise<void> {
  const left = new Promise<void>(done => { watch(stack.depth, () => done(), { flush: 'sync', once: true }) })
  return Promise.race([shown, left])
}

/** Puts a page in the place of the current one. */
export const redirectTo = (asker: Asker, { url }: Target): Promise<void> => isSeen(asker) ? stack.redirectTo({ url }) : nowhere

/**
 * Leads further: to the page itself where it lies below, or in the place of the current one. It opens above the only page, so that "back"
 * finds that again, and above the others where it lies lowest: from there "back" would leave the shop. Only what `returns` goes there.
 */
export function leadOn(asker: Asker, { url, returns = false }: Target & { returns?: boolean }): Promise<void> {
  const isAlone = stack.depth.value === 1
  let isLowest = false
  const isIt = (route: string, options: Query, below: number): boolean => {
    const leads = leadsTo({ new_url: url }, sameAddress({ route, options }))
    isLowest = leads && !below && !isAlone && !returns && route !== home
    return leads && !isLowest
  }
  if (!isSeen(asker) || stack.backTo(isIt)) return nowhere
  return (isAlone || isLowest ? stack.navigateTo : stack.redirectTo)({ url })
}

/** Leads on to a list that may lie below: it takes its place there again, so that no further one piles up with each step. */
export async function returnTo(asker: Asker, { url }: Target): Promise<void> {
  if (!isSeen(asker)) return
  const { route } = stack.splitAddress(url)
  let found: Address | undefined
  stack.backTo((below, options) => {
    if (below === route) found = sameAddress({ route, options })
    return below === route
  })
  if (found !== url) await stack.redirectTo({ url })
}

/** Closes every page and opens one; `below` waits under it and loads when the shopper goes back. */
export const reLaunch = (asker: Asker, target: Target & { below?: Address }): Promise<void> =>
  isSeen(asker) ? stack.reLaunch(target) : nowhere

/** Replaces the page on screen by a fresh copy of itself. The asker's forgets who has shared it: that's no friend of the next shopper's. */
export async function loadRoute(asker: Asker): Promise<void> {
  const page = stack.currentPage()
  if (!page) return
  const { user_id, scene, ...options } = page.options
  await redirectTo(page, { url: sameAddress(isSeen(asker) ? { route: page.route, options } : page) })
}

/** Leaves a page, for the home page where nothing lies below. */
export async function navigateBack(asker: Asker, steps?: { delta?: number }): Promise<void> {
  if (!isSeen(asker)) return
  if (stack.depth.value > 1) await stack.navigateBack(steps)
  else goHome(asker)
}

const isHomeView = (link: string): boolean => link.includes(home) || viewOf(link) !== undefined

/** Shows a link as a view of the home page, from any depth. A link that is no such view opens as a page. */
export function openTab(asker: Asker, link: string, openPage = navigateTo): void {
  const url = readAddress(link)
  if (!isSeen(asker)) return
  if (!isHomeView(url)) return void openPage(asker, { url })
  central.__currentPage = url
  // The home page may show a design that somebody shared; "首页" leads to the shop's own.
  const fits = ({ page_id }: Query): boolean => !url.includes(home) || !page_id || page_id === '-1'
  if (!stack.backTo((route, options) => route === home && fits(options))) void stack.reLaunch({ url: '/' + home })
}

/** Leaves everything for the home page's first view. */
export const goHome = (asker: Asker): void => openTab(asker, '/' + home)

/** The phone's own back button. False: the shopper leaves the client. */
export function goBack(): boolean {
  if (stack.goBack()) return true
  const { route = home } = stack.currentPage() ?? {}
  if (route === home || route === 'pages/store-disabled/store-disabled') return false
  goHome('client')
  return true
}
