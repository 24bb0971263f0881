import { notice, showToast } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { storage } from '@/platform/storage'
import { furnish } from './ask-login'
import { submit, type RequestOptions } from './request'
import { tellUnanswered } from './unanswered'

/** Pages whose form was taken. */
const done = new WeakSet<Page>()

interface Form extends Pick<RequestOptions, 'url' | 'data' | 'changes' | 'once'> {
  /** Stands on the screen meanwhile. */
  title?: string
  /** Leads on, once the shopper has read that it was taken. */
  taken(): void
  /** Shows what has become of it, where the page itself doesn't. */
  look?(): void
  /** Tells why it was refused, where a short message is too little. */
  refused?(reason: string): void
}

/** Sends what the shopper has filled in, and once it was taken never again. A refusal leaves the form as it is. */
export async function submitForm(page: Page, { title, taken, look, refused, ...options }: Form): Promise<void> {
  if (done.has(page)) return
  furnish(page)
  const answer = await submit(page, { ...options, method: 'POST', noHandlerFail: true }, title)
  // The shop may have merged districts since the phone got their list.
  if (options.data?.province_id && (typeof answer !== 'object' || answer.code !== 0)) storage.remove('DISTRICT')
  if (answer === 'lost') return tellUnanswered(options.once, look)
  if (typeof answer !== 'object') return
  if (answer.code !== 0) return refused ? refused(answer.msg) : showToast({ title: answer.msg, duration: 2500 })
  done.add(page)
  await notice(answer.msg)
  taken()
}
