import screens from 'virtual:screens'
import type { Component } from 'vue'
import { readScene } from '@/core/address'
import { api } from '@/core/api'
import { requestEarly } from '@/core/request'
import type { Fields } from '@/platform/http'
import { insist } from '@/platform/load'
import type { Query } from '@/platform/page'
import { isRoute } from '@/routes'
import NoScreen from './no-screen.vue'

/** A page in place of one that can't be shown: it doesn't exist, isn't built yet, or its code didn't arrive. */
const instead = (offline: boolean): Component => ({ ...NoScreen, data: () => ({ offline }) })

/** What pages ask first, in their own words: it is asked while they still open. */
const questions: Record<string, (options: Query) => [url: string, data: Fields]> = {
  'pages/index/index': ({ page_id }) => [api.default.index, { page_id: page_id || '-1', in_audit: api.version }],
  'pages/goods/goods': ({ id, scene }) => [api.default.goods, { id: readScene(scene).gid ?? id }],
}

/** The component of a route: `pages/order/order` is `src/screens/pages/order/order.vue`. A part of a page is no screen. */
export async function screen(route: string, options?: Query): Promise<Component> {
  if (!isRoute(route)) return instead(false)
  const question = options && questions[route]?.(options)
  if (question) requestEarly(...question)
  const load = screens[route]
  if (!load) return instead(false)
  try {
    return (await insist(load)).default
  } catch (error) {
    console.error(error)
    return instead(true)
  }
}
