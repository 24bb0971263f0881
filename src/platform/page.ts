import {
  defineComponent, getCurrentInstance, inject, watch, type ComponentOptions, type ComponentPublicInstance, type InjectionKey,
} from 'vue'
import { end } from './endings'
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
interface NavigationBar { title: string, frontColor: string, backgroundColor: string, loading: boolean }

/** Fields that every page has, reactive because the screen shows them. */
const pageFields = () => ({
  /** Without a leading "/"; empty where the page stands inside another one. */
  route: '',
  options: {} as Query,
  navigation_bar: { title: '', frontColor: '', backgroundColor: '', loading: false } as NavigationBar,
  /** The pull-down refresh is running; the page ends it. */
  refreshing: false,
  /** Another page lies over it, or it is a view of the home page and another view shows. */
  covered: false,
  /** What the page has to show didn't come. */
  failed: false,
  /** Questions without a good answer, by their address: what the server said, or nothing where that got lost. */
  refusals: {} as Record<string, string>,
})

/** What a page hears, and what it is asked. */
export interface Hooks {
  onLoad(options: Query): void
  onReady(): void
  onShow(): void
  onHide(): void
  onUnload(): void
  onPullDownRefresh(): void
  onReachBottom(): void
  onPageScroll(event: { scrollTop: number }): void
  /** Tells what is shared and changes nothing. Without a record there is nothing to share now. */
  onShareAppMessage(): ShareRecord | void
}

declare module 'vue' {
  interface ComponentCustomProperties extends ReturnType<typeof pageFields> {}
  interface ComponentCustomOptions extends Partial<Hooks> {
    /** Sharing this page earns coupons once, and not each time. */
    shareCouponsOnce?: true
  }
}

export type Page = ComponentPublicInstance

/** Shows the beginning of a page again. */
export const scrollToTop = ({ $el }: Pick<Page, '$el'>): void => { $el.closest('.screen').scrollTop = 0 }

/** Who wants something: a page or a part of one, or the client itself, which works unseen. */
export type Asker = Page | 'client'

/** Whether the shopper still looks at what asks. An answer that was on its way may reach a page that was closed or covered meanwhile. */
export function isSeen(asker: Asker): boolean {
  if (asker === 'client') return true
  for (let part: Page | null = asker; part; part = part.$parent) if (part.$.isUnmounted || part.covered) return false
  return true
}

const pageKey: InjectionKey<unknown> = Symbol('page')

/** What only those pages have that are made for a part. */
type Own<Host> = Exclude<keyof Host, keyof Page> & string

/** The page that a part stands on: its fields and methods, live. One that isn't made for the part lacks the member that is named. */
export function usePage<Host = Page>(...[member]: [Own<Host>] extends [never] ? [] : [member: Own<Host>]): Host {
  const page = inject(pageKey) as Host & object
  if (member && !(member in page)) throw new Error(`${getCurrentInstance()?.type.__name} needs "${member}" of its page`)
  return page
}

/** For a moment no tap hits anything: the second one of a double tap must not answer what the first one opened, nor hit what lay behind. */
function holdTaps(delay: number): void {
  const shield = document.body.appendChild(document.createElement('div'))
  shield.style.cssText = 'position: fixed; top: 0; left: 0; z-index: 10001; width: 100%; height: 100%'
  shield.onmousedown = event => event.preventDefault() // the focus stays
  setTimeout(() => shield.remove(), delay + 300)
}

/** What submits waits anew. */
const uncover = (): void => void document.documentElement.classList.toggle('uncovered')

/** What has moved or come up by itself takes no tap for a moment. Fingers that scroll go on. */
export function holdPage(): void {
  for (const part of document.querySelectorAll('.screen > *')) part.animate({ pointerEvents: ['none', 'none'] }, 400)
  uncover()
}

/** What opens over a page, or over a part of it, takes no tap at first. While it is open, the back button closes it instead of the page. */
export function useBackButton(open: () => boolean, close: () => void, /** Milliseconds until it appears. */ delay = 0): void {
  const page = inject(pageKey, undefined) as Page | undefined
  watch(open, (now, _, whenClosed) => {
    if (!now) return
    const release = closeOnBack(close, page)
    holdTaps(delay)
    whenClosed(() => {
      release()
      holdTaps(0)
      uncover()
    })
  }, { immediate: true, flush: 'post' })
}

/** What pages can call on themselves beside their own methods, also as a callback. The client fills it at its start. */
export const pageMethods: NonNullable<ComponentOptions['methods']> = {}

const everyPage: ComponentOptions = {
  data: pageFields,
  methods: pageMethods,
  provide() { return { [pageKey as symbol]: this } },
  beforeUnmount() { end(this) },
}

/** A screen: data, lifecycle handlers and methods. */
export const definePage = ((page: ComponentOptions) => defineComponent({
  ...page,
  mixins: [everyPage, ...(page.mixins ?? [])],
})) as typeof defineComponent
