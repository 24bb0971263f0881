import { isSeen, type Asker, type Page } from '@/platform/page'
import { currentPage, depth } from '@/platform/stack'
import type { Address } from './address'
import { goHome, navigateBack, navigateTo, redirectTo, reLaunch } from './navigation'
import { central } from './store'

const home = '/pages/index/index'
const login = '/pages/login/login'

/** Pages that have got something to show, and those over which a login was opened before. */
const furnished = new WeakSet<Page>()
const interrupted = new WeakSet<Page>()

/** How many pages lie below a login that was opened over the page that asked for it. */
let waiting = 0

/** Notes that a page has got an answer. */
export function answered(asker: Asker): void {
  const page = currentPage()
  if (asker !== 'client' && page && isSeen(asker)) furnished.add(page)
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
  if (!page || '/' + page.route === login || !isSeen(asker)) return
  waiting = 0
  if ('/' + page.route === home) {
    central.__currentPage = home
    void navigateTo(asker, { url: login })
  } else if (furnished.has(page) && !interrupted.has(page)) {
    interrupted.add(page)
    waiting = depth.value
    void navigateTo(asker, { url: login })
  } else if (depth.value > 1) {
    void redirectTo(asker, { url: login })
  } else {
    void reLaunch(asker, { url: login, below: home })
  }
}

/** Leaves the login for the page that asked for it, or else for the home page. */
export function leaveLogin(asker: Asker): void {
  if (waiting && waiting === depth.value - 1) void navigateBack(asker)
  else goHome(asker)
  waiting = 0
}
