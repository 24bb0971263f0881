import { getSystemInfo, openBrowser, openOutside } from '@/platform/device'
import { showModal, showToast } from '@/platform/feedback'
import type { Asker } from '@/platform/page'
import { api } from './api'
import { request } from './request'

interface Update {
  update_version?: string
  /** The version that the iOS app store is reviewing. */
  in_audit?: string
  ios_pkg_url?: string
  android_pkg_url?: string
  content?: string | null
}

const isOlder = (version: string, other: string): boolean => version.localeCompare(other, 'en', { numeric: true }) < 0

/** Asks for a newer client. `showLatest` also tells the shopper when there is none. */
export function checkForUpdate(asker: Asker, { showLatest }: { showLatest: boolean }): void {
  const { platform, version } = getSystemInfo()
  const ios = platform === 'ios'
  request<Update>(asker, {
    url: api.default.update_app,
    aside: !showLatest,
    success: ({ code, msg, data: { update_version, in_audit, ios_pkg_url, android_pkg_url, content } }) => {
      // Browsers load the newest client by themselves, and have nothing to install it with.
      const latest = platform === 'web' || !update_version || !isOlder(version, update_version) || (ios && version === in_audit)
      const url = (ios ? ios_pkg_url : android_pkg_url) ?? ''
      if (code === 0 && !latest && url.startsWith('https://')) return offer(url, content)
      if (showLatest) showToast({ title: code !== 0 ? msg : latest ? '已是最新版' : '有新版本，请到应用商店更新', duration: 3000 })
    },
  })
}

/** The phone's own installer or store takes the package and checks it; the client never runs what it has downloaded. */
function offer(url: string, content: Update['content']): void {
  showModal({
    title: '发现新版本',
    content,
    image: '/static/images/down.png',
    confirmText: '一键更新',
    more: { text: '重新下载', run: () => openOutside(url) }, // the phone's own browser takes up what got stuck
    success: ({ confirm }) => { if (confirm) openBrowser({ url }) },
  })
}
