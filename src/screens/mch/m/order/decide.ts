/*
 * Has the merchant confirm, posts the decision and writes the new status into the very object
 * passed in.
 */
import { api } from '@/core/api'
import { submit } from '@/core/request'
import { agrees, notice } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { wantsMoney, type AfterSale } from './merchant-order'

/** Agrees to what a shopper wants done about a goods, or refuses it, once the merchant is sure. */
export async function decide(page: Page, request: Partial<AfterSale>, action: 'pass' | 'deny'): Promise<void> {
  const { id } = request
  const refunds = wantsMoney(request)
  const agreement = '确认同意' + (refunds ? '退款？资金将原路返回！' : '换货？')
  if (!await agrees(action === 'pass' ? agreement : '确认拒绝？')) return
  // Agreeing to type 1 gives status 1 and to type 2 gives 2; a refusal gives 3 for both.
  const now = { status: action === 'deny' ? 3 : refunds ? 1 : 2 }
  const answer = await submit(page, {
    url: api.mch.order.refund, method: 'POST', data: { id, action },
    changes: ['merchant', 'orders'], once: '售后单', does: { rows: api.mch.order.list, id, now },
  }, '正在处理')
  // Words such as 'lost' carry no code or message, so the request keeps its status.
  if (typeof answer !== 'object') return
  if (answer.code === 0) Object.assign(request, now)
  await notice(answer.msg)
}
