import { hideLoading, notice, showLoading, showToast } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import type { Page } from '@/platform/page'
import { request } from './request'

/** Pages whose form is on its way, or taken. */
const sent = new WeakSet<Page>()

interface Form {
  /** Stands on the screen meanwhile. */
  title: string
  url: string
  data: Fields
  /** Leads on, once the shopper has read that it was taken. */
  taken(): void
}

/** Sends what the shopper has filled in, and once it was taken never again. A refusal leaves the form as it is. */
export function submitForm(page: Page, { title, url, data, taken }: Form): void {
  if (sent.has(page)) return
  let accepted = false
  sent.add(page)
  showLoading({ title, mask: true })
  request(page, {
    url, data, method: 'POST',
    complete: () => {
      hideLoading()
      if (!accepted) sent.delete(page)
    },
    success: ({ code, msg }) => {
      accepted = code === 0
      if (accepted) void notice(msg).then(taken)
      else showToast({ title: msg, duration: 2500 })
    },
  })
}
