/**
 * Builds a nested table of picture addresses from compact lists of names, once, when the module
 * loads. Each list belongs to an area; `area` splits it and gives every name an object with its
 * address below `root`. A plain name sits directly in its area, one with a slash a level deeper:
 * `pictureTable.cart.add.url` is `/web/pictures/ui/cart/add.svg`, while `pond/pond_empty` in the
 * area `pond` is found at `pictureTable.pond.pond.pond_empty`.
 */
interface Picture { url: string }
type PictureTable = Record<string, Record<string, Picture | Record<string, Picture>>>

const root = '/web/pictures/ui'

// area, then its pictures; a name with a slash stands under a page of the area
const names: Record<string, string> = {
  balance: 'left recharge recharge_bg right',
  bargain:
    'activity/bg activity/buy activity/buy_b activity/continue activity/down activity/header_bg ' +
    'activity/header_bg_1 activity/header_bg_2 activity/header_bg_3 activity/help activity/join ' +
    'activity/join_m activity/more activity/progress activity/up activity/used activity/x ' +
    'bargain_goods/flow bargain_goods/goods bargain_goods/shuoming bargain_goods/time_bg list/right',
  card: 'btn del qrcode top',
  cart: 'add less no_add no_less',
  coupon: 'bg coupon disabled enabled index item_bg no',
  goods: 'goods/address',
  integral: 'all close detail head shibai success',
  integralMall: 'register/register_bg',
  lottery: 'time',
  miaosha: 'miaosha ms_activity_bg',
  nav: 'cart index',
  notice: 'jiantou notice title',
  pd: 'fail success',
  point: 'gray green',
  pond: 'pond/pond_empty pond/pond_head pond/pond_success',
  pt:
    'address address_bottom address_top details empty_order fail group_bg no_group_num search ' +
    'search_clear success text',
  register: 'close head is_register register sign_in',
  scratch: 'index/scratch_bg index/scratch_success',
  search: 's_up search search_no',
  share: 'down friend info money qrcode right selected share tip',
  shop: 'dingwei down love nav nav_one search tel',
  sort: 'down down_active up up_active',
  step: 'dare_bg detail_bg home_bg join_bg log_bg',
  store:
    'address bg binding binding_pic binding_yes car check checked clear clerk close close2 close3 ' +
    'close4 delete detail_love disabled edit favorite favorite_active good_recommend good_shop ' +
    'huiyuan_bg image_picker jia jian jiangli jiantou_r member_price member_rights my_exchange ' +
    'ntegration order_status_bar pay_right pc_login quick_hot search_index share_commission shou ' +
    'shuoming store time_bg time_split uncheck up video_play yougoods',
  system: 'alipay loading loading2 loading_black wechatapp yuyue',
  topic: 'love love_active share',
  user: 'center_bg coupon_xia level',
  yy: 'form_title',
}

/**
 * The area's name is both the key in the table and the folder in the address, so renaming one
 * means moving the other. Names must be parted by exactly one space: lists joined from several
 * strings need the space at the end of each piece, or two names fuse into one.
 */
function area(name: string, pictures: string): PictureTable[string] {
  const out: PictureTable[string] = {}
  for (const path of pictures.split(' ')) {
    const picture = { url: `${root}/${name}/${path}.svg` }
    const [page, inner] = path.split('/') as [string, string?]
    // Spreading what the page holds already lets its pictures add up; without it each would
    // replace the one before. For the first, the spread of undefined adds nothing.
    if (inner) out[page] = { ...out[page], [inner]: picture }
    else out[page] = picture
  }
  return out
}

export const pictureTable: PictureTable = Object.fromEntries(
  Object.entries(names).map(([name, pictures]) => [name, area(name, pictures)]),
)
