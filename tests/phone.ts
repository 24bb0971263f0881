import { readFileSync } from 'node:fs'
import type { Browser, Page, Route } from 'playwright-core'
import { onTestFinished } from 'vitest'
import { buildClient, openPhone, startShop } from './browser'

const site = 'https://mall.example'
const folder = 'node_modules/.phone'

/** The client as phones get it. */
export const buildApp = (): Promise<void> => buildClient(folder, {
  VITE_SITE_ROOT: site, VITE_WECHAT_APP_ID: 'wx1', VITE_WECHAT_UNIVERSAL_LINK: site + '/app/',
})

/** The sample shop in the place of the operator's server, until the test ends. */
export async function openShop(): Promise<string> {
  const shop = await startShop(folder)
  onTestFinished(() => shop.close())
  return shop.url
}

interface Call { callbackId: string, pluginId: string, methodName: string, options: Record<string, string> }
interface Sent { url: string, method: string, headers: Record<string, string>, data: string | Part[] }
interface Part { key: string, value: string, type: string, contentType: string, fileName: string }

const bodyOf = (data: Sent['data']): BodyInit => {
  if (typeof data === 'string') return data
  const form = new FormData()
  for (const { key, value, type, contentType, fileName } of data) {
    if (type === 'string') form.append(key, value)
    else form.append(key, new Blob([Buffer.from(value, 'base64')], { type: contentType }), fileName)
  }
  return form
}

/** How the bridges differ: what the system puts into the page before the client starts, and how it answers. */
const systems = {
  android: {
    model: 'Pixel 8',
    superseded: 'Request superseded by new request',
    thumbnails: { longest: 512, quality: .9 },
    start: `
      androidBridge = { postMessage: message => toPhone(JSON.parse(message)) }
      CapacitorHttpAndroidInterface = { isEnabled: () => true }
      answerPage = result => androidBridge.onmessage({ data: JSON.stringify(result) })
    `,
    bridge: 'android/capacitor/src/main/assets',
    inherited: [],
  },
  ios: {
    model: 'iPhone15,2',
    superseded: 'User cancelled the WeChat operation.',
    thumbnails: { longest: Infinity, quality: .8 },
    start: `
      webkit = { messageHandlers: { bridge: { postMessage: message => void toPhone(message) } } }
      CapacitorNativeConfig = { cookiesEnabled: false, httpEnabled: true }
      answerPage = result => Capacitor.fromNative(result)
    `,
    bridge: 'ios/Capacitor/Capacitor/assets',
    inherited: ['removeAllListeners', 'checkPermissions', 'requestPermissions'], // whatever the plug-in, see JSExport.swift
  },
}

interface Start {
  system: keyof typeof systems
  /** The shop's address. */
  url: string
  /** What the phone keeps while the app is closed. */
  memory?: Map<string, string>
  /** The address that a code held when its scan started the app. */
  scanned?: string
  /** Whether the app may use the network. An iPhone asks at the first start, and lets nothing through until then. */
  online?: boolean
  /** What the operator has set, by endpoint. */
  answers?: Record<string, unknown>
}

export interface App {
  page: Page
  /** Something happens on the phone. */
  happen(event: string, data?: object): Promise<void>
  /** A link leads into the app. */
  openLink(url: string): Promise<void>
  /** The shopper comes back from another app by the phone's own ways. */
  comeBack(): Promise<void>
  /** The shopper lets the app use the network. */
  allowNetwork(): Promise<void>
  /** Whether a web page lies over the client. */
  coversClient(): boolean
  /** Whether clock and battery are light or dark. */
  signs(): 'light' | 'dark'
  /** What WeChat was given to share. */
  cards: string[]
  /** The pictures in the phone's album, as `data:` addresses. */
  album: string[]
  close(): Promise<void>
}

/**
 * Starts the app: the client in a web view, behind Capacitor's own bridge. The phone on the other side of the bridge is played here,
 * until the test ends or closes the app.
 */
