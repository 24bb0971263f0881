/*
 * Drives the built client in a real browser through buying: from the cart or at once, over the
 * checkout and the payment, to the list of orders. Further tests interrupt that path with a
 * cancelled payment, a lost answer, a reload, a missing entry or a press on back. One browser and
 * one shop serve the whole file, while a test gets a phone of its own that is logged in before it
 * starts and closed after it. buyAtOnce has to bring the page to the checkout before payBy can
 * choose a way to pay there.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import type { Browser, Page } from 'playwright-core'
import { at, button, goTo, logIn, openBrowser, openPhone, seen, startShop } from './browser'

let browser: Browser
let shop: Awaited<ReturnType<typeof startShop>>
/**
 * Replaced before a test and shared with the helpers, so the tests of this file can't run side by
 * side.
 */
let page: Page
beforeAll(async () => { [browser, shop] = await Promise.all([openBrowser(), startShop()]) })
// If the start failed, one of these may be undefined. The optional calls keep that from adding a
// second error to the first.
afterAll(async () => { await Promise.all([browser?.close(), shop?.close()]) })

beforeEach(async () => {
  page = await openPhone(browser)
  await logIn(page, shop.url)
})
/** A page that stays open goes on drawing, and slows down those that come after it. */
afterEach(() => page.context().close())

/**
 * Looks again whenever it is used, and leaves out popups that are in the document but not shown.
 */
const sheet = () => page.locator('.van-popup').filter({ visible: true })
const settled = () => page.waitForTimeout(400)

/** Goes to the checkout with one goods, bought at once. */
async function buyAtOnce(goods_id: number): Promise<void> {
  // The checkout reads what to buy from its address, as JSON that has to be encoded to survive in
  // a query. The empty attr means that no variant is chosen, so this suits goods without choices.
  const mch_list = [{ mch_id: 0, goods_list: [{ goods_id, num: 1, attr: [] }] }]
  await goTo(page, '/pages/new-order-submit/new-order-submit?mch_list=' + encodeURIComponent(JSON.stringify(mch_list)))
  await seen(page, '配送方式').waitFor()
  await settled()
}

async function payBy(name: string): Promise<void> {
  // Only the beginning of the name is matched, so the button is found whatever follows the label.
  await page.getByRole('button', { name: /^支付方式/ }).click()
  await seen(sheet(), name).click()
  await settled()
}

test('from the home page over a goods and the cart to the paid order', async () => {
  // The modal lies over the home page and would take the tap meant for the goods.
  await page.locator('.act-modal').getByLabel('关闭').click()
  await page.locator('.goods', { hasText: '粗陶手冲咖啡杯' }).filter({ visible: true }).click()
  await button(page, '加入购物车').click()
  for (const value of ['苔绿', '240ml', '单杯']) await button(page, value).click()
  // The first press opened the choice of variants; this one, with all three values chosen, puts
  // the goods in the cart.
  await button(page, '加入购物车').click()
  await seen(page, '加入购物车成功').waitFor()
  await button(page, '购物车').click()

  const line = page.locator('.cart .line', { hasText: '苔绿' })
  await line.getByRole('checkbox').click()
  await line.getByLabel('增加').click()
  // The total follows the taps with a delay, so it is polled. Two pieces make 118.00, or 59.00 for
  // one.
  await expect.poll(() => page.locator('.cart .total').textContent()).toBe('总计:￥118.00')
  await button(page, '结算').click()
  await seen(page, '配送方式').waitFor()
  await settled()
  await payBy('微信支付')
  // Read now, because the checkout is left once the order is sent.
  const total = await page.locator('.bar .price').filter({ visible: true }).textContent()
  await button(page, '提交').click()
  await button(page, '确认支付').click()
  await at(page, '/pages/order/order?status=1')
  const order = page.locator('article', { hasText: '苔绿' })
  await order.waitFor()
  expect(await order.textContent()).toContain('待发货')
  // A total of ￥118.00 is looked for as ￥118, which matches with or without the decimals.
  expect(await order.textContent()).toContain(total!.replace('.00', ''))
})

