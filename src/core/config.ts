import { httpRequest } from '@/platform/http'
import { storage, type Stored } from '@/platform/storage'
import { api } from './api'
import type { ShareSetting, StoreConfig, TabEntry } from './records'
import { envelopeOf } from './request'
import { version } from '@/platform/site'
import { central } from './store'
import { fieldsOf, listOf } from './values'

let waiting: ((config: StoreConfig) => void)[] = []

/** Hands over the store configuration: at once where one is stored, else as soon as the server has sent it. */
export function getConfig(callback: (config: StoreConfig) => void): void {
  const config = storage.get('STORE_CONFIG')
  if (config) callback(config)
  else waiting.push(callback)
}

/** The rules of distribution come with several answers. What one of them leaves out stays as it was. */
export function setShareSetting(setting: ShareSetting | null | undefined): void {
  storage.set('SHARE_SETTING', { ...storage.get('SHARE_SETTING') || {}, ...fieldsOf(setting ?? {}) })
  central.share_setting = storage.get('SHARE_SETTING') || null
}

/** Brings the central state in line with what is stored. */
export function showStored(): void {
  const config = storage.get('STORE_CONFIG')
  if (config) Object.assign(central, {
    store: config.store ?? null,
    __wxapp_img: config.wxapp_img || {},
    __wechat_mp_config: config.wechat_mp_config ?? null,
    permission_list: listOf(config.permission_list),
    titles: listOf(config.wx_bar_title),
    __in_audit: config.update_config?.in_audit === version,
  })
  central.share_setting = storage.get('SHARE_SETTING') || null
  central._navbar = { navs: listOf((storage.get('_navbar') || {}).navs).map(tab => fieldsOf<TabEntry>(tab)) }
  central._navigation_bar_color = storage.get('NAVIGATION_BAR_COLOR') || null
  central.__user_info = storage.get('USER_INFO') || null
}

/** Asks one of the start's questions. Nothing waits for the answers, and a failure is silent. */
const ask = <Data>(url: string, store: (data: Data) => void) => new Promise<void>((done, failed) => httpRequest({
  url,
  success: told => {
    const answer = envelopeOf(told)
    if (!answer) return failed()
    if (answer.code === 0 && answer.data) store(answer.data as Data)
    done()
  },
  fail: failed,
}))

let askingTabs: Promise<void> | undefined

const askTabs = (): Promise<void> => askingTabs ??= ask(api.default.navbar, (bar: Stored['_navbar']) => storage.set('_navbar', bar))
  .finally(() => { askingTabs = undefined })

/** Asks again for a tab bar that didn't come with the start: without it nobody reaches the cart. */
export function missTabs(): void {
  if (!storage.get('_navbar')) void askTabs().then(showStored, () => {})
}

/** Fetches the store's configuration, tab bar and colours again. What doesn't come stays as it was. Tells whether the server answered. */
export async function getStoreData(): Promise<boolean> {
  const answers = await Promise.allSettled([
    ask(api.default.store, (config: StoreConfig) => {
      setShareSetting(config.share_setting)
      storage.set('STORE_CONFIG', config)
      showStored()
      const callbacks = waiting
      waiting = []
      for (const callback of callbacks) callback(config)
    }),
    askTabs(),
    ask(api.default.navigation_bar_color, (colors: Stored['NAVIGATION_BAR_COLOR']) => storage.set('NAVIGATION_BAR_COLOR', colors)),
  ])
  showStored()
  return answers[0].status === 'fulfilled'
}
