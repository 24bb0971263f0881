import type { Address } from '@/core/address'
import { returnTo } from '@/core/navigation'
import { ask, type RequestOptions } from '@/core/request'
import { notice } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'

/** Pages that show their order. Without a better answer it stays. */
const shown = new WeakSet<Page>()

/** Asks for the order that a page shows, as its buyer or as a clerk. Where it can't be shown, the server's words lead elsewhere. */
export async function loadOrder<Order>(
  page: Page, question: Pick<RequestOptions, 'url' | 'data'>, show: (order: Order) => void, elsewhere: Address,
): Promise<void> {
  page.failed = false
  const again = shown.has(page)
  const answer = await ask<Order>(page, { ...question, again, loading: !again && { title: '正在加载', mask: true } })
  if (typeof answer === 'object' && answer.code === 0) {
    shown.add(page)
    return show(answer.data)
  }
  page.failed = !again
  if (again || typeof answer !== 'object' || answer.reported || !isSeen(page)) return
  await notice(answer.msg)
  await returnTo(page, { url: elsewhere })
}
