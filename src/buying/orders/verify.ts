import type { Address } from '@/core/address'
import { redirectTo } from '@/core/navigation'
import { submit, type Envelope, type RequestOptions } from '@/core/request'
import { agrees, notice } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** Tells a clerk why something can't be verified, and leads away from it. */
export const refused = (page: Page, content: string, url: Address = '/pages/index/index'): void =>
  void notice(content, { title: '警告！', confirmText: '确认' }).then(() => redirectTo(page, { url }))

/** A clerk marks as used or fetched what a shopper holds out. Whether he may is the server's to decide. */
export async function verify(
  page: Page, request: Pick<RequestOptions, 'url' | 'data'>,
  done: (answer: Envelope) => void = () => void redirectTo(page, { url: '/pages/user/user' }),
): Promise<void> {
  if (!await agrees('是否确认核销？')) return
  const answer = await submit(page, request, '正在加载')
  if (typeof answer !== 'object') return
  if (answer.code === 0) done(answer)
  else refused(page, answer.msg)
}
