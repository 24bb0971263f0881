/*
 * Plays shoppers and a clerk on a simulated phone, against the sample shop, to try what the client
 * does through the phone's bridge: logging in, paying, scanning, sharing, saving pictures and
 * opening links. The browser and the built client are shared and must be ready before any test
 * runs. Each test then opens its own shop and starts its own app, and both end with the test.
 * Tests click in the page and read the phone's side back from what startApp returns; since bridge
 * calls arrive late, changing values such as signs and coversClient are polled.
 */
import decode from 'qr/decode.js'
import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { at, button, fillLogin, goTo, logIn, openBrowser, seen } from './browser'
import { buildApp, openShop, startApp } from './phone'

let browser: Browser
// Only the browser is kept from the results; the build leaves its output in a folder that openShop
// serves later.
beforeAll(async () => { [browser] = await Promise.all([openBrowser(), buildApp()]) })
afterAll(() => browser?.close())

const sheet = (page: Page) => page.locator('.van-popup').filter({ visible: true })

/** What a phone's camera reads on this screen. */
async function scan(page: Page): Promise<string> {
  // The locator is strict, so exactly one such picture may be visible. The pixels cross from page
  // to test as plain numbers, four to a pixel, and become bytes again for the decoder.
  const { data, ...size } = await page.locator('img[src^="data:image"]').filter({ visible: true }).evaluate((img: HTMLImageElement) => {
    // The picture's own size, not its size on the screen, keeps the code's squares sharp.
    const { naturalWidth: width, naturalHeight: height } = img
    const canvas = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
    canvas.drawImage(img, 0, 0)
    return { width, height, data: [...canvas.getImageData(0, 0, width, height).data] }
  })
  return decode({ ...size, data: Uint8Array.from(data) })
}

test.each(['android', 'ios'] as const)('the app on %s', async system => {
  const url = await openShop()
  // Stands for the storage of the clerk's phone. The login written here by the first app outlives
  // its closing, so the app that the scan starts below is already logged in as the clerk.
  const kept = new Map<string, string>()
  const [{ page, happen, comeBack, cards }, clerk] = await Promise.all([
    startApp(browser, { system, url: url + '#/pages/login/login' }),
    startApp(browser, { system, url, memory: kept }),
  ])
  await logIn(clerk.page, url, 'clerk')
  await clerk.close()

  // A WeChat account that is new to the shop registers, or joins an account that there is.
  await page.getByLabel('微信登录').click()
  await at(page, '/pages/login/register')
  await button(page, '已有账号直接登录').click()
  await fillLogin(page)

  const mch_list = [{ mch_id: 0, goods_list: [{ goods_id: 6, num: 1, attr: [] }] }]
  await goTo(page, '/pages/new-order-submit/new-order-submit?mch_list=' + encodeURIComponent(JSON.stringify(mch_list)))
  await button(page, '到店自取').click()
  await page.getByLabel('联系人').fill('林小满')
  await page.getByLabel('联系电话').fill('13800000001')
  await page.getByRole('button', { name: /^支付方式/ }).click()
  await seen(sheet(page), '微信支付').click()
  await button(page, '提交').click()
  await at(page, '/pages/order/order?status=1')
  // A locator is looked up anew at each use, so this one also finds the order later in the list of
  // finished ones.
  const order = page.locator('article', { hasText: '亚光石纹西餐盘' }).filter({ visible: true })
  await order.getByRole('button', { name: '核销码' }).click()

  // The code is read from the shopper's screen before the second app starts. Its address then
  // waits in the phone until the client listens for links.
  const { page: counter } = await startApp(browser, { system, url, memory: kept, scanned: await scan(page) })
  await seen(counter, '收货人：林小满').waitFor()
  await button(counter, '核销订单').click()
  await button(counter, '确定').click()
  await at(counter, '/pages/user/user')

  if (system === 'android') await happen('backButton')
  else await page.getByRole('dialog').getByRole('img').click()
  await button(page, '已完成').click()
  await order.getByRole('button', { name: '评价' }).click()
  await page.getByLabel('添加图片').click()
  await seen(page, '从相册选择').click()
  await button(page, '删除图片').waitFor()
  await button(page, '提交').click()
  await seen(page, '评价成功').waitFor()
  await button(page, '确定').click()
  await at(page, '/pages/order/order')

  // Who stays in WeChat after sharing gives no answer; the next share ends the first one without a word.
  const share = async () => {
    await page.locator('header').getByLabel('分享').click()
    // The phone hides the page after it has recorded the card. Coming back earlier could be
    // overtaken by the leaving, and the page would stay hidden.
    await page.waitForFunction(() => document.hidden)
    await comeBack()
  }
  await goTo(page, '/pages/goods/goods?id=3')
  await share()
  await page.getByRole('dialog', { name: '获得优惠券' }).getByLabel('关闭').click()
  await goTo(page, '/lottery/goods/goods?id=2')
  await page.getByRole('heading', { name: '商品详情', level: 1 }).waitFor({ state: 'hidden' }) // until then it shares the page below
  await share()
  await button(page, '返回').click()
  await at(page, '/pages/goods/goods')
  // A card is recorded only if WeChat takes it, so this also shows that the link's picture kept
  // within 32 KB.
  expect(cards).toEqual(['miniprogram with a picture', 'link with a picture'])
})

