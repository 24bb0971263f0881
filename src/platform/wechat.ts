import { Capacitor } from '@capacitor/core'
import { settle, wasCancelled, within, type Callbacks, type Result } from './callback'
import { nextEvent } from './device'
import { showLoading } from './feedback'
import { downloadFile } from './http'
import { siteroot, webRoot } from './site'

/** A plug-in itself must never be the result of a promise: it answers to every name, `then` included. */
type WeChat = Pick<typeof import('@capgo/capacitor-wechat'), 'CapacitorWechat'>

let started: Promise<WeChat> | undefined

async function start(): Promise<WeChat> {
  const { CapacitorWechat } = await import('@capgo/capacitor-wechat')
  await CapacitorWechat.initialize({
    appId: import.meta.env.VITE_WECHAT_APP_ID!, universalLink: import.meta.env.VITE_WECHAT_UNIVERSAL_LINK,
  })
  return { CapacitorWechat }
}

/** The phone's WeChat. Where there is none, the failure is a text for the shopper. */
export async function wechat(): Promise<WeChat> {
  if (!Capacitor.isNativePlatform()) throw new Error('浏览器里不能打开微信，请在手机应用里操作')
  if (!import.meta.env.VITE_WECHAT_APP_ID) throw new Error('这个版本的应用还没有接入微信')
  const service = await (started ??= start()).catch(error => {
    started = undefined
    console.warn(error)
    throw new Error('微信暂时不能使用，请稍后重试')
  })
  const { installed } = await service.CapacitorWechat.isInstalled()
  if (!installed) throw new Error('没有找到微信，请先安装微信')
  return service
}

export const wechatInstalled = (): Promise<boolean> => wechat().then(() => true, () => false)

/**
 * Whoever leaves WeChat by hand, or stays in it after sharing, gives no answer. On Android the plug-in refuses such a call when the next
 * one of its kind comes; on iOS it calls it cancelled.
 */
const wasGivenUp = (error: unknown): boolean => wasCancelled(error) || /superseded/.test(String((error as Error | undefined)?.message))

/** Runs one operation of WeChat, whose own failures are no texts for the shopper. */
async function run(name: string, operation: (service: WeChat['CapacitorWechat']) => Promise<unknown>): Promise<Result> {
  const { CapacitorWechat } = await wechat()
  await operation(CapacitorWechat).catch(error => {
    console.warn(error)
    throw new Error(wasGivenUp(error) ? name + ':fail cancel' : '微信没有完成这次操作，请重试')
  })
  return { errMsg: name + ':ok' }
}

async function loginCode(): Promise<string> {
  if (!Capacitor.isNativePlatform() && !import.meta.env.VITE_SITE_ROOT) { // the sample shop lends an account of its own
    const { data } = await (await fetch(webRoot + '/index.php?r=sample/login')).json()
    return data
  }
  const state = [...crypto.getRandomValues(new Uint32Array(4))].join('-')
  let code = ''
  await run('login', async service => {
    const answer = await service.auth({ scope: 'snsapi_userinfo', state })
    if (answer.state !== state) throw new Error('an answer to another question') // any app can answer in the place of WeChat
    code = answer.code
  })
  return code
}

/** Asks the shopper's WeChat for a code by which the server recognises the account, once. */
export function login(callbacks: Callbacks<{ code: string }>): void {
  void settle(loginCode().then(code => ({ code })), callbacks)
}

/** Opens a mini program by its original id ("gh_..."). It has succeeded once the client leaves the screen. */
export function navigateToMiniProgram({ appId, path = '', ...callbacks }: { appId: string, path?: string } & Callbacks): void {
  const work = () => run('navigateToMiniProgram', async service => {
    const { happened } = await nextEvent('pause')
    await within(15_000, Promise.race([service.openMiniProgram({ username: appId, path }), happened]))
  })
  void settle(appId ? work() : Promise.reject(new Error('商家还没有设置微信小程序')), callbacks)
}

type Card = Parameters<WeChat['CapacitorWechat']['share']>[0]

/** Takes down the sign of the share that is opening WeChat. */
let opening: (() => void) | undefined

/** A card's picture as WeChat takes it, unless it is lost or slow. A mini program's card needs one: the app's own stands in. */
async function pictureOf({ type }: Card, imageUrl = ''): Promise<string | undefined> {
  const { thumbnail } = await import('./shrink')
  const fetched = async () => {
    const url = new URL(imageUrl, siteroot).href
    const { tempFilePath } = await new Promise<{ tempFilePath: string }>((success, fail) => downloadFile({ url, success, fail }))
    return thumbnail(tempFilePath).finally(() => URL.revokeObjectURL(tempFilePath))
  }
  const picture = imageUrl && await within(3000, fetched()).catch(console.warn)
  return picture || (type === 'miniprogram' ? thumbnail('/icon.svg') : undefined)
}

const share = (card: Card, imageUrl: string | undefined) => run('share', async service => {
  if (opening) throw new Error('cancel') // a second tap
  const sign = opening = showLoading({ title: '正在打开微信' })
  const end = () => {
    sign()
    if (opening === sign) opening = undefined // a later one may have begun
  }
  setTimeout(end, 20_000) // who doesn't let WeChat open may give no answer either
  try {
    const thumbUrl = await pictureOf(card, imageUrl)
    void (await nextEvent('pause')).happened.then(end)
    await service.share({ ...card, thumbUrl })
  } finally {
    end()
  }
})

export interface LinkCard { title: string, summary?: string, link: string, imageUrl?: string, moments?: boolean }

/** Sends a web page to a chat that the shopper picks, or to the shopper's moments. */
export function shareLink({ title, summary, link, imageUrl, moments = false, ...callbacks }: LinkCard & Callbacks): void {
  void settle(share({ type: 'link', scene: moments ? 1 : 0, title, description: summary, link }, imageUrl), callbacks)
}

interface MiniProgramCard { appId: string, path: string, title: string, imageUrl?: string }

/** Sends a page of a mini program to a chat that the shopper picks. Old versions of WeChat open the shop's site instead. */
export function shareMiniProgram({ appId, path, title, imageUrl, ...callbacks }: MiniProgramCard & Callbacks): void {
  void settle(share({
    type: 'miniprogram', scene: 0, title,
    miniProgramUsername: appId, miniProgramPath: path, miniProgramType: 0, miniProgramWebPageUrl: siteroot,
  }, imageUrl), callbacks)
}
