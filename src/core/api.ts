import { apiroot, version, webRoot } from '@/platform/site'

/** The server's endpoints by group; "mch.user" is the group `user` inside `mch`. */
const endpoints = {
  default: 'article_detail article_list buy_data cat_goods_list cat_list cats comment_list coupon_list district form_id goods goods_attr_info goods_list goods_qrcode goods_recommend index navbar navigation_bar_color search shop_detail shop_list store topic topic_list topic_qrcode topic_type update_app upload_image video_list',
  user: 'add_wechat_address address_delete address_detail address_list address_save address_set_default authorization_bind binding_wechat card card_clerk card_detail card_qrcode check_bind favorite_add favorite_list favorite_remove forget index login logout member save_form_id sms_setting submit_member topic_favorite topic_favorite_list un_binding_wechat user_binding user_empower user_hand_binding user_reg web_login wechat_district',
  passport: 'login',
  cart: 'add_cart cart_edit delete list',
  order: 'clerk clerk_detail comment comment_preview confirm detail express_detail get_qrcode group_goods_qrcode group_info list new_submit new_submit_preview pay_data refund refund_detail refund_preview refund_send revoke submit submit_preview',
  coupon: 'coupon_detail index receive share_send',
  recharge: 'detail index list record submit',
  share: 'apply bind_parent cash_detail check get_area_order get_info get_month_order get_order get_price get_qrcode get_shareholder_order get_team get_team_order index join',
  integral: 'clerk clerk_order_details confirm coupon_info exchange exchange_coupon explain get_qrcode goods_info goods_list index integral_detail list order_submit register revoke submit submit_preview',
  quick: 'quick',
  mch: 'apply apply_submit shop shop_cat shop_list',
  'mch.goods': 'delete list set_status',
  'mch.order': 'detail edit_price list refund refund_detail send',
  'mch.user': 'account account_log cash cash_log cash_preview myshop setting setting_submit settle_log shop_qrcode tongji_month_data tongji_year_list',
  group: 'comment details goods_attr_info goods_qrcode group_info index list pay_data search submit submit_preview',
  'group.order': 'clerk clerk_order_details comment comment_preview confirm detail express_detail get_qrcode goods_qrcode list refund_detail refund_preview revoke',
  miaosha: 'comment comment_list comment_preview confirm details express_detail goods_list goods_qrcode list order_details order_list order_revoke pay_data refund_detail refund_preview submit submit_preview',
  book: 'apply_refund clerk clerk_order_details comment_preview details get_qrcode goods_attr_info goods_comment goods_qrcode index list order_cancel order_details order_list order_pay shop_list submit submit_comment submit_preview',
  bargain: 'activity bargain bargain_submit goods goods_user index order_list qrcode setting',
  lottery: 'clerk detail goods index lucky_code prize qrcode setting submit',
  scratch: 'index log prize qrcode receive setting submit',
  pond: 'index lottery prize qrcode setting submit',
  step: 'activity activity_detail activity_join activity_log activity_submit convert goods index invite_detail log pic_list qrcode ranking remind setting submit',
  fxhb: 'detail detail_submit open open_submit',
} as const

type Word<Text extends string> = Text extends `${infer First} ${infer Rest}` ? First | Word<Rest> : Text
type Endpoints = typeof endpoints
type Keys<Group extends keyof Endpoints> = Record<Word<Endpoints[Group]>, string>
type Sub<Group extends string> = { [Path in keyof Endpoints as Path extends `${Group}.${infer Name}` ? Name : never]: Keys<Path> }

type Api =
  { [Group in keyof Endpoints as Group extends `${string}.${string}` ? never : Group]: Keys<Group> & Sub<Group> }
  & { index: string, version: string }

/** Each endpoint's address by group and key, as `api.order.list` or `api.mch.user.cash`. */
export const api: Api = Object.entries(endpoints).reduce<Record<string, any>>((table, [path, words]) => {
  const [group = '', sub] = path.split('.')
  const keys = Object.fromEntries(words.split(' ').map(key => [key, `${apiroot}${path.replace('.', '/')}/${key.replaceAll('_', '-')}`]))
  if (sub) table[group][sub] = keys
  else table[group] = keys
  return table
}, { index: `${webRoot}/index.php`, version }) as Api
