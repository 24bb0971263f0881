import { checkoutOf, type CheckoutKind } from '@/buying/kinds'
import { listOf, type Figure, type Flag, type List } from '@/core/values'
import { notice, warning } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { checkout, checkoutState, type CheckoutPage } from './cycle'
import { chooseStore, type ChosenStore, type PickupStore } from './records'
import { isTold } from './total'

/** How the order of one seller reaches the shopper. */
export const deliveryState = (kind: CheckoutKind) => ({
  ...checkoutState(kind),
  offline: checkoutOf(kind).ways[0][0],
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
  express_price: 0 as Figure,
  is_area: false,
})

type State = ReturnType<typeof deliveryState>
type Methods = typeof delivery
export interface DeliveryPage extends CheckoutPage, State, Methods {}

/** What the previews tell of delivery, each in its own words. */
export interface DeliveryPreview {
  send_type?: Figure
  shop_list?: List<PickupStore>
  shop?: ChosenStore
  express_price?: Figure | null
  is_area?: Flag
}

export const isFetched = ({ offline, kind }: Pick<DeliveryPage, 'offline' | 'kind'>): boolean => offline === checkoutOf(kind).ways[1][0]

/** Whether nobody knows where an order is fetched; the shopper is told. */
export function lacksStore(kind: CheckoutKind, store: ChosenStore): store is Exclude<ChosenStore, PickupStore> {
  if (store && store.id) return false
  const { missing } = checkoutOf(kind)
  if (missing?.store) warning(missing.store)
  else void notice('请选择门店', { title: '警告' })
  return true
}

/** Whether nobody knows who fetches an order; the shopper is told. */
export function lacksContact(kind: CheckoutKind, name: string | undefined, mobile: string | undefined): boolean {
  if (name && mobile) return false
  warning(name ? '请填写联系方式' : checkoutOf(kind).missing?.contact ?? '请填写收货人')
  return true
}

/** What the checkouts of one seller's goods share. A page takes it into its methods. */
export const delivery = {
  ...checkout,

  /**
   * Takes over what a new preview tells; what the shopper has entered and chosen stays as far as it still holds. False: nobody has
   * said what the delivery to the address costs.
   */
  takeDelivery(this: DeliveryPage, preview: DeliveryPreview): boolean {
    const { name = '', mobile = '' } = this.address ?? {}
    if (this.name === this.known.name && this.mobile === this.known.mobile) Object.assign(this, { name, mobile })
    this.known = { name, mobile }
    this.shop_list = listOf(preview.shop_list)
    this.shop = chooseStore(this.shop_list, preview.shop, this.shop)
    this.express_price = preview.express_price || 0
    this.is_area = Number(preview.is_area) === 1
    this.send_type = Number(preview.send_type ?? 0)
    if (this.send_type) this.offline = checkoutOf(this.kind).ways[this.send_type - 1]?.[0] ?? this.offline
    return !this.address || this.send_type === 2 || isTold(preview.express_price)
  },

  /** Shows the stores. Where there are none the shopper can only look near another place. */
  showShop(this: DeliveryPage): void {
    if (this.shop_list.length) this.show_shop = true
    else this.choosePlace()
  },

  pickShop(this: DeliveryPage, store: PickupStore): void {
    this.shop = store
    this.show_shop = false
  },

  /** What is posted about the delivery. Where something is missing the shopper is told. */
  deliveryFields(this: DeliveryPage): Fields | undefined {
    const { offline, address, name, mobile, shop, kind } = this
    if (!isFetched(this)) {
      if (address?.id) return { offline, address_id: address.id }
      return void warning('请选择收货地址')
    }
    if (lacksStore(kind, shop) || lacksContact(kind, name, mobile)) return
    return { offline, address_name: name, address_mobile: mobile, shop_id: shop.id }
  },
}
