import { watch } from 'vue'
import { returnTo } from '@/core/navigation'
import { submit, type End, type Envelope, type RequestOptions } from '@/core/request'
import { tellUnanswered } from '@/core/unanswered'
import { stopWith } from '@/platform/endings'
import { agrees, notice } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'

/** The next customer's page may have covered this one: what is said of one order must not be read of another. */
const inSight = async (page: Page): Promise<void> => isSeen(page) ? undefined : new Promise(done => {
  const stop = stopWith(page, watch(() => isSeen(page), () => {
    stop()
    done()
  }))
})

/** Tells a clerk why something can't be verified, and leads away from it. */
export async function refused(page: Page, content: string): Promise<void> {
  await inSight(page)
  await notice(content, { title: '警告！', confirmText: '确认' })
  await returnTo(page, { url: '/pages/index/index' })
}

type Request = Pick<RequestOptions, 'url' | 'data'>

/** Verifications that got no answer. When the next try is refused, the first one has most likely worked. */
const unanswered = new Set<string>()

/** Marks as used or fetched what a shopper holds out. Only the shopper's own phone shows for certain whether it is. */
export async function sendVerification(page: Page, request: Request, title = '正在加载', place = '顾客手机上的订单'): Promise<End<unknown>> {
  const code = JSON.stringify(request)
  const answer = await submit(page, { ...request, noHandlerFail: true }, title)
  if (answer === 'lost') unanswered.add(code)
  await inSight(page)
  if (answer === 'lost') void tellUnanswered(place)
  if (typeof answer !== 'object' || answer.code === 0 || !unanswered.has(code)) return answer
  return { ...answer, msg: `${answer.msg}（上次核销没有收到结果，可能已经成功，请核对${place}）` }
}

/** A clerk marks as used or fetched what a shopper holds out. Whether he may is the server's to decide. */
export async function verify(
  page: Page, request: Request, done: (answer: Envelope) => void = () => void returnTo(page, { url: '/pages/user/user' }),
): Promise<void> {
  if (!await agrees('是否确认核销？')) return
  const answer = await sendVerification(page, request)
  if (typeof answer !== 'object') return
  if (answer.code === 0) done(answer)
  else await refused(page, answer.msg)
}
