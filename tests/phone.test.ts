import decode from 'qr/decode.js'
import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, test } from 'vitest'
import { at, button, goTo, logIn, openBrowser, seen } from './browser'
import { buildApp, startApp } from './phone'

let browser: Browser
let shop: Awaited<ReturnType<typeof buildApp>>
beforeAll(async () => { [browser, shop] = await Promise.all([openBrowser(), buildApp()]) }, 300_000)
afterAll(async () => { await Promise.all([browser?.close(), shop?.close()]) })

const sheet = (page: Page) => page.locator('.van-popup').filter({ visible: true })

/** What a phone's camera reads on this screen. */
async function scan(page: Page): Promise<string> {
  const { data, ...size } = await page.locator('img[src^="data:image"]').filter({ visible: true }).evaluate((img: HTMLImageElement) => {
    const { naturalWidth: width, naturalHeight: height } = img
    const canvas = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
    canvas.drawImage(img, 0, 0)
    return { width, height, data: [...canvas.getImageData(0, 0, width, height).data] }
  })
  return decode({ ...size, data: Uint8Array.from(data) })
}

test('the app buys, pays by WeChat and sends a photo; the scanned code leads the clerk to the order', async () => {
  const kept = new Map<string, string>()
  const [{ page, happen }, clerk] = await Promise.all([
    startApp(browser, { url: shop.url, memory: new Map() }),
    startApp(browser, { url: shop.url, memory: kept }),
  ])
  await Promise.all([logIn(page, shop.url), logIn(clerk.page, shop.url, 'clerk')])
  await clerk.page.context().close()

  const mch_list = [{ mch_id: 0, goods_list: [{ goods_id: 6, num: 1, attr: [] }] }]
  await goTo(page, '/pages/new-order-submit/new-order-submit?mch_list=' + encodeURIComponent(JSON.stringify(mch_list)))
  await button(page, '到店自取').click()
  await page.getByLabel('联系人').fill('林小满')
  await page.getByLabel('联系电话').fill('13800000001')
  const payments = page.getByRole('button', { name: /^支付方式/ })
  await payments.click()
  await seen(sheet(page), '微信支付').waitFor()
  await happen('backButton')
  await sheet(page).waitFor({ state: 'hidden' })
  await payments.click()
  await seen(sheet(page), '微信支付').click()
  await button(page, '提交').click()
  await at(page, '/pages/order/order?status=1')
  const order = page.locator('article', { hasText: '亚光石纹西餐盘' }).filter({ visible: true })
  await order.getByRole('button', { name: '核销码' }).click()

  const { page: counter } = await startApp(browser, { url: shop.url, memory: kept, scanned: await scan(page) })
  await seen(counter, '收货人：林小满').waitFor()
  await button(counter, '核销订单').click()
  await button(counter, '确定').click()
  await at(counter, '/pages/user/user')

  await happen('backButton')
  await button(page, '已完成').click()
  await order.getByRole('button', { name: '评价' }).click()
  await page.getByLabel('添加图片').click()
  await seen(page, '从相册选择').click()
  await button(page, '删除图片').waitFor()
  await button(page, '提交').click()
  await seen(page, '评价成功').waitFor()
})

test('a WeChat account that is new to the shop registers first', async () => {
  const { page } = await startApp(browser, { url: shop.url + '#/pages/login/login', memory: new Map() })
  await page.getByLabel('微信登录').click()
  await at(page, '/pages/login/register')
})
