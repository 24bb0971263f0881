/*
 * Buys a goods, shrinks a photo and shows a hint to update in a Chromium 80 that is unpacked for
 * the occasion. Puppeteer drives this browser, while a present-day one judges the photo. On other
 * systems than Linux on x64 nothing is started and the tests are skipped. The unpacked program
 * lies in a folder of its own, which goes once the browser has closed.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'
// @ts-expect-error It has no types.
import puppeteer from 'puppeteer-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openBrowser, openPhone, startShop } from './browser'
import { lookAt, shrinkPicture, startModules } from './photo'

/** Chromium 80, the oldest web view that the client knows, comes packed for Linux alone. */
const here = process.platform === 'linux' && process.arch === 'x64'

let folder: string
let shop: Awaited<ReturnType<typeof startShop>>
let browser: { newPage(): Promise<any>, close(): Promise<void> }
beforeAll(async () => {
  // The variables stay undefined then, which is why the clean-up below asks before it closes or
  // removes.
  if (!here) return
  folder = await mkdtemp(join(tmpdir(), 'chromium-80-'))
  const executablePath = join(folder, 'chromium')
  // The mode lets the file be run; without it the system would refuse to start what has just been
  // written.
  writeFileSync(executablePath, brotliDecompressSync(readFileSync('node_modules/chrome-aws-lambda/bin/chromium.br')), { mode: 0o755 })
  shop = await startShop()
  browser = await puppeteer.launch({ executablePath, args: ['--no-sandbox', '--no-zygote', '--disable-gpu'] })
})
afterAll(async () => {
  // The browser has to be gone before its folder is, since it runs from there.
  await Promise.all([browser?.close(), shop?.close()])
  if (folder) await rm(folder, { recursive: true })
})

test.runIf(here)('a phone of 2020 buys a goods, and nothing touches or loses its shape', async () => {
  const page = await browser.newPage()
  await page.setViewport({ width: 390, height: 844, isMobile: true, hasTouch: true })
  // Script errors are gathered along the whole way and compared with an empty list at the end, so
  // one that doesn't stop the purchase still fails the test.
  const faults: string[] = []
  page.on('pageerror', ({ message }: Error) => faults.push(message))

  /** What begins with these words, once a finger can hit it. */
  const find = (words: string) => page.waitForFunction((words: string) => [...document.querySelectorAll('button, input')].find(element => {
    // The label goes first, since an input has no text of its own; the text counts only where
    // there is no label.
    if (!(element.getAttribute('aria-label') ?? element.textContent!.trim()).startsWith(words)) return false
    const { left, top, width, height } = element.getBoundingClientRect()
    // Outside the window elementFromPoint gives null, which no element contains, so what must
    // still be scrolled to counts as not found.
    return element.contains(document.elementFromPoint(left + width / 2, top + height / 2))
  }), { timeout: 60_000 }, words)
  const tap = async (words: string) => {
    await find(words)
    await page.waitFor(400) // what has just opened takes no tap
    // Searched a second time, because the page may have drawn the element anew or moved it during
    // the pause.
    await (await find(words)).asElement().tap()
  }
  const open = async (route: string) => {
    // Two addresses that differ only after the # would leave the client running; the empty page
    // between them makes it start afresh.
    await page.goto('about:blank')
    await page.goto(`${shop.url}#${route}`)
  }

  await open('/pages/login/login')
  await tap('用户名/手机号')
  await page.keyboard.type('lin')
  await tap('密码')
  await page.keyboard.type('123456')
  await tap('登 录')
  await page.waitForFunction(() => location.hash.startsWith('#/pages/index/index'))

  await open('/pages/list/list?cat_id=1')
  const cover = await (await page.waitForSelector('.goods .cover')).boundingBox()
  expect(cover.height).toBeCloseTo(cover.width)

  await open('/pages/goods/goods?id=1')
  // An address bar takes its room from the page, while `vh` counts on.
  await page.addStyleTag({ content: 'html { height: 748px !important }' })
  const { y, height } = await (await find('立即购买')).asElement().boundingBox()
  // The window is 844 px high but the page only 748, so a bar placed by the window's height would
  // end up to 96 px too low.
  expect(y + height).toBeLessThan(748)
  await tap('立即购买')
  for (const value of ['苔绿', '240ml', '单杯', '立即购买']) await tap(value)
  const [sent, fetched] = await Promise.all(['外卖配送', '到店自取'].map(async words => (await find(words)).asElement().boundingBox()))
  // Chromium 80 knows no gap in flex boxes, so the distance has to come about in another way: the
  // left edge of the second minus the right edge of the first.
  expect(fetched.x - sent.x - sent.width).toBeGreaterThan(4)
  for (const words of ['支付方式', '微信支付', '提交', '确认支付']) await tap(words)
  await page.waitForFunction(() => location.hash.startsWith('#/pages/order/order?status=1'))
  await page.waitForFunction(() => document.querySelector('.screen:last-child article')?.textContent!.includes('苔绿'))
  expect(faults).toEqual([])
})

test.runIf(here)('its photos are sent small, and lie as they were taken', async () => {
  const [today, modules] = await Promise.all([openBrowser(), startModules()])
  try {
    const [page, viewer] = await Promise.all([browser.newPage(), openPhone(today)])
    await page.goto(modules.url)
    // The old browser shrinks the picture and today's one looks at the result. 4000 by 3000
    // becomes 1600 by 1200, a factor of 0.4, and then stands upright as 1200 by 1600.
    expect(await viewer.evaluate(lookAt(await page.evaluate(shrinkPicture(4000, 3000, 'image/jpeg'))))).toBe('image/jpeg 1200 1600 red')
  } finally {
    // In a finally block, so that a failed check leaves neither browser nor server behind.
    await Promise.all([today.close(), modules.close()])
  }
})

test.runIf(here)('a still older one reads how to update it', async () => {
  const page = await browser.newPage()
  await page.evaluateOnNewDocument(() => {
    // Set up before the page's own scripts run: making a function from text fails with a syntax
    // error, as it does in a browser that doesn't know the syntax.
    if (location.pathname === '/') Object.assign(window, { Function: () => { throw new SyntaxError() } })
  })
  await page.goto(shop.url)
  await page.waitForFunction(() => document.querySelector('h1')?.textContent === '请先更新手机的网页组件')
})
