/*
 * Works the built client with touches and keys in a real browser, where scrolling, focus and the
 * caret behave as on a phone. One browser and one shop serve all tests, while each test gets a
 * fresh page, closed with its context afterwards. Taps and typing go through Playwright; swipes
 * and the input method need single raw events, which go through the DevTools session `phone`. That
 * session belongs to one page, so both are renewed together before each test.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import type { Browser, CDPSession, Locator, Page } from 'playwright-core'
import { at, button, goTo, logIn, openBrowser, openPhone, seen, startShop } from './browser'

let browser: Browser
let shop: Awaited<ReturnType<typeof startShop>>
let page: Page
let phone: CDPSession
beforeAll(async () => { [browser, shop] = await Promise.all([openBrowser(), startShop()]) })
// Either is still undefined when the start failed.
afterAll(async () => { await Promise.all([browser?.close(), shop?.close()]) })
beforeEach(async () => {
  page = await openPhone(browser)
  phone = await page.context().newCDPSession(page)
})
afterEach(() => page.context().close())

/** Draws a finger down the screen, or up. Tells whether the page came along. */
async function draw(x: number, from: number, to: number): Promise<boolean> {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number, y: number }[]) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x, y: from })
  // From 700 to 300 each step moves about 27 pixels, and the fifteenth lands exactly on `to`.
  for (let step = 1; step <= 15; step++) await touch('touchMove', { x, y: from + (to - from) * step / 15 })
  await page.waitForTimeout(100)
  // Read while the finger is still down, since the page goes back once it lifts. Waiting for that
  // below lets the next stroke start from rest.
  const pulled = await page.locator('.pulled').isVisible()
  await touch('touchEnd')
  await page.locator('.pulled').waitFor({ state: 'hidden' })
  return pulled
}

test('a list inside a page scrolls back to its start, and only from there the finger pulls the page', async () => {
  // 24 entries make the list longer than the screen, so that it can scroll.
  const list = Array.from({ length: 24 }, (_, at) => ({ id: at + 1, name: `第${at + 1}类` }))
  await page.route(/default(%2F|\/)cat-list/, route => route.fulfill({ json: { code: 0, data: { list } } }))
  await page.goto(shop.url)
  await page.getByRole('dialog').getByLabel('关闭').click()
  await seen(page, '分类').last().click()
  await seen(page, '第24类').waitFor()
  const scrolled = () => page.locator('.cat-list').evaluate(({ scrollTop }) => scrollTop)
  expect(await draw(40, 700, 300)).toBe(false)
  await expect.poll(scrolled).toBeGreaterThan(200)
  // This stroke is longer than the list has scrolled, yet it began away from the start, so even
  // its rest may not pull the page. Only a new touch does.
  expect(await draw(40, 200, 800)).toBe(false)
  await expect.poll(scrolled).toBe(0)
  expect(await draw(40, 300, 700)).toBe(true)
})

test('a finger on a dialog doesn\'t pull the page behind it', async () => {
  await page.goto(shop.url + '#/pages/diy/index?page_id=4')
  await page.locator('.goods-column .buy').first().click()
  const { x, y } = (await page.getByRole('dialog').boundingBox())!
  await page.waitForTimeout(400)
  expect(await draw(x + 20, y + 20, y + 300)).toBe(false)
})

test.each([
  ['/pages/goods/goods?id=5', '立即购买'], ['/pages/quick-purchase/index/index', '增加'],
])('what is typed after a tap on a quantity takes its place: %s', async (route, opener) => {
  await page.goto(shop.url + '#' + route)
  await button(page, opener).first().tap()
  const quantity = page.getByLabel('数量').filter({ visible: true }).first()
  // Near the left edge the caret would land before the digit: if the old figure weren't replaced,
  // 1 would become 61.
  await quantity.tap({ position: { x: 8, y: 8 } })
  await page.keyboard.type('6')
  await page.keyboard.press('Enter')
  expect(await quantity.inputValue()).toBe('6')
})

test('Enter leads through the fields of a form, and only the last one sends it', async () => {
  await page.goto(shop.url + '#/pages/login/login')
  await page.getByLabel('用户名/手机号').focus()
  // Nothing waits between the keys, so the focus has to move within the Enter itself, or the
  // password would land in the name field.
  for (const typed of ['lin', '123456']) {
    await page.keyboard.type(typed)
    await page.keyboard.press('Enter') // at once
  }
  await at(page, '/pages/index/index')
  await goTo(page, '/pages/address-edit/address-edit?id=1')
  let sent = 0
  page.on('request', request => { sent += Number(request.url().includes('address-save')) })
  const focused = () => page.evaluate(() => (document.activeElement as HTMLInputElement).name)
  await page.locator('[name=name]').fill('')
  await phone.send('Input.imeSetComposition', { text: 'lin', selectionStart: 3, selectionEnd: 3 })
  // 229 is the key code browsers report while an input method is composing. Such an Enter confirms
  // the word and may not leave the field.
  await phone.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: 229 })
  expect(await focused()).toBe('name')
  await phone.send('Input.insertText', { text: '林外婆' })
  await page.keyboard.press('Enter')
  expect(await focused()).toBe('mobile')
  // Two quick presses move on by one field only: the second neither skips one nor sends the form.
  await Promise.all([1, 2].map(() => page.keyboard.press('Enter'))) // a double tap
  expect(await focused()).toBe('detail')
  await page.waitForTimeout(800)
  for (const name of ['mobile', 'detail']) await page.locator(`[name=${name}]`).focus() // so does Android's "下一项", without a key
  // The field has only just got the focus, so this Enter doesn't send yet; the one after the pause
  // does.
  await page.keyboard.press('Enter')
  await page.waitForTimeout(800)
  expect(sent).toBe(0)
  await page.keyboard.press('Enter')
  await expect.poll(() => sent).toBe(1)
})

test('a phone number can be typed as contacts write it, and a key too many leaves the caret where it is', async () => {
  const type = async (field: Locator) => {
    await field.focus()
    await page.keyboard.type('+86 138 0013 8000')
    expect(await field.inputValue()).toBe('+86 138 0013 8000')
    // The number has 17 characters. Four steps back put the caret at 13, and the typed space moves
    // it to 14. A field that rewrote its value would throw it to the end.
    for (let step = 0; step < 4; step++) await page.keyboard.press('ArrowLeft')
    await page.keyboard.type(' ')
    expect(await field.evaluate((input: HTMLInputElement) => input.selectionStart)).toBe(14)
  }
  await page.goto(shop.url + '#/pages/login/login')
  const account = page.getByLabel('用户名/手机号')
  await type(account)
  await page.keyboard.type('9')
  // With the extra space the field holds 18 characters and takes no more: the 9 is dropped.
  expect(await account.evaluate((input: HTMLInputElement) => [input.value, input.selectionStart])).toEqual(['+86 138 0013  8000', 14])
  await goTo(page, '/pages/login/register')
  await type(page.getByLabel('手机号', { exact: true }))

  // A new hash alone would keep the running client; leaving the page makes it load afresh.
  await page.goto('about:blank')
  await logIn(page, shop.url)
  const mch_list = [{ mch_id: 0, goods_list: [{ goods_id: 6, num: 1, attr: [] }] }]
  await goTo(page, '/pages/new-order-submit/new-order-submit?mch_list=' + encodeURIComponent(JSON.stringify(mch_list)))
  await seen(page, '到店自取').click()
  await page.getByLabel('联系电话').fill('')
  await type(page.getByLabel('联系电话'))
})
