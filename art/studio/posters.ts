import { catalogue } from '../../demo/data/catalogue.ts'
import { photograph, sans } from '../../demo/photograph.ts'

/** A picture of the shop with words on it. Lengths are rpx. */
interface Poster {
  /** A photograph below `pictures/`, without its ending. */
  photo: string
  width: number
  height: number
  /** Room around it on a page: top, right, bottom, left. */
  margin?: [number, number, number, number]
  /** How wide the photograph is, and where its left top corner lies. */
  frame: [width: number, x: number, y: number]
  /** Width by height of the photograph. */
  proportion?: number
  kicker?: string
  title: string[]
  text?: string
  button?: string
  /** Where the button stands, when it isn't under the words, and the colour of its text. */
  buttonAt?: [x: number, y: number]
  buttonInk?: string
  ink?: string
  size?: number
  /** Where the words begin. */
  at?: [x: number, y: number]
  /** Darkens the left side, so that light words can be read on it. */
  shade?: boolean
}

const wide = { width: 750, height: 360 }
const advert = { width: 500, height: 184, frame: [500, 0, -33] as Poster['frame'], at: [28, 82] as Poster['at'], size: 36 }

/** Pictures of the home page, the pages that it leads to and its popup, and what the top categories advertise. */
const posters: Record<string, Poster> = {
  kitchen: { ...wide, photo: 'scenes/kitchen', frame: [750, 0, -8], kicker: '春日餐厨 · 满 168 减 30', title: ['慢下来', '好好做顿饭'], button: '去逛逛', at: [52, 126] },
  fruit: { ...wide, photo: 'scenes/fruit', frame: [750, 0, -10], kicker: '产地直发 · 坏果包赔', title: ['果园里', '今早刚摘的'], button: '尝尝鲜', at: [52, 126], ink: '#7a3d0c' },
  tea: { ...wide, photo: 'scenes/tea-time', frame: [750, 0, -8], kicker: '明前新茶到店', title: ['半日清闲', '从一盏茶开始'], button: '去选茶', at: [52, 126], ink: '#2f3b2d' },
  living: { ...wide, photo: 'scenes/living', frame: [750, 0, -8], kicker: '家纺换新周', title: ['把家布置得', '再软一点'], button: '看看新品', at: [52, 126], ink: '#59351f' },
  desk: { width: 750, height: 440, photo: 'scenes/desk', frame: [880, -130, 0], kicker: '桌面焕新周 · 文具满 76 减 10', title: ['收拾好', '再开工'], button: '逛文具', at: [52, 146], size: 56, ink: '#4d3c2e' },
  night: { width: 750, height: 280, photo: 'scenes/night', frame: [702, 0, -50], margin: [10, 24, 10, 24], kicker: '晚安计划', title: ['睡前一小时', '留给自己'], text: '关了大灯，点一支香薰', at: [44, 112], size: 36, ink: '#f6ecd2' },
  giving: { ...wide, photo: 'scenes/gift', frame: [750, 0, -8], kicker: '花点心思 · 免费包装', title: ['心意到了', '日子就亮了'], button: '挑份礼物', buttonInk: '#e0433c', at: [52, 126], ink: '#fff' },
  gift: { width: 300, height: 360, photo: 'scenes/gift', frame: [900, -412, -36], margin: [10, 10, 10, 24], title: ['送礼不费心'], text: '免费包装，代写贺卡', at: [26, 62], size: 36, ink: '#fff' },
  coffee: { width: 450, height: 180, photo: 'scenes/story-1', frame: [600, 0, -180], proportion: 1.5, margin: [10, 24, 8, 10], title: ['手冲咖啡角'], text: '新手也冲得好', at: [28, 78], size: 32, ink: '#fff', shade: true },
  breakfast: { width: 450, height: 180, photo: 'scenes/story-2', frame: [600, -170, -90], proportion: 1.5, margin: [8, 24, 10, 10], title: ['十分钟早餐'], text: '一口锅就够了', at: [28, 78], size: 32, ink: '#fff', shade: true },
  bath: { width: 750, height: 280, photo: 'scenes/bath', frame: [702, 0, -40], margin: [10, 24, 10, 24], kicker: '浴室焕新', title: ['三条毛巾', '一周好心情'], text: '长绒棉，越洗越软', at: [44, 112], size: 36, ink: '#28444b' },
  welcome: { width: 600, height: 700, photo: 'scenes/gift', frame: [1720, -850, 0], margin: [1, 1, 1, 1], kicker: '新朋友见面礼', title: ['20 元优惠券'], text: '今天领，三十天内都能用', button: '立即领取', buttonAt: [175, 588], buttonInk: '#e0433c', at: [52, 168], size: 72, ink: '#fff' },
  'share-join': { width: 750, height: 320, photo: 'scenes/gift', frame: [750, 0, -34], kicker: '喜欢，就告诉朋友', title: ['好物一起用', '佣金归你'], at: [52, 138], size: 48, ink: '#fff' },
  'share-wait': { width: 750, height: 200, photo: 'scenes/tea-time', frame: [750, 0, -96], kicker: '申请已收到', title: ['先喝杯茶'], at: [52, 118], size: 44, ink: '#2f3b2d' },
  bargain: { ...wide, photo: 'scenes/gift', frame: [750, 0, -8], kicker: '砍价会场 · 最低四折', title: ['叫上朋友', '砍到底价'], button: '去砍一刀', buttonInk: '#e0433c', at: [52, 126], ink: '#fff' },
  'bargain-help': { ...wide, photo: 'scenes/desk', frame: [750, 0, -8], kicker: '高远山看中了一只保温杯', title: ['帮朋友', '砍一刀'], button: '举手之劳', at: [52, 126], ink: '#4d3c2e' },
  'advert-1': { ...advert, photo: 'scenes/kitchen', title: ['好好吃饭'], text: '满168减30' },
  'advert-2': { ...advert, photo: 'scenes/shop-3', frame: [500, 0, -74], proportion: 1.5, title: ['把家慢慢布置'], text: '家具免费安装' },
  'advert-3': { ...advert, photo: 'scenes/living', title: ['软一点的周末'], text: '满399减50' },
  'advert-4': { ...advert, photo: 'scenes/fruit', title: ['今早刚摘的'], text: '坏果包赔' },
  'advert-5': { ...advert, photo: 'scenes/bath', title: ['洗去疲惫'], text: '满99元包邮' },
  'advert-6': { ...advert, photo: 'scenes/desk', title: ['书桌焕新'], text: '满99元包邮' },
  'advert-7': { ...advert, photo: 'scenes/gift', title: ['出行好礼'], text: '代写贺卡', ink: '#fff' },
}