test('a cancelled payment leaves an unpaid order, and only one', async () => {
  await buyAtOnce(5)
  await payBy('银行卡支付')
  // Two quick presses must not make two orders; the count at the end checks this.
  await button(page, '提交').dblclick()
  await seen(sheet(), '取消').click()
  await seen(page, '订单尚未支付').waitFor()
  await button(page, '确认').click()
  await at(page, '/pages/order/order?status=0')
  const orders = page.locator('article', { hasText: '釉下彩米饭碗' })
  await orders.first().waitFor()
  // count doesn't wait, so the first order must have appeared before.
  expect(await orders.count()).toBe(1)
  expect(await orders.textContent()).toContain('待付款')
})

test('loaded again, a checkout that was ordered from is the list in which the order shows', async () => {
  const isList = async () => {
    await page.reload()
    await at(page, '/pages/order/order?status=-1')
    await page.locator('article', { hasText: '釉下彩米饭碗' }).first().waitFor()
  }
  await buyAtOnce(5)
  await payBy('银行卡支付')
  await button(page, '提交').click()
  await seen(sheet(), '取消').click()
  await seen(page, '订单尚未支付').waitFor()
  await isList()

  await buyAtOnce(5)
  const checkout = page.url()
  await payBy('银行卡支付')
  // The request reaches the server and only its answer is lost, so the client can't tell whether
  // the order was placed. The route stays in force, so the second press below fails in the same
  // way.
  await page.route(/new-submit/, async route => {
    await route.fetch()
    await route.abort()
  })
  await button(page, '提交').click()
  await button(page, '留在本页').click()
  await expect.poll(() => page.url()).toBe(checkout)
  await button(page, '提交').click()
  await button(page, '留在本页').waitFor()
  await isList()
})

test('a payment during which the system ends the page is told of afterwards, once', async () => {
  await buyAtOnce(7)
  await payBy('微信支付')
  await button(page, '提交').click()
  // The reload must come while the payment is open, or there would be nothing to tell of
  // afterwards.
  await button(page, '确认支付').waitFor()
  await page.reload()
  await seen(page, /^上次付款时应用中断了/).waitFor()
  await button(page, '去核对').click()
  await at(page, '/pages/order/order?status=-1')
  await page.locator('article').first().waitFor()
  await page.reload()
  await page.locator('article').first().waitFor()
  // A count of zero could merely be too early, so a late message gets time to appear.
  await settled()
  expect(await seen(page, /^上次付款时应用中断了/).count()).toBe(0)
})

test('an order that lacks a phone number says so, keeps the entries and can be sent then', async () => {
  await buyAtOnce(6)
  await button(page, '到店自取').click()
  await page.getByLabel('联系人').fill('林小满')
  await payBy('货到付款')
  await button(page, '提交').click()
  await seen(page, '请填写联系方式').waitFor()
  expect(await page.getByLabel('联系人').inputValue()).toBe('林小满')
  await page.getByLabel('联系电话').fill('13800000001')
  await button(page, '提交').click()
  // Payment on delivery has no payment step, so the order list follows at once.
  await at(page, '/pages/order/order?status=-1')
  await page.locator('article', { hasText: '亚光石纹西餐盘' }).first().waitFor()
})

