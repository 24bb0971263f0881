/*
 * Lists the places a link card can be sent to, each with the function that sends it. A share sheet
 * can go through the list and call send with its card, without knowing how the place is reached.
 * Failures of the phone's sharing and of shareLink go to noticeFailure.
 */
import { copy, getSystemInfo, openOutside } from '@/platform/device'
import { noticeFailure } from '@/platform/feedback'
import { withQuery } from '@/platform/http'
import { shareWithPhone } from '@/platform/share'
import { shareLink, type LinkCard } from '@/platform/wechat'

/** A place where a link can be sent. */
export interface ShareApp { name: string, icon: string, send(card: LinkCard): void }

/** A phone lists its apps itself; a browser opens the service's own page. */
const sendOrOpen = (page: string) => (card: LinkCard): void => {
  // The browser page gets only link, title and summary, as query fields; the phone gets the whole
  // card.
  if (getSystemInfo().platform === 'web') openOutside(withQuery(page, { url: card.link, title: card.title, summary: card.summary }))
  else shareWithPhone({ ...card, fail: noticeFailure })
}

export const shareApps: ShareApp[] = [
  { name: '微信好友', icon: 'wechatfriend', send: card => shareLink({ ...card, fail: noticeFailure }) },
  { name: '微信朋友圈', icon: 'wechatmoments', send: card => shareLink({ ...card, moments: true, fail: noticeFailure }) },
  { name: '微博', icon: 'weibo', send: sendOrOpen('https://service.weibo.com/share/share.php') },
  { name: 'QQ', icon: 'qq', send: sendOrOpen('https://connect.qq.com/widget/shareqq/index.html') },
  { name: '复制', icon: 'copyurl', send: ({ link }) => void copy(link, { title: '已复制到剪贴板' }) },
  { name: '更多', icon: 'more', send: card => shareWithPhone({ ...card, fail: noticeFailure }) },
]
