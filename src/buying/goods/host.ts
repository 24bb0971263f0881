import { goodsOf } from '@/buying/kinds'
import { pagedList } from '@/core/paged-list'
import type { Figure, List } from '@/core/values'
import type { Page } from '@/platform/page'
import type { Glimpse } from './glimpse'
import type { GoodsKind } from './pages'
import type { AttrGroup, CommentCount, GoodsComment, GoodsRecord, SaleFigures } from './records'

/** What a page of a goods holds for the goods parts. */
export const goodsState = (kind: GoodsKind) => ({
  kind,
  id: '' as Figure,
  /** None until the record has arrived; the parts' controls wait for it. */
  goods: null as GoodsRecord | null,
  /** What the card told that was tapped. */
  glimpse: null as Glimpse | null,
  /** Why there is no goods. */
  failure: '',
  attr_group_list: [] as AttrGroup[],
  show_attr_picker: false,
  form: { number: 1 },
  /** The sheet with the ways to share is open. */
  share_modal_active: false,

  tab: 'detail' as 'detail' | 'comment',
  comment_list: pagedList<GoodsComment>(),
  comment_count: {} as CommentCount,

  /** Flash sale: the figures of the choice, and when the sale begins and ends by the phone's clock. */
  miaosha_data: null as SaleFigures | null,
  sale_begins: 0,
  sale_ends: 0,
  /** Points goods: the shopper's points, and the points, the money and the stock of the choice. */
  user_integral: undefined as Figure | undefined,
  attr_integral: undefined as Figure | undefined,
  attr_price: undefined as Figure | undefined,
  attr_num: undefined as Figure | undefined,
  /** Group buying: whether the picker shows what a group pays; the group to join, its sizes with the chosen one, and what a group saves. */
  groupNum: goodsOf(kind).inGroups ?? false,
  oid: undefined as Figure | undefined,
  attr_group_num: undefined as GroupSizes | undefined,
  group_checked: undefined as Figure | undefined,
  reduce_price: undefined as Figure | undefined,
})
export type GoodsState = ReturnType<typeof goodsState>

interface GroupSizes { attr_group_name?: string, attr_list?: List<{ id: Figure, group_num?: Figure, checked?: boolean }> }

/** A page that shows a goods. */
export type GoodsPage = Page & GoodsState
