/*
 * Measures in a real browser how pages lay themselves out and how they answer fingers, wheels and
 * late pictures. One browser and one shop serve the whole suite and close together at its end.
 * Some tests share a single phone page and go on from wherever the test before has left it, so
 * their order matters. Those that need a window size, a login or a count of requests of their own
 * open another phone and close its context when they are through.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Browser, Page } from 'playwright-core'
import { button, goTo, logIn, openBrowser, openPhone, seen, startShop } from './browser'

let browser: Browser
let shop: Awaited<ReturnType<typeof startShop>>
let page: Page
beforeAll(async () => {
  // Neither needs the other, so both start side by side; the phone needs the browser and has to
  // come after.
  [browser, shop] = await Promise.all([openBrowser(), startShop()])
  page = await openPhone(browser)
})
// If the start failed, these are still undefined, and without the question marks a second fault
// would come on top of the first.
afterAll(async () => { await Promise.all([browser?.close(), shop?.close()]) })

/** Where the cards of the block begin and end that holds a text, row by row, in rpx. */
const rows = (text: string) => page.locator('.goods-list', { hasText: text }).first().evaluate(list => {
  // Cards whose top edges round to the same pixel make one row. A map keeps its keys in the order
  // they came in, so the rows follow the order of the cards in the document.
  const places = new Map<number, number[]>()
  for (const card of list.querySelectorAll('.goods')) {
    const { top, left, right } = card.getBoundingClientRect()
    // The window is 750 rpx wide, whatever its pixels: in one of 390 px an edge at 12.48 px gives
    // 12.48 * 750 / 390 = 24. Left and right edges of a row's cards follow one another in one flat
    // list.
    places.set(Math.round(top), [...places.get(Math.round(top)) ?? [], ...[left, right].map(edge => Math.round(edge * 750 / innerWidth))])
  }
  return [...places.values()]
})

test('goods fill the width of the screen one, two or three a row', async () => {
  await page.goto(shop.url + '#/pages/diy/index?page_id=2')
  // The edges follow from 24 rpx at both sides and between cards: two cards get (750 - 3 * 24) / 2
  // = 339 each, hence 24 to 363 and 387 to 726, and three get (750 - 4 * 24) / 3 = 218.
  for (const [text, edges] of [['去拼团', [24, 726]], ['距结束', [24, 363, 387, 726]], ['手冲咖啡入门课', [24, 242, 266, 484, 508, 726]]] as const) {
    await seen(page, text).first().scrollIntoViewIfNeeded()
    // Only the first row counts, since a last one may hold fewer cards.
    expect((await rows(text))[0]).toEqual(edges)
  }
})

test('the first category keeps its distance from the edge when it is chosen again', async () => {
  // There is no address opened here: the strip belongs to the page that the test before has left
  // open.
  const strip = page.locator('.tabs.pills')
  await strip.evaluate(({ style }) => { style.width = '50%' }) // too narrow for its tabs, whatever fonts there are
  const scrolled = () => strip.evaluate(({ scrollLeft }) => scrollLeft)
  await strip.locator('button').last().click()
  // The strip has to have moved first; otherwise the check for 0 below would hold without the tap
  // having done a thing.
  await expect.poll(scrolled).toBeGreaterThan(0)
  await strip.locator('button').first().click()
  await expect.poll(scrolled).toBe(0)
})

test('goods beside their categories follow a tap also to the one that a finger has reached before', async () => {
  const beside = await openPhone(browser)
  await beside.goto(shop.url + '#/pages/diy/index?page_id=4')
  const [list, tabs] = [beside.locator('.goods-column'), beside.locator('.tabs button')]
  await list.hover()
  const place = await list.locator('section').nth(2).evaluate(section => (section as HTMLElement).offsetTop)
  // Ten pixels beyond the top of the third section, so that the list has surely reached it and its
  // tab lights up without a tap.
  await beside.mouse.wheel(0, place + 10)
  await expect.poll(() => tabs.nth(2).getAttribute('aria-pressed')).toBe('true')
  const scrolled = () => list.evaluate(({ scrollTop }) => scrollTop)
  await tabs.first().click()
  await expect.poll(scrolled).toBe(0)
  // This tab was lit by scrolling earlier on, never tapped. The list must follow the tap all the
  // same.
  await tabs.nth(2).click()
  await expect.poll(scrolled).toBeGreaterThan(100)
  await beside.context().close()
})

test('the page goes on where a list on it has come to its end', async () => {
  const phone = await openPhone(browser)
  await logIn(phone, shop.url)
  for (const [route, list, height] of [
    ['/pages/diy/index?page_id=4', '.tabs', 300],
    ['/bargain/goods/goods?goods_id=9', 'ul:has-text("小刀一挥")', 844],
  ] as const) {
    await phone.setViewportSize({ width: 390, height })
    await goTo(phone, route)
    const inner = phone.locator(list)
    await inner.evaluate(({ style }) => { style.marginBottom = '100vh' }) // so that the page has more to show
    await inner.hover()
    const scrolled = () => phone.locator('.screen').last().evaluate(({ scrollTop }) => scrollTop)
    const before = await scrolled()
    // Each try turns the wheel once more, because the first turns may only bring the inner list to
    // its end; the page moves after that.
    await expect.poll(async () => {
      await phone.mouse.wheel(0, 200)
      return scrolled()
    }).toBeGreaterThan(before)
    // Had the inner list nothing of its own to scroll, the page would have moved from the first
    // turn, and the check above would prove nothing.
    expect(await inner.evaluate(({ clientHeight, scrollHeight }) => scrollHeight - clientHeight)).toBeGreaterThan(20)
  }
  await phone.context().close()
})

