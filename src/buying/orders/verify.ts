import type { Address } from '@/core/address'
import { redirectTo } from '@/core/navigation'
import { request, type Envelope, type RequestOptions } from '@/core/request'
import { hideLoading, notice, showLoading, showModal } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** Tells a clerk why something can't be verified, and leads away from it. */
export const refused = (page: Page, content: string, url: Address = '/pages/index/index'): void =>
  void notice(content, { title: '警告！', confirmText: '确认' }).then(() => redirectTo(page, { url }))

/** Pages on which a verification runs. */
const busy = new WeakSet<Page>()

/** A clerk marks as used or fetched what a shopper holds out. Whether he may is the server's to decide. */
export function verify(
  page: Page, ask: Pick<RequestOptions, 'url' | 'data'>,
  done: (answer: Envelope) => void = () => void redirectTo(page, { url: '/pages/user/user' }),
): void {
  showModal({
    title: '提示',
    content: '是否确认核销？',
    success: ({ confirm }) => {
      if (!confirm || busy.has(page)) return
      busy.add(page)
      showLoading({ title: '正在加载', mask: true })
      request(page, {
        ...ask,
        complete: () => {
          busy.delete(page)
          hideLoading()
        },
        success: answer => {
          if (answer.code === 0) done(answer)
          else refused(page, answer.msg)
        },
      })
    },
  })
}
