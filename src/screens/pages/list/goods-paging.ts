import type { GoodsSummary } from '@/buying/goods/goods-card.vue'
import { api } from '@/core/api'
import type { PagedList } from '@/core/paged-list'
import type { List } from '@/core/values'
import type { Fields } from '@/platform/http'

/** A page that lists goods of the mall. */
interface GoodsListPage {
  goods_list: PagedList<GoodsSummary>
  show_no_data_tip: boolean
}

/** How such a page asks for its goods: those of a category, or what else the fields name. */
export const goodsPaging = (page: GoodsListPage, fields: Fields) => ({
  request: (number: number) => ({
    url: api.default.goods_list,
    data: { ...fields, page: number, in_audit: api.version },
    success: () => { if (number === 1) page.show_no_data_tip = !page.goods_list.items.length },
  }),
  items: ({ list }: { list?: List<GoodsSummary> }) => list,
})
