import { centsOf, type Figure } from '@/core/values'

/** A member level on sale. */
export interface Level {
  id: Figure
  name?: string
  /** The picture of its card. */
  image?: string
  /** What it costs on top of the levels before it. */
  price?: Figure
  /** What it gives. */
  buy_prompt?: string
}

/** What a shopper pays to rise to one of the levels on sale: all the steps up to it. */
export const priceTo = (levels: Level[], place: number): string =>
  String(levels.slice(0, place + 1).reduce((cents, { price }) => cents + centsOf(price), 0) / 100)

/** Something that a level gives. */
export interface Benefit { pic?: string, title?: string, content?: string }
