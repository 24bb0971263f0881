import { readRecord } from '@/core/address'
import { sameShopper } from '@/core/user'
import { listOf, type List } from '@/core/values'
import { storage } from '@/platform/storage'
import { withMore, type HandOff, type QuickLine } from './cart'

declare module '@/platform/storage' {
  interface Stored {
    /** The quick cart, which follows the shopper over pages until it is ordered. */
    ITEM: { carGoods?: List<QuickLine> }
  }
}

export const storedCart = (): QuickLine[] => listOf((storage.get('ITEM') || {}).carGoods)

/** Takes what a checkout was handed out of the cart. The returned function puts it back, beside what has been chosen since. */
export function takeOrdered(mch_list: string | undefined): () => void {
  const isTheirs = sameShopper()
  const before = storedCart()
  const left = withMore(before, listOf(readRecord<HandOff>(mch_list)).flatMap(({ goods_list }) => goods_list), -1)
  storage.set('ITEM', { carGoods: left })
  return () => { if (isTheirs()) storage.set('ITEM', { carGoods: withMore(withMore(before, left, -1), storedCart()) }) }
}