const serif = "'Noto Serif CJK SC','Noto Serif SC','Songti SC',serif"

const drawPoster = ({
  photo, width, height, margin = [0, 0, 0, 0], frame: [wide, x, y], proportion = 2, kicker, title, text, button, ink = '#3b2f26', size = 44, at: [left, top] = [48, 92], buttonAt, buttonInk = '#fff', shade,
}: Poster): string => {
  const [above, right, below, before] = margin
  const [boxWidth, boxHeight] = [width - before - right, height - above - below]
  const radius = margin.some(Boolean) ? 20 : 0
  const word = (value: string, at: number, size: number, more: string) => `<text x="${left}" y="${at}" font-size="${size}" ${more}>${value}</text>`
  const end = top + (title.length - 1) * size * 1.3
  const [buttonX, buttonY] = buttonAt ?? [left, end + size * 0.85]
  const scale = buttonAt ? 1.6 : 1
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<defs><clipPath id="box"><rect width="${boxWidth}" height="${boxHeight}" rx="${radius}"/></clipPath>
<linearGradient id="shade"><stop stop-color="#23150c" stop-opacity=".78"/><stop offset=".72" stop-color="#23150c" stop-opacity="0"/></linearGradient></defs>
<g transform="translate(${before} ${above})"><g clip-path="url(#box)"><rect width="100%" height="100%" fill="#eadfd0"/>
<image href="${photograph(photo)}" x="${x}" y="${y}" width="${wide}" height="${wide / proportion}"/>${shade ? '<rect width="100%" height="100%" fill="url(#shade)"/>' : ''}</g>
<g fill="${ink}">${kicker ? word(kicker, top - size * 1.28, size * .44, `font-family="${sans}" letter-spacing="2" opacity=".75"`) : ''}
${title.map((line, index) => word(line, top + index * size * 1.3, size, `font-family="${serif}" font-weight="700" letter-spacing="1"`)).join('')}
${text ? word(text, end + size * .85, size * .48, `font-family="${sans}" opacity=".82"`) : ''}
${button ? `<g transform="translate(${buttonX} ${buttonY}) scale(${scale})" font-family="${sans}" font-size="22"><rect width="${button.length * 22 + 52}" height="46" rx="23"/><text x="26" y="31" fill="${buttonInk}">${button}</text></g>` : ''}</g></g></svg>`
}

/** A category's name beside its first goods: the photograph stands at the right end; its left edge, drawn out, fills the rest. */
const drawCategory = (name: string, slug: string, size: number): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="702" height="212" viewBox="0 0 702 212">
<defs><image id="photo" href="${photograph(`goods/${slug}-1`)}" width="100" height="100"/></defs>
<svg width="491" height="212" viewBox="1 0 1 100" preserveAspectRatio="none"><use href="#photo"/></svg>
<svg x="490" width="212" height="212" viewBox="1 0 99 100" preserveAspectRatio="none"><use href="#photo"/></svg>
<text x="44" y="${106 + size * .35}" font-size="${size}" font-weight="${size > 40 ? 700 : 400}" fill="#4a3a2e" font-family="${sans}">${name}</text></svg>`

/** All pictures with words on them, by name. */
export const drawings: Record<string, string> = Object.fromEntries([
  ...Object.entries(posters).map(([name, poster]) => [name, drawPoster(poster)]),
  ...catalogue.flatMap(({ id, name, shelves }) => [
    ['category-' + id, drawCategory(name, shelves[0]!.slug, 46)],
    ...shelves.map(shelf => ['category-' + shelf.id, drawCategory(shelf.name, shelf.slug, 36)]),
  ]),
])
