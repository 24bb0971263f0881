import { createPinia, defineStore } from 'pinia'
import type { BarColors, PageTitle, PictureTable, ShareCoupon, ShareSetting, StoreConfig, StoreRecord, TabEntry, User } from './records'
import { isOn } from './values'

export const pinia = createPinia()

/** What several screens show at once. */
const useCentral = defineStore('central', {
  state: () => ({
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
    /** "device_iphone_x", "device_iphone_5" or nothing. */
    __device: '',
    /** Coupons that the shopper has just got for sharing. */
    get_coupon_list: [] as ShareCoupon[],
  }),
  getters: {
    /** What walked steps turn into. */
    step_currency: state => state.store?.option?.step?.currency_name || '活力币',
    __is_comment: state => isOn(state.store?.is_comment ?? 1),
    __is_sales: state => isOn(state.store?.is_sales ?? 1),
    __is_member_price: state => isOn(state.store?.is_member_price ?? 1),
    __is_share_price: state => isOn(state.store?.is_share_price ?? 1),
  },
})

export const central = useCentral(pinia)
