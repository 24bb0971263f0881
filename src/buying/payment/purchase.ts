import { changed } from '@/core/changes'
import type { End } from '@/core/request'
import { isSeen, type Page } from '@/platform/page'
import { notice, notPaid, payOnPhone, type PayData } from './steps'

/**
 * Pays for what becomes no order, as a recharge, once the server has answered to its submission. Tells whether it is paid;
 * where it isn't, the shopper has heard why, or has left the page before anything was due.
 */
export async function payFor(page: Page, answer: End<PayData>, { byBalance = false } = {}): Promise<boolean> {
  if (answer === 'handled' || (!byBalance && !isSeen(page))) return false
  if (answer === 'lost') {
    if (byBalance) changed('money')
    await notice(byBalance ? '网络不稳定，可能已经付款。请先核对余额，避免重复付款' : '网络连接失败，还没有付款')
    return false
  }
  if (answer.code !== 0) {
    await notice(answer.msg)
    return false
  }
  const failure = byBalance ? undefined : await payOnPhone(answer.data)
  if (failure) await notPaid(failure)
  else changed('money')
  return !failure
}
