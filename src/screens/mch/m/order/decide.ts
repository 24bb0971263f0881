import { api } from '@/core/api'
import { submit } from '@/core/request'
import type { Figure } from '@/core/values'
import { agrees, notice } from '@/platform/feedback'
import type { Page } from '@/platform/page'

interface Request { id?: Figure, type?: Figure }

/** Agrees to what a shopper wants done about a goods, or refuses it, once the merchant is sure. */
export async function decide(page: Page, { id, type }: Request, action: 'pass' | 'deny'): Promise<void> {
  const agreement = '确认同意' + (Number(type) === 1 ? '退款？资金将原路返回！' : '换货？')
  if (!await agrees(action === 'pass' ? agreement : '确认拒绝？')) return
  const ask = { url: api.mch.order.refund, method: 'POST', data: { id, action } }
  const answer = await submit(page, { ...ask, changes: ['merchant', 'orders'] }, '正在处理')
  if (typeof answer === 'object') await notice(answer.msg)
}
