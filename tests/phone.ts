import { execFile } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { promisify } from 'node:util'
import type { Browser, Page } from 'playwright-core'
import { openPhone, startShop } from './browser'

const site = 'https://mall.example'
const folder = 'node_modules/.phone'

/** The client as phones get it, and the sample shop in the place of the operator's server. */
export async function buildApp(): Promise<Awaited<ReturnType<typeof startShop>>> {
  const settings = { NODE_ENV: 'production', VITE_SITE_ROOT: site, VITE_WECHAT_APP_ID: 'wx1' }
  await promisify(execFile)(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--outDir', folder, '--logLevel', 'error'], {
    env: { ...process.env, ...settings },
  })
  return startShop(folder)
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

interface Start {
  /** The shop's address. */
  url: string
  /** What the phone keeps while the app is closed. */
  memory: Map<string, string>
  /** The address that a code held when its scan started the app. */
  scanned?: string
}

export interface App {
  page: Page
  /** Something happens on the phone. */
  happen(event: string, data?: object): Promise<void>
}

/**
 * Starts the app on an Android phone: the client in a web view, behind Capacitor's own bridge.
 * The phone on the other side of the bridge is played here.
 */
export async function startApp(browser: Browser, { url, memory, scanned }: Start): Promise<App> {
  const page = await openPhone(browser)
  const origin = new URL(url).origin
  const listeners = new Map<string, string>()
  const atShop = (address: string) => address.replace(site, origin)
  const answer = (callbackId: string, result: object) =>
    page.evaluate(result => (window as never as { Capacitor: { fromNative(result: object): void } }).Capacitor.fromNative(result),
      { callbackId, ...result })
  const happen = (event: string, data = {}) => answer(listeners.get(event)!, { success: true, save: true, data })

  const plugins: Record<string, Record<string, (options: never) => unknown>> = {
    App: { getInfo: () => ({ version: '1.0.11' }), minimizeApp: () => page.close() },
    Device: { getInfo: () => ({ model: 'Pixel 8' }) },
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
    CapacitorWechat: {
      initialize: () => {},
      isInstalled: () => ({ installed: true }),
      auth: async () => ({ code: (await (await fetch(`${origin}/web/index.php?r=api/sample/login`)).json()).data }),
      sendPaymentRequest: async ({ prepayId }: { prepayId: string }) => {
        await happen('pause')
        await fetch(`${origin}/web/index.php?r=api/sample/pay&package=prepay_id=${prepayId}`)
        await happen('resume')
      },
    },
    Camera: { chooseFromGallery: () => ({ results: [{ webPath: origin + '/_capacitor_file_/photo.png' }] }) },
  }

  await page.exposeFunction('toPhone', async (message: string) => {
    const { callbackId, pluginId, methodName, options } = JSON.parse(message) as Call
    if (methodName === 'addListener') {
      const { eventName = '' } = options
      listeners.set(eventName, callbackId)
      if (eventName === 'appUrlOpen' && scanned) await happen(eventName, { url: scanned })
    } else if (methodName !== 'removeListener') {
      const data = await plugins[pluginId]![methodName]!(options as never)
      await answer(callbackId, { success: true, data })
    }
  })
  await page.route('**/_capacitor_file_/**', route => route.fulfill({ path: 'public/static/images/icon-warning.png' }))
  await page.route(site + '/**', async route => route.fulfill({ response: await route.fetch({ url: atShop(route.request().url()) }) }))
  await page.route('**/_capacitor_http_interceptor_?**', async route => {
    const address = new URL(route.request().url()).searchParams.get('u')!
    await route.fulfill({ response: await route.fetch({ url: atShop(address) }) })
  })

  const events = ['addListener', 'removeListener'].map(name => ({ name }))
  const headers = Object.entries(plugins).map(([name, methods]) =>
    ({ name, methods: [...events, ...Object.keys(methods).map(name => ({ name, rtype: 'promise' }))] }))
  await page.addInitScript(`
    WEBVIEW_SERVER_URL = location.origin
    Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} }
    androidBridge = { postMessage: toPhone }
    CapacitorHttpAndroidInterface = { isEnabled: () => true }
  ` + readFileSync('node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js', 'utf8'))
  await page.goto(url)
  return { page, happen }
}
