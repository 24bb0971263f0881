import { Capacitor } from '@capacitor/core'
import { settle, wasCancelled, type Callbacks, type Result } from './callback'
import { copyText } from './device'
import { showToast } from './feedback'
import type { ShareRecord } from './page'
import { siteroot } from './site'
import { shareLink, shareMiniProgram, wechatInstalled } from './wechat'

export interface ShareOptions extends ShareRecord { title: string }

/** The web address of one of the client's pages. What else brought the shopper here, such as a login's code, is nobody's business. */
export function linkTo(path: string): string {
  const site = Capacitor.isNativePlatform() ? siteroot + '/' : location.origin + location.pathname
  return `${site}#/${path.replace(/^\//, '')}`
}

/** Shares a page of the client: through WeChat, else the way the phone shares, else by its link. */
export function share({ title, path, imageUrl, card, ...callbacks }: ShareOptions & Callbacks): void {
  const link = linkTo(path)
  const work = async (): Promise<Result> => {
    if (await wechatInstalled()) return new Promise((success, fail) => card
      ? shareMiniProgram({ ...card, path, imageUrl, success, fail })
      : shareLink({ title, link, imageUrl, success, fail }))
    return hand({ title, link })
  }
  void settle(work(), callbacks)
}

interface SharedLink { title: string, link: string }

/** Lets the shopper pick one of the phone's apps for a link. */
export const shareWithPhone = ({ title, link, ...callbacks }: SharedLink & Callbacks): void => void settle(hand({ title, link }), callbacks)

async function hand({ title, link }: SharedLink): Promise<Result> {
  if (Capacitor.isNativePlatform()) {
    const { Share } = await import('@capacitor/share')
    await Share.share({ title, text: title, url: link, dialogTitle: '分享' }).catch(refused)
  } else if (navigator.share) {
    await navigator.share({ title, url: link }).catch(refused)
  } else {
    await copyText(link)
    showToast({ title: '链接已复制，可以粘贴给朋友' })
  }
  return { errMsg: 'share:ok' }
}

/** A second tap finds the first one's list of apps open, which is no failure. */
function refused(error: Error): never {
  console.warn(error)
  const quiet = wasCancelled(error) || /in progress/.test(error.message) || ['AbortError', 'InvalidStateError'].includes(error.name)
  throw new Error(quiet ? 'share:fail cancel' : '没有分享出去，请重试')
}
