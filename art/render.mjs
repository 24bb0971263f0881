// Renders art/icons/*.svg to public/static/images/ at three times their size, wide backgrounds at less.
// node art/render.mjs [name ...]
// Needs Chromium, and uses pngquant and ImageMagick where they are installed.
import { execFileSync } from 'node:child_process'
import { mkdirSync, readFileSync, readdirSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { runnerImport } from 'vite'

const here = dirname(fileURLToPath(import.meta.url))
const icons = join(here, 'icons')
const images = join(here, '../public/static/images')
const gifs = new Set(['qrcode_close'])

function run(command, args) {
  try {
    execFileSync(command, args, { stdio: 'pipe' })
    return true
  } catch (error) {
    // pngquant leaves the file alone with 98 or 99 when it can't make it smaller
    if (error.code !== 'ENOENT' && error.status !== 98 && error.status !== 99) throw error
    return false
  }
}

const wanted = process.argv.slice(2)
const names = readdirSync(icons)
  .filter((file) => file.endsWith('.svg'))
  .map((file) => file.slice(0, -4))
  .filter((name) => !wanted.length || wanted.includes(name))

mkdirSync(images, { recursive: true })
const { module: { openBrowser } } = await runnerImport(join(here, '../tests/browser.ts'))
const browser = await openBrowser()
const pages = new Map()
for (const deviceScaleFactor of [1, 2, 3]) pages.set(deviceScaleFactor, await browser.newPage({ deviceScaleFactor }))
for (const name of names) {
  const svg = readFileSync(join(icons, `${name}.svg`), 'utf8')
  const [width, height] = ['width', 'height'].map((side) => Number(svg.match(`${side}="([\\d.]+)"`)[1]))
  const scale = width * height > 140_000 ? 1 : width >= 300 ? 2 : 3
  const page = pages.get(scale)
  await page.setViewportSize({ width: Math.ceil(width), height: Math.ceil(height) })
  await page.setContent(`<style>body{margin:0}svg{display:block}</style>${svg}`)
  const png = join(images, `${name}.png`)
  await page.screenshot({ path: png, omitBackground: true })
  run('pngquant', ['--force', '--skip-if-larger', '--strip', '--quality', '50-92', '--speed', '1', '--output', png, scale < 3 ? '64' : '256', png])
  if (gifs.has(name)) {
    const gif = join(images, `${name}.gif`)
    const made = run('convert', [png, '-background', 'white', '-alpha', 'remove', '-transparent', 'white', gif])
    if (!made) throw new Error(`${name}.gif needs ImageMagick`)
    rmSync(png)
  }
}
await browser.close()
