import { api } from '@/core/api'
import { submit } from '@/core/request'
import type { Figure } from '@/core/values'
import { notice, showModal } from '@/platform/feedback'
import type { Page } from '@/platform/page'

interface Request { id?: Figure, type?: Figure }

/** Agrees to what a shopper wants done about a goods, or refuses it, once the merchant is sure. */
export function decide(page: Page, { id, type }: Request, action: 'pass' | 'deny'): void {
  const agreement = '确认同意' + (Number(type) === 1 ? '退款？资金将原路返回！' : '换货？')
  showModal({
    title: '提示', content: action === 'pass' ? agreement : '确认拒绝？',
    success: async ({ confirm }) => {
      const ask = { url: api.mch.order.refund, method: 'POST', data: { id, action }, noHandlerFail: false }
      const answer = confirm && await submit(page, { ...ask, changes: ['merchant', 'orders'] }, '正在处理')
      if (typeof answer === 'object') await notice(answer.msg)
    },
  })
}
