/*
 * Builds the addresses of the server's endpoints from one table of names. The table serves twice:
 * the types split its lines while compiling, and the loop splits them once when the module loads.
 * A word added to a line is therefore known to both. The cast at the export joins the two results,
 * and the compiler doesn't compare them, so a change to the splitting has to be made on both
 * sides.
 */
import { apiroot, version, webRoot } from '@/platform/site'

/** The server's endpoints by group, those that belong together in one line; "mch.user" is the group `user` inside `mch`. */
const endpoints = {
  default: [
    'store navbar navigation_bar_color index district form_id update_app upload_image',
    'cats cat_list cat_goods_list goods_list search buy_data',
    'goods goods_attr_info goods_qrcode goods_recommend comment_list coupon_list',
    'article_detail article_list topic topic_list topic_qrcode topic_type video_list shop_detail shop_list',
  ],
  user: [
    'login logout web_login user_reg forget sms_setting save_form_id authorization_bind user_empower',
    'binding_wechat un_binding_wechat check_bind user_binding user_hand_binding',
    'address_delete address_detail address_list address_save address_set_default add_wechat_address wechat_district',
    'index member submit_member card card_clerk card_detail card_qrcode',
    'favorite_add favorite_list favorite_remove topic_favorite topic_favorite_list',
  ],
  passport: ['login'],
  cart: ['add_cart cart_edit delete list'],
  order: [
    'new_submit new_submit_preview submit submit_preview pay_data',
    'list detail express_detail get_qrcode clerk clerk_detail revoke confirm comment comment_preview',
    'refund refund_detail refund_preview refund_send group_info group_goods_qrcode',
  ],
  coupon: ['coupon_detail index receive share_send'],
  recharge: ['detail index list record submit'],
  share: [
    'index join apply check bind_parent get_info get_price get_qrcode cash_detail',
    'get_order get_month_order get_area_order get_shareholder_order get_team get_team_order',
  ],
  integral: [
    'index explain register integral_detail exchange exchange_coupon coupon_info goods_info goods_list',
    'submit submit_preview order_submit list revoke confirm get_qrcode clerk clerk_order_details',
  ],
  quick: ['quick'],
  mch: ['apply apply_submit shop shop_cat shop_list'],
  'mch.goods': ['delete list set_status'],
  'mch.order': ['detail edit_price list refund refund_detail send'],
  'mch.user': [
    'myshop setting setting_submit shop_qrcode tongji_month_data tongji_year_list',
    'account account_log cash cash_log cash_preview settle_log',
  ],
  group: ['index list search details comment goods_attr_info goods_qrcode group_info submit submit_preview pay_data'],
  'group.order': [
    'list detail express_detail get_qrcode goods_qrcode clerk clerk_order_details revoke confirm comment comment_preview',
    'refund_detail refund_preview',
  ],
  miaosha: [
    'list goods_list details comment_list goods_qrcode submit submit_preview pay_data',
    'order_list order_details express_detail order_revoke confirm comment comment_preview refund_detail refund_preview',
  ],
  book: [
    'index list details shop_list goods_attr_info goods_comment goods_qrcode submit submit_preview order_pay',
    'order_list order_details order_cancel apply_refund get_qrcode clerk clerk_order_details comment_preview submit_comment',
  ],
  bargain: ['activity bargain bargain_submit goods goods_user index order_list qrcode setting'],
  lottery: ['clerk detail goods index lucky_code prize qrcode setting submit'],
  scratch: ['index log prize qrcode receive setting submit'],
  pond: ['index lottery prize qrcode setting submit'],
  step: [
    'index log ranking setting remind qrcode pic_list invite_detail convert goods submit',
    'activity activity_detail activity_join activity_log activity_submit',
  ],
  fxhb: ['detail detail_submit open open_submit'],
} as const

/**
 * Takes a line apart at its spaces: 'cash cash_log settle_log' becomes 'cash' | 'cash_log' |
 * 'settle_log'. Words need exactly one space between them, as a second one would yield an empty
 * key here and in the loop.
 */
type Word<Text extends string> = Text extends `${infer First} ${infer Rest}` ? First | Word<Rest> : Text
/**
 * This relies on `as const` above. Without it the lines would be plain strings, and a misspelt key
 * would pass.
 */
type Endpoints = typeof endpoints
/**
 * Indexing with `number` gives the union of a group's lines, and `Word` splits each of them, so it
 * doesn't matter how the words are spread over lines.
 */
type Keys<Group extends keyof Endpoints> = Record<Word<Endpoints[Group][number]>, string>
/**
 * For 'mch' this finds 'mch.goods', 'mch.order' and 'mch.user' and names them `goods`, `order` and
 * `user`. Paths that don't begin with the group become `never`, which drops them.
 */
type Sub<Group extends string> = { [Path in keyof Endpoints as Path extends `${Group}.${infer Name}` ? Name : never]: Keys<Path> }

/**
 * Dotted paths are left out at the top, because they appear inside their group through `Sub`. A
 * subgroup mustn't share its name with a key of its group: at run time it would replace that
 * address.
 */
type Api =
  { [Group in keyof Endpoints as Group extends `${string}.${string}` ? never : Group]: Keys<Group> & Sub<Group> }
  & { index: string, version: string }

/**
 * The values are addresses as well as whole subgroups, hence `unknown`.
 */
const groups: Record<string, Record<string, unknown>> = {}
// The order of the table counts. A group has to stand before its subgroups: `groups[group]!` would
// be undefined otherwise, and the assignment would throw.
for (const [path, lines] of Object.entries(endpoints)) {
  const [group = '', sub] = path.split('.')
  // Keys keep their underscores, while addresses get hyphens: `tongji_month_data` in 'mch.user'
  // leads to "mch/user/tongji-month-data" after `apiroot`. `replace` changes only the first dot,
  // so a path can have one level below its group.
  const keys = lines.flatMap(line => line.split(' '))
    .map(key => [key, `${apiroot}${path.replace('.', '/')}/${key.replaceAll('_', '-')}`])
  if (sub) groups[group]![sub] = Object.fromEntries(keys)
  else groups[group] = Object.fromEntries(keys)
}

/** Each endpoint's address by group and key, as `api.order.list` or `api.mch.user.cash`. */
export const api = { index: `${webRoot}/index.php`, version, ...groups } as unknown as Api
