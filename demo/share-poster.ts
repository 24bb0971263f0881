/*
 * Draws the posters that shoppers send around, as SVG text. `drawPoster` takes a name apart and
 * picks a function from `posters` by its first part; that function looks up the subject and hands
 * photo, title, price and target page to `drawSharePoster`. Invitations and step posters have
 * layouts of their own. Where a lookup finds nothing, undefined travels back to the caller instead
 * of a picture.
 */
import { findOffer } from './bargains.ts'
import { priceOf } from './data/catalogue.ts'
import { findGoods, money, photoOf } from './data/goods.ts'
import { topics } from './data/topics.ts'
import { findFlashOffer } from './flash-sale.ts'
import { findGroup, findGroupGoods } from './groups.ts'
import { photograph, sans } from './photograph.ts'
import { qrCode } from './qr-code.ts'
import { shoppers, type Shopper } from './shoppers.ts'
import { drawStepPoster } from './step-poster.ts'

interface SharePoster {
  /** Below `pictures/`, without its ending. */
  photo: string
  title: string
  price: string
  /** What the code opens. */
  page: string
}

/**
 * Text goes into SVG markup, where a bare `&` or `<` would break the document. One pass handles
 * all four characters, so the `&` of a fresh reference is not replaced again: `A&B` becomes
 * `A&#38;B`.
 */
