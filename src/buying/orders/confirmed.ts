import { submit, type Envelope, type RequestOptions } from '@/core/request'
import { agrees } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** What may be done to an order: asks the shopper first, and then the server. Money may come back, and points be earned. */
export async function confirmed(
  page: Page, question: string, ask: Pick<RequestOptions, 'url' | 'data' | 'does'>, success: (answer: Envelope) => void,
  /** Tells whether the order still stands as the shopper has seen it. */
  stands = async () => true,
): Promise<void> {
  if (!await agrees(question, { cancelText: '否', confirmText: '是' }) || !await stands()) return
  const answer = await submit(page, { ...ask, changes: ['orders', 'money', 'coupons'], once: '订单' }, '操作中')
  if (typeof answer === 'object') success(answer)
}