test('an order takes no tap before it can have been read, and can\'t be left while it is being sent', async () => {
  await buyAtOnce(6)
  const submit = button(page, '提交')
  await submit.click({ trial: true }) // once it takes taps
  await page.getByRole('button', { name: /^支付方式/ }).click()
  await submit.evaluate(({ style }) => style.setProperty('animation-play-state', 'paused', 'important')) // what it waits for doesn't pass
  await seen(sheet(), '货到付款').click() // the last way to pay lies over the button
  expect(await submit.evaluate(async button => {
    const { x, y, width, height } = button.getBoundingClientRect()
    const hit = () => document.elementFromPoint(x + width / 2, y + height / 2)!
    // Waits until the sheet no longer covers the button. The parent is asked, because a button
    // that takes no taps lets them fall through to what lies behind it.
    while (!button.parentElement!.contains(hit())) await new Promise(requestAnimationFrame)
    const takesTaps = (after: number) => {
      // Moves the paused animation to a chosen moment, so the test doesn't depend on real time: at
      // 450 ms the button must still refuse taps, at 900 ms it must take them.
      for (const animation of button.getAnimations()) animation.currentTime = after
      return hit() === button
    }
    const uncovered = [hit() === button, takesTaps(450), takesTaps(900)]
    button.style.display = 'none'
    // Reading the box forces a layout while the button is hidden. Without it the two changes of
    // display would merge and the animation wouldn't start over, which is what the last false
    // checks.
    button.getBoundingClientRect()
    button.style.display = ''
    return [...uncovered, hit() === button]
  })).toEqual([false, false, true, false])
  // Takes the pause away again, or the click below would never get through.
  await submit.evaluate(button => button.removeAttribute('style'))

  let answer = () => {}
  await page.route(/new-submit/, async route => {
    // Holds the request back until answer is called, so the test decides how long the sending
    // lasts.
    await new Promise<void>(done => { answer = done })
    await route.continue()
  })
  await submit.click()
  await seen(page, '正在提交').waitFor()
  await page.clock.setFixedTime(Date.now()) // one press follows the other at once, also on a busy machine
  // Listens before going back, since popstate comes later. The empty then drops the event, which
  // is of no use outside the page.
  const goBack = () => page.evaluate(() => new Promise(done => {
    addEventListener('popstate', done, { once: true })
    history.back()
  }).then(() => {}))
  for (let times = 0; times < 3; times++) await goBack()
  await expect.poll(() => page.url()).toContain('/pages/new-order-submit/')
  await page.route(/assets\/order-/, async route => { // the list is still to load
    await goBack()
    await route.continue()
  }, { times: 1 })
  answer()
  await page.locator('article', { hasText: '亚光石纹西餐盘' }).first().waitFor()
  await at(page, '/pages/order/order?status=-1')
})

test('the keyboard leaves what the shopper writes in sight', async () => {
  await buyAtOnce(6)
  const message = page.getByPlaceholder('请填写备注')
  await message.click()
  // Stands in for the keyboard by taking 354 of the 844 px in height.
  await page.setViewportSize({ width: 390, height: 490 })
  await expect.poll(() => message.evaluate(field => {
    const { x, y, width, height } = field.getBoundingClientRect()
    // A point outside the window gives null, so this holds only if the field's middle is in view
    // and uncovered.
    return document.elementFromPoint(x + width / 2, y + height / 2) === field
  })).toBe(true)
})

test('whoever refuses the location sees where a shop is, and the shops near a place of their own choice', async () => {
  const map = page.getByRole('dialog', { name: '地图' })
  await goTo(page, '/pages/shop/shop')
  await button(page, '一键导航').first().click()
  await button(page, '导航').waitFor()
  await settled()
  // The page below keeps its own back button; the map's is the last in the document.
  await button(page, '返回').last().click()

  await buyAtOnce(1)
  await button(page, '到店自取').click()
  await page.getByRole('button', { name: /^Tessamo/ }).click()
  await settled()
  await button(page, '手动定位').click()
  await map.getByLabel('地址').fill('国贸大厦3号')
  await settled()
  expect(await button(page, '确定').isEnabled()).toBe(false) // the map still shows the middle of another town
  await seen(map, '请把地图移到这个地址').waitFor()
  // Listening starts before the drag, or the request could be missed. The pattern wants a
  // longitude of three digits that starts with 1, such as 116, in the address or the body.
  const moved = page.waitForRequest(request => /longitude\D+1\d\d/.test(request.url() + request.postData()))
  await page.mouse.move(200, 300)
  await page.mouse.down()
  // The steps in between make this a drag that the map can follow, not a single jump.
  await page.mouse.move(100, 200, { steps: 5 })
  await page.mouse.up()
  await button(page, '确定').click()
  await moved
  await seen(sheet(), '国贸大厦3号').waitFor()
})
