import { watch } from 'vue'
import { readText } from '@/core/address'
import { returnTo } from '@/core/navigation'
import { submit, type End, type Envelope, type RequestOptions } from '@/core/request'
import { tellUnanswered } from '@/core/unanswered'
import { sameShopper } from '@/core/user'
import { stopWith } from '@/platform/endings'
import { agrees, notice } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface Stored { UNANSWERED_VERIFICATIONS: { code: string, since: number }[] }
}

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

/**
 * Verifications of the last day whose answer no clerk has seen. When the next try is refused, the first one has most likely worked,
 * whoever has the phone by now. Later on, who holds out the same code has got the goods.
 */
const unanswered = () => (storage.get('UNANSWERED_VERIFICATIONS') || []).filter(({ since }) => Date.now() - since < 86_400_000)

/**
 * Marks as used or fetched what a shopper holds out. Only the shopper's own phone shows for certain whether it is. How it ended is
 * told on its page, or by its code where the clerk has left that.
 */
export async function sendVerification(page: Page, request: Request, title = '正在加载', place = '顾客手机上的订单'): Promise<End<unknown>> {
  const code = JSON.stringify(request)
  const scene = readText(page.options.scene)
  const isTheirs = sameShopper()
  const others = () => unanswered().filter(each => each.code !== code)
  const forget = (): void => storage.set('UNANSWERED_VERIFICATIONS', others())
  const again = unanswered().length > others().length
  storage.set('UNANSWERED_VERIFICATIONS', [...others(), { code, since: Date.now() }]) // the page may be loaded anew before the answer
  let answer = await submit(page, { ...request, noHandlerFail: true }, title)
  if (answer === 'handled') {
    if (!again && isTheirs()) forget() // nothing was sent, or the shop has asked for a login
    return answer
  }
  if (answer !== 'lost' && answer.code !== 0 && again) {
    answer = { ...answer, msg: `${answer.msg}（上次核销没有收到结果，可能已经成功，请核对${place}）` }
  }
  const seen = await inSight(page)
  if (answer !== 'lost') forget()
  if (seen) {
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
