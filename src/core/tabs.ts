import { currentPage, splitAddress, type OpenPage } from '@/platform/stack'
import type { TabEntry } from './records'
import { central } from './store'

/** The routes that the home page shows as views of its own, where the tab bar lists them. */
export const homeViews = ['pages/user/user', 'pages/cart/cart', 'pages/list/list', 'pages/cat/cat']

/** Whether the tab bar lists a route. */
export const inNav = (route: string): boolean =>
  central._navbar?.navs?.some(({ new_url }) => ('/' + (new_url ?? '')).includes(route)) ?? false

/** What a shared link adds to an address. */
const sharers = ['user_id', 'scene', 'uid']

function leadsTo({ new_url }: TabEntry, url: string): boolean {
  const [tab, page] = [splitAddress(new_url ?? ''), splitAddress(url)]
  return tab.route === page.route && Object.keys({ ...tab.options, ...page.options })
    .every(name => sharers.includes(name) || tab.options[name] === page.options[name])
}

const isHome = (url: string): boolean => splitAddress(url).route === 'pages/index/index'

/** Whether a page carries the tab bar: the home page, and what a tab opens over it. */
export const hasTabs = ({ url, below }: OpenPage): boolean => {
  const navs = central._navbar?.navs ?? []
  return navs.length > 0 && (isHome(url) || ((!below || isHome(below)) && navs.some(tab => leadsTo(tab, url))))
}

/** Whether a tab belongs to a link: the link holds the tab's address. */
export const isActive = ({ new_url }: TabEntry, link: string): boolean => ('/' + link).includes(new_url ?? '')

/** The title that the operator chose for a link. */
export const titleOf = (link: string): string | undefined =>
  central.titles.findLast(({ url, title }) => title && (url === link || '/' + url === link))?.title

/** Sets the title of the page on screen. */
export function setBarTitle(link?: string): void {
  const page = currentPage()
  if (!page) return
  const title = titleOf(link ?? page.route)
  if (link) page.navigation_bar.title = title ?? central.store?.name ?? ''
  else if (title) page.navigation_bar.title = title
}
