import { computed, toRaw, type ComputedRef } from 'vue'

/**
 * Cards in groups: the browser lays out and paints a group only while it is near the screen.
 * Smaller groups cost more to watch than they save.
 */
export const inGroups = <Card>(cards: Card[], size = 6): Card[][] =>
  Array.from({ length: Math.ceil(cards.length / size) }, (_, at) => cards.slice(at * size, (at + 1) * size))

/** The groups of a list that grows. One whose cards are the same stays the same, so that nothing of it is drawn again. */
export const growingGroups = <Card>(cards: () => Card[]): ComputedRef<Card[][]> => computed(before =>
  inGroups(toRaw(cards()), 20).map((group, at) => {
    const known = before?.[at]
    return known?.length === group.length && group.every((card, place) => card === known[place]) ? known : group
  }))
