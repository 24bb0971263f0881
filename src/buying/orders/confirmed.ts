import { submit, type Envelope, type RequestOptions } from '@/core/request'
import { showModal } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** What may be done to an order: asks the shopper first, and then the server. Money may come back, and points be earned. */
export function confirmed(
  page: Page, content: string, ask: Pick<RequestOptions, 'url' | 'data'>, success: (answer: Envelope) => void,
): void {
  showModal({
    title: '提示', content, cancelText: '否', confirmText: '是',
    success: async ({ confirm }) => {
      if (!confirm) return
      const answer = await submit(page, { ...ask, changes: ['orders', 'money', 'coupons'], noHandlerFail: false }, '操作中')
      if (typeof answer === 'object') success(answer)
    },
  })
}
