import { currentPage, splitAddress, type OpenPage } from '@/platform/stack'
import { readText } from './address'
import type { TabEntry } from './records'
import { central } from './store'

/** The routes that the home page shows as views of its own, where the tab bar lists them. */
export const viewRoutes = ['pages/user/user', 'pages/cart/cart', 'pages/list/list', 'pages/cat/cat']

/** The addresses of the tabs that are such views. Two may show one route: a list of teas, and one of cups. */
export const homeViews = (): string[] => [...new Set((central._navbar?.navs ?? [])
  .map(({ new_url }) => new_url ?? '')
  .filter(url => viewRoutes.includes(splitAddress(url).route)))]

/** What a shared link adds to an address, and a web page to its own once it has been opened. */
const added = ['user_id', 'scene', 'uid', 'opened']

/** Whether a tab and an address show the same, whoever has shared it. */
export function leadsTo({ new_url }: Pick<TabEntry, 'new_url'>, url: string): boolean {
  // Decoded first: a web address that came unencoded falls into parts at each "&", and is whole once its page has opened.
  const [tab, page] = [splitAddress(readText(String(new_url ?? ''))), splitAddress(readText(url))]
  return tab.route === page.route && Object.keys({ ...tab.options, ...page.options })
    .every(name => added.includes(name) || tab.options[name] === page.options[name])
}

/** The view that shows what a link leads to. A link that names only the route finds the first one of that route. */
export function viewOf(link: string): string | undefined {
  const { route, options } = splitAddress(link)
  const views = homeViews()
  return views.find(url => leadsTo({ new_url: url }, link))
    ?? (Object.keys(options).length ? undefined : views.find(url => splitAddress(url).route === route))
}

const isHome = (url: string): boolean => splitAddress(url).route === 'pages/index/index'

/** Whether a page carries the tab bar: the home page, and what a tab opens over it. */
export const hasTabs = ({ url, below }: OpenPage): boolean => {
  const navs = central._navbar?.navs ?? []
  return navs.length > 0 && (isHome(url) || ((!below || isHome(below)) && navs.some(tab => leadsTo(tab, url))))
}

/** Whether a tab shows what a link leads to. */
export const isActive = (tab: TabEntry, link: string): boolean => leadsTo(tab, viewOf(link) ?? link)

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
