import { isSeen, type Asker, type Page } from '@/platform/page'
import { backTo, currentPage, depth } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { sameAddress, type Address } from './address'
import { goHome, navigateTo, openTab, redirectTo, reLaunch } from './navigation'
import { central } from './store'

const home = '/pages/index/index'
const login = '/pages/login/login'

/** Pages that have got something to show. */
const furnished = new WeakSet<Page>()

/** Pages over which the login was opened. What they ask by themselves doesn't bring it back; the shopper's next tap may. */
const interrupted = new WeakSet<Page>()

/** What the shopper wanted to see and couldn't without a login. */
let wish: Address | undefined

export const forgetWish = (): void => { wish = undefined }

/** Notes that a page has got an answer. */
export function answered(asker: Asker): void {
  const page = currentPage()
  if (asker !== 'client' && page && isSeen(asker)) furnished.add(page)
}

/** Notes that the shopper does something on the page on screen. */
export function tapped(): void {
  const page = currentPage()
  if (page) interrupted.delete(page)
}

/** Replaces the page on screen, unless the target is there already. */
export function openInstead(url: Address): void {
  if ('/' + currentPage()?.route !== url) void redirectTo('client', { url })
}

/**
 * Opens the login. A page that has something to show waits below it with all that was entered. An empty one gives way,
 * so that leaving the login always leads somewhere.
 */
export function openLogin(asker: Asker): void {
  const page = currentPage()
  if (!page || '/' + page.route === login || !isSeen(asker) || interrupted.has(page)) return
  interrupted.add(page)
  storage.remove('reg_data') // whoever came with it has given up, and this may be somebody else
  if ('/' + page.route === home) {
    wish = central.__currentPage as Address
    central.__currentPage = home
    void navigateTo(asker, { url: login })
  } else if (furnished.has(page)) {
    wish = undefined
    void navigateTo(asker, { url: login })
  } else {
    wish = sameAddress(page)
    if (depth.value > 1) void redirectTo(asker, { url: login })
    else void reLaunch(asker, { url: login, below: home })
  }
}

/** Leaves the login, and what it led to, for the page that waits below or the one that gave way. */
export function leaveLogin(asker: Asker): void {
  if (!isSeen(asker)) return
  const url = wish
  wish = undefined
  if (!backTo(route => !route.startsWith('pages/login/'))) goHome(asker)
  if (url) openTab('client', url)
}
