import { address, type Address } from '@/core/address'
import { changed } from '@/core/changes'
import { askMoney } from '@/core/money'
import { navigateTo, redirectTo } from '@/core/navigation'
import { central } from '@/core/store'
import { getUser, sameShopper } from '@/core/user'
import { withSign, type Figure } from '@/core/values'
import { nextEvent } from '@/platform/device'
import { agrees, notice, showToast } from '@/platform/feedback'
import type { Fields } from '@/platform/http'
import { isSeen, type Page } from '@/platform/page'
import { requestPayment, type Ending, type Payment, type PaymentOrder } from '@/platform/payment'
import { storage } from '@/platform/storage'
import { navigateToMiniProgram } from '@/platform/wechat'

/** What the server prepares so that the phone can pay. Its fields are the payment service's. */
export interface PayData extends Fields { price?: Figure }

/** How paying ended. "handled": another shopper has taken the phone meanwhile, and nothing is left to do. */
export type PayEnd = Ending | 'handled'

const notPaid = ({ reason }: Payment): string => reason ?? '订单尚未支付'

/** Runs the payment on the phone. Where it didn't end well the shopper is told, in the caller's words if it has some. */
export async function payOnPhone(order: PaymentOrder, words = notPaid): Promise<PayEnd> {
  const isTheirs = sameShopper()
  const payment = await requestPayment(order)
  changed('money', 'orders', 'coupons')
  if (!isTheirs()) return 'handled'
  if (payment.ending === 'unknown') await notice('没有收到付款结果，可能已经付款。请先核对，避免重复付款')
  else if (payment.ending !== 'paid') await notice(words(payment), { confirmText: '确认' })
  return payment.ending
}

/** Asks whether the balance may pay, and tells how much there is now. Without an answer of the server nothing is asked. */
export async function agreesToBalance(page: Page, question: string, amount: Figure | undefined): Promise<boolean> {
  const answer = await askMoney(page, { loading: { title: '正在加载', mask: true } })
  if (typeof answer !== 'object') return false
  if (answer.code !== 0) {
    showToast({ title: answer.msg })
    return false
  }
  const title = '当前账户余额：' + (getUser()?.money ?? '--')
  const content = question + (withSign(amount) && `（${withSign(amount)}）`)
  return agrees(content, { title })
}

/** Opens what follows a payment: in place of the page that asked for it, or on top where the shopper has left that page. */
export const openAfter = (page: Page, url: Address): void =>
  void (isSeen(page) ? redirectTo(page, { url }) : navigateTo('client', { url }))

/**
 * Hands an order over to the operator's mini program, which takes the payment, and waits until the shopper is back.
 * "unknown": the shopper was there. Where it couldn't be opened, the shopper has heard why.
 */
export async function payInMiniProgram(order_id: Figure): Promise<'unknown' | 'cancelled' | 'handled'> {
  const isTheirs = sameShopper()
  const access_token = storage.get('ACCESS_TOKEN')
  const failure = await new Promise<string>(done => navigateToMiniProgram({
    appId: central.__wechat_mp_config?.g_id ?? '',
    path: address('/pages/new-order-submit/new-order-submit', { order_id, payment: 'ALLIN_PAY', access_token }),
    success: async () => {
      await (await nextEvent('resume')).happened
      done('')
    },
    fail: ({ errMsg }) => done(errMsg),
  }))
  changed('money', 'orders', 'coupons')
  if (!isTheirs()) return 'handled'
  if (!failure) return 'unknown'
  await notice(failure.endsWith('cancel') ? '订单尚未支付' : failure)
  return 'cancelled'
}
