import { changed } from '@/core/changes'
import { request, type Envelope, type RequestOptions } from '@/core/request'
import { hideLoading, showLoading, showModal } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** What may be done to an order: asks the shopper first, and then the server. Money may come back, and points be earned. */
export function confirmed(
  page: Page, content: string, ask: Pick<RequestOptions, 'url' | 'data'>, success: (answer: Envelope) => void,
): void {
  showModal({
    title: '提示', content, cancelText: '否', confirmText: '是',
    success: ({ confirm }) => {
      if (!confirm) return
      showLoading({ title: '操作中', mask: true })
      request(page, {
        ...ask,
        complete: hideLoading,
        success: answer => {
          if (answer.code === 0) changed('money')
          success(answer)
        },
      })
    },
  })
}
