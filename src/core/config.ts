import { httpRequest } from '@/platform/http'
import { storage, type Stored } from '@/platform/storage'
import { api } from './api'
import type { ShareSetting, StoreConfig, TabEntry } from './records'
import { envelopeOf } from './request'
import { version } from '@/platform/site'
import { central } from './store'
import { fieldsOf, listOf } from './values'

const waiting: ((config: StoreConfig) => void)[] = []

/** Hands over the store configuration: at once where one is stored, else as soon as the server has sent it. */
export function getConfig(callback: (config: StoreConfig) => void): void {
  const config = storage.get('STORE_CONFIG')
  if (config) callback(config)
  else waiting.push(callback)
}

/** The rules of distribution come with several answers. The store's own replace them all; what another one leaves out stays. */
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

type Key = 'STORE_CONFIG' | '_navbar' | 'NAVIGATION_BAR_COLOR'

/** The start's questions, by where their answers are stored. A shop may have none of what is `optional`. */
const questions: Record<Key, { url: string, optional?: true, stored?(): void }> = {
  STORE_CONFIG: {
    url: api.default.store,
    stored() {
      const config = storage.get('STORE_CONFIG') as StoreConfig
      if (config.share_setting) storage.set('SHARE_SETTING', fieldsOf(config.share_setting))
      showStored()
      for (const callback of waiting.splice(0)) callback(config)
    },
  },
  _navbar: { url: api.default.navbar },
  NAVIGATION_BAR_COLOR: { url: api.default.navigation_bar_color, optional: true },
}
const keys = Object.keys(questions) as Key[]

/** What is out of them. */
const asking = new Map<Key, Promise<void>>()

/** Asks one of them, once at a time. Nothing waits for the answers, a failure is silent, and an empty record replaces nothing. */
function ask(key: Key): Promise<void> {
  const { url, optional, stored } = questions[key]
  const answered = asking.get(key) ?? new Promise<void>((done, failed) => httpRequest({
    url,
    success: told => {
      const answer = envelopeOf(told)
      if (!answer) return failed()
      const { code, data } = answer
      if (code === 0 && Object.keys(data ?? {}).length) {
        storage.set(key, data as Stored[Key])
        stored?.()
      } else if (code === 0 && optional && !storage.get(key)) storage.set(key, {})
      done()
    },
    fail: failed,
  })).finally(() => asking.delete(key))
  asking.set(key, answered)
  return answered
}

/** Asks again for what didn't come with the start: without the tab bar nobody reaches the cart, without the rest there are no signs. */
export function askForMissing(): void {
  for (const key of keys) if (!storage.get(key)) void ask(key).then(showStored, () => {})
}

/** Fetches the store's configuration, tab bar and colours again. What doesn't come stays as it was. Tells whether the server answered. */
export async function getStoreData(): Promise<boolean> {
  const [config] = await Promise.allSettled(keys.map(ask))
  showStored()
  return config!.status === 'fulfilled'
}
