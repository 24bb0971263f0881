import { execFile, execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { promisify } from 'node:util'
import { chromium, type Browser, type Locator, type Page } from 'playwright-core'
import { preview } from 'vite'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome', 'msedge']
const macApp = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome'

const runnable = (path: string): boolean => {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

const installed = (): string | undefined => [
  process.env.CHROME_PATH ?? '',
  ...(process.env.PATH ?? '').split(delimiter).flatMap(folder => names.map(name => join(folder, name))),
  macApp,
  chromium.executablePath(),
].find(path => path && existsSync(path) && runnable(path))

/** A Chromium of this machine; where there is none, one is installed. */
export function findBrowser(): string {
  const found = installed()
  if (found) return found
  const attempts = [
    ['npx', ['playwright-core', 'install', 'chromium']],
    ['sh', ['-c', 'apt-get update && apt-get install -y chromium']],
  ] as const
  for (const [command, words] of attempts) {
    try {
      execFileSync(command, words, { stdio: 'inherit' })
    } catch { /* the next way may work */ }
    const now = installed()
    if (now) return now
  }
  throw new Error('No Chromium found. Install one, or name it in CHROME_PATH.')
}

export const openBrowser = (): Promise<Browser> => chromium.launch({
  executablePath: findBrowser(),
  args: ['--disable-background-networking', '--disable-component-update'],
})

export async function buildClient(folder: string, settings: Record<string, string> = {}): Promise<void> {
  await promisify(execFile)(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--outDir', folder, '--logLevel', 'error'], {
    env: { ...process.env, NODE_ENV: 'production', ...settings },
  })
}

/** The built client on a sample shop of its own. */
export async function startShop(
  outDir = process.env.BUILT_CLIENT ?? 'node_modules/.client',
): Promise<{ url: string, close(): Promise<void> }> {
  const server = await preview({ build: { outDir }, preview: { port: 0, open: false }, logLevel: 'warn' })
  return { url: server.resolvedUrls!.local[0]!, close: () => server.close() }
}

/** A phone with nothing stored on it. */
export async function openPhone(browser: Browser): Promise<Page> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale: 'zh-CN' })
  const page = await context.newPage()
  const goto = page.goto.bind(page)
  page.goto = (...way) => goto(...way).catch(error => {
    if (!String(error).includes('ERR_ABORTED')) throw error
    return goto(...way) // the client has just tidied its history after a dialog
  })
  return page
}

/** Logs in on the login page and waits for the shop. */
export async function logIn(page: Page, url: string, name = 'lin'): Promise<void> {
  await page.goto(url + '#/pages/login/login')
  await fillLogin(page, name)
}

export async function fillLogin(page: Page, name = 'lin'): Promise<void> {
  await page.getByLabel('用户名/手机号').fill(name)
  await page.getByLabel('密码').fill('123456')
  await seen(page, '登 录').click()
  await page.waitForFunction(() => location.hash.startsWith('#/pages/index/index'))
}

/** A text that the shopper sees. Pages below keep theirs, and the home page prepares its other views. */
export const seen = (page: Page | Locator, text: string | RegExp): Locator => page.getByText(text).filter({ visible: true })

/** A button with these words or this name, and nothing else. */
export const button = (page: Page, name: string | RegExp): Locator =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true })

/** Opens a screen in the running client. */
export const goTo = (page: Page, route: string): Promise<void> => page.evaluate(route => { location.hash = route }, route)

/** Waits until the client has opened a screen. */
export const at = (page: Page, route: string): Promise<unknown> =>
  page.waitForFunction(route => location.hash.startsWith('#' + route), route)
