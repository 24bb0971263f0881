import { backTo, currentPage, depth, navigateBack, navigateTo, reLaunch } from '@/platform/stack'
import type { TabEntry } from './records'
import { central } from './store'

const home = 'pages/index/index'

/** The routes that the home page shows as views of its own, where the tab bar lists them. */
export const homeViews = ['pages/user/user', 'pages/cart/cart', 'pages/list/list', 'pages/cat/cat']

/** Whether the tab bar lists a route. */
export const inNav = (route: string): boolean =>
  central._navbar?.navs?.some(({ new_url }) => ('/' + (new_url ?? '')).includes(route)) ?? false

/** Whether a tab belongs to a link: the link holds the tab's address. */
export const isActive = ({ new_url }: TabEntry, link: string): boolean => ('/' + link).includes(new_url ?? '')

const isHomeView = (link: string): boolean =>
  link.includes(home) || homeViews.some(route => link.includes(route) && inNav(route))

/** Sets the title of the page on screen: the store's page title list knows it by its link. */
export function setBarTitle(link?: string): void {
  const page = currentPage()
  if (!page) return
  const target = link ?? page.route
  const title = central.titles.findLast(({ url, title }) => title && (url === target || '/' + url === target))?.title
  if (link) page.navigation_bar.title = title ?? central.store?.name ?? ''
  else if (title) page.navigation_bar.title = title
}

/** Shows a link as a view of the home page, from any depth. A link that is no such view opens as a page. */
export function openTab(link: string, openPage = navigateTo): void {
  if (!isHomeView(link)) return void openPage({ url: link })
  central.__currentPage = link.startsWith('/') ? link : '/' + link
  if (!backTo(home)) void reLaunch({ url: '/' + home })
}

/** Leaves everything for the home page's first view. */
export const goHome = (): void => openTab('/' + home)

/** Leaves a page, for the home page where nothing lies below. */
export async function back(steps?: { delta?: number }): Promise<void> {
  if (depth.value > 1) await navigateBack(steps)
  else goHome()
}
