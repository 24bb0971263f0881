import { loadMore, type PagedList } from '@/core/paged-list'
import { hideLoading, showLoading } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** Asks for the next page of a list. The distributor waits for the first one. */
export function loadPage<Row, Data, Beside = unknown>(
  page: Page, list: PagedList<Row>, paging: Parameters<typeof loadMore<Row, Data, Beside>>[2],
): void {
  const first = list.page === 0
  if (first) showLoading({ title: '正在加载', mask: true })
  loadMore(page, list, { ...paging, request: number => ({ ...paging.request(number), complete: first ? hideLoading : undefined }) })
}
