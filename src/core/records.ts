import type { Fields } from '@/platform/http'
import type { Figure, Flag, List } from './values'

/** What the server tells about the store, the shopper and the tab bar. Every field may be missing or null. */

export interface StoreRecord {
  name?: string
  logo?: string
  contact_tel?: string
  is_comment?: Flag
  is_sales?: Flag
  is_member_price?: Flag
  is_share_price?: Flag
  purchase_frame?: Flag
  cut_thread?: Flag
  /** 1: member levels are sold, 0: the member centre shows what a level gives. */
  buy_member?: Flag
  /** How the category page looks. */
  cat_style?: Figure
  quick_navigation?: { type?: Figure, home_img?: string } | null
  dial?: Flag
  dial_pic?: string
  /** How the shop can be asked where a price is told on request. */
  good_negotiable?: { contact?: Flag, web_contact?: Flag, tel?: Flag } | null
  option?: {
    phone_auth?: Flag
    quick_map?: QuickMap | null
    web_service_status?: Flag
    web_service_url?: string
    web_service?: string
    /** With pictures above the challenges and the ranking. */
    step?: { currency_name?: string, activity_pic?: string, ranking_pic?: string } | null
  } | null
  copyright?: string
  copyright_pic_url?: string
  copyright_url?: string
  share_custom_data?: { words?: { share_name?: { name?: string } | null } | null } | null
}

interface QuickMap { status?: Flag, icon?: string, /** "latitude,longitude" */ lal?: string, address?: string }

/** The rules of distribution. */
export interface ShareSetting {
  /** How many tiers there are, 0 without distribution; 4 hides the team. */
  level?: Figure
  /** How shoppers apply. 0: with a tap, then the shop looks at it; 1: with a form; 2: with a tap, and that is all. */
  share_condition?: Figure
  /** The tiers' names. */
  first_name?: string
  second_name?: string
  third_name?: string
  /** The least that can be withdrawn. */
  min_money?: Figure
  /** What distributors should know. */
  content?: string
  /** What they agree to. */
  agree?: string
  /** Pictures above the application, and above its confirmation. */
  pic_url_1?: string
  pic_url_2?: string
}

/** Picture addresses by area and name, in some areas with a page name between. */
export interface PictureTable { [name: string]: PictureTable | string | null | undefined }

export interface PageTitle { url: string, title: string }

export interface StoreConfig {
  store?: StoreRecord | null
  share_setting?: ShareSetting | null
  wxapp_img?: PictureTable | null
  wx_bar_title?: List<PageTitle>
  wechat_mp_config?: { g_id?: string } | null
  update_config?: { in_audit?: string } | null
  /** Names of the plug-ins that the operator has switched on. */
  permission_list?: List<string>
}

export interface BarColors { frontColor?: string, backgroundColor?: string, bottomBackgroundColor?: string }

export interface TabEntry {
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

export interface User {
  id: number
  access_token: string
  nickname?: string
  avatar_url?: string
  /** The bound phone number, empty where there is none. */
  binding?: string
  /** The name of whoever brought the shopper. */
  parent?: unknown
  /** With it the shopper brings others. */
  ref_code?: Figure
  money?: Figure
  integral?: Figure
  /** The member level; -1 is none. */
  level?: Figure
  level_name?: string
  /** 1: may look, but not buy. */
  blacklist?: Flag
  /** 1: a distributor, 2: the application is being checked. */
  is_distributor?: Figure
  openid?: string
  /** The operator's mini program. */
  g_id?: string
}

/** A coupon that the shopper gets for sharing. */
export interface ShareCoupon { sub_price?: Figure, min_price?: Figure, desc?: string, url?: string, type?: Figure }

/** A delivery address. */
export interface Recipient {
  id: Figure
  name?: string
  mobile?: string
  province?: string
  city?: string
  district?: string
  detail?: string
}

/** An identity from outside that still has to register or to log in to an account. It goes back whole. */
export interface PendingIdentity extends Fields { openId?: string }

declare module '@/platform/storage' {
  interface Stored {
    ACCESS_TOKEN: string
    USER_INFO: User
    /** The user id of whoever shared the link that led here. */
    PARENT_ID: Figure
    STORE_CONFIG: StoreConfig
    SHARE_SETTING: ShareSetting | null
    NAVIGATION_BAR_COLOR: BarColors
    _navbar: { navs?: List<TabEntry> }
    reg_data: PendingIdentity
    /** The delivery address that the shopper picked for an order. */
    PICKER_ADDRESS: Recipient
  }
}
