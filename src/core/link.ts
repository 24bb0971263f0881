import { settle } from '@/platform/callback'
import { makePhoneCall } from '@/platform/device'
import { noticeFailure, showToast } from '@/platform/feedback'
import { load } from '@/platform/load'
import type { Spot } from '@/platform/location'
import type { Asker } from '@/platform/page'
import { splitAddress } from '@/platform/stack'
import { isRoute } from '@/routes'
import { address, readAddress } from './address'
import { leadOn, navigateBack, navigateTo, openTab, reLaunch, type Target } from './navigation'
import { scanned } from './referrer'
import { central } from './store'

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

const openings: Record<string, (asker: Asker, target: Target) => unknown> = {
  redirect: leadOn,
  reLaunch,
  switchTab: (asker, { url }) => openTab(asker, url),
  navigateBack: asker => navigateBack(asker),
}

/** Opens a web address in the viewer. */
export const openWeb = (asker: Asker, url: string): Promise<void> => navigateTo(asker, { url: address('/pages/web/web', { url }) })

/** Calls a number, or says why that can't be. */
export const call = (phoneNumber = ''): void => makePhoneCall({ phoneNumber, fail: ({ errMsg }) => showToast({ title: errMsg }) })

/** Uses a part of the phone that few shoppers open, so that no first screen waits for its code. Without it there is a message. */
const withPart = <Part>(part: () => Promise<Part>, use: (part: Part) => void): void =>
  void settle(load(part).then(use), { fail: noticeFailure })

export const showPlace = ({ latitude = '', longitude = '', name, address }: Partial<Spot>): void =>
  withPart(() => import('@/platform/location'), ({ openLocation }) => openLocation({ latitude, longitude, name, address }))

/** Phones have no conversation with the store inside the app; its web customer service takes the place, or else a call. */
export function contactStore(asker: Asker): void {
  const { option, contact_tel } = central.store ?? {}
  if (option?.web_service_url) void openWeb(asker, option.web_service_url)
  else call(contact_tel)
}

/** Follows a link. One that leads nowhere does nothing. */
export function openLink(asker: Asker, { open_type = '', url, page_url, appId, path = '', tel }: Link): void {
  const target = [url, page_url].map(text => typeof text === 'string' ? text.trim() : '').find(Boolean) ?? ''
  if (open_type === 'wxapp') {
    if (appId) openMiniProgram(appId, path)
  } else if (open_type === 'tel') {
    if (tel) call(tel)
  } else if (/^https?:\/\//i.test(target)) {
    void openWeb(asker, target)
  } else if (target) {
    void (openings[open_type] ?? navigateTo)(asker, { url: readAddress(target) })
  }
}

/** Follows a link of a picture or an icon in a page: pages open on top of the current one, whatever the link says. */
export const openOnTop = (asker: Asker, link: Link): void =>
  openLink(asker, { ...link, open_type: link.open_type === 'wxapp' ? 'wxapp' : 'navigate' })

/** Opens one of the operator's WeChat mini programs, or says why that can't be. */
export const openMiniProgram = (appId: string, path: string): void =>
  withPart(() => import('@/platform/wechat'), ({ navigateToMiniProgram }) => navigateToMiniProgram({ appId, path, fail: noticeFailure }))

/** Follows a link inside a text from the server: a page of the client that needs no scanned code, or a web address, nothing else. */
export function openTextLink(asker: Asker, href: string): void {
  const { route } = splitAddress(href)
  if (/^\s*https?:\/\//i.test(href) || (isRoute(route) && !scanned.has(route))) openLink(asker, { url: href })
}
