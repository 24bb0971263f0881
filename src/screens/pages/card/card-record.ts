import type { Figure, Flag } from '@/core/values'

/** A card that the shopper holds, good for something in one of the store's own places. */
export interface Card {
  id: Figure
  card_name?: string
  card_pic_url?: string
  /** How it is used. */
  card_content?: string
  is_use?: Flag
  /** When a clerk took it. */
  clerk_time?: string
}
