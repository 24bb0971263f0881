/** What the server tells about the store, the shopper and the tab bar. Every field may be missing. */

export interface StoreRecord {
  name?: string
  logo?: string
  contact_tel?: string
  is_comment?: number
  is_sales?: number
  is_member_price?: number
  is_share_price?: number
  purchase_frame?: number
  cut_thread?: number
  quick_navigation?: { type?: string, home_img?: string }
  show_customer_service?: number
  service?: string
  dial?: number
  dial_pic?: string
  /** How the shop can be asked where a price is told on request. */
  good_negotiable?: { contact?: number | string, web_contact?: number | string, tel?: number | string }
  option?: {
    phone_auth?: number | string
    quick_map?: QuickMap
    web_service_status?: number
    web_service_url?: string
    web_service?: string
    wxapp?: { status?: number, appid?: string, path?: string, pic_url?: string }
    step?: { currency_name?: string }
  }
  copyright?: string
  copyright_pic_url?: string
  copyright_url?: string
  share_custom_data?: { words?: { share_name?: { name?: string } } }
  [further: string]: unknown
}

export interface QuickMap { status?: number, icon?: string, lal?: string, address?: string }

export interface ShareSetting { level?: number | string, share_condition?: number | string, [further: string]: unknown }

/** Picture addresses by area and name, in some areas with a page name between. */
export interface PictureTable { [name: string]: PictureTable | string | undefined }

export interface StoreConfig {
  store?: StoreRecord
  share_setting?: ShareSetting
  wxapp_img?: PictureTable
  wx_bar_title?: { url: string, title: string }[]
  wechat_mp_config?: { g_id?: string }
  update_config?: { in_audit?: string }
  permission_list?: string[]
  [further: string]: unknown
}

export interface BarColors { frontColor?: string, backgroundColor?: string, bottomBackgroundColor?: string }

export interface TabEntry {
  url?: string
  /** The route, with its query, that the entry stands for. */
  new_url?: string
  text?: string
  icon?: string
  active_icon?: string
  color?: string
  active_color?: string
  /** "wxapp", "tel", "contact", "web"; anything else is an ordinary tab. */
  open_type?: string
  params?: { appid?: string, path?: string, tel?: string, web?: string } | null
}
export interface TabBar { navs?: TabEntry[] }

export interface User {
  id: number
  access_token: string
  nickname?: string
  avatar_url?: string
  /** The bound phone number, empty where there is none. */
  binding?: string
  parent?: unknown
  money?: string | number
  is_distributor?: number
  openid?: string
  g_id?: string
  [further: string]: unknown
}

export interface Address {
  id: number | string
  name?: string
  mobile?: string
  province?: string
  city?: string
  district?: string
  detail?: string
  [further: string]: unknown
}

/** An identity from outside that still has to register or to log in to an account. */
export interface PendingIdentity { openId?: string, [field: string]: unknown }

declare module '@/platform/storage' {
  interface Stored {
    ACCESS_TOKEN: string
    USER_INFO: User
    /** The user id of whoever shared the link that led here. */
    PARENT_ID: number | string
    STORE_CONFIG: StoreConfig
    STORE: StoreRecord
    SHARE_SETTING: ShareSetting
    WX_BAR_TITLE: { url: string, title: string }[]
    NAVIGATION_BAR_COLOR: BarColors
    _navbar: TabBar
    reg_data: PendingIdentity
    /** The delivery address that the shopper picked for an order. */
    PICKER_ADDRESS: Address
  }
}
