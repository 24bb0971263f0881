/*
 * Puts the shared tools and the actions of a page within reach of every component, and the actions
 * also into the methods of pages. The actions pass on whoever calls them, so that a request or an
 * opening is tied to that page. The type declaration for Vue is built from the same objects, so
 * templates and code see what equip installs.
 */
import type { App } from 'vue'
import { agrees, notice, showActionSheet, showLoading, showModal, showToast, warning } from '@/platform/feedback'
import { pageMethods, type Page } from '@/platform/page'
import { api } from './api'
import { getConfig } from './config'
import { openLink, openOnTop, type Link } from './link'
import { goHome, leadOn, navigateBack, navigateTo, redirectTo, reLaunch, type Target } from './navigation'
import { backdrop, picture } from './picture'
import { request, type RequestOptions } from './request'
import { rpx } from './rpx'
import { central } from './store'
import { getUser, setUser } from './user'

/** What a page or a part of one does in its own name. */
interface Acting {
  request<Data = unknown, Beside = unknown>(options: RequestOptions<Data, Beside>): void
  navigateTo(target: Target): Promise<void>
  redirectTo(target: Target): Promise<void>
  leadOn(target: Parameters<typeof leadOn>[1]): Promise<void>
  reLaunch(target: Parameters<typeof reLaunch>[1]): Promise<void>
  navigateBack(steps?: { delta?: number }): Promise<void>
  goHome(): void
  openLink(link: Link): void
  openOnTop(link: Link): void
}

/**
 * These have to be methods, not arrow functions: this is the page or component on which they are
 * called.
 */
const acting: Acting & ThisType<Page> = {
  // Inside the body the bare name means the imported function, not this method, so nothing calls
  // itself.
  request(options) { request(this, options) },
  navigateTo(target) { return navigateTo(this, target) },
  redirectTo(target) { return redirectTo(this, target) },
  leadOn(target) { return leadOn(this, target) },
  reLaunch(target) { return reLaunch(this, target) },
  navigateBack(steps) { return navigateBack(this, steps) },
  goHome() { goHome(this) },
  openLink(link) { openLink(this, link) },
  openOnTop(link) { openOnTop(this, link) },
}

const shared = {
  api, central, getConfig, getUser, setUser, picture, backdrop, rpx,
  showToast, warning, showModal, notice, agrees, showLoading, showActionSheet,
}

type Shared = typeof shared
declare module 'vue' {
  // A new entry in shared is typed by itself; a new action has to be declared in Acting too.
  interface ComponentCustomProperties extends Shared, Acting {}
}

/** Gives every page and component what all of them share. A member of the same name that a page declares itself wins. */
export function equip(app: App): void {
  Object.assign(app.config.globalProperties, shared, acting)
  Object.assign(pageMethods, acting)
}
