import type { Page } from '@/platform/page'

/** What may be done to an order: asks the shopper first, and then the server. A page takes it into its methods. */
export function confirmed(this: Page, content: string, url: string, order_id: number | string | undefined, success: (answer: { code: number, msg: string }) => void): void {
  this.showModal({
    title: '提示', content, cancelText: '否', confirmText: '是',
    success: ({ confirm }) => {
      if (!confirm) return
      this.showLoading({ title: '操作中', mask: true })
      this.request({ url, data: { order_id }, success, complete: this.hideLoading })
    },
  })
}
