import { api } from '@/core/api'
import type { Figure } from '@/core/values'
import { notice, showModal } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { change } from '../changes'

interface Request { id?: Figure, type?: Figure }

/** Agrees to what a shopper wants done about a goods, or refuses it, once the merchant is sure. */
export function decide(page: Page, { id, type }: Request, action: 'pass' | 'deny', decided: () => void): void {
  const agreement = '确认同意' + (Number(type) === 1 ? '退款？资金将原路返回！' : '换货？')
  showModal({
    title: '提示', content: action === 'pass' ? agreement : '确认拒绝？',
    success: ({ confirm }) => {
      if (confirm) change(page, '正在处理', { url: api.mch.order.refund, method: 'POST', data: { id, action } }, ({ msg }) =>
        notice(msg).then(decided))
    },
  })
}
