import { makePhoneCall } from '@/platform/device'
import { showModal, showToast } from '@/platform/feedback'
import { navigateTo, redirectTo, reLaunch, splitAddress } from '@/platform/stack'
import { navigateToMiniProgram } from '@/platform/wechat'
import { routes } from '@/routes'
import { address } from './address'
import { central } from './store'
import { back, openTab } from './tabs'

/** A target that the operator chose on the server. */
export interface Link {
  /** "wxapp", "tel", "web", or how a page opens: "navigate" (as without any), "redirect", "switchTab", "reLaunch", "navigateBack". */
  open_type?: string
  url?: string
  page_url?: string
  appId?: string
  path?: string
  tel?: string
}

const openings: Record<string, (target: { url: string }) => unknown> = {
  redirect: redirectTo,
  reLaunch,
  switchTab: ({ url }) => openTab(url),
  navigateBack: () => back(),
}

/** Opens a web address in the viewer. */
export const openWeb = (url: string): Promise<void> => navigateTo({ url: address('/pages/web/web', { url }) })

/** Calls a number, or says why that can't be. */
export const call = (phoneNumber = ''): void => makePhoneCall({ phoneNumber, fail: ({ errMsg }) => showToast({ title: errMsg }) })

/** Phones have no conversation with the store inside the app; its web customer service takes the place, or else a call. */
export function contactStore(): void {
  const { option, contact_tel } = central.store ?? {}
  if (option?.web_service_url) void openWeb(option.web_service_url)
  else call(contact_tel)
}

/** Follows a link. One that leads nowhere does nothing. */
export function openLink({ open_type = '', url, page_url, appId, path = '', tel }: Link): void {
  const target = url || page_url || ''
  if (open_type === 'wxapp') {
    if (appId) openMiniProgram(appId, path)
  } else if (open_type === 'tel') {
    if (tel) call(tel)
  } else if (/^https?:\/\//i.test(target)) {
    void openWeb(target)
  } else if (target) {
    void (openings[open_type] ?? navigateTo)({ url: target })
  }
}

/** Follows a link of a picture or an icon in a page: pages open on top of the current one, whatever the link says. */
export const openOnTop = (link: Link): void => openLink({ ...link, open_type: link.open_type === 'wxapp' ? 'wxapp' : 'navigate' })

/** Opens one of the operator's WeChat mini programs, or says why that can't be. */
export function openMiniProgram(appId: string, path: string): void {
  navigateToMiniProgram({
    appId, path,
    fail: ({ errMsg }) => { if (!errMsg.endsWith('cancel')) showModal({ title: '提示', content: errMsg, showCancel: false }) },
  })
}

/** Follows a link inside a text from the server: a page of the client or a web address, nothing else. */
export function openTextLink(href: string): void {
  if (/^https?:\/\//i.test(href)) void openWeb(href)
  else if (splitAddress(href).route in routes) void navigateTo({ url: href })
}
