import type { AttrChoice } from '@/buying/goods/choice'
import type { GoodsAnswer } from '@/buying/goods/records'
import { isSame, listOf } from '@/core/values'

/* Apart from `booking.ts`: whoever opens the link to a service doesn't wait for the lists of orders. */

type Groups = GoodsAnswer['attr_group_list']

/** What a service leaves to choose. One without attributes has a single choice. */
export const groupsOf = (sent: Groups): Groups =>
  listOf(sent).length ? sent : [{ attr_group_name: '规格', attr_list: [{ attr_id: 0, attr_name: '默认', checked: true }] }]

/** A choice in the shop's own words: those of an address may be anybody's. */
export const inShopWords = (choice: AttrChoice[], sent: Groups): AttrChoice[] => choice.map(({ attr_group_id, attr_id }) => {
  const values = listOf(groupsOf(sent)).flatMap(({ attr_group_name, attr_list }) =>
    listOf(attr_list).map(value => ({ ...value, attr_group_name })))
  const { attr_group_name, attr_name } = values.find(value => isSame(value.attr_id, attr_id)) ?? {}
  return { attr_group_id, attr_group_name, attr_id, attr_name }
})
