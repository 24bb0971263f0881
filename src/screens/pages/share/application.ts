import { api } from '@/core/api'
import { navigateTo } from '@/core/navigation'
import type { User } from '@/core/records'
import { submit } from '@/core/request'
import { central } from '@/core/store'
import { getUser, setUser } from '@/core/user'
import { numberOf, type Figure } from '@/core/values'
import { agrees, showToast } from '@/platform/feedback'
import type { Page } from '@/platform/page'

/** Notes what the server knows about the shopper. */
export function noteDistributor(is_distributor: Figure): void {
  const user = getUser()
  if (user) setUser({ ...user, is_distributor })
}

/** Who brought the shopper. Nobody is written in many ways. */
export function referrerName(user: User | null): string {
  const parent = user?.parent
  return !parent || parent === '0' || typeof parent === 'object' ? '' : String(parent)
}

interface Wish {
  /** What the operator calls a distributor. */
  title: string
  /** The shopper has become a distributor at once. */
  accepted(): void
}

/** Lets a shopper apply the way the operator wants it: with a form or with a tap. */
export async function apply(page: Page, { title, accepted }: Wish): Promise<void> {
  const condition = Number(central.share_setting?.share_condition ?? -1)
  if (![0, 1, 2].includes(condition)) return
  if (condition === 1 || numberOf(getUser()?.is_distributor)) return void navigateTo(page, { url: '/pages/add-share/index' })
  if (!await agrees('是否申请？', { title: '申请成为' + title })) return
  const answer = await submit(page, {
    url: api.share.join, method: 'POST', data: { form_id: '' }, changes: ['roles'], once: '申请状态',
  }, '正在加载')
  if (typeof answer !== 'object') return
  if (answer.code !== 0) return showToast({ title: answer.msg })
  const atOnce = condition === 2
  noteDistributor(atOnce ? 1 : 2)
  if (atOnce) accepted()
  else void navigateTo(page, { url: '/pages/add-share/index' })
}