test('the app shows the pictures that an old server names by a plain address', async () => {
  const { page } = await startApp(browser, { system: 'ios', url: await openShop() })
  await page.locator('main').waitFor()
  await page.evaluate(() => new Promise((done, fail) => {
    // The phone answers for the shop's https address, while this one begins with http, so it loads
    // only if the page turns it into https. A failed load rejects the promise and with it the
    // test.
    Object.assign(new Image(), { onload: done, onerror: fail, src: 'http://mall.example/static/images/icon-warning.png' })
  }))
})

test('the first start on an iPhone goes on by itself once the app may use the network', async () => {
  const { page, allowNetwork } = await startApp(browser, { system: 'ios', url: await openShop(), online: false })
  await seen(page, '没有连上商城').waitFor()
  // The app hears that it is active about 300 ms before requests get through, so a single try at
  // that moment fails and the client has to try again.
  await allowNetwork()
  await button(page, '首页').waitFor()
  await seen(page, '没有连上商城').waitFor({ state: 'hidden' })
  await seen(page, '重新加载').waitFor({ state: 'hidden' })
})

test.each([
  ['dark', { frontColor: '#ffffff', backgroundColor: '#203040' }, 'light'],
  ['light', { frontColor: '#000000', backgroundColor: '#ffffff' }, 'dark'],
])('clock and battery can be read on a %s bar, and on what covers it', async (_, colors, expected) => {
  // Keyed by endpoint: a request whose r is api/default/navigation-bar-color gets these colours,
  // and all others still reach the sample shop.
  const answers = { 'default/navigation-bar-color': colors }
  const { page, signs, happen } = await startApp(browser, { system: 'android', url: await openShop(), answers })
  const phone = await page.context().newCDPSession(page)
  await phone.send('Emulation.setSafeAreaInsetsOverride' as never, { insets: { top: 40 } } as never)
  // The phone begins with dark signs. With white on #203040 the client has to ask for the DARK
  // style, which the phone reports as 'light'.
  await expect.poll(signs).toBe(expected)

  await goTo(page, '/pages/goods/goods?id=3')
  await page.locator('.banner .pictures img').first().click()
  await page.getByRole('dialog', { name: '图片预览' }).waitFor()
  await expect.poll(signs).toBe('light') // on the black behind large pictures
  await happen('backButton')
  await page.getByRole('dialog', { name: '图片预览' }).waitFor({ state: 'hidden' })
  await expect.poll(signs).toBe(expected)

  await goTo(page, '/pages/goods/goods?id=29')
  await button(page, '播放视频').click()
  await page.getByRole('dialog', { name: '视频' }).waitFor()
  await expect.poll(signs).toBe('light')
  await happen('backButton')
  await page.getByRole('dialog', { name: '视频' }).waitFor({ state: 'hidden' })
  await expect.poll(signs).toBe(expected)

  await goTo(page, '/pages/shop-detail/shop-detail?shop_id=0') // there is none, as a question says
  await button(page, '确定').waitFor()
  await expect.poll(signs).toBe('light')
  await button(page, '确定').click()
  await expect.poll(signs).toBe(expected)
})

test.each(['android', 'ios'] as const)('a link from a web page shows its page of the client on %s', async system => {
  const { page, openLink, coversClient } = await startApp(browser, { system, url: await openShop() })
  await page.locator('main').waitFor()
  await goTo(page, '/pages/web/web?url=' + encodeURIComponent('https://news.example/'))
  // The link must not come before the web page is open, or there would be nothing to uncover.
  await expect.poll(coversClient).toBe(true)
  await openLink('https://mall.example/#/pages/goods/goods?id=3')
  await at(page, '/pages/goods/goods')
  // The systems ask for opposite things. On iOS the web page goes away only when the client closes
  // it; on Android the link has already ended it, and a close would bring it back.
  await expect.poll(coversClient).toBe(false)
})

test.each(['android', 'ios'] as const)('whoever looks at a code in the app on %s can save it', async system => {
  const url = await openShop()
  const { page, album } = await startApp(browser, { system, url: url + '#/pages/login/login' })
  await logIn(page, url)
  await goTo(page, '/pages/share-qrcode/share-qrcode')
  const code = page.getByAltText('推广二维码')
  await code.click()
  await button(page, '保存图片').click()
  await seen(page, '保存成功').waitFor()
  const file = await fetch(new URL(await code.getAttribute('src') ?? '', url))
  // The album must hold one picture, the very bytes that the server sends for the code, as SVG.
  // The message awaited above comes after the saving, so the list is complete by now.
  expect(album).toEqual([`data:image/svg+xml;base64,${Buffer.from(await file.arrayBuffer()).toString('base64')}`])
})
