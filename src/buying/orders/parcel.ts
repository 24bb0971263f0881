/*
 * Loads where the parcel of an order is into the page that shows it. The page starts from
 * parcelState with its kind, which decides the address and type of the request. loadParcel then
 * fills data or sets failed.
 */
import { ordersOf, type OrderKind } from '@/buying/kinds'
import { navigateBack } from '@/core/navigation'
import { request } from '@/core/request'
import type { Figure, List } from '@/core/values'
import { notice } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import type { ParcelStep } from './parcel-timeline.vue'

interface Parcel { goods_pic?: string, status_text?: string, express?: string, express_no?: string, list?: List<ParcelStep> }

/** What a page holds that shows where a parcel is. */
export const parcelState = (kind: OrderKind) => ({ kind, order_id: '' as Figure, data: undefined as Parcel | undefined, failed: false })

export interface ParcelPage extends Page, ReturnType<typeof parcelState> { loadParcel(order_id?: Figure): void }

export const parcelTracking = {
  // Without an argument it repeats the last order_id, which is stored on the page before the
  // request goes out.
  loadParcel(this: ParcelPage, order_id: Figure = this.order_id): void {
    const { url, type } = ordersOf(this.kind).parcel!
    Object.assign(this, { order_id, failed: false })
    request<Parcel>(this, {
      url,
      data: { order_id, type },
      loading: { title: '正在加载' },
      success: ({ code, msg, data }) => {
        if (code === 0) this.data = data
        else if (code === 1) void notice(msg).then(() => navigateBack(this))
      },
      // Reads what success has stored: a later load that brings nothing keeps the earlier parcel
      // and isn't failed.
      complete: () => { this.failed = !this.data },
    })
  },
}
