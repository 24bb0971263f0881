// What the figures of the bench are measured with: the built client on a phone with a slow processor.
import { runnerImport } from 'vite'

const { module: { openBrowser, openPhone, startShop } } = await runnerImport('./tests/browser.ts')
export const [browser, shop] = await Promise.all([openBrowser(), startShop()])

export const sort = figures => figures.toSorted((a, b) => a - b)
export const middle = figures => sort(figures)[figures.length >> 1]

/** A phone with nothing stored on it and the processor slowed. */
export async function slowPhone() {
  const page = await openPhone(browser)
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return { page, session }
}

/** Tells how many frames the screen showed while something moved, and how many it missed between them. */
export async function countFrames(page, move) {
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline.frame'] })
  await move()
  const { traceEvents } = JSON.parse(await browser.stopTracing())
  const shown = traceEvents.filter(({ name }) => name === 'DrawFrame').map(({ ts }) => ts / 1000).toSorted((a, b) => a - b)
  const missed = shown.slice(1).reduce((sum, time, at) => sum + Math.max(0, Math.round((time - shown[at]) * 60 / 1000) - 1), 0)
  return { shown: shown.length, missed }
}

/** Moves a finger over the screen; `place` tells where it is after so many milliseconds. */
export async function draw({ page, session }, milliseconds, place) {
  const touch = (type, ...touchPoints) => session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', place(0))
  const moves = []
  for (const start = performance.now(); performance.now() < start + milliseconds; await page.waitForTimeout(5)) {
    moves.push(touch('touchMove', place(performance.now() - start)))
  }
  await Promise.all(moves)
  await touch('touchEnd')
}

/** Runs a measurement several times, one after the other: a busy machine scatters. */
export async function repeat(times, measure) {
  const found = []
  while (found.length < times) found.push(await measure())
  return found
}
