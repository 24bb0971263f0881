import { watch } from 'vue'
import { stopWith } from '@/platform/endings'
import { isSeen, type Asker, type Page } from '@/platform/page'
import { backTo, currentPage, depth, pages, placeIds } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { sameAddress, type Address } from './address'
import { goHome, navigateTo, openTab, redirectTo, reLaunch, shownOrLeft } from './navigation'
import { central } from './store'

const home = '/pages/index/index'
const login = '/pages/login/login'

declare module '@/platform/storage' {
  interface Stored {
    /** What the shopper wanted to see and couldn't without a login. A browser may forget the page while the shopper looks up a code. */
    LOGIN_WISH: Address
  }
}

/** Pages that have got something to show. */
const furnished = new WeakSet<Page>()

/** Notes that a page has got an answer, or been filled in. */
export function furnish(asker: Asker): void {
  const page = currentPage()
  if (asker !== 'client' && page && isSeen(asker)) furnished.add(page)
}

/** Pages that lay there when the login opened. What they ask by themselves doesn't bring it back; the shopper's next tap may. */
let interrupted = new Set<number | undefined>()

/** The login that is about to show. */
let opening: Promise<void> | undefined

/** Notes that the shopper does something on the page on screen. */
export function tapped(): void {
  interrupted.delete(pages.at(-1)?.id)
}

/** Replaces the page on screen, unless the target is there already. */
export function openInstead(url: Address): void {
  if ('/' + currentPage()?.route !== url) void redirectTo('client', { url })
}

/**
 * Opens the login. A page that has something to show waits below it with all that was entered. An empty one gives way,
 * so that leaving the login always leads somewhere, and so does one that came up over a login. Tells whether the login comes.
 */
export function openLogin(asker: Asker): boolean {
  const page = currentPage()
  if (!page || '/' + page.route === login || !isSeen(asker) || opening || interrupted.has(pages.at(-1)?.id)) return Boolean(opening)
  storage.remove('reg_data') // whoever came with it has given up, and this may be somebody else
  storage.remove('CART_WISH') // so has whoever wanted it before
  const atHome = '/' + page.route === home
  const liesBelow = backTo(route => '/' + route === login)
  const waits = !liesBelow && furnished.has(page)
  const view = central.__currentPage
  storage.set('LOGIN_WISH', atHome ? view as Address : waits ? undefined : sameAddress(page))
  const leaveView = (): void => { if (atHome) central.__currentPage = home }
  if (liesBelow) leaveView()
  else {
    const shown = atHome || waits ? navigateTo(asker, { url: login })
      : depth.value > 1 ? redirectTo(asker, { url: login })
      : reLaunch(asker, { url: login, below: home })
    const there = [pages.at(-1)?.id, ...placeIds()]
    opening = shownOrLeft(shown).then(() => {
      opening = undefined
      if (central.__currentPage !== view) return // the shopper has chosen another one
      // Whoever goes back finds the home view, and no other login. The view would flash up if it came before the login.
      leaveView()
      interrupted = new Set(there)
    })
  }
  interrupted = new Set(placeIds())
  return true
}

interface Waiting { again(): void, end(): void }

/** What pages want to know and need a login for, by question. */
const waiting = new WeakMap<Page, Map<string, Waiting>>()

/** Lets a question wait until the shopper is back on its page. It ends with the page. */
export function waitForReturn(page: Page, question: string, wait: Waiting): void {
  const questions = waiting.get(page) ?? new Map<string, Waiting>()
  questions.set(question, wait)
  const leave = (how: keyof Waiting): void => {
    const all = [...questions.values()]
    questions.clear()
    for (const each of all) each[how]()
  }
  // Whoever goes back before the login shows has never left the page.
  void opening?.then(() => { if (isSeen(page)) leave('again') })
  if (waiting.has(page)) return
  waiting.set(page, questions)
  // What the page asks by itself goes first.
  const unwatch = watch(() => isSeen(page), seen => { if (seen) setTimeout(leave, 0, 'again') })
  stopWith(page, () => {
    unwatch()
    leave('end')
  })
}

/** A page asks by itself what still waits there. The result ends the older question. */
export function takeOver(page: Page, question: string): (() => void) | undefined {
  const older = waiting.get(page)?.get(question)
  waiting.get(page)?.delete(question)
  return older?.end
}

/** Leaves the login, and what it led to, for the page that waits below or the one that gave way. */
export function leaveLogin(asker: Asker): void {
  if (!isSeen(asker)) return
  const url = storage.get('LOGIN_WISH')
  storage.remove('LOGIN_WISH')
  interrupted.clear()
  const left = currentPage()?.route
  if (!backTo(route => route !== left && !route.startsWith('pages/login/'))) goHome(asker)
  if (url) openTab('client', url)
}
