/*
 * Follows one order between two phones, from the shopper's payment by way of the merchant's parcel
 * to the receipt. Both phones are logged in to the same shop, and the order number read on the
 * first finds the order on the second. Each step needs the one before it, so the sequence can't be
 * changed.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Browser, Page } from 'playwright-core'
import { at, button, goTo, logIn, openBrowser, openPhone, seen, startShop } from './browser'

let browser: Browser
let shop: Awaited<ReturnType<typeof startShop>>
beforeAll(async () => { [browser, shop] = await Promise.all([openBrowser(), startShop()]) })
afterAll(async () => { await Promise.all([browser?.close(), shop?.close()]) })

async function phoneOf(name: string): Promise<Page> {
  const page = await openPhone(browser)
  await logIn(page, shop.url, name)
  return page
}

test('a shopper buys from a merchant, the merchant sends it, the shopper confirms', async () => {
  const [shopper, merchant] = await Promise.all([phoneOf('lin'), phoneOf('gao')])
  // The order page takes its goods from the address: one merchant with three pieces of one goods,
  // without a choice of attributes.
  const honey = [{ mch_id: 1, goods_list: [{ goods_id: 33, num: 3, attr: [] }] }]
  await goTo(shopper, '/pages/new-order-submit/new-order-submit?mch_list=' + encodeURIComponent(JSON.stringify(honey)))
  await shopper.getByRole('button', { name: /^支付方式/ }).click()
  await seen(shopper.locator('.van-popup'), '微信支付').click()
  await button(shopper, '提交').click()
  await button(shopper, '确认支付').click()
  await at(shopper, '/pages/order/order?status=1')
  // A locator searches anew each time it is used, so this one finds the order again in whichever
  // list is open later. The ×3 sets it apart from other orders of the same honey.
  const bought = shopper.locator('article', { hasText: '秦岭土蜂蜜' }).filter({ hasText: '×3' })
  const order_no = /订单号:(\d+)/.exec((await bought.textContent())!)![1]!

  await goTo(merchant, '/mch/m/myshop/myshop')
  await button(merchant, '订单管理').click()
  await button(merchant, '待配送').click()
  const sold = merchant.locator('article', { hasText: order_no })
  await sold.getByRole('button', { name: '配送' }).click()
  await button(merchant, '确认').click()
  await merchant.getByLabel('快递单号').fill('SF0005')
  await button(merchant, '提交').click()
  await seen(merchant, '发货成功').waitFor()
  await button(merchant, '确定').click()
  await at(merchant, '/mch/m/order/order?status=2')
  // An order that has been sent must be gone from this list, but a list still on its way has none
  // either. So some visible order has to come first. The filter leaves out lists that are hidden.
  await merchant.locator('article').filter({ visible: true }).first().waitFor()
  expect(await sold.filter({ visible: true }).count()).toBe(0)

  await button(shopper, '待收货').click()
  await bought.getByRole('button', { name: '物流' }).click()
  await seen(shopper, 'SF0005').waitFor()
  await shopper.goBack()
  await bought.getByRole('button', { name: '确认收货' }).click()
  await button(shopper, '是').click()
  await seen(bought, '已完成').waitFor()
})
