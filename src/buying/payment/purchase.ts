import type { Address } from '@/core/address'
import { submit, type RequestOptions } from '@/core/request'
import { notice } from '@/platform/feedback'
import { isSeen, type Page } from '@/platform/page'
import { canPay } from '@/platform/payment'
import { payOnPhone, refused, type PayData, type PayEnd } from './pay'
import { noted, told } from './unfinished'

interface Purchase extends Pick<RequestOptions, 'url' | 'method' | 'data'> {
  /** No phone has to pay: the balance does, or nothing is due. */
  withoutPhone?: boolean
  /** Where it shows whether that was paid. */
  shown: Address
  /** The server has taken the submission. */
  taken?(): void
}

/** Pays for what becomes no order, as a recharge. Where it isn't paid, the shopper has heard why, or has left before anything was due. */
export async function purchase(page: Page, { withoutPhone = false, shown, taken, ...options }: Purchase): Promise<PayEnd | 'refused'> {
  if (!withoutPhone && !canPay()) {
    await refused('浏览器里不能付款，请在手机应用里付款')
    return 'failed'
  }
  return noted(shown, async () => {
    const answer = await submit<PayData>(page, { ...options, changes: ['money', 'coupons'], noHandlerFail: true }, '提交中')
    if (answer === 'handled' || (!withoutPhone && !isSeen(page))) return 'handled'
    if (answer === 'lost') {
      await (withoutPhone ? notice('没有收到结果，可能已经付款。请先核对，避免重复付款') : told(notice('没有收到付款信息，还没有付款')))
      return withoutPhone ? 'unknown' : 'failed'
    }
    if (answer.code !== 0) {
      await told(notice(answer.msg))
      return 'refused'
    }
    taken?.()
    return withoutPhone ? 'paid' : payOnPhone(page, answer.data)
  })
}
