import { keyOf, listOf, type Figure } from '@/core/values'
import type { AttrCombination, AttrGroup, AttrValue, GoodsAnswer } from './records'

/** A chosen value with its group, as checkouts want it. */
export interface AttrChoice { attr_group_id?: Figure, attr_group_name?: string, attr_id: Figure, attr_name?: string }

const indexes = new WeakMap<AttrCombination[], Map<string, AttrCombination>>()

/** The combinations by their values. It is made once for each goods, since there may be thousands. */
function byValues(combinations: AttrCombination[]): Map<string, AttrCombination> {
  let index = indexes.get(combinations)
  if (!index) {
    index = new Map(combinations.map(item => [keyOf(item.attr_list.map(({ attr_id }) => attr_id)), item]))
    indexes.set(combinations, index)
  }
  return index
}

export const chosen = ({ attr_list }: AttrGroup): AttrValue | undefined => attr_list.find(({ checked }) => checked)

/** Brings the first group without a choice into sight, if there is one. */
export function askFor(groups: AttrGroup[]): AttrGroup | undefined {
  const open = groups.find(group => !chosen(group))
  if (open) open.asked = (open.asked ?? 0) + 1
  return open
}

/** The combination of the chosen values, once each group has one. */
export const findCombination = (groups: AttrGroup[], combinations: AttrCombination[]): AttrCombination | undefined =>
  byValues(combinations).get(keyOf(groups.map(group => chosen(group)?.attr_id)))

/** The groups of a goods before the shopper chooses. A goods without attributes of its own has its only value chosen. */
export function openChoice(groups: GoodsAnswer['attr_group_list'], combinations: AttrCombination[], ofItself: boolean): AttrGroup[] {
  byValues(combinations) // so that the first tap doesn't wait for it
  return listOf(groups)
    .map(group => ({ ...group, attr_list: listOf(group.attr_list) }))
    .filter(({ attr_list }) => attr_list.length)
    .map(({ attr_list, ...group }, index) => ({
      ...group,
      attr_list: attr_list.map((value, at) => ({ ...value, checked: value.checked || (ofItself && index + at === 0), attr_num_0: false })),
    }))
}

/** Chooses a value, or gives it up where it was chosen, and marks what is sold out beside the rest of the choice. */
export function choose(groups: AttrGroup[], group: AttrGroup, value: AttrValue, combinations: AttrCombination[]): void {
  const given = value.checked
  for (const item of group.attr_list) item.checked = item === value && !given
  if (groups.length > 1) markSoldOut(groups, combinations) // one group alone has no rest
}

/** Marks what is sold out beside the rest of the choice. Only a value that would make the choice complete can be. */
export function markSoldOut(groups: AttrGroup[], combinations: AttrCombination[]): void {
  const index = byValues(combinations)
  const ids = groups.map(each => chosen(each)?.attr_id)
  groups.forEach(({ attr_list }, at) => {
    const last = ids.every((id, other) => id !== undefined || other === at)
    const beside = (id: Figure) => index.get(keyOf(ids.map((other, group) => group === at ? id : other)))
    for (const item of attr_list) item.attr_num_0 = last && !item.checked && isSoldOut(beside(item.attr_id))
  })
}

const isSoldOut = (combination: AttrCombination | undefined): boolean => Number(combination?.num ?? 1) <= 0

/** One choice for each group, or nothing as long as one lacks it. */
export function readChoice(groups: AttrGroup[]): AttrChoice[] | undefined {
  const attr = groups.flatMap(group => {
    const { attr_id, attr_name } = chosen(group) ?? {}
    return attr_id === undefined ? [] : { attr_group_id: group.attr_group_id, attr_group_name: group.attr_group_name, attr_id, attr_name }
  })
  return attr.length === groups.length ? attr : undefined
}
