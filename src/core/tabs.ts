import { currentPage } from '@/platform/stack'
import type { TabEntry } from './records'
import { central } from './store'

/** The routes that the home page shows as views of its own, where the tab bar lists them. */
export const homeViews = ['pages/user/user', 'pages/cart/cart', 'pages/list/list', 'pages/cat/cat']

/** Whether the tab bar lists a route. */
export const inNav = (route: string): boolean =>
  central._navbar?.navs?.some(({ new_url }) => ('/' + (new_url ?? '')).includes(route)) ?? false

/** Whether a tab belongs to a link: the link holds the tab's address. */
export const isActive = ({ new_url }: TabEntry, link: string): boolean => ('/' + link).includes(new_url ?? '')

/** Sets the title of the page on screen: the store's page title list knows it by its link. */
export function setBarTitle(link?: string): void {
  const page = currentPage()
  if (!page) return
  const target = link ?? page.route
  const title = central.titles.findLast(({ url, title }) => title && (url === target || '/' + url === target))?.title
  if (link) page.navigation_bar.title = title ?? central.store?.name ?? ''
  else if (title) page.navigation_bar.title = title
}
