import { followPickedAddress } from '@/core/picked-address'
import type { Recipient } from '@/core/records'
import { listOf, type Flag, type List } from '@/core/values'
import type { Page } from '@/platform/page'

/** One of the shopper's delivery addresses. */
export interface AddressRecord extends Recipient {
  /** The whole address as one text. */
  address?: string
  is_default?: Flag
}

/** What a page that lists the addresses holds. */
export const addressData = () => ({
  /** null: not arrived yet. */
  address_list: null as AddressRecord[] | null,
})

export const addressMethods = {
  loadList(this: Page & ReturnType<typeof addressData>): void {
    this.navigation_bar.loading = true
    this.failed = false
    this.request<{ list?: List<AddressRecord> }>({
      url: this.api.user.address_list,
      again: Boolean(this.address_list),
      fail: () => { this.failed = true }, // also where an older list stands
      complete: () => {
        this.navigation_bar.loading = false
        if (!this.address_list) this.failed = true
      },
      success: ({ code, data }) => {
        if (code !== 0) return
        this.address_list = listOf(data.list)
        followPickedAddress(this.address_list)
      },
    })
  },
}
