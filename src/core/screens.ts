import type { Component } from 'vue'
import NoScreen from '@/components/no-screen.vue'

const files = import.meta.glob<{ default: Component }>('/src/{pages,mch,pt,miaosha,book,bargain,scratch,lottery,pond,step}/**/*.vue')

/** A page in place of one that can't be shown: it doesn't exist, isn't built yet, or its code didn't arrive. */
const instead = (offline: boolean): Component => ({ ...NoScreen, data: () => ({ offline }) })

/** The component of a route: `pages/order/order` is `src/pages/order/order.vue`. */
export async function screen(route: string): Promise<Component> {
  const load = files[`/src/${route}.vue`]
  if (!load) return instead(false)
  try {
    return (await load()).default
  } catch (error) {
    console.error(error)
    return instead(true)
  }
}
