import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openBrowser, openPhone } from '../../tests/browser'
import { lookAt, shrinkPicture, startModules } from '../../tests/photo'

let browser: Browser
let modules: Awaited<ReturnType<typeof startModules>>
let page: Page
beforeAll(async () => {
  [browser, modules] = await Promise.all([openBrowser(), startModules()])
  page = await openPhone(browser)
  await page.goto(modules.url)
}, 60_000)
afterAll(async () => { await Promise.all([browser?.close(), modules?.close()]) })

test.each([
  ['an upright photo', shrinkPicture(4000, 3000, 'image/jpeg'), 'image/jpeg 1200 1600 red'],
  ['a small photo', shrinkPicture(800, 600, 'image/jpeg'), 'image/jpeg 600 800 red'],
  ['a drawing that one sees through', shrinkPicture(3000, 1500, 'image/png', 'transparent'), 'image/png 1600 800 clear'],
  ['a small picture', shrinkPicture(800, 600, 'image/png'), 'image/png 800 600 blue'],
])('%s', async (_, script, expected) => {
  expect(await page.evaluate(lookAt(await page.evaluate<string>(script)))).toBe(expected)
})

test('a drawing that one sees through, as WeChat takes it', async () => {
  const drawing = await page.evaluate<string>(shrinkPicture(1500, 1000, 'image/png', 'transparent'))
  const small = await page.evaluate<string>(`import('/src/platform/shrink.ts').then(({ thumbnail }) => thumbnail('${drawing}'))`)
  expect(await page.evaluate(lookAt(small))).toBe('image/jpeg 300 200 blue') // as much of it as white has
})

test('a busy picture gets small enough for WeChat', async () => {
  const length = await page.evaluate<number>(`(async () => {
    const { thumbnail } = await import('/src/platform/shrink.ts')
    const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 300 })
    const pen = canvas.getContext('2d')
    const noise = pen.createImageData(300, 300)
    noise.data.forEach((_, at) => { noise.data[at] = at % 4 === 3 ? 255 : Math.random() * 256 })
    pen.putImageData(noise, 0, 0)
    return (await thumbnail(canvas.toDataURL())).length
  })()`)
  expect(length * 3 / 4).toBeLessThan(32_768)
})
