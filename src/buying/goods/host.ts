import { goodsOf, type GoodsKind } from '@/buying/kinds'
import { pagedList, type PagedList } from '@/core/paged-list'
import type { Figure, List } from '@/core/values'
import type { Page } from '@/platform/page'
import type { Glimpse } from './glimpse'
import type { AttrGroup, CommentCount, GoodsComment, GoodsRecord, SaleFigures } from './records'

/** What a page of a goods holds for the goods parts. */
export interface GoodsState {
  kind: GoodsKind
  id: Figure
  /** None until the record has arrived; the parts' controls wait for it. */
  goods: GoodsRecord | null
  /** What the card told that was tapped. */
  glimpse: Glimpse | null
  /** Why there is no goods. */
  failure: string
  attr_group_list: AttrGroup[]
  show_attr_picker: boolean
  form: { number: number }
  /** The sheet with the ways to share is open. */
  share_modal_active: boolean

  tab: 'detail' | 'comment'
  comment_list: PagedList<GoodsComment>
  comment_count: CommentCount

  /** Flash sale: the figures of the choice, and when the sale begins and ends by the phone's clock. */
  miaosha_data: SaleFigures | null
  sale_begins: number
  sale_ends: number
  /** Points goods: the shopper's points, and the points, the money and the stock of the choice. */
  user_integral?: Figure
  attr_integral?: Figure
  attr_price?: Figure
  attr_num?: Figure
  /** Group buying: whether the picker shows what a group pays; the group to join, its sizes with the chosen one, and what a group saves. */
  groupNum: boolean
  oid?: Figure
  attr_group_num?: { attr_group_name?: string, attr_list?: List<{ id: Figure, group_num?: Figure, checked?: boolean }> }
  group_checked?: Figure
  reduce_price?: Figure
}

/** A page that shows a goods. */
export type GoodsPage = Page & GoodsState

export const goodsState = (kind: GoodsKind): GoodsState => ({
  kind,
  id: '',
  goods: null,
  glimpse: null,
  failure: '',
  attr_group_list: [],
  show_attr_picker: false,
  form: { number: 1 },
  share_modal_active: false,
  tab: 'detail',
  comment_list: pagedList<GoodsComment>(),
  comment_count: {},
  miaosha_data: null,
  sale_begins: 0,
  sale_ends: 0,
  user_integral: undefined,
  attr_integral: undefined,
  attr_price: undefined,
  attr_num: undefined,
  groupNum: goodsOf(kind).inGroups ?? false,
  oid: undefined,
  attr_group_num: undefined,
  group_checked: undefined,
  reduce_price: undefined,
})
