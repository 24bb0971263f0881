import { request, type Envelope, type RequestOptions } from '@/core/request'
import { hideLoading, showLoading } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { currentPage } from '@/platform/stack'

/** How often the merchant has changed something. */
let changes = 0
/** How pages load what changes may touch, and how many of them they know. */
const loaded = new WeakMap<Page, { changes: number, load: () => void }>()
const busy = new WeakSet<Page>()

/** For `onShow`: loads again where something was changed on another page. */
export function reloadAfterChanges(page: Page, load: () => void): void {
  if ((loaded.get(page)?.changes ?? changes) !== changes) load()
  loaded.set(page, { changes, load })
}

/** Sends a change, once however often its button is tapped. */
export function change<Data>(
  page: Page, title: string, ask: Pick<RequestOptions, 'url' | 'data' | 'method' | 'fail' | 'noHandlerFail'>,
  success: (answer: Envelope<Data>) => void,
): void {
  if (busy.has(page)) return
  busy.add(page)
  showLoading({ title, mask: true })
  request<Data>(page, {
    ...ask,
    success,
    complete: () => {
      busy.delete(page)
      hideLoading()
      changes++ // a lost answer may have changed something, too
      const own = loaded.get(page)
      if (own) own.changes = changes
      // The merchant may have gone back before the answer came.
      const shown = currentPage()
      const below = shown && loaded.get(shown)
      if (below) reloadAfterChanges(shown, below.load)
    },
  })
}