export async function startApp(
  browser: Browser, { system, url, memory = new Map(), scanned, online = true, answers = {} }: Start,
): Promise<App> {
  const { model, superseded, thumbnails, start, bridge, inherited } = systems[system]
  const page = await openPhone(browser)
  const atShop = (address: string) => address.replace(site, new URL(url).origin)
  const askShop = async (route: string) => (await (await fetch(atShop(`${site}/web/index.php?r=api/${route}`))).json()).data

  let closed = false
  const running = new Set<Promise<void>>()
  /** What the phone is still about when the app closes reaches nobody, and ends before the test does. */
  const run = (work: () => Promise<void>): void => {
    const job = work().catch(error => { if (!closed) throw error }).finally(() => running.delete(job))
    running.add(job)
  }
  const close = async () => {
    closed = true
    await page.context().close()
    await Promise.all(running)
  }
  onTestFinished(close)

  const answer = (result: { callbackId: string, success: boolean, save?: boolean, data?: unknown, error?: object }) =>
    page.evaluate(result => (window as never as { answerPage(result: object): void }).answerPage(result), result)

  const listeners = new Map<string, Set<string>>()
  /** Links wait for their first listener. */
  const waiting = new Map(scanned ? [['appUrlOpen', { url: scanned }]] : [])
  const happen = async (event: string, data: object = {}) => {
    for (const callbackId of listeners.get(event) ?? []) await answer({ callbackId, success: true, save: true, data })
  }

  /** Android ends what lies over the app that it brings to the front. */
  const openLink = (url: string) => {
    if (system === 'android') webPage = false
    return happen('appUrlOpen', { url })
  }

  const cover = (hidden: boolean) => page.evaluate(hidden => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)
  const leave = () => happen('pause').then(() => cover(true))
  const allowNetwork = async () => {
    await happen('appStateChange', { isActive: true })
    setTimeout(() => { online = true }, 300)
  }
  const comeBack = () => cover(false).then(() => happen('resume'))

  /** Another app does something for this one. Without an answer the shopper stays there. */
  async function visit(callbackId: string, work: Promise<object | undefined>): Promise<void> {
    await leave()
    const data = await work
    if (!data) return
    // Android hands the answer to an activity over the app's own (WechatResponseActivity.java); iOS first brings the app to the front.
    if (system === 'ios') await comeBack()
    await answer({ callbackId, success: true, data })
    if (system === 'android') await comeBack()
  }

  const wechat: Record<string, (options: Record<string, string>) => Promise<object | undefined>> = {
    auth: async ({ state }) => ({ code: await askShop('sample/login'), state }),
    sendPaymentRequest: async ({ prepayId }) => { await askShop('sample/pay&package=prepay_id=' + prepayId); return {} },
    share: async () => undefined,
  }
  /** The bytes of a card's picture, which the plug-in writes anew in up to 128 KB. */
  async function weigh(thumbUrl = ''): Promise<number> {
    if (!thumbUrl) return 0
    const file = await fetch(atShop(thumbUrl))
    const picture = `data:${file.headers.get('content-type')};base64,` + Buffer.from(await file.arrayBuffer()).toString('base64')
    return page.evaluate(async ({ picture, longest, quality }) => {
      const image = Object.assign(new Image(), { src: picture })
      await image.decode()
      const { naturalWidth: width, naturalHeight: height } = image
      const scale = Math.min(1, longest / Math.max(width, height))
      const canvas = Object.assign(document.createElement('canvas'), { width: width * scale, height: height * scale })
      canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
      return atob(canvas.toDataURL('image/jpeg', quality).split(',')[1]!).length
    }, { picture, ...thumbnails })
  }
  const cards: App['cards'] = []

  /** The plug-ins wait for WeChat's answer to a share until the next one comes, and refuse it then. */
  let lastShare = ''
  async function openWechat({ callbackId, methodName, options }: Call): Promise<void> {
    if (methodName === 'share') {
      if (lastShare) await answer({ callbackId: lastShare, success: false, error: { message: superseded } })
      lastShare = callbackId
      const { type = '', thumbUrl } = options
      const weight = await weigh(thumbUrl)
      // Old versions of WeChat take 32 KB beside a link, and none takes a mini program without a picture.
      if (type === 'link' ? weight > 32_768 : !weight) {
        lastShare = ''
        return answer({ callbackId, success: false, error: { message: 'Failed to send request to WeChat.' } })
      }
      cards.push(type + (weight ? ' with a picture' : ''))
    }
    await visit(callbackId, wechat[methodName]!(options))
  }

  const album: App['album'] = []
  let signs: ReturnType<App['signs']> = 'dark'
  let webPage = false
  const plugins: Record<string, Record<string, (options: never) => unknown>> = {
    App: { getInfo: () => ({ version: '1.0.11' }), minimizeApp: () => {} },
    Device: { getInfo: () => ({ model }) },
    Browser: {
      open: () => { webPage = true },
      // Android's plug-in starts its own activity to end it. Where the system has just ended it, that opens the web page anew.
      close: () => { webPage = system === 'android' },
    },
    SystemBars: { setStyle: ({ style }: { style: string }) => { signs = style === 'DARK' ? 'light' : 'dark' } },
    SplashScreen: { hide: () => {} },
    Preferences: {
      keys: () => ({ keys: [...memory.keys()] }),
      get: ({ key }: { key: string }) => ({ value: memory.get(key) ?? null }),
      set: ({ key, value }: { key: string, value: string }) => void memory.set(key, value),
      remove: ({ key }: { key: string }) => void memory.delete(key),
    },
    CapacitorHttp: {
      request: async ({ url, method, headers, data }: Sent) => {
        const { 'content-type': type = '', ...others } = headers
        const kept = type.startsWith('multipart') ? others : headers // the boundary is new
        const answer = await fetch(atShop(url), { method, headers: kept, body: bodyOf(data) })
        return { url, status: answer.status, headers: Object.fromEntries(answer.headers), data: await answer.json() }
      },
    },
    CapacitorWechat: { initialize: () => {}, isInstalled: () => ({ installed: true }), ...wechat },
    Media: {
      createAlbum: () => {},
      getAlbumsPath: () => ({ path: '/storage/emulated/0/Android/media/com.tessamo.app' }),
      savePhoto: ({ path }: { path: string }) => { album.push(path) },
    },
    Camera: { chooseFromGallery: () => ({ results: [{ webPath: new URL('/_capacitor_file_/photo.png', url).href }] }) },
  }

  async function carryOut(call: Call): Promise<void> {
    const { callbackId, pluginId, methodName, options } = call
    const { eventName = '' } = options
    if (methodName === 'addListener') {
      listeners.set(eventName, (listeners.get(eventName) ?? new Set()).add(callbackId))
      const data = waiting.get(eventName)
      waiting.delete(eventName)
      return data && happen(eventName, data)
    }
    if (methodName === 'removeListener') return void listeners.get(eventName)?.delete(options.callbackId!)
    if (pluginId === 'CapacitorWechat' && methodName in wechat) return openWechat(call)
    const method = plugins[pluginId]?.[methodName]
    if (!method) return // iOS never answers what a plug-in doesn't know
    // Android's album is an app of its own.
    if (pluginId === 'Camera' && system === 'android') return visit(callbackId, Promise.resolve(method(options as never) as object))
    await answer({ callbackId, success: true, data: await method(options as never) })
  }

  await page.exposeFunction('toPhone', (call: Call) => run(() => carryOut(call)))
  const fulfill = (address: string, route: Route) => run(async () => {
    if (!online) return route.abort()
    const data = answers[new URL(address).searchParams.get('r')?.replace('api/', '') ?? '']
    if (data) return route.fulfill({ json: { code: 0, data } })
    const answer = await fetch(atShop(address))
    const contentType = answer.headers.get('content-type') ?? ''
    await route.fulfill({ status: answer.status, contentType, body: Buffer.from(await answer.arrayBuffer()) })
  })
  await page.route('**/_capacitor_file_/**', route => run(() => route.fulfill({ path: 'public/static/images/icon-warning.png' })))
  await page.route(site + '/**', route => fulfill(route.request().url(), route))
  await page.route('**/_capacitor_http_interceptor_?**', route =>
    fulfill(new URL(route.request().url()).searchParams.get('u')!, route))

  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: [
      ...['addListener', 'removeListener'].map(name => ({ name })),
      ...[...inherited, ...Object.keys(methods)].map(name => ({ name, rtype: 'promise' })),
    ],
  }))
  await page.addInitScript(`
    WEBVIEW_SERVER_URL = location.origin
    Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} }
    ${start}
  ` + readFileSync(`node_modules/@capacitor/${bridge}/native-bridge.js`, 'utf8'))
  await page.goto(url)
  return { page, happen, openLink, comeBack, allowNetwork, coversClient: () => webPage, signs: () => signs, cards, album, close }
}
