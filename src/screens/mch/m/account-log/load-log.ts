import { reload, type PagedList } from '@/core/paged-list'
import type { List } from '@/core/values'
import { notice } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** Asks for what happened to the merchant's money, in all the years. */
export function loadLog<Entry>(asker: Page, list: PagedList<Entry>, url: string): void {
  reload(asker, list, {
    request: page => ({
      url,
      data: { page, year: '', month: '' },
      success: ({ code, msg }) => { if (code === 1 && page > list.page) void notice(msg) },
    }),
    items: (data: { list?: List<Entry> }) => data.list,
  })
}
