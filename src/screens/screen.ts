import type { Component } from 'vue'
import { isRoute } from '@/routes'
import NoScreen from './no-screen.vue'

const files = import.meta.glob<{ default: Component }>('./*/**/*.vue')

/** A page in place of one that can't be shown: it doesn't exist, isn't built yet, or its code didn't arrive. */
const instead = (offline: boolean): Component => ({ ...NoScreen, data: () => ({ offline }) })

/** The component of a route: `pages/order/order` is `src/screens/pages/order/order.vue`. A part of a page is no screen. */
export async function screen(route: string): Promise<Component> {
  const load = isRoute(route) ? files[`./${route}.vue`] : undefined
  if (!load) return instead(false)
  try {
    return (await load()).default
  } catch (error) {
    console.error(error)
    return instead(true)
  }
}
