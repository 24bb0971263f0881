import { showActionSheet, showLoading, showModal, showToast, hideLoading } from '@/platform/feedback'
import { isLeft } from '@/platform/page'
import { navigateTo, redirectTo, reLaunch } from '@/platform/stack'
import { api } from './api'
import { getConfig } from './config'
import { openLink } from './link'
import { getauth } from './permission'
import type { PictureTable } from './records'
import { request } from './request'
import { rpx } from './rpx'
import { back, goHome } from './tabs'
import { central } from './store'
import { getUser, setUser } from './user'

/** The address of one of the store's interface pictures; none where the store has no such picture. */
function picture(...path: string[]): string | undefined {
  const entry = path.reduce<PictureTable | string | undefined>((table, name) => typeof table === 'object' ? table[name] : undefined, central.__wxapp_img ?? undefined)
  return typeof entry === 'object' && typeof entry.url === 'string' ? entry.url : undefined
}

/** A page that the shopper has left leads nowhere any more. */
const unlessLeft = <Target extends unknown[]>(go: (...target: Target) => Promise<void>) =>
  function (this: unknown, ...target: Target): Promise<void> { return isLeft(this) ? Promise.resolve() : go(...target) }

/** What every page and component carries. A member of the same name that a page declares itself wins. */
export const shared = {
  api, central, getConfig, getUser, setUser, request, picture, rpx, openLink, goHome, getauth,
  navigateTo: unlessLeft(navigateTo), redirectTo: unlessLeft(redirectTo), reLaunch: unlessLeft(reLaunch), navigateBack: unlessLeft(back),
  showToast, showModal, showLoading, hideLoading, showActionSheet,
}
export type Shared = typeof shared
