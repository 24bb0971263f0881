// Renders the pictures with words on them to demo/pictures/posters/.
// node art/studio/posters.mjs [name ...]
import { execFileSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { runnerImport } from 'vite'

const { module: { openBrowser } } = await runnerImport('./tests/browser.ts')
const { module: { drawings } } = await runnerImport('./art/studio/posters.ts')
const folder = join(import.meta.dirname, '../../demo/pictures/posters')
const wanted = process.argv.slice(2)

mkdirSync(folder, { recursive: true })
const browser = await openBrowser()
const page = await browser.newPage({ deviceScaleFactor: 1.5 })
for (const [name, drawing] of Object.entries(drawings)) {
  if (wanted.length && !wanted.includes(name)) continue
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${drawing}`)
  await page.evaluate(() => Promise.all([...document.querySelectorAll('image')].map(image => image.decode?.())))
  const picture = await page.locator('svg').first().screenshot({ omitBackground: true })
  execFileSync('cwebp', ['-quiet', '-q', '80', '-o', join(folder, name + '.webp'), '--', '-'], { input: picture })
}
await browser.close()
