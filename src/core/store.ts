import { reactive } from 'vue'
import type { BarColors, PageTitle, PictureTable, ShareCoupon, ShareSetting, StoreConfig, StoreRecord, TabEntry, User } from './records'
import { isOn } from './values'

/** What several screens show at once. */
export const central = reactive({
  store: null as StoreRecord | null,
  share_setting: null as ShareSetting | null,
  __wxapp_img: null as PictureTable | null,
  __user_info: null as User | null,
  __wechat_mp_config: null as StoreConfig['wechat_mp_config'] | null,
  /** The installed version is the one that the app store is reviewing. */
  __in_audit: false,
  /** Names of the plug-ins that the operator has switched on. */
  permission_list: [] as string[],
  /** Page titles that the operator chose, by route. */
  titles: [] as PageTitle[],
  _navbar: null as { navs: TabEntry[] } | null,
  _navigation_bar_color: null as BarColors | null,
  /** The home page's view: the route, with its query, of the tab that shows. */
  __currentPage: '/pages/index/index',
  /** How many pieces the shopper has in the cart. */
  cart_pieces: 0,
  /** "device_iphone_x", "device_iphone_5" or nothing. */
  __device: '',
  /** Coupons that the shopper has just got for sharing. */
  get_coupon_list: [] as ShareCoupon[],

  /** What walked steps turn into. */
  get step_currency(): string { return this.store?.option?.step?.currency_name || '活力币' },
  get __is_comment(): boolean { return isOn(this.store?.is_comment ?? 1) },
  get __is_sales(): boolean { return isOn(this.store?.is_sales ?? 1) },
  get __is_member_price(): boolean { return isOn(this.store?.is_member_price ?? 1) },
  get __is_share_price(): boolean { return isOn(this.store?.is_share_price ?? 1) },
})