const safe = (text: string): string => text.replace(/[&<>"]/g, letter => `&#${letter.charCodeAt(0)};`)

/** Two lines of twelve Chinese letters; others take half the room. */
function wrap(text: string): string[] {
  const lines = ['', '']
  // Room left on both lines together, counted down letter by letter. Of a long Chinese title,
  // letters 1 to 12 leave 23 to 12 and go on the first line, letters 13 to 23 leave 11 to 1 and go
  // on the second, and the 24th leaves 0 and turns into the ellipsis.
  let room = 24
  for (const letter of text) {
    room -= letter.charCodeAt(0) > 255 ? 1 : .55
    // `room` never grows again, so nothing follows the ellipsis, and the check keeps later letters
    // from adding another.
    if (room < 1 && !lines[1]!.endsWith('…')) lines[1] += '…'
    if (room >= 1) lines[room >= 12 ? 0 : 1] += letter
  }
  return lines
}

/** A picture to send around: what there is to see, what it costs, and a code that leads there. */
function drawSharePoster({ photo, title, price, page }: SharePoster): string {
  // The price may also be words, such as the invitation to read a topic. Those give NaN, which is
  // falsy like zero, so the currency sign appears only before an amount other than zero.
  const sign = Number(price) ? '<tspan font-size="36">￥</tspan>' : ''
  const lines = wrap(title).map((line, index) => `<text x="48" y="${906 + index * 48}">${safe(line)}</text>`)
  // Photo and code are embedded as data URLs, because browsers load no outside files for an SVG
  // that is shown as an image.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1130" viewBox="0 0 750 1130" font-family="${sans}">
<rect width="750" height="1130" fill="#fff"/>
<image href="${photograph(photo)}" width="750" height="750" preserveAspectRatio="xMaxYMid slice"/>
<text x="48" y="842" fill="#ee3f3a" font-size="56" font-weight="700">${sign}${safe(price)}</text>
<g fill="#2a2a30" font-size="34" font-weight="600">${lines.join('')}</g>
<text x="48" y="1060" fill="#85858f" font-size="24">Tessamo 生活馆 · 用心过日子</text>
<image href="${qrCode(page)}" x="502" y="800" width="200" height="200"/>
<text x="602" y="1036" fill="#85858f" font-size="22" text-anchor="middle">扫码看看</text></svg>`
}

/** With what a distributor brings others to the shop. */
function drawInvitation({ id, nickname }: Shopper): string {
  // Only `text` is escaped; `more` goes into the tag as it is and must be well-formed attributes.
  const line = (text: string, y: number, more: string) => `<text x="375" y="${y}" text-anchor="middle" ${more}>${safe(text)}</text>`
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1560" viewBox="0 0 750 1560" font-family="${sans}">
<rect width="750" height="1560" fill="#f5f0e8"/>
<image href="${photograph('scenes/shop-1')}" width="750" height="750" preserveAspectRatio="xMidYMid slice"/>
<g transform="translate(0 250)"><rect x="60" y="420" width="630" height="650" rx="32" fill="#fff"/>
${line(nickname, 506, 'fill="#2a2a30" font-size="38" font-weight="700"')}
${line('邀请你来 Tessamo 生活馆逛逛', 560, 'fill="#5f5f6a" font-size="28"')}
<image href="${qrCode('/pages/index/index?scene=' + encodeURIComponent('uid:' + id))}" x="200" y="596" width="350" height="350"/>
${line('长按或扫码进入商城', 1000, 'fill="#6e6e79" font-size="26"')}</g></svg>`
}

/**
 * The arguments are the parts of the poster's name after its kind, all still strings and empty
 * where the name has none.
 */
type Draw = (id: string, sharer: string, more: string) => string | undefined

/** A game has no price. */
const game = (photo: string, title: string, price: string, route: string): Draw => (_, sharer) =>
  drawSharePoster({ photo: 'scenes/' + photo, title, price, page: `/${route}?user_id=${sharer}` })

/** A code that names what it is about and who shares it. */
const scenePage = (route: string, gid: string, uid: string): string => `/${route}?scene=${encodeURIComponent(`uid:${uid},gid:${gid}`)}`

/** By the first part of their names. */
const posters: Record<string, Draw> = {
  // For "goods-3-1" the code opens `/pages/goods/goods?scene=uid%3A1%2Cgid%3A3`. The scene is
  // encoded as one value, so the page has to decode it before splitting it into its pairs.
  goods: (id, sharer) => {
    const goods = findGoods(id)
    return goods && drawSharePoster({
      photo: photoOf(goods), title: goods.name, price: priceOf(goods).price, page: scenePage('pages/goods/goods', id, sharer),
    })
  },
  bargain: (id, sharer) => {
    const offer = findOffer(id)
    return offer && drawSharePoster({
      photo: photoOf(offer.goods), title: `帮我砍一刀，${offer.goods.name}`, price: money(offer.min_price),
      page: scenePage('bargain/goods/goods', id, sharer),
    })
  },
  book: (id, sharer) => {
    const service = findGoods(id)
    // A service that costs nothing shows words in place of a price, and so gets no currency sign.
    return service && drawSharePoster({
      photo: photoOf(service), title: service.name, price: service.price ? money(service.price) : '免费预约',
      page: scenePage('book/details/details', id, sharer),
    })
  },
  topic: (id, sharer) => {
    const topic = topics.find(topic => topic.id === Number(id))
    return topic && drawSharePoster({
      photo: topic.photo, title: topic.title, price: '值得一读', page: scenePage('pages/topic/topic', id, sharer),
    })
  },
  pt: (id, sharer) => {
    const goods = findGoods(id)
    // Shows the group price of the first size, or the ordinary price if the goods have no group
    // offer.
    return goods && drawSharePoster({
      photo: photoOf(goods), title: goods.name, price: money(findGroupGoods(id)?.sizes[0]!.price ?? goods.price),
      page: scenePage('pt/details/details', id, sharer),
    })
  },
  // The number is that of a group, not of goods, so the scene carries it as `oid`. Whether the
  // offer has a `cat` decides which of two pages shows the group.
  group: (id, member) => {
    const group = findGroup(id)
    return group && drawSharePoster({
      photo: photoOf(group.offer.goods), title: '一起拼 ' + group.offer.goods.name, price: money(group.size.price),
      page: `/${group.offer.cat ? 'pt/group' : 'pages/order-group'}/details?scene=${encodeURIComponent(`uid:${member},oid:${id}`)}`,
    })
  },
  ms: (id, sharer) => {
    const offer = findFlashOffer(id)
    return offer && drawSharePoster({
      photo: photoOf(offer.goods), title: '整点秒杀 ' + offer.goods.name, price: money(offer.price),
      page: scenePage('miaosha/details/details', id, sharer),
    })
  },
  // The one kind that uses the fourth part of the name: "step-5-1-8000" passes on 5, shopper 1 and
  // 8000 steps. The shopper may be undefined here, which is left to `drawStepPoster`.
  step: (id, sharer, steps) => drawStepPoster(id, shoppers.find(shopper => shopper.id === Number(sharer)), steps),
  // Here the first number is the shopper who invites, as there is no other subject.
  share: id => {
    const inviting = shoppers.find(shopper => shopper.id === Number(id))
    return inviting && drawInvitation(inviting)
  },
  lottery: (id, sharer) => {
    const goods = findGoods(id)
    return goods && drawSharePoster({
      photo: photoOf(goods), title: goods.name, price: '0元抽奖',
      page: `/lottery/goods/goods?scene=${encodeURIComponent(`uid:${sharer},gid:${id}`)}`,
    })
  },
  pond: game('living', '八格好礼转不停，来试手气灯停在哪格，哪格就归你', '来转一圈', 'pond/pond/pond'),
  scratch: game('gift', '轻轻刮一下，惊喜就到家。余额、好券、礼物在等你', '来刮一张', 'scratch/index/index'),
}

/** The poster named "goods-3-1": goods 3, shared by shopper 1; "share-1" is that shopper's invitation. */
export function drawPoster(name: string): string | undefined {
  // Parts count by position, so a game, which ignores its id, still needs something in that place:
  // "pond-0-1" is shared by shopper 1. Parts beyond the fourth are dropped.
  const [kind = '', id = '', sharer = '', more = ''] = name.split('-')
  return posters[kind]?.(id, sharer, more)
}
