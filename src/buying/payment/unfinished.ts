import { sameAddress, type Address } from '@/core/address'
import { navigateTo, redirectTo } from '@/core/navigation'
import { trigger } from '@/core/trigger'
import { getUser } from '@/core/user'
import { isSame, type Figure } from '@/core/values'
import { showModal } from '@/platform/feedback'
import { currentPage, depth } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { awaitShop } from './lock'

/** What was sent to be paid and hasn't ended: by whom, and where it shows. */
interface Unfinished { shopper?: Figure, shown: Address }
declare module '@/platform/storage' {
  interface Stored { UNFINISHED_PAYMENT: Unfinished }
}

/** Runs an order or a payment. Phones may end the client meanwhile: its next start then tells the shopper to look first. */
export async function noted<Result>(shown: Address, work: () => Promise<Result>): Promise<Result> {
  storage.set('UNFINISHED_PAYMENT', { shopper: getUser()?.id, shown })
  try {
    return await work()
  } finally {
    storage.remove('UNFINISHED_PAYMENT')
  }
}

/**
 * Goes with whatever tells the shopper how that ended: the next start is silent about it, even if a dialog was still open. What may have
 * been done does without it: iPhones break off requests before they reload a page, and nobody reads what that brings up.
 */
export function told<Telling>(telling: Telling): Telling {
  storage.remove('UNFINISHED_PAYMENT')
  return telling
}

/** For the client's start: tells of what the last run has left, as soon as its shopper is logged in. */
export function tellUnfinished(): void {
  let left: Unfinished | '' = storage.get('UNFINISHED_PAYMENT')
  const tell = (): void => {
    if (!left || !isSame(left.shopper, getUser()?.id)) return
    const { shown: url } = left
    left = ''
    awaitShop({ list: url.split('?')[0]!, ids: [] })
    const restored = depth.value > 1 ? currentPage() : undefined
    /** The list itself gives way, too, where its address alone was opened again. */
    const givesWay = (page = currentPage()) => page && (page === restored || sameAddress(page) === url)
    showModal({
      everywhere: true, // a link may open a goods, where the next order is near
      title: '提示', content: '上次付款时应用中断了，可能已经提交或付款。请先核对，避免重复付款', showCancel: false, confirmText: '知道了',
      success: () => storage.remove('UNFINISHED_PAYMENT'),
      more: { text: '去核对', run: () => void (givesWay() ? redirectTo : navigateTo)('client', { url }) },
    })
  }
  trigger.add('login', 'unfinished payment', tell)
  tell()
}
