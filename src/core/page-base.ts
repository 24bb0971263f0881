import type { Page, Query } from '@/platform/page'
import type { PageBase } from '@/platform/stack'
import { windowOf } from '@/routes'
import { openLogin } from './ask-login'
import { askForMissing, getConfig } from './config'
import { openTab } from './navigation'
import { rememberReferrer, sendBinding } from './referrer'
import { setBarTitle, viewOf } from './tabs'

/** Every page starts the same way, whatever it does afterwards. */
function onLoad(page: Page, options: Query): void {
  const { route, navigation_bar: bar } = page
  bar.title = windowOf(route).title ?? ''
  getConfig(() => setBarTitle())

  if (route === 'pages/cart/cart' && viewOf(route)) return openTab(page, route)
  if (rememberReferrer(route, options).login) openLogin(page)
}

/** What got lost on an earlier page goes out again with this one. */
function onShow(): void {
  askForMissing()
  getConfig(sendBinding)
}

export const pageBase: PageBase = { onLoad, onShow }
