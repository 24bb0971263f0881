import type { CheckoutKind } from '@/buying/kinds'
import { isOrdering, orderState, ordering } from '@/buying/payment/order'
import { api } from '@/core/api'
import { navigateBack, navigateTo } from '@/core/navigation'
import { followPickedAddress } from '@/core/picked-address'
import type { Recipient } from '@/core/records'
import { ask, type RequestOptions } from '@/core/request'
import { isSame, listOf, type List } from '@/core/values'
import { agrees, notice, warning } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { storage } from '@/platform/storage'
import { choosePosition } from './position'

/** What every checkout holds, whatever is bought. */
export const checkoutState = (kind: CheckoutKind) => ({
  ...orderState(kind),
  /**
   * How the preview of the order stands: it is on its way, has come, or can't be had; or the shop has refused the order, which the
   * shopper is told. Only what was previewed can be ordered.
   */
  arrival: 'waiting' as 'waiting' | 'here' | 'failed' | 'refused',
  /** The page shows a preview. It stays where a newer one can't be had. */
  previewed: false,
  /** Counts the previews: a late answer to an earlier one is out of date. */
  run: 0,
  address: undefined as Recipient | undefined,
  /** The place that the pickup stores are near to, as the map named it. */
  location: '',
  /** A picture for the order is being chosen and sent. */
  uploading: false,
})

type State = ReturnType<typeof checkoutState>
type Methods = typeof checkout
export interface CheckoutPage extends Page, State, Methods {
  /** How the page asks what its order will be like. */
  previewRequest(): Pick<RequestOptions, 'url' | 'method' | 'data'>
  /** Takes a new preview over; what the shopper has entered and chosen stays as far as it still holds. False: it doesn't tell the price. */
  showPreview(data: object): boolean
}

interface PreviewOptions {
  /** Only other stores are asked for, which doesn't change what the order costs: without an answer the last preview stays. */
  stores?: boolean
}

const loading = { title: '正在加载', mask: true }

/** An address as it stands in the shopper's list now, or nothing where it is gone from there. Without a list it stays as it is. */
async function lookUp(page: Page, address: Recipient): Promise<Recipient | undefined> {
  const answer = await ask<{ list?: List<Recipient> }>(page, { url: api.user.address_list, loading, aside: true })
  if (typeof answer !== 'object' || answer.code !== 0 || !answer.data.list) return address
  const list = listOf(answer.data.list)
  followPickedAddress(list)
  return list.find(({ id }) => isSame(id, address.id))
}

/** What the checkouts share. A page takes it into its methods. */
export const checkout = {
  ...ordering,

  /** For each show, also after the client was in the background. An address that was picked serves this order alone. */
  enterCheckout(this: CheckoutPage): void {
    if (this.uploading || this.arrival === 'refused' || isOrdering(this)) return
    this.address = storage.get('PICKER_ADDRESS') || this.address
    storage.remove('PICKER_ADDRESS')
    void this.getOrderData()
  },

  async getOrderData(this: CheckoutPage, { stores = false }: PreviewOptions = {}): Promise<void> {
    if (this.placed) return
    const run = ++this.run
    const stays = stores && this.arrival === 'here'
    if (!stays && this.arrival === 'here') this.arrival = 'waiting'
    const { address } = this
    const answer = await ask<{ address?: Recipient | null }>(this, { ...this.previewRequest(), loading })
    const isLate = () => run !== this.run || this.placed || this.$.isUnmounted
    if (isLate()) return
    if (typeof answer !== 'object') {
      if (!stays) this.arrival = 'failed'
      return
    }
    // Another phone may have changed or deleted the address. Some previews tell little of it, or of the default one whatever was asked.
    const told = answer.code === 0 && answer.data.address?.id ? answer.data.address : undefined
    const meant = address ?? told
    const current = meant && (told?.name && told.detail && isSame(told.id, meant.id) ? told : await lookUp(this, meant))
    if (isLate()) return
    if (address && !current) {
      this.address = undefined
      warning(answer.code === 0 ? '原来的收货地址已删除' : answer.msg) // another address takes its place
      return this.getOrderData()
    }
    if (answer.code === 0) {
      this.address = current
      this.previewed = this.showPreview(answer.data)
      this.arrival = this.previewed ? 'here' : 'failed'
    } else {
      if (answer.reported) {
        if (!stays) this.arrival = 'failed'
        return
      }
      this.arrival = 'refused'
      const leaves = this.previewed
        ? await agrees(answer.msg, { confirmText: '返回', cancelText: '留在本页' }) // with all that was entered
        : await notice(answer.msg, { confirmText: '返回' }).then(() => true)
      if (leaves) await navigateBack(this)
      else this.arrival = 'failed'
    }
  },

  goToAddress(this: CheckoutPage): void { void navigateTo(this, { url: '/pages/address-picker/address-picker' }) },

  /** Asks near which place the shopper wants to fetch the order, and then for the stores there. */
  choosePlace(this: CheckoutPage): void {
    choosePosition(place => {
      this.location = place
      void this.getOrderData({ stores: true })
    })
  },

  /** Opens the cards that came with the order. */
  cardTo(this: CheckoutPage): void {
    this.show_card = false
    void this.redirectTo({ url: '/pages/card/card' })
  },
}
