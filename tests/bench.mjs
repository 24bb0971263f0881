// Prints the figures that matter to a shopper, measured on the built client in headless Chromium.
import { runnerImport } from 'vite'
import { measureList, measureMenu } from './big-shop.mjs'
import { browser, countFrames, draw, middle, repeat, shop, slowPhone, sort } from './slow-phone.mjs'

/**
 * The helpers are TypeScript, so Vite's module runner loads them instead of a plain import.
 */
const { module: { logIn } } = await runnerImport('./tests/browser.ts')

/**
 * Adds up the gzip size of the files, with each body compressed by itself. fetch hands over bodies
 * already unpacked, so the sum doesn't depend on how the server sent them.
 */
const zipped = async urls => {
  const { gzipSync } = await import('node:zlib')
  const bodies = await Promise.all(urls.map(async url => Buffer.from(await (await fetch(url)).arrayBuffer())))
  return bodies.reduce((sum, body) => sum + gzipSync(body).length, 0)
}
const print = (what, value) => console.log(what.padEnd(58), value)

/** Opens a route and tells when its first picture of a page stood, and what had been asked for by then. */
async function firstScreen(route, ready) {
  const { page, session } = await slowPhone()
  // An init script runs before the page's own scripts, so the observer can't miss the element's
  // arrival. It disconnects at the first match, which keeps the mark to a single one, set in the
  // next animation frame.
  await page.addInitScript(ready => new MutationObserver((_, observer) => {
    if (!document.querySelector(ready)) return
    observer.disconnect()
    requestAnimationFrame(() => performance.mark('first screen'))
  }).observe(document, { childList: true, subtree: true }), ready)
  await page.goto(shop.url + '#' + route)
  // Until the mark exists, time is undefined and the wait goes on. Files are kept by when they
  // were asked for: with the mark at 1,200 ms, a script asked for at 900 ms counts and one asked
  // for at 1,300 ms doesn't.
  const { time, code } = await page.waitForFunction(() => {
    const time = performance.getEntriesByName('first screen')[0]?.startTime
    const asked = performance.getEntriesByType('resource').filter(({ startTime }) => startTime < time)
    return time && { time, code: asked.map(({ name }) => name).filter(name => /\.(js|css)$/.test(name)) }
  }).then(found => found.jsonValue())
  // The page stays open and the caller has to close it.
  return { page, session, time, bytes: await zipped(code) }
}

const login = await firstScreen('/pages/login/login', '.account')
print('script and style before a first screen, gzip', (login.bytes / 1000).toFixed(1) + ' kB')
print('time to a first screen, processor slowed 4 times', login.time.toFixed(0) + ' ms')

/**
 * This page is used again below: the other pages are opened over it, so it must stay open until
 * both rounds of openAndClose are done.
 */
const home = await firstScreen('/pages/index/index', '.screen .banner')
print('the same with the home page', `${(home.bytes / 1000).toFixed(1)} kB, ${home.time.toFixed(0)} ms`)

/** Opens pages over the home page, each until it is drawn, and closes them again. */
async function openAndClose({ page, session }, routes, times) {
  const open = []
  for (let turn = 0; turn < times; turn++) {
    // The routes take turns: with four of them, turn 5 opens the second one again.
    const route = routes[turn % routes.length]
    open.push(await page.evaluate(async route => {
      const count = document.querySelectorAll('.screen').length
      const start = performance.now()
      location.hash = route
      // The new screen is noticed by the changed number of screens. One more frame then passes
      // before the clock is read, so that its drawing counts too.
      while (document.querySelectorAll('.screen').length === count) await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame)
      return performance.now() - start
    }, route))
    await page.goBack()
    // The next turn compares against the number of screens, so the closed page must be gone before
    // it starts.
    await page.waitForFunction(() => document.querySelectorAll('.screen').length === 1)
  }
  // Garbage is collected first, so that the counts show what is still held and not what merely
  // awaits collection.
  await session.send('HeapProfiler.collectGarbage')
  const { nodes } = await session.send('Memory.getDOMCounters')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  // The first time through the routes is left out, as a first opening can include work that isn't
  // repeated. Of 8 turns over four routes, the last 4 times remain.
  return { open: open.slice(routes.length), nodes, heap: usedSize }
}

