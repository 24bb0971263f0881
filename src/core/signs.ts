/** Our own drawings for what a shopper must recognise, tap or read, where the operator's picture table has nothing that can be shown. */

/** Lines on 24 × 24. */
const shapes = {
  right: 'M9 5l7 7-7 7',
  left: 'M15 5l-7 7 7 7',
  down: 'M5 9l7 7 7-7',
  up: 'M5 15l7-7 7 7',
  fall: 'M6 10l6 6 6-6z',
  rise: 'M6 15l6-6 6 6z',
  cross: 'M6 6l12 12M18 6L6 18',
  plus: 'M12 6v12M6 12h12',
  minus: 'M6 12h12',
  tick: 'M6 12.5l4 4 8-9',
  question: 'M9 9a3 3 0 1 1 4.5 2.6c-1 .6-1.5 1.2-1.5 2.4M12 17.5h0',
  search: 'M15.5 15.5L20 20M17.5 11a6.5 6.5 0 1 1-13 0 6.5 6.5 0 1 1 13 0',
  bin: 'M5 7h14M9.5 7V4h5v3M7 7l1 13h8l1-13',
  pencil: 'M5 19l1-4 9.5-9.5 3 3L9 18z',
  pin: 'M12 21c4.6-4.4 7-8 7-11a7 7 0 0 0-14 0c0 3 2.4 6.6 7 11zM12 10h0',
  heart: 'M12 20C6.5 16 3.5 13 3.5 9.3A4.7 4.7 0 0 1 12 6.5a4.7 4.7 0 0 1 8.5 2.8C20.5 13 17.5 16 12 20z',
  cart: 'M3 5h3l2 10.5h9.5L20 8H6.5M9 19.5h0M16.5 19.5h0',
  phone: 'M6 4h3.5L11 8 8.8 9.5a11 11 0 0 0 5.7 5.7L16 13l4 1.5V18a2 2 0 0 1-2 2A14 14 0 0 1 4 6a2 2 0 0 1 2-2z',
  way: 'M20 4L4 10.5l6.5 3L13.5 20z',
  code: 'M4 4h6v6H4zM14 4h6v6h-6zM4 14h6v6H4zM14 14h2.5v2.5M20 14v2.5M14 20h2.5M20 20h0',
  camera: 'M4 8h3.5L9 5.5h6L16.5 8H20v11H4zM15 13a3 3 0 1 1-6 0 3 3 0 1 1 6 0',
  picture: 'M4 5h16v14H4zM4 16l5-5 4 4 2.5-2.5L20 17',
  speech: 'M4 5h16v11h-8l-4 4v-4H4z',
  share: 'M19 13v6H5V6h5M14 4h6v6M20 4l-8 8',
  home: 'M4 11l8-7 8 7v9H4z',
  shop: 'M5 4h14l2 6H3zM5 10v10h14V10M10 20v-5h4v5',
  play: 'M10 7l7 5-7 5z',
  dot: 'M12 12h0',
}
/**
 * Taken from the keys of `shapes`, so a drawing that asks for a shape that isn't there fails the
 * type check instead of showing an empty picture.
 */
type Shape = keyof typeof shapes

/**
 * Written into the markup as plain values: an SVG shown as an image sees neither the variables nor
 * the text colour of the page around it.
 */
const [ink, grey, pale, red, white] = ['#2a2a30', '#8a8a93', '#cfd0d6', '#d02723', '#fff']

/**
 * Stands on the root, from where every part inherits it unless it sets its own. The round caps
 * matter for more than looks: a line of no length, such as `M12 17.5h0` under the question mark,
 * shows as a dot only because of them.
 */
const look = 'fill="none" stroke-linecap="round" stroke-linejoin="round"'
/**
 * The encoding is needed because the `#` of a colour would otherwise end the data and begin a
 * fragment. Parentheses, as in `translate(6 6)`, stay unencoded, so a CSS `url()` needs quotes
 * around the result. `xmlns` must stay, since without it an image of its own isn't drawn as SVG.
 */
const svg = (box: string, content: string): string =>
  'data:image/svg+xml,' + encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}" ${look}>${content}</svg>`)
/**
 * The width of 2 is in the shape's own units and shrinks with any scale around it. A fill suits
 * closed outlines like the heart; an open line would be filled across its ends.
 */
const path = (shape: Shape, color: string, fill = 'none') =>
  `<path d="${shapes[shape]}" stroke="${color}" fill="${fill}" stroke-width="2"/>`
/** Arrows fill narrow places. */
const boxes: Partial<Record<Shape, string>> = {
  right: '7 4 11 16', left: '6 4 11 16', down: '4 7 16 11', up: '4 6 16 11', fall: '4 8 16 10', rise: '4 7 16 10',
}
/**
 * Crops the view to the arrow where `boxes` has an entry. `right` runs from 9 to 16 across and 5
 * to 19 down; with 1 more on each side for the stroke it needs 8 to 17 and 4 to 20, which the box
 * `7 4 11 16` just holds in height. A shape without an entry keeps the whole square.
 */
const line = (shape: Shape, color: string, fill?: string): string => svg(boxes[shape] ?? '0 0 24 24', path(shape, color, fill))
/**
 * The shape shrinks to 24 × .625 = 15 and moves by (24 − 15) / 2 = 4.5, so its middle stays at 12.
 * A ring reaches 11 + .5 = 11.5 from there and isn't cut off. `boxes` plays no part here, as the
 * circle sets the size.
 */
