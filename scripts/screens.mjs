// Draws the picture of the README anew: some screens of the sample shop, side by side.
import { writeFileSync } from 'node:fs'
import { runnerImport } from 'vite'

const file = 'art/screens.webp'
const screens = [
  '/pages/index/index', '/pages/goods/goods?id=1', '/pages/cart/cart', '/pages/user/user', '/pond/pond/pond',
]

/**
 * The helpers are TypeScript, which runnerImport lets this plain script load through Vite.
 */
const { module: { buildClient, logIn, openBrowser, openPhone, startShop } } = await runnerImport('./tests/browser.ts')
await buildClient('node_modules/.client')
const [browser, shop] = await Promise.all([openBrowser(), startShop()])
const phone = await openPhone(browser)
await logIn(phone, shop.url)
const pictures = []
for (const route of screens) {
  // Two addresses that differ only after the # would not load the page anew. The blank page
  // between them makes each screen start afresh, while the login stays with the browser's context.
  await phone.goto('about:blank')
  await phone.goto(shop.url + '#' + route)
  await phone.waitForLoadState('networkidle')
  // A dialog with a close button would cover the screen, so it is closed where there is one.
  const popup = phone.getByRole('dialog').getByLabel('关闭')
  if (await popup.count()) await popup.click({ delay: 400 })
  // Selects everything where a screen offers that, as a cart does; other screens have no such box
  // and go on.
  const tick = phone.getByLabel('全选').filter({ visible: true })
  if (await tick.count()) await tick.click()
  await phone.waitForTimeout(1000) // what comes in or goes moves
  pictures.push((await phone.screenshot()).toString('base64'))
}

const page = await browser.newPage()
const { width, height } = phone.viewportSize()
// Room for the pictures, the gaps between them and the padding: with five screens of 390 pixels, 5
// * 422 + 32 = 2142. The height adds the padding above and below.
await page.setViewportSize({ width: screens.length * (width + 32) + 32, height: height + 64 })
await page.setContent(`<style>
  body { display: flex; gap: 32px; margin: 0; padding: 32px; background: #e6e4ea }
  img { width: ${width}px; border-radius: 28px; box-shadow: 0 6px 24px #0002 }
</style>${pictures.map(picture => `<img src="data:image/png;base64,${picture}">`).join('')}`)
await page.waitForFunction(() => [...document.images].every(image => image.complete))
/**
 * Asks Chromium itself over its DevTools protocol for a WebP picture, which arrives as base64
 * text.
 */
const session = await page.context().newCDPSession(page)
const { data } = await session.send('Page.captureScreenshot', { format: 'webp', quality: 72 })
const picture = Buffer.from(data, 'base64')
writeFileSync(file, picture)
console.log(`${file}: ${(picture.length / 1000).toFixed(0)} kB`)
await Promise.all([browser.close(), shop.close()])
process.exit()
