import { ordersOf, type OrderKind } from '@/buying/kinds'
import { changed } from '@/core/changes'
import { request } from '@/core/request'
import { notice } from '@/platform/feedback'
import type { Page } from '@/platform/page'

interface CodePage extends Page {
  kind: OrderKind
  /** The code that a clerk scans, while it shows. */
  qrcode: string
}

/** Shows the code with which the shopper fetches or uses what an order holds. */
export function showCode(page: CodePage, { offline_qrcode, order_no }: { offline_qrcode?: string, order_no?: string }): void {
  if (offline_qrcode) {
    page.qrcode = offline_qrcode
    return
  }
  request<{ url?: string }>(page, {
    url: ordersOf(page.kind).code,
    data: { order_no },
    loading: { title: '正在加载', mask: true },
    success: ({ code, msg, data }) => {
      if (code === 0 && data.url) {
        page.qrcode = data.url
        return
      }
      void notice(msg || '没有找到核销码，请稍后重试')
      changed('orders') // a clerk may just have taken it
    },
  })
}

/** Takes it away. A clerk may have scanned it meanwhile. */
export function closeCode(page: CodePage): void {
  page.qrcode = ''
  changed('orders')
}
