/** What the page of a goods tells beside its name and price. */
export interface Detail {
  /** What the shop tells about it, and its facts as "材质 粗陶". */
  story: string
  facts: string[]
  /** Attribute groups; a value may cost more: "350ml+12". */
  groups?: Record<string, string[]>
  /** Combinations that are sold out, as "炭黑 350ml". */
  soldOut?: string[]
  /** What members pay of the price; merchants know no members. */
  forMembers?: number
  limit?: number
  video?: string
  onRequest?: boolean
  /** A long row of pictures under the text. */
  album?: boolean
  /** Pictures beside the first one, of a goods without any of its own. */
  photos?: string[]
}

export const detail = (story: string, facts: string, more: Partial<Detail> = {}): Detail => ({ story, facts: facts.split('，'), ...more })
