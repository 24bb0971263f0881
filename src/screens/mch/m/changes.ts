import { request, type Envelope, type RequestOptions } from '@/core/request'
import { hideLoading, showLoading } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** How often the merchant has changed something, and how often when a page last loaded. */
let changes = 0
const seen = new WeakMap<Page, number>()
const busy = new WeakSet<Page>()

/** For `onShow`: loads again where something was changed on a page above. */
export function reloadAfterChanges(page: Page, load: () => void): void {
  if ((seen.get(page) ?? changes) !== changes) load()
  seen.set(page, changes)
}

/** Sends a change, once however often its button is tapped. */
export function change<Data>(
  page: Page, title: string, ask: Pick<RequestOptions, 'url' | 'data' | 'method'>, success: (answer: Envelope<Data>) => void,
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
      seen.set(page, changes)
    },
  })
}
