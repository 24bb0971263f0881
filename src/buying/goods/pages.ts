import { address, type Address } from '@/core/address'
import type { Figure } from '@/core/values'
import type { Fields } from '@/platform/http'

/** The address of a goods' page. It may tell more, as the group to be joined. */
export type GoodsPageOf = (id: Figure, more?: Fields) => Address

/** The kinds whose goods have a page of their own. */
export type GoodsKind = 'mall' | 'group' | 'flash' | 'booking' | 'points' | 'step'

/** Where each kind of goods has its page. The home page leads there, and doesn't wait for the rest of `kinds.ts`. */
export const goodsPages: Record<GoodsKind, GoodsPageOf> = {
  mall: (id, more) => address('/pages/goods/goods', { id, ...more }),
  group: (gid, more) => address('/pt/details/details', { gid, ...more }),
  flash: (id, more) => address('/miaosha/details/details', { id, ...more }),
  booking: (id, more) => address('/book/details/details', { id, ...more }),
  points: (goods_id, more) => address('/pages/integral-mall/goods-info/index', { goods_id, ...more }),
  step: (goods_id, more) => address('/step/goods/goods', { goods_id, ...more }),
}
