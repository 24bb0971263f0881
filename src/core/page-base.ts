import type { Page, Query } from '@/platform/page'
import type { PageBase } from '@/platform/stack'
import { windowOf } from '@/routes'
import { readScene } from './address'
import { api } from './api'
import { openLogin } from './ask-login'
import { getConfig } from './config'
import { openTab } from './navigation'
import { rememberReferrer } from './referrer'
import { request } from './request'
import { inNav, setBarTitle } from './tabs'

/** Every page starts the same way, whatever it does afterwards. */
function onLoad(page: Page, options: Query): void {
  const { route, navigation_bar: bar } = page
  bar.title = windowOf(route).title ?? ''
  getConfig(() => setBarTitle())

  if (route === 'pages/cart/cart' && inNav(route)) return openTab(page, route)
  if (route === 'lottery/goods/goods') reportLotterySharer(options)
  if (rememberReferrer(route, options).login) openLogin(page)
}

function reportLotterySharer({ id, user_id, scene }: Query): void {
  const { uid, gid } = readScene(scene)
  const data = user_id ? { user_id, lottery_id: id } : { user_id: uid, lottery_id: gid }
  request('client', { url: api.lottery.clerk, data, noHandlerFail: true })
}

export const pageBase: PageBase = { onLoad }