const disc = (shape: Shape, ground: string, color = white, ring = 'none'): string => svg('0 0 24 24',
  `<circle cx="12" cy="12" r="11" fill="${ground}" stroke="${ring}"/>` +
  `<g transform="translate(4.5 4.5)scale(.625)">${path(shape, color)}</g>`)
/** Words that the operator's picture holds, in its size. */
const words = (text: string, width: number, height: number, size: number, color = white, ground = 'none'): string => svg(
  `0 0 ${width} ${height}`,
  `<rect width="${width}" height="${height}" rx="${height / 2}" fill="${ground}"/><text x="50%" y="${height / 2 + size * .36}" ` +
  `text-anchor="middle" font-family="sans-serif" font-weight="600" font-size="${size}" fill="${color}">${text}</text>`,
)

/**
 * A key may name several entries, parted by spaces, which share one drawing; an entry itself can't
 * hold a space, and of an entry named twice the later one would win. `store/uncheck` is a white
 * dot on white, so that only its grey ring shows. Texts given to `words` go into the markup as
 * they are, so a `<` or `&` would break the picture. Their baseline lies .36 of the size below the
 * middle: 15 + 20 × .36 = 22.2 for `store/member_price`. The ground has ends rounded by half its
 * height, which makes the square `register/sign_in` a circle.
 */
const drawings: Record<string, string> = {
  'store/jiantou_r share/right balance/right': line('right', grey),
  'balance/left': line('left', grey),
  'share/down shop/down search/s_up user/coupon_xia': line('down', grey),
  'store/shou store/up': line('up', grey),
  'store/close register/close': line('cross', grey),
  'shop/search search/search pt/search store/search_index': line('search', grey),
  'store/delete store/clear pt/search_clear': line('bin', grey),
  'store/edit': line('pencil', grey),
  'store/ntegration': line('question', grey),
  'notice/jiantou bargain/list/right': line('right', white),
  'bargain/activity/down': line('down', white),
  'bargain/activity/up': line('up', white),
  'bargain/activity/x card/del': line('cross', white),
  'store/shuoming': disc('question', 'none', white, white),
  'store/clerk': line('code', red),
  'card/qrcode': line('code', ink),
  'shop/dingwei pt/address goods/goods/address': line('pin', red),
  'store/check': line('tick', red),
  'share/share topic/share': line('share', ink),
  'store/favorite topic/love': line('heart', ink),
  'shop/love store/detail_love store/favorite_active topic/love_active': line('heart', red, red),
  'nav/index': line('home', ink),
  'store/store': line('shop', ink),
  'sort/up': line('rise', pale, pale),
  'sort/up_active': line('rise', red, red),
  'sort/down': line('fall', pale, pale),
  'sort/down_active': line('fall', red, red),
  'store/close2 store/close3 store/close4 integral/close fxhb/close': disc('cross', '#0008', white, white),
  'store/jia': disc('plus', red),
  'store/jian': disc('minus', white, red, red),
  'cart/add': disc('plus', '#f0f0f3', ink),
  'cart/less': disc('minus', '#f0f0f3', ink),
  'cart/no_add': disc('plus', '#f0f0f3', pale),
  'cart/no_less': disc('minus', '#f0f0f3', pale),
  'pt/no_group_num': disc('plus', white, red, red),
  'store/checked store/pay_right share/selected': disc('tick', red),
  'store/uncheck': disc('dot', white, white, grey),
  'store/video_play': disc('play', '#0008', white, white),
  'store/yougoods': disc('cart', red),
  'store/car nav/cart': disc('cart', grey),
  'shop/tel quick/电话': disc('phone', '#15803d'),
  'shop/nav shop/nav_one quick/地图': disc('way', '#2f6fdb'),
  'share/friend': disc('speech', '#15803d'),
  'quick/首页': disc('home', red),
  'quick/客服': disc('speech', '#b8560f'),
  'share/qrcode': disc('picture', '#b8560f'),
  'store/image_picker': svg('0 0 24 24',
    `<rect x=".5" y=".5" width="23" height="23" rx="2" stroke="${pale}" stroke-width=".5" stroke-dasharray="1.5"/>` +
    `<g transform="translate(6 6)scale(.5)">${path('camera', grey)}</g>`),
  'mch/logo': svg('0 0 24 24', `<path fill="#f3f2f0" d="M0 0h24v24H0z"/><g transform="translate(6 6)scale(.5)">${path('shop', grey)}</g>`),
  'store/member_price': words('会员价', 84, 30, 20, '#f6d9a8', ink),
  'store/time_split': words(':', 20, 34, 28, ink),
  'pt/text': words('拼团', 88, 40, 32, red),
  'notice/title': words('商城公告', 620, 168, 48, red),
  'yy/form_title': words('预约信息', 702, 96, 32, ink),
  'bargain/activity/header_bg_1': words('砍价成功', 512, 264, 72),
  'card/btn': words('查看卡券', 374, 96, 34, white, red),
  'balance/help': words('充值说明', 184, 60, 28, red, white),
  'register/register': words('签到', 176, 66, 30, red, white),
  'register/is_register': words('已签到', 176, 66, 30, grey, white),
  'register/sign_in': words('签到', 220, 220, 56, red, white),
}

/** By entry of the picture table. */
export const signs: Partial<Record<string, string>> = Object.fromEntries(
  Object.entries(drawings).flatMap(([entries, drawing]) => entries.split(' ').map(entry => [entry, drawing])),
)
