import { defineComponent, inject, onBeforeUnmount, watch, type ComponentOptions, type ComponentPublicInstance, type InjectionKey } from 'vue'
import type { Shared } from '@/core/main'
import { endTimers } from '@/core/timers'
import { closeOnBack } from './stack'

export type Query = Record<string, string | undefined>

/** What a page offers when it is shared. */
export interface ShareRecord {
  path: string
  title?: string
  imageUrl?: string
  /** WeChat gets the path as a page of this mini program. */
  card?: { appId: string, title: string }
}

/** Without colours of its own a page takes the store's. */
export interface NavigationBar { title: string, frontColor: string, backgroundColor: string, loading: boolean }

/** Fields that every page has, reactive because the screen shows them. */
const pageFields = () => ({
  /** Without a leading "/"; empty where the page stands inside another one. */
  route: '',
  options: {} as Query,
  navigation_bar: { title: '', frontColor: '', backgroundColor: '', loading: false } as NavigationBar,
  /** The pull-down refresh is running; the page ends it. */
  refreshing: false,
})

type PageMembers = Shared & ReturnType<typeof pageFields>

/** What the home page gives the pages that it shows as views of its own. */
interface ViewProps { /** The view's route. */ home_view?: string }

declare module 'vue' {
  interface ComponentCustomProperties extends PageMembers, Readonly<ViewProps> {}
  interface ComponentCustomProps extends ViewProps {}
  interface ComponentCustomOptions {
    onLoad?(options: Query): void
    onReady?(): void
    onShow?(): void
    onHide?(): void
    onUnload?(): void
    onPullDownRefresh?(): void
    onReachBottom?(): void
    onPageScroll?(event: { scrollTop: number }): void
    /** Without a record nothing is shared now. */
    onShareAppMessage?(): ShareRecord | void
    /** Sharing this page earns coupons once, and not each time. */
    shareCouponsOnce?: true
  }
}

export type Page = ComponentPublicInstance

/** Shows the beginning of a page again. */
export const scrollToTop = ({ $el }: Pick<Page, '$el'>): void => { $el.closest('.screen').scrollTop = 0 }

/** The shopper has left the page; an answer that was on its way may still reach it. */
export const isLeft = (page: unknown): boolean => Boolean((page as Partial<Page> | undefined)?.$?.isUnmounted)

const pageKey: InjectionKey<unknown> = Symbol('page')

/** The page that a part stands on: its fields and methods, live. */
export const usePage = <Host>() => inject(pageKey) as Host

/** While a part of a page is open, the back button closes it instead of the page. */
export function useBackButton(open: () => boolean, close: () => void): void {
  const page = inject(pageKey, undefined) as Page | undefined
  let release = (): void => {}
  watch(open, now => {
    release()
    release = now ? closeOnBack(close, page) : () => {}
  }, { immediate: true })
  onBeforeUnmount(() => release())
}

const everyPage: ComponentOptions = {
  props: { home_view: String },
  data: pageFields,
  provide() { return { [pageKey as symbol]: this } },
  beforeUnmount() { endTimers(this) },
}

/** A screen: data, lifecycle handlers and methods. Inside the home page its page handlers don't run. */
export const definePage = ((page: ComponentOptions) => defineComponent({
  ...page,
  mixins: [everyPage, ...(page.mixins ?? [])],
})) as typeof defineComponent
