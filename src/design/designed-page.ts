import type { Component } from 'vue'
import type { GoodsAnswer } from '@/buying/goods/records'
import { address } from '@/core/address'
import { follow } from '@/core/changes'
import { askForMissing, getConfig, getStoreData } from '@/core/config'
import { receiveCoupon } from '@/core/receive-coupon'
import { ask } from '@/core/request'
import { after, countdown, every, pauseAfter, timeLeft } from '@/core/timers'
import { fieldsOf, isOn, listOf, placesOf, type Figure } from '@/core/values'
import type { Fields } from '@/platform/http'
import type { Query, ShareRecord } from '@/platform/page'
import { storage } from '@/platform/storage'
import { blocksOf, countdownsIn, isBlockDesign, popupsOf, popupsToShow, purchaseBubble, type Purchase, type PurchaseBubble } from './design'
import type { BlockHost } from './host'
import type { ActivityPopup, Design, DesignBlock, ModuleDesign } from './records'

declare module '@/platform/storage' {
  interface Stored {
    /** The home design that was shown last. */
    PAGE_INDEX_INDEX: Design
  }
}

const stopped = (): void => {}

/** The state of a page that shows a design. */
export const designState = () => ({
  /** Whether there is a design to show: the first one is on its way, has come, or can't be had. */
  arrival: 'waiting' as 'waiting' | 'here' | 'failed',
  /** What the server was asked last brought no design: one from before may stand there, with its prices and without its countdowns. */
  lost: false,
  title: '',
  /** The design's blocks; without any list of them, its modules show. */
  template: null as DesignBlock[] | null,
  /** The categories that the shopper has chosen, by the places of their blocks. */
  chosen: {} as Record<number, number>,
  design: {} as ModuleDesign,
  act_modal_list: [] as ActivityPopup[],
  /** The notice that shows in full, -1 for none. */
  show_notice: -1,
  /** The name of the video that plays, -1 for none. */
  play: -1 as Figure,
  /** What sells a goods over the page: its code comes with the first tap. */
  sale: null as { window: Component, answer: GoodsAnswer } | null,
  full_screen: false,
  buy: false as PurchaseBubble | false,
  /** Names the purchase that the ticker showed last. */
  msgHistory: '',
  stopTicker: stopped,
  stopCountdown: stopped,
  stopBlockCountdowns: stopped,
  /** The shopper sees the design. */
  onScreen: false,
  /** A countdown has ended since the server last told what there is. */
  outdated: false,
  /** How often it has been asked for that in vain. */
  failures: 0,
  /** When a design came for one that was outdated. */
  renewed: 0,
  stopRenewing: stopped,
})

/** Popups that have been let through and whether a module list has come, by page; they are forgotten when the client ends. */
const seen: Record<string, { popups: Set<string>, moduleList: boolean }> = {}

/** The popups that come up with a design. */
function popupsFor(route: string, design: Design, blocks: boolean): ActivityPopup[] {
  const known = seen[route] ??= { popups: new Set(), moduleList: false }
  const popups = popupsOf(design)
  if (blocks) return popupsToShow(popups, known.popups)
  const shown = known.moduleList
  known.moduleList = true
  return shown ? [] : popups
}

/** Whether a page shows the shop's own home design, and none that somebody shared. */
export const isHomeDesign = ({ options }: { options: Query }): boolean => Number(options.page_id) === -1

const offersCoupons = ({ design, template }: BlockHost): boolean =>
  [design.update_list?.coupon, ...(template ?? []).map(({ type, param }) => type === 'integral' ? param : null)]
    .some(param => listOf(param?.coupon_list).length > 0)

