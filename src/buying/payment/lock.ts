import type { Figure } from '@/core/values'
import { showToast } from '@/platform/feedback'

/** Orders whose payment runs, by the list that they stand in and their id. */
const locked = new Set<string>()

/**
 * Pays orders, and until that has ended nobody pays them a second time, wherever they are tapped.
 * A new order whose id nobody knows yet locks its whole list.
 */
export async function whileLocked(list: string, ids: Figure[], pay: () => Promise<void>): Promise<void> {
  const keys = ids.length ? ids.map(id => `${list} ${id}`) : [list]
  if (locked.has(list) || keys.some(key => locked.has(key))) return showToast({ title: '订单正在付款，请稍候' })
  keys.forEach(key => locked.add(key))
  try {
    await pay()
  } finally {
    keys.forEach(key => locked.delete(key))
  }
}
