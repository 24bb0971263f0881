import { centsOf, figureOf, yuan, type Figure } from '@/core/values'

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

/** What a shopper pays to rise to one of the levels on sale: all the steps up to it. Where the price of one is missing nobody knows. */
export function priceTo(levels: Level[], place: number): string | undefined {
  const steps = levels.slice(0, place + 1)
  if (steps.some(({ price }) => figureOf(price) === undefined)) return undefined
  return String(Number(yuan(steps.reduce((cents, { price }) => cents + centsOf(price), 0))))
}

/** Something that a level gives. */
export interface Benefit { pic?: string, title?: string, content?: string }