const routes = ['/pages/login/register', '/pages/search/search', '/pages/goods/goods?id=1', '/pages/list/list?cat_id=4']
/**
 * Two rounds over the routes come first, so that what a page leaves behind once is already in
 * these figures. Growth in the second measurement then comes from the repeated openings.
 */
const before = await openAndClose(home, routes, routes.length * 2)
const after = await openAndClose(home, routes, 100)
const sorted = sort(after.open)
print('opening a page, slowed 4 times: middle, slowest of 100', `${sorted[50]?.toFixed(0)} ms, ${sorted.at(-1)?.toFixed(0)} ms`)
print('elements before and after 100 more pages', `${before.nodes}, ${after.nodes}`)
print('memory before and after 100 more pages', `${(before.heap / 1e6).toFixed(1)} MB, ${(after.heap / 1e6).toFixed(1)} MB`)

/** Draws a page along with a finger. */
async function scroll(phone) {
  await phone.page.waitForTimeout(3000)
  const frames = await countFrames(phone.page, () => draw(phone, 6000, time => ({ x: 195, y: 780 - time })))
  // The distance is read after the drag, and shows whether the finger really moved the page while
  // frames were counted.
  return { ...frames, way: await phone.page.evaluate(() => document.querySelector('.screen').scrollTop) }
}

/** Opens a game for a shopper who is known, and waits until the start's work is done. */
async function openGame(route, ready) {
  const phone = await slowPhone()
  await logIn(phone.page, shop.url)
  // A new hash on the same address wouldn't load the document again. Going by way of a blank page
  // makes the next goto a full start of the client, now with the login stored.
  await phone.page.goto('about:blank')
  await phone.page.goto(shop.url + '#' + route)
  // The box is read before the long pause, so the callers' taps rely on the element staying where
  // it is.
  const { x, y, width, height } = await phone.page.locator(ready).boundingBox()
  await phone.page.waitForTimeout(8000)
  return { phone, x, y, width, height }
}

async function scratch() {
  const { phone, x, y, width, height } = await openGame('/scratch/index/index', '.ticket .foil')
  await phone.page.touchscreen.tap(x + width / 2, y + height / 2) // agrees to the price
  await phone.page.waitForTimeout(1000)
  // The finger crosses from 30 px inside the left edge to 30 px inside the right one, and is at
  // the middle after 2,000 ms. Meanwhile it swings by 40% of the height around the centre line,
  // one wave in about 440 ms.
  const path = time => ({ x: x + 30 + time / 4000 * (width - 60), y: y + height / 2 + Math.sin(time / 70) * height * .4 })
  const frames = await countFrames(phone.page, () => draw(phone, 4000, path))
  await phone.page.close()
  return frames
}

async function runLight() {
  const { phone, x, y } = await openGame('/pond/pond/pond', '.start')
  await phone.page.touchscreen.tap(x + 20, y + 20)
  await phone.page.waitForTimeout(300)
  // No finger moves here: the frames counted are those that the running light itself causes.
  const frames = await countFrames(phone.page, () => phone.page.waitForTimeout(1500))
  await phone.page.close()
  return frames
}

/** A phone with nothing stored on it, on a 4G line. */
async function newcomer() {
  const { page, session } = await slowPhone()
  await session.send('Network.enable')
  // Throughput is in bytes per second: 200,000 down is 1.6 Mbit/s and 90,000 up is 0.72 Mbit/s.
  // The latency is in milliseconds.
  const line = { latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000 }
  await session.send('Network.emulateNetworkConditions', { offline: false, ...line })
  return page
}

