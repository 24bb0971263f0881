import { isSame, type Figure } from '@/core/values'
import { showToast } from '@/platform/feedback'

/** Payments that run, by the list in which their orders stand. As long as there are no ids, any order there may be meant. */
const running = new Set<{ list: string, ids: Figure[] }>()

/** Whether an order is being paid, wherever that began. The shopper is told, since nothing may be done to it meanwhile. */
export function isBeingPaid(list: string, id: Figure): boolean {
  const found = [...running].some(payment => payment.list === list && (!payment.ids.length || payment.ids.some(own => isSame(own, id))))
  if (found) showToast({ title: '订单正在付款，请稍候' })
  return found
}

/** Pays orders, which are locked until that has ended. */
export async function whileLocked(list: string, ids: Figure[], pay: () => Promise<void>): Promise<void> {
  const payment = { list, ids }
  running.add(payment)
  try {
    await pay()
  } finally {
    running.delete(payment)
  }
}
