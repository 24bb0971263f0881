import type { Address } from '@/core/address'
import { returnTo } from '@/core/navigation'
import { ask, type RequestOptions } from '@/core/request'
import { notice } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'

/** Asks for the order that a page shows, as its buyer or as a clerk. Where it can't be shown, the server's words lead elsewhere. */
export async function loadOrder<Order>(
  page: Page & { failed: boolean }, question: Pick<RequestOptions, 'url' | 'data'>, show: (order: Order) => void, elsewhere: Address,
): Promise<void> {
  page.failed = false
  const answer = await ask<Order>(page, { ...question, loading: { title: '正在加载', mask: true } })
  page.failed = typeof answer !== 'object' || answer.code !== 0
  if (typeof answer !== 'object') return
  if (answer.code === 0) return show(answer.data)
  if (!isSeen(page)) return
  await notice(answer.msg)
  await returnTo(page, { url: elsewhere })
}
