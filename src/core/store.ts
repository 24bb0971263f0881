import { createPinia, defineStore } from 'pinia'
import type { BarColors, PictureTable, ShareSetting, StoreConfig, StoreRecord, TabBar, User } from './records'
import type { ShareCoupon } from './share'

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
    titles: [] as NonNullable<StoreConfig['wx_bar_title']>,
    _navbar: null as TabBar | null,
    _navigation_bar_color: null as BarColors | null,
    /** The home page's view: the route, with its query, of the tab that shows. */
    __currentPage: '/pages/index/index',
    /** "device_iphone_x", "device_iphone_5" or nothing. */
    __device: '',
    /** A white screen over everything while a page can't be shown yet. */
    _loading: false,
    /** Coupons that the shopper has just got for sharing. */
    get_coupon_list: [] as ShareCoupon[],
  }),
  getters: {
    __is_comment: state => state.store?.is_comment ?? 1,
    __is_sales: state => state.store?.is_sales ?? 1,
    __is_member_price: state => state.store?.is_member_price ?? 1,
    __is_share_price: state => state.store?.is_share_price ?? 1,
  },
})

export const central = useCentral(pinia)
