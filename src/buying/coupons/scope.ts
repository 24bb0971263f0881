import { address, type Address } from '@/core/address'
import { listOf, withoutSign, type Figure, type List } from '@/core/values'

/** What a coupon is good for. */
export interface Scoped {
  /** 1: listed categories, 2: listed goods, without one: the whole store. */
  appoint_type?: Figure | null
  cat?: List<{ name?: string }>
  goods?: List<{ id: Figure }>
}

/** What a coupon is good for, in words; a list of goods can be opened. Other types say nothing. */
export function scopeOf({ appoint_type, cat, goods }: Scoped): { text: string, url?: Address, long?: boolean } | undefined {
  const type = Number(appoint_type || 0)
  const names = listOf(cat).flatMap(({ name }) => name || [])
  const ids = listOf(goods).map(({ id }) => id)
  if (type === 1 && names.length) return { text: `仅限${names.map(name => name + '、').join('')}产品使用`, long: names.length > 2 }
  if (type === 2 && ids.length) return { text: '指定商品使用 点进去查看指定商品', url: address('/pages/list/list', { goods_id: ids.join(',') }) }
  return [0, 1, 2].includes(type) ? { text: '全场通用' } : undefined
}

/** The amount from which on a coupon holds, without a sign. One that names none holds from the first cent. */
export const minimumOf = (coupon?: { min_price?: Figure | null } | null): string => withoutSign(coupon?.min_price) || '0'
