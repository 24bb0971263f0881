import type { Address } from '@/core/address'
import { redirectTo } from '@/core/navigation'
import { request, type RequestOptions } from '@/core/request'
import { hideLoading, notice, showLoading } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'

/** Asks for the order that a page shows, as its buyer or as a clerk. Where it can't be shown, the server's words lead elsewhere. */
export function loadOrder<Order>(
  page: Page & { failed: boolean }, ask: Pick<RequestOptions, 'url' | 'data'>, show: (order: Order) => void, elsewhere: Address,
): void {
  let shown = false
  page.failed = false
  showLoading({ title: '正在加载', mask: true })
  request<Order>(page, {
    ...ask,
    complete: () => {
      hideLoading()
      page.failed = !shown
    },
    success: ({ code, msg, data }) => {
      shown = code === 0
      if (shown) show(data)
      else if (isSeen(page)) {
        void notice(msg).then(() => redirectTo(page, { url: elsewhere }))
      }
    },
  })
}
