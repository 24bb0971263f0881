import { readFileSync, readdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { runnerImport } from 'vite'

const red = '#ee3f3a'

/** How each picture of a native project shows the icon: its share of the shorter side, what lies behind it, and how round that is. */
const looks = [
  [/^splash/, { share: 24, ground: '#f0eff4' }],
  [/^ic_launcher_foreground/, { share: 62 }], // the phone cuts its own shape out of the red behind it
  [/^ic_launcher_round/, { share: 84, ground: red, round: true }],
  [/^ic_launcher/, { share: 92 }],
  [/^AppIcon/, { share: 100, ground: red }],
]

/** Draws `public/icon.svg` over the icons and launch pictures of a new native project, each in its own size. */
export async function drawPictures(folder) {
  const { module: { openBrowser } } = await runnerImport('./tests/browser.ts')
  const icon = 'data:image/svg+xml;base64,' + readFileSync('public/icon.svg', 'base64')
  const browser = await openBrowser()
  const page = await browser.newPage()
  for (const file of readdirSync(folder, { recursive: true, withFileTypes: true })) {
    const look = file.name.endsWith('.png') && looks.find(([name]) => name.test(file.name))?.[1]
    if (!look) continue
    const path = join(file.parentPath, file.name)
    const header = readFileSync(path)
    const [width, height] = [header.readUInt32BE(16), header.readUInt32BE(20)]
    const { share, ground = 'none', round } = look
    await page.setViewportSize({ width, height })
    await page.setContent(`<style>
      body, div { display: grid; place-items: center; width: 100%; height: 100vh; margin: 0 }
      div { overflow: hidden; background: ${ground}; border-radius: ${round ? '50%' : 0} }
      img { width: ${share}vmin }
    </style><div><img src="${icon}"></div>`)
    await page.waitForFunction(() => document.images[0].complete)
    writeFileSync(path, await page.screenshot({ omitBackground: ground === 'none' || round }))
  }
  await browser.close()
}
