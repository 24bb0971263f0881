import { watch } from 'vue'
import { readText } from '@/core/address'
import { returnTo } from '@/core/navigation'
import { submit, type End, type Envelope, type RequestOptions } from '@/core/request'
import { tellUnanswered } from '@/core/unanswered'
import { stopWith } from '@/platform/endings'
import { agrees, notice } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'

/**
 * The next customer's page may have covered this one: what is said of one order must not be read of another. False: the page was
 * closed before the clerk came back to it.
 */
const inSight = (page: Page): Promise<boolean> => new Promise(done => {
  if (isSeen(page)) return done(true)
  const unwatch = watch(() => isSeen(page), () => done(true), { once: true })
  stopWith(page, () => {
    unwatch()
    done(false)
  })
})

/** Tells a clerk why something can't be verified, and leads away from it. */
export async function refused(page: Page, content: string): Promise<void> {
  if (!await inSight(page)) return
  await notice(content, { title: '警告！', confirmText: '确认' })
  await returnTo(page, { url: '/pages/index/index' })
}

type Request = Pick<RequestOptions, 'url' | 'data'>

/** Verifications that got no answer. When the next try is refused, the first one has most likely worked. */
const unanswered = new Set<string>()

/**
 * Marks as used or fetched what a shopper holds out. Only the shopper's own phone shows for certain whether it is. How it ended is
 * told on its page, or by its code where the clerk has left that.
 */
export async function sendVerification(page: Page, request: Request, title = '正在加载', place = '顾客手机上的订单'): Promise<End<unknown>> {
  const code = JSON.stringify(request)
  const scene = readText(page.options.scene)
  let answer = await submit(page, { ...request, noHandlerFail: true }, title)
  if (answer === 'lost') unanswered.add(code)
  else if (answer !== 'handled' && answer.code !== 0 && unanswered.has(code)) {
    answer = { ...answer, msg: `${answer.msg}（上次核销没有收到结果，可能已经成功，请核对${place}）` }
  }
  if (answer === 'handled') return answer
  if (await inSight(page)) {
    if (answer === 'lost') void tellUnanswered(place)
    return answer
  }
  void notice(`先前的核销码 ${scene}：${answer === 'lost' ? `没有收到核销结果，请核对${place}` : answer.msg}`)
  return 'handled'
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
