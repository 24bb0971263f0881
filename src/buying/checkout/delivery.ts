import type { Recipient } from '@/core/records'
import { listOf, type Figure, type Flag, type List } from '@/core/values'
import { notice, warning } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import type { Page } from '@/platform/page'
import { checkoutState } from './cycle'
import { chooseStore, type ChosenStore, type PickupStore } from './records'

/** How the order of one seller reaches the shopper. The kinds of buying count the two ways from 0 or from 1 on. */
export const deliveryState = (first: 0 | 1) => ({
  ...checkoutState(),
  ways: [[first, '快递配送'], [first + 1, '到店自提']] as [way: number, name: string][],
  offline: first as number,
  /** 0: the shopper chooses, 1: only delivery, 2: only pickup. */
  send_type: 0,
  /** Who fetches the order. */
  name: '',
  mobile: '',
  /** What the address told of that person. */
  known: { name: '', mobile: '' },
  shop_list: [] as PickupStore[],
  shop: undefined as ChosenStore,
  show_shop: false,
  /** What delivery costs. */
  express_price: '0' as Figure,
  is_area: false,
})

export interface DeliveryPage extends Page, ReturnType<typeof deliveryState> {
  goToAddress(): void
  findStores(then: () => void): void
  showShop(): void
  pickShop(store: PickupStore): void
}

/** What the previews tell of delivery, each in its own words. */
interface DeliveryPreview {
  address?: Recipient | null
  send_type?: Figure
  shop_list?: List<PickupStore>
  shop?: ChosenStore
  express_price?: Figure
  is_area?: Flag
}

export const isFetched = ({ offline, ways }: Pick<DeliveryPage, 'offline' | 'ways'>): boolean => offline === ways[1]![0]


export const delivery = {
  /** Takes over what a new preview tells; what the shopper has entered and chosen stays as far as it still holds. */
  takeDelivery(this: DeliveryPage, preview: DeliveryPreview): void {
    this.address ??= preview.address?.id ? preview.address : undefined
    const { name = '', mobile = '' } = this.address ?? {}
    if (this.name === this.known.name) this.name = name
    if (this.mobile === this.known.mobile) this.mobile = mobile
    this.known = { name, mobile }
    this.shop_list = listOf(preview.shop_list)
    this.shop = chooseStore(this.shop_list, preview.shop, this.shop)
    this.express_price = preview.express_price || 0
    this.is_area = Number(preview.is_area) === 1
    this.send_type = Number(preview.send_type ?? 0)
    if (this.send_type) this.offline = this.ways[this.send_type - 1]?.[0] ?? this.offline
  },

  /** Shows the stores, once the shopper has said near which place. */
  showShop(this: DeliveryPage): void {
    this.findStores(() => { this.show_shop = this.shop_list.length > 0 })
  },

  pickShop(this: DeliveryPage, store: PickupStore): void {
    this.shop = store
    this.show_shop = false
  },

  /** What is posted about the delivery. Where something is missing the shopper is told, some of it in the checkout's own words. */
  deliveryFields(this: DeliveryPage, { store = '', contact = '请填写收货人' } = {}): Fields | undefined {
    const { offline, address, name, mobile, shop } = this
    if (!isFetched(this)) {
      if (address?.id) return { offline, address_id: address.id }
      return void warning('请选择收货地址')
    }
    if (!shop || !shop.id) return void (store ? warning(store) : notice('请选择门店', { title: '警告' }))
    if (!name || !mobile) return void warning(name ? '请填写联系方式' : contact)
    return { offline, address_name: name, address_mobile: mobile, shop_id: shop.id }
  },
}
