import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { settle, within, type Callbacks, type Result } from './callback'
import { noticeFailure, showToast, type Toast } from './feedback'
import { line, plainAddress } from './http'
import { quiet } from './quiet'
import { version } from './site'

interface SystemInfo {
  /** The operating system, or "web" in a browser. */
  platform: string
  model: string
  /** The installed client's. */
  version: string
}

const phone = { model: '', version }

/** iOS tells hardware names; these phones need room that the client gives them by their own name. */
const models: Record<string, string> = {
  'iPhone10,3': 'iPhone X', 'iPhone10,6': 'iPhone X',
  'iPhone11,2': 'iPhone XS', 'iPhone11,4': 'iPhone XS Max', 'iPhone11,6': 'iPhone XS Max', 'iPhone11,8': 'iPhone XR',
}

/** Asks the phone what it is, once at the start. Without an answer the client runs all the same. */
export async function loadSystemInfo(): Promise<void> {
  if (!Capacitor.isNativePlatform()) return
  try {
    const { Device } = await import('@capacitor/device')
    const [{ model }, installed] = await Promise.all([Device.getInfo(), App.getInfo()])
    Object.assign(phone, { model: models[model] ?? model, version: installed.version })
  } catch (error) {
    console.warn(error)
  }
}

export const getSystemInfo = (): SystemInfo => ({ ...phone, platform: Capacitor.getPlatform() })

/** The launch screen stays until this is called. */
export async function hideLaunchScreen(): Promise<void> {
  if (!Capacitor.isNativePlatform()) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide()
}

/**
 * An iPhone asks at the first start whether the app may use the network. All that it tells of the answer is that the app is in front
 * again, and the line may follow a moment later.
 */
async function askAgain(): Promise<void> {
  for (const wait of [0, 2000]) {
    await new Promise(done => setTimeout(done, wait))
    if (line.lost) dispatchEvent(new Event('online'))
  }
}

/** Makes up for what phones do otherwise than browsers. */
export async function preparePhone(): Promise<void> {
  // Safari breaks off what is on its way to a page that is left, and may bring that page back as it stood.
  addEventListener('pageshow', ({ persisted }) => { if (persisted) void askAgain() })
  if (!Capacitor.isNativePlatform()) return
  // They show no picture from a plain line, though older servers name their own so.
  document.head.insertAdjacentHTML('beforeend', '<meta http-equiv="Content-Security-Policy" content="upgrade-insecure-requests">')
  void App.addListener('appStateChange', ({ isActive }) => { if (isActive) void askAgain() })
  if (Capacitor.getPlatform() !== 'ios') return
  // Number pads end only by the bar above them, which the keyboard's plug-in takes away at first.
  await quiet()
  const { Keyboard } = await import('@capacitor/keyboard')
  await Keyboard.setAccessoryBarVisible({ isVisible: true })
}

/** Listens for the client's leaving the screen or its return, once. */
export async function nextEvent(name: 'pause' | 'resume'): Promise<{ happened: Promise<void> }> {
  let happen = (): void => {}
  const happened = new Promise<void>(done => { happen = done })
  const listener = await App.addListener(name as 'pause', () => happen())
  return { happened: happened.finally(() => listener.remove()) }
}

/** Hands an address to the phone, which opens the app that is made for it. */
export function openOutside(href: string): void {
  Object.assign(document.createElement('a'), { href, target: /^https?:/i.test(href) ? '_blank' : '', rel: 'noopener' }).click()
}

/** The same, and tells whether there is such an app. Android keeps silent where none is: the client just stays in front. */
export async function openApp(href: string): Promise<boolean> {
  const leaving = Capacitor.getPlatform() === 'android' && nextEvent('pause')
  openOutside(href)
  if (!leaving) return true
  const { happened } = await leaving
  return within(1500, happened).then(() => true, () => false)
}

/** When somebody answers, as "9:00", "9-21点" or "24/7". */
const hours = /\b(?:\d{1,2}\s*[\p{Pd}~至到×*]\s*)?\d{1,2}(?::[0-5]\d(?!\d)|\s*(?:点|小?时|h\b))|\b(?:24|7)\s*[/x×*]\s*(?:24|7)\b/giu

/**
 * The first number of three digits or more in a text, as the phone dials it; an extension, a second number or a note behind it is left out.
 * What others wrote may be a code that changes the phone's settings, as "**21*" does.
 */
function dialled(text: string): string {
  // Brackets before the seventh digit are of the number itself. The "1" of "热线1：" isn't.
  const [found = ''] = text.normalize('NFKC').replace(hours, '/')
    .match(/(?:\+\s*|(?!\d\d?\s*:))\d(?:[^\p{L}\d/,;、+]*\d){2,6}[^\p{L}/,;、(+]*/u) ?? []
  // More than 15 digits are two numbers. One of China has up to 12 behind the country's.
  const [number] = /(\d\D*){16}/.test(found) && /^(?:(?:\+|00)86)?(?:\D*\d){1,12}(?!\d)/.exec(found) || [found]
  return (number.startsWith('+') ? '+' : '') + number.replace(/\D/g, '')
}

export function makePhoneCall({ phoneNumber, ...callbacks }: { phoneNumber: string } & Callbacks): void {
  const work = async (): Promise<Result> => {
    const number = dialled(String(phoneNumber))
    if (!/\d/.test(number)) throw new Error('没有电话号码')
    if (!await openApp('tel:' + encodeURIComponent(number))) throw new Error(`这台设备不能打电话，号码是${number}`)
    return { errMsg: 'makePhoneCall:ok' }
  }
  void settle(work(), callbacks)
}

/** Servers write some codes as numbers. */
export async function copyText(code: string | number): Promise<void> {
  const text = String(code)
  if (Capacitor.isNativePlatform()) {
    const { Clipboard } = await import('@capacitor/clipboard')
    return Clipboard.write({ string: text }).catch(() => { throw new Error('复制没有成功，请重试') })
  }
  // Pages that came without HTTPS have no clipboard of their own, and browsers inside other apps may refuse it.
  if (await navigator.clipboard?.writeText(text).then(() => true, () => false)) return
  const field = document.body.appendChild(Object.assign(document.createElement('textarea'), { value: text, readOnly: true }))
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('这个浏览器不允许复制')
}

/** Copies a text and says so. */
export const copy = (text: string | number, said: Toast = { title: '已复制' }): Promise<void> =>
  copyText(text).then(() => showToast(said), (error: Error) => showToast({ title: error.message }))

/** Opens a web page over the client on phones, and beside it in browsers. */
export function openBrowser({ url, ...callbacks }: { url: string } & Callbacks): void {
  const work = async (): Promise<Result> => {
    if (!/^https?:\/\//i.test(url)) throw new Error('这个网址打不开')
    if (Capacitor.isNativePlatform()) {
      const { Browser } = await import('@capacitor/browser')
      await Browser.open({ url: plainAddress(url) }).catch(() => openOutside(url))
    } else {
      openOutside(url)
    }
    return { errMsg: 'openBrowser:ok' }
  }
  void settle(work(), { fail: noticeFailure, ...callbacks })
}

/**
 * Closes the web page over the client before it shows another page, as after a tap on a link to the shop. Android has done so by then,
 * and its plug-in could open the web page anew.
 */
export async function closeBrowser(): Promise<void> {
  if (Capacitor.getPlatform() !== 'ios') return
  const { Browser } = await import('@capacitor/browser')
  await Browser.close().catch(() => { /* there is none */ })
}
