import { loadMore, pagedList, type PagedList } from '@/core/paged-list'
import { sumsOf, type Figure, type Flag, type List } from '@/core/values'
import type { Page, Query } from '@/platform/page'

interface OrderedGoods { goods_pic?: string, pic?: string, name?: string, num?: Figure, total_price?: Figure }

/** What an order of the team earns: commission or a bonus. */
export interface Earning {
  order_no?: string
  /** In the server's words. */
  status?: string
  avatar_url?: string
  nickname?: string
  share_status?: string
  /** 1: it has been credited. */
  is_price?: Flag
  share_money?: Figure
  first_price?: Figure
  orderDetail?: List<OrderedGoods>
}

/** Bonuses in yuan: all, settled and not yet settled. */
interface Totals { total?: Figure, order_money?: Figure, order_money_un?: Figure }

const none: Totals = { total: '0.00', order_money: '0.00', order_money_un: '0.00' }

export interface EarningsPage<Row = Earning> extends Page {
  status: number
  list: PagedList<Row>
  /** Only bonuses have them. */
  total: Totals
  loadData(): void
}

/** What the pages share that list a distributor's earnings. Bonuses stand beside the answer's data, with their totals. */
export const earnings = <Row = Earning>(url: string) => ({
  data: () => ({ status: -1, list: pagedList<Row>(), total: {} as Totals }),
  onLoad(this: EarningsPage<Row>, { status }: Query): void {
    this.status = Number(status || -1)
    this.loadData()
  },
  onReachBottom(this: EarningsPage<Row>): void { this.loadData() },
  methods: {
    loadData(this: EarningsPage<Row>): void {
      const { list, status } = this
      loadMore<Row, List<Row>, { list: List<Row>, total: Totals | null }>(this, list, {
        request: page => ({
          url,
          data: { status, ...page > 1 && { page } },
          loading: page === 1 && { title: '正在加载', mask: true },
          success: ({ code, total }) => { if (code === 0 && page === 1) this.total = sumsOf<Totals>(total, none) },
        }),
        items: (data, beside) => beside.list ?? data,
      })
    },
  },
})