const wide = Array.from({ length: 40 }, (_, at) => ({ pic_url: `/photo-${at}`, new_width: 750 }))
// The same forty pictures come in two forms of design, as one block with a long list and as forty
// blocks with one picture each.
test.each(Object.entries({
  'a magic cube': { status: 'diy', template: [{ type: 'rubik', param: { style: 0, list: wide } }] },
  'picture blocks': {
    status: 'index', module_list: wide.map((_, block_id) => ({ name: 'block', block_id })),
    block_list: wide.map((picture, id) => ({ id, style: 0, data: { pic_list: [picture] } })),
  },
}))('pictures across the page are asked for as the shopper comes to them: %s', async (_, data) => {
  const phone = await openPhone(browser)
  let asked = 0
  await phone.route(/photo-\d+/, () => { asked++ }) // none of them comes
  await phone.route(/default\/index/, route => route.fulfill({ json: { code: 0, msg: '', data } }))
  // Pictures that never arrive could hold up the load event, so waiting ends as soon as the
  // address is committed.
  await phone.goto(shop.url + '#/pages/diy/index?page_id=1', { waitUntil: 'commit' })
  const pictures = phone.locator('img[src*=photo]')
  // The elements stand in the document all at once; only their loading is put off, which the
  // counts below show.
  await expect.poll(() => pictures.count()).toBe(40)
  await phone.waitForTimeout(1000)
  expect(asked).toBeGreaterThan(0)
  expect(asked).toBeLessThan(20)
  // Safari doesn't wait for what comes after the address.
  const names = await pictures.first().evaluate(picture => picture.getAttributeNames())
  // Attribute names come in the order in which they were set, so this compares which of the two
  // the picture got first.
  expect(names.indexOf('loading')).toBeLessThan(names.indexOf('src'))
  await phone.context().close()
})

test('a video plays until it fails, also in full screen, or leaves the screen', async () => {
  await page.getByLabel('播放视频').click()
  await page.locator('video.video').evaluate(film => {
    // The film fails while it counts as being in full screen. That the play button can be clicked
    // again afterwards shows that the player has gone.
    for (const event of ['webkitbeginfullscreen', 'error']) film.dispatchEvent(new Event(event))
  })
  await page.getByLabel('播放视频').click()
  await page.locator('video.video').waitFor()
  await page.locator('.screen').evaluate(screen => screen.scrollTo(0, 0))
  await page.getByLabel('播放视频').waitFor({ state: 'attached' })
  expect(await page.locator('video').count()).toBe(0)
})

test('a notice that is read in full keeps the tab bar out of reach', async () => {
  await page.goto(shop.url)
  await page.getByLabel('关闭').click()
  await page.locator('.notice').click()
  await page.getByRole('dialog', { name: '公告' }).waitFor()
  const tab = await page.locator('.navbar button').last().boundingBox()
  // A raw tap hits whatever lies on top at this point, while a click would wait until nothing
  // covers the button any more.
  await page.touchscreen.tap(tab!.x + 20, tab!.y + 20)
  await seen(page, '我知道了').click()
  await seen(page, '专享优惠券').waitFor()
  expect(await page.locator('[inert]').count()).toBe(0)
})

test('an activity whose picture comes while a notice is read can be closed, and then the notice', async () => {
  let arrive = () => {}
  // The function given to a promise runs at once, so arrive is the real one before the route can
  // wait for it.
  const late = new Promise<void>(done => { arrive = done })
  await page.route('**/posters/welcome.webp', route => late.then(() => route.continue()))
  await page.goto(shop.url, { waitUntil: 'commit' }) // which else waits for the picture
  await page.locator('.notice').click()
  const [notice, activity] = ['公告', '活动'].map(name => page.getByRole('dialog', { name }))
  await notice!.waitFor()
  arrive()
  await activity!.waitFor()
  await page.waitForTimeout(800) // it takes no tap at first
  await activity!.getByLabel('关闭').click()
  await activity!.waitFor({ state: 'hidden' })
  // Closing the upper dialog has to hand the focus to the one below, not to the page behind both.
  await expect.poll(() => notice!.evaluate(dialog => dialog === document.activeElement)).toBe(true)
  await notice!.getByText('我知道了').click()
  await expect.poll(() => page.locator('[inert]').count()).toBe(0)
})

test('a page says when its design has nothing to show, but not under a video that plays', async () => {
  const empty = seen(page, '这里还没有内容')
  expect(await empty.count()).toBe(0)
  await page.goto(shop.url + '#/pages/diy/index?page_id=5')
  await empty.waitFor()
  // A design that holds nothing but a video, so that the hint about missing content would show if
  // playing counted as empty.
  const film = { status: 'diy', template: [{ type: 'video', param: { id: 1, url: '/web/pictures/video/tea.mp4' } }] }
  await page.route(/default\/index/, route => route.fulfill({ json: { code: 0, data: film } }))
  await goTo(page, '/pages/diy/index?page_id=6')
  await button(page, '播放视频').click()
  await page.locator('video.video').waitFor()
  expect(await empty.count()).toBe(0)
})
