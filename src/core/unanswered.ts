import { agrees, notice } from '@/platform/feedback'

/**
 * No answer isn't a refusal: what was sent may have been done. Tells the shopper to look before sending it again.
 * `place` names where it shows, and `open` leads there.
 */
export async function tellUnanswered(place = '', open?: () => unknown): Promise<void> {
  const content = `没有收到结果，可能已经提交。请先核对${place}，避免重复提交`
  if (!open) return notice(content)
  if (await agrees(content, { cancelText: '留在本页', confirmText: '去核对' })) open()
}