/** What the home page and the custom page take into their methods. */
export const designMethods = {
  openDesign(options: Query): void {
    this.options = { ...options, page_id: options.page_id || '-1' }
    const stored = isHomeDesign(this) && storage.get('PAGE_INDEX_INDEX')
    if (stored) { // its countdowns stood still since
      const miaosha = stored.miaosha && { ...stored.miaosha, rest_time: 0, times: undefined }
      this.showDesign({ ...stored, time_all: null, miaosha })
    }
    this.loadData()
    follow(this, ['coupons'], () => { if (this.lost || offersCoupons(this)) this.loadData(true) })
  },

  /** Asked for again by itself, a design brings no popups, and no message where it doesn't come. */
  loadData(again = false): void {
    askForMissing()
    const { page_id } = this.options
    if (this.arrival === 'failed') this.arrival = 'waiting'
    this.lost = false
    let came = false
    const data: Fields = { page_id, ...(this.route === 'pages/index/index' && { in_audit: this.api.version }) }
    this.request<Design>({
      url: this.api.default.index,
      data,
      aside: again,
      fail: () => { if (this.outdated) this.renewDesign(pauseAfter(this.failures++)) },
      complete: () => {
        this.refreshing = false
        this.lost = !came
        if (this.arrival === 'waiting') this.arrival = 'failed'
      },
      success: ({ code, data }) => {
        if (code !== 0 || this.$.isUnmounted) return
        const { outdated } = this
        this.outdated = false
        this.failures = 0
        if (outdated) this.renewed = Date.now()
        const told = fieldsOf<Design>(data)
        const isWhole = isBlockDesign(told) || told.module_list !== undefined
        // What modules show stays where an answer leaves it out, but for a sale: it ends with its time, and where modules come without it.
        const design = isBlockDesign(told) ? told : { ...this.design, ...(isWhole || outdated) && { miaosha: null }, ...told }
        const { template, module_list } = design
        if ((template ?? module_list ?? null) === null) return
        came = true
        if (!again) this.act_modal_list = popupsFor(this.route, told, isBlockDesign(design))
        if (isWhole && isHomeDesign(this)) storage.set('PAGE_INDEX_INDEX', told)
        this.showDesign(design)
        this.miaoshaTimer()
        this.blockTimer()
      },
    })
  },

  showDesign(design: Design): void {
    this.arrival = 'here'
    this.template = isBlockDesign(design) ? blocksOf(design) : null
    for (const [place, category] of Object.entries(this.chosen)) this.catBind(category, Number(place))
    if (!this.template) this.design = design
    if (design.info && !isHomeDesign(this)) this.title = design.info
  },

  startShowing(): void {
    this.onScreen = true
    const lacks = () => this.outdated || this.lost
    if (lacks()) this.stopRenewing = after(this, 0, () => { if (lacks()) this.loadData(true) }) // it may have asked for a change, too
    getConfig(({ store }) => {
      if (store?.name && isHomeDesign(this)) this.title = store.name
      if (store?.purchase_frame === 1 && this.onScreen) this.suspension()
    })
  },

  stopShowing(): void {
    this.onScreen = false
    this.play = -1
    this.stopTicker()
    this.stopRenewing()
  },

  refreshDesign(): void {
    void getStoreData()
    this.loadData()
  },

  /** Designed pages open again in the home page, which has the tab bar. */
  designToShare(): ShareRecord {
    const page_id = isHomeDesign(this) ? undefined : this.options.page_id
    return { path: address('/pages/index/index', { page_id }), title: this.title }
  },

  stopVideoOutOfSight(): void {
    if (this.play === -1 || this.full_screen) return
    const top = (this.$el as HTMLElement).querySelector('.video')?.getBoundingClientRect().top
    if (top !== undefined && (top <= -200 || top >= innerHeight - 57)) this.play = -1
  },

  /** Tells every ten seconds what somebody has just bought. */
  suspension(): void {
    this.stopTicker()
    this.stopTicker = every(this, 10_000, async () => {
      const answer = await ask<Purchase, { md5: string, cha_time: Figure }>('client', {
        url: this.api.default.buy_data, method: 'POST', data: { time: 0 }, aside: true,
      })
      if (typeof answer === 'string' || answer.code !== 0) return
      const { data, md5 = '', cha_time = 0 } = answer
      const fresh = md5 !== this.msgHistory && Number(cha_time) <= 300
      this.buy = fresh && purchaseBubble(data, Number(cha_time))
      if (fresh) this.msgHistory = md5
    })
  },

  miaoshaTimer(): void {
    this.stopCountdown()
    const { miaosha } = this.design
    if (!miaosha || !(Number(miaosha.rest_time) > 0) || isOn(miaosha.ms_next)) return
    const tick = (left: number) => {
      Object.assign(miaosha, { rest_time: left, times: timeLeft(left) })
      if (!left) this.renewDesign()
    }
    tick(Number(miaosha.rest_time))
    this.stopCountdown = countdown(this, Number(miaosha.rest_time), tick)
  },

  /** Counts down the goods of a block design. */
  blockTimer(): void {
    this.stopBlockCountdowns()
    const { longest, update } = countdownsIn(this.template ?? [])
    update(0)
    if (longest) this.stopBlockCountdowns = countdown(this, longest, left => { if (update(longest - left)) this.renewDesign() })
  },

  /**
   * Asks what follows a sale that has ended, once the shopper sees the page, and not with all other phones at once. A server whose clock
   * is behind may still tell the old one.
   */
  renewDesign(wait?: number): void {
    this.outdated = true
    this.stopRenewing()
    const pause = wait ?? Math.max(1000 + Math.random() * 9000, this.renewed + 60_000 - Date.now())
    if (this.onScreen) this.stopRenewing = after(this, pause, () => this.loadData(true))
  },

  showNotice(template_index: number): void {
    this.show_notice = template_index
  },

  closeNotice(): void {
    this.show_notice = -1
  },

  /** Closes the popup in front; the next one comes up half a second later. */
  closeActModal(): void {
    const waiting = this.act_modal_list.splice(0).slice(1)
    after(this, 500, () => this.act_modal_list.push(...waiting))
  },

  playVideo(name: Figure): void {
    this.play = name
    this.full_screen = false // a film that goes while it fills the screen doesn't tell
  },

  fullscreenchange(fullScreen: boolean): void {
    this.full_screen = fullScreen
  },

  /** Receives a coupon and marks it in every block that shows it. */
  receive(coupon_id: Figure): void { void receiveCoupon(this, coupon_id) },

  /** Shows another category of a block, named by its place in the block's list. */
  catBind(cat_index: number, template_index: number): void {
    const block = this.template?.[template_index]
    if (block?.type !== 'goods' && block?.type !== 'topic') return
    if (!placesOf<unknown>(block.param.list).some(([place]) => place === cat_index)) return // the operator has changed the page
    this.chosen[template_index] = cat_index
    block.param.cat_index = cat_index
  },
} satisfies ThisType<BlockHost>
