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

/** What is out of the start's questions, by address. */
const asking = new Map<string, Promise<void>>()

/** Asks one of them, once at a time. Nothing waits for the answers, a failure is silent, and an empty record replaces nothing. */
function ask<Data extends object>(url: string, store: (data: Data) => void, lack = (): void => {}): Promise<void> {
  const answered = asking.get(url) ?? new Promise<void>((done, failed) => httpRequest({
    url,
    success: told => {
      const answer = envelopeOf(told)
      if (!answer) return failed()
      if (answer.code === 0 && Object.keys(answer.data ?? {}).length) store(answer.data as Data)
      else if (answer.code === 0) lack()
      done()
    },
    fail: failed,
  })).finally(() => asking.delete(url))
  asking.set(url, answered)
  return answered
}

const questions = {
  STORE_CONFIG: () => ask(api.default.store, (config: StoreConfig) => {
    setShareSetting(config.share_setting)
    storage.set('STORE_CONFIG', config)
    showStored()
    const callbacks = waiting
    waiting = []
    for (const callback of callbacks) callback(config)
  }),
  _navbar: () => ask(api.default.navbar, (bar: Stored['_navbar']) => storage.set('_navbar', bar)),
  NAVIGATION_BAR_COLOR: () => ask(
    api.default.navigation_bar_color,
    (colors: Stored['NAVIGATION_BAR_COLOR']) => storage.set('NAVIGATION_BAR_COLOR', colors),
    () => { if (!storage.get('NAVIGATION_BAR_COLOR')) storage.set('NAVIGATION_BAR_COLOR', {}) }, // a shop may have chosen none
  ),
}

/** Asks again for what didn't come with the start: without the tab bar nobody reaches the cart, without the rest there are no signs. */
export function askForMissing(): void {
  for (const [key, question] of Object.entries(questions)) {
    if (!storage.get(key as keyof typeof questions)) void question().then(showStored, () => {})
  }
}

/** Fetches the store's configuration, tab bar and colours again. What doesn't come stays as it was. Tells whether the server answered. */
export async function getStoreData(): Promise<boolean> {
  const [config] = await Promise.allSettled(Object.values(questions).map(question => question()))
  showStored()
  return config!.status === 'fulfilled'
}
