/*
 * Sends a link card to the app that the shopper picks from a list. Each entry of `shareApps`
 * brings its own `send`, which takes one of three ways: WeChat, the phone's own sharing or a web
 * page, or the clipboard. Failures of the first two and of the clipboard come together in `fail`.
 * The card is handed on by spreading, so a way receives its fields beside the callback.
 */
import { withQuery } from '@/core/address'
import { getSystemInfo, openOutside, setClipboardData } from '@/platform/device'
import { showModal, showToast } from '@/platform/feedback'
import { shareWithPhone } from '@/platform/share'
import { shareLink, type LinkCard } from '@/platform/wechat'

/** A place where a link can be sent. */
export interface ShareApp { name: string, icon: string, send(card: LinkCard): void }

/**
 * A message that ends in "cancel", such as "share:fail cancel", means that the shopper changed
 * their mind and needs no window.
 */
const fail = ({ errMsg }: { errMsg: string }): void => {
  if (!errMsg.endsWith('cancel')) showModal({ title: '提示', content: errMsg, showCancel: false })
}

/** A phone lists its apps itself; a browser opens the service's own page. */
const sendOrOpen = (card: LinkCard, page: string): void =>
  getSystemInfo().platform === 'web' ? openOutside(page) : shareWithPhone({ ...card, fail })

export const shareApps: ShareApp[] = [
  { name: '微信好友', icon: 'wechatfriend', send: card => shareLink({ ...card, fail }) },
  { name: '微信朋友圈', icon: 'wechatmoments', send: card => shareLink({ ...card, moments: true, fail }) },
  { name: '微博', icon: 'weibo', send: card => sendOrOpen(card, withQuery('https://service.weibo.com/share/share.php', { url: card.link, title: card.title })) },
  { name: 'QQ', icon: 'qq', send: card => sendOrOpen(card, withQuery('https://connect.qq.com/widget/shareqq/index.html', { url: card.link, title: card.title, summary: card.summary })) },
  { name: '复制', icon: 'copyurl', send: ({ link }) => setClipboardData({ data: link, success: () => showToast({ title: '已复制到剪贴板' }), fail }) },
  { name: '更多', icon: 'more', send: card => shareWithPhone({ ...card, fail }) },
]
