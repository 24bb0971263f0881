import { orderState, ordering } from '@/buying/payment/order'
import { navigateBack, navigateTo } from '@/core/navigation'
import type { Recipient } from '@/core/records'
import { request, type RequestOptions } from '@/core/request'
import { hideLoading, notice, showLoading } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { storage } from '@/platform/storage'
import { choosePosition } from './position'

/** What every checkout holds, whatever is bought. */
export const checkoutState = () => ({
  ...orderState(),
  /** How the preview of the order stands: it is on its way, has come, or can't be had. Only what was previewed can be ordered. */
  arrival: 'waiting' as 'waiting' | 'here' | 'failed',
  /** The next show asks for the preview: the first one, and the one after the shopper went to pick an address. */
  previewDue: true,
  /** Counts the previews: a late answer to an earlier one is out of date. */
  run: 0,
  address: undefined as Recipient | undefined,
  /** The place that the pickup stores are near to, as the map named it. */
  location: '',
})

interface Checkout extends Page, ReturnType<typeof checkoutState> {
  /** How the page asks what its order will be like. */
  previewRequest(): Pick<RequestOptions, 'url' | 'method' | 'data'>
  /** Takes a new preview over; what the shopper has entered and chosen stays as far as it still holds. */
  showPreview(data: object): void
  getOrderData(options?: PreviewOptions): void
}

interface PreviewOptions {
  /** Only other stores are asked for, which doesn't change what the order costs: without an answer the last preview stays. */
  stores?: boolean
  then?(): void
}

/** What the checkouts share. A page takes it into its methods and calls `enterCheckout` on each show. */
export const checkout = {
  ...ordering,

  enterCheckout(this: Checkout): void {
    if (!this.previewDue && this.arrival !== 'failed') return // it may have failed for want of a login
    this.previewDue = false
    this.address = storage.get('PICKER_ADDRESS') || this.address
    this.getOrderData()
  },

  getOrderData(this: Checkout, { stores = false, then }: PreviewOptions = {}): void {
    if (this.placed) return
    const run = ++this.run
    const current = () => run === this.run && !this.placed
    let valid = stores && this.arrival === 'here'
    if (!valid && this.arrival === 'here') this.arrival = 'waiting'
    showLoading({ title: '正在加载', mask: true })
    request<object>(this, {
      ...this.previewRequest(),
      complete: () => {
        hideLoading()
        if (current() && !valid) this.arrival = 'failed'
      },
      success: ({ code, msg, data }) => {
        if (!current()) return
        if (code === 0) {
          valid = true
          this.arrival = 'here'
          this.showPreview(data)
          then?.()
        } else if (msg) {
          void notice(msg, { confirmText: '返回' }).then(() => navigateBack(this))
        }
      },
    })
  },

  goToAddress(this: Checkout): void {
    this.previewDue = true
    void navigateTo(this, { url: '/pages/address-picker/address-picker' })
  },

  /** Asks near which place the shopper wants to fetch the order, and then for the stores there. */
  findStores(this: Checkout, then: () => void): void {
    choosePosition(place => {
      this.location = place
      this.getOrderData({ stores: true, then })
    })
  },

  /** Opens the cards that came with the order. */
  cardTo(this: Checkout): void {
    this.show_card = false
    void this.redirectTo({ url: '/pages/card/card' })
  },
}
