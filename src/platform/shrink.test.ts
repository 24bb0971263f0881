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
  ['a drawing that one sees through', shrinkPicture(3000, 1500, 'image/png', 'transparent'), 'image/png 1600 800 clear'],
  ['a small picture', shrinkPicture(800, 600, 'image/png'), 'image/png 800 600 blue'],
])('%s', async (_, script, expected) => {
  expect(await page.evaluate(lookAt(await page.evaluate<string>(script)))).toBe(expected)
})
