import type { Page, Query } from '@/platform/page'
import type { PageBase } from '@/platform/stack'
import { windowOf } from '@/routes'
import { readScene } from './address'
import { api } from './api'
import { openLogin } from './ask-login'
import { getConfig, missTabs } from './config'
import { openTab } from './navigation'
import { rememberReferrer } from './referrer'
import { request } from './request'
import { inNav, setBarTitle } from './tabs'
import { trigger } from './trigger'
import { getUser } from './user'

/** Every page starts the same way, whatever it does afterwards. */
function onLoad(page: Page, options: Query): void {
  const { route, navigation_bar: bar } = page
  bar.title = windowOf(route).title ?? ''
  getConfig(() => setBarTitle())

  if (route === 'pages/cart/cart' && inNav(route)) return openTab(page, route)
  if (route === 'lottery/goods/goods') reportLotterySharer(options)
  if (rememberReferrer(route, options).login) openLogin(page)
}

/** Invitations that the server can't put down to a shopper yet: somebody follows them without a login. They are told again with it. */
const invitations = new Set<Query>()

function reportLotterySharer(options: Query): void {
  const { id, user_id, scene } = options
  const { uid, gid } = readScene(scene)
  const data = user_id ? { user_id, lottery_id: id } : { user_id: uid, lottery_id: gid }
  if (data.user_id) invitations.add(options)
  request('client', {
    url: api.lottery.clerk, data, noHandlerFail: true,
    success: () => { if (getUser()) invitations.delete(options) },
  })
}
trigger.add('login', 'lottery', () => invitations.forEach(reportLotterySharer))

export const pageBase: PageBase = { onLoad, onShow: missTabs }
