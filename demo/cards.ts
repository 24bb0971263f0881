import { cover, findGoods, goodsNamed } from './data/goods.ts'
import type { Shopper } from './shoppers.ts'

/** A card that a shopper got with an order, good for something in one of the shop's own places. */
interface Card {
  id: number
  shopper: number
  /** The order that it came with. */
  order: number
  card_name: string
  card_pic_url: string
  card_content: string
  /** When a clerk took it. */
  used?: Date
}

type Kind = Pick<Card, 'card_name' | 'card_pic_url' | 'card_content'>

const kind = (slug: string, card_name: string, card_content: string): Kind =>
  ({ card_name, card_pic_url: cover(goodsNamed(slug)), card_content })

/** The cards that come with some goods. */
const granted: Record<string, Kind> = {
  coffee: kind('coffee', '手冲体验课', '半日茶咖手冲体验课一次，到店出示即可'),
  kettle: kind('kettle', '手冲入门小课堂', '手冲入门小课堂一次，愚园路店每周六开课'),
}

const cardWith = (goods_id: number): Kind | undefined => granted[findGoods(goods_id)?.slug ?? '']

/** What a checkout tells of the cards that come with goods. */
export const announcedCards = (goods_ids: number[]) => goods_ids.flatMap(id => {
  const card = cardWith(id)
  return card ? [{ pic_url: card.card_pic_url, content: card.card_content }] : []
})

const day = 24 * 3_600_000
const cards: Card[] = [
  {
    ...kind('tea', '春茶品鉴会双人席', '半日茶咖春茶品鉴会入场一次，可带一位朋友。\n每周日下午两点开始，请提前一天打电话预约。\n到店后请向店员出示二维码。'),
    id: 703, shopper: 1, order: 0,
  },
  { ...granted.kettle!, id: 702, shopper: 1, order: 0 },
  { ...granted.coffee!, id: 701, shopper: 1, order: 0, used: new Date((Math.floor(Date.now() / day) - 33) * day + 26_000_000) },
]

let last = 703

/** Puts the cards that come with an order into its shopper's hands. */
export function grantCards({ id: order, shopper, lines }: { id: number, shopper: number, lines: { goods_id: number }[] }): void {
  for (const { goods_id } of lines) {
    const card = cardWith(goods_id)
    if (card) cards.unshift({ ...card, id: ++last, shopper, order })
  }
}

/** An order that is cancelled takes its unused cards along. */
export function withdrawCards(order: number): void {
  for (const card of cards.filter(card => card.order === order && !card.used)) cards.splice(cards.indexOf(card), 1)
}

export const cardsOf = (shopper: Shopper): Card[] => cards.filter(card => card.shopper === shopper.id)

export const findCard = (id: string | undefined): Card | undefined => cards.find(card => card.id === Number(id))