/** A first visit: how long until the home page shows a goods with its picture, and from a tap on it to its price. */
async function firstVisit() {
  const page = await newcomer()
  // Load events of pictures don't bubble, so the listener has to catch them in the capture phase.
  // Only the first match sets the time.
  await page.addInitScript(() => document.addEventListener('load', ({ target }) => {
    if (target instanceof Element && target.matches('.screen img[src*="/goods/"]')) window.goodsTime ??= performance.now()
  }, true))
  // Waits only for the navigation to be committed. The time comes from the page's own clock, which
  // starts with the navigation, so delays in this process don't add to it.
  await page.goto(shop.url, { waitUntil: 'commit' })
  const home = await page.waitForFunction(() => window.goodsTime).then(time => time.jsonValue())
  await page.waitForTimeout(5000) // the shopper looks around
  const price = await page.evaluate(async () => {
    const start = performance.now()
    document.querySelector('.goods').click()
    // The home page shows prices as well, so only a screen that follows another one is read. While
    // there is none, the text is undefined, which doesn't match the price pattern, and the loop
    // waits for another frame.
    const shown = () => document.querySelector('.screen + .screen')?.textContent
    while (!/￥\d/.test(shown())) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
  await page.close()
  return { home, price }
}

/** A first visit by a shared link: how long until a goods shows its price, and how many files of the client that took. */
async function firstLink() {
  const page = await newcomer()
  await page.goto(shop.url + '#/pages/goods/goods?id=1', { waitUntil: 'commit' })
  // A price not yet shown gives false and the wait goes on. Once it shows, the time and the number
  // of files are taken in the same step.
  const found = await page.waitForFunction(() => /￥\d/.test(document.querySelector('.screen')?.textContent) && {
    time: performance.now(),
    files: performance.getEntriesByType('resource').filter(({ name }) => /\.(js|css)$/.test(name)).length,
  }).then(found => found.jsonValue())
  await page.close()
  return found
}

// Frames of other pages would count too.
await Promise.all([login, home].map(({ page }) => page.close()))
const visits = await repeat(5, firstVisit)
// The middle is taken for each figure by itself, so this one and the next may come from different
// visits.
print('first visit on a 4G line: home page with goods', `${middle(visits.map(({ home }) => home)).toFixed(0)} ms`)
print('the same, from a tap on a goods to its price', `${middle(visits.map(({ price }) => price)).toFixed(0)} ms`)

const links = await repeat(5, firstLink)
/**
 * The number of files is that of the first visit, while the time is the middle of five.
 */
const [{ files }] = links
print('the same, from a shared link to the price of its goods', `${middle(links.map(({ time }) => time)).toFixed(0)} ms, ${files} files`)

/** The round with neither the fewest nor the most missed frames. */
const middleOf = rounds => rounds.toSorted((one, other) => one.missed - other.missed)[1]

/**
 * Three rounds, because middleOf takes the second after sorting: of 4, 9 and 2 missed frames it
 * picks the round with 4.
 */
const scrolls = await repeat(3, async () => {
  const screen = await firstScreen('/pages/diy/index?page_id=3', '.goods')
  const found = await scroll(screen)
  await screen.page.close()
  return found
})
const { way, shown, missed } = middleOf(scrolls)
print('300 goods under a finger, slowed 4 times', `${way.toFixed(0)} px, ${shown} frames shown, ${missed} missed`)

for (const [what, play] of [['a scratch card under a finger', scratch], ['a light that runs around a board', runLight]]) {
  const { shown, missed } = middleOf(await repeat(3, play))
  print(`${what}, slowed 4 times`, `${shown} frames shown, ${missed} missed`)
}

/**
 * The round is chosen by its missed frames, and its other figures come along with it. The
 * milliseconds printed are therefore those of that round, not the middle of three; the same holds
 * for the menu.
 */
const list = middleOf(await repeat(3, measureList))
print('the next ten of 3,000 goods, slowed 4 times', `${list.more.toFixed(0)} ms of work`)
print('3,000 goods under a finger, slowed 4 times', `${list.shown} frames shown, ${list.missed} missed`)
const menu = middleOf(await repeat(3, measureMenu))
print('a tap on one of 100 categories, slowed 4 times', `${menu.tap.toFixed(0)} ms, ${menu.off.toFixed(0)} px beside its heading`)
print('100 categories under a finger, slowed 4 times', `${menu.shown} frames shown, ${menu.missed} missed`)

await Promise.all([browser.close(), shop.close()])
// Ends the run even if something still holds the process open.
process.exit()
