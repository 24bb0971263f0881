import { existsSync, readFileSync, readdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { runnerImport } from 'vite'

/** How each picture of a native project shows the icon: its share of the shorter side, what lies behind it, and how round that is. */
const looks = color => [
  [/^splash/, { share: 24, ground: '#f0eff4' }],
  [/^ic_launcher_foreground/, { share: 62 }], // the phone cuts its own shape out of the colour behind it
  [/^ic_launcher_round/, { share: 84, ground: color, round: true }],
  [/^ic_launcher/, { share: 92 }],
  [/^AppIcon/, { share: 100, ground: color }],
]

/** The colour in the middle of the icon's upper edge, on white. It goes on where the icon ends. */
const edgeColor = async icon => {
  const image = Object.assign(new Image(), { src: icon })
  await image.decode()
  const pen = Object.assign(document.createElement('canvas'), { width: 1, height: 1 }).getContext('2d')
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, 1, 1)
  pen.drawImage(image, -512, 0, 1024, 1024)
  return '#' + [...pen.getImageData(0, 0, 1, 1).data.slice(0, 3)].map(part => part.toString(16).padStart(2, '0')).join('')
}

/** Draws an icon over the icons and launch pictures of a new native project, each in its own size. */
export async function drawPictures(folder, iconFile) {
  const { module: { openBrowser } } = await runnerImport('./tests/browser.ts')
  const icon = 'data:image/svg+xml;base64,' + readFileSync(iconFile, 'base64')
  const browser = await openBrowser()
  const page = await browser.newPage()
  const color = await page.evaluate(edgeColor, icon)
  const background = join(folder, 'app/src/main/res/values/ic_launcher_background.xml') // Android's alone
  if (existsSync(background)) writeFileSync(background, readFileSync(background, 'utf8').replace('#FFFFFF', color))
  for (const file of readdirSync(folder, { recursive: true, withFileTypes: true })) {
    const look = file.name.endsWith('.png') && looks(color).find(([name]) => name.test(file.name))?.[1]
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
