/*
 * Plays group purchases, a refund and a lottery invitation through to their end, as phones with
 * separate logins see them. The phones share one browser and one shop, and what one shopper does
 * reaches another only by way of that shop. Hence a phone is sent to another page or loaded again
 * before it is asked for news. Orders and balances stay in the shop from one test to the next, so
 * the refund compares a balance with an earlier one instead of expecting a fixed sum.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { Browser, Page } from 'playwright-core'
import { goodsNamed } from '../demo/data/goods.ts'
import { at, button, goTo, logIn, openBrowser, openPhone, seen, startShop } from './browser'

let browser: Browser
let shop: Awaited<ReturnType<typeof startShop>>
beforeAll(async () => { [browser, shop] = await Promise.all([openBrowser(), startShop()]) })
afterAll(async () => { await Promise.all([browser?.close(), shop?.close()]) })

/** Somebody with a phone of their own. */
async function shopper(name: string): Promise<Page> {
  const page = await openPhone(browser)
  await logIn(page, shop.url, name)
  return page
}

/**
 * Expects the order page to be on its way and ends on the page of the group, so the caller can go
 * on there at once.
 */
async function payOnline(page: Page): Promise<void> {
  await at(page, '/pt/order-submit/order-submit')
  await button(page, /^支付方式/).click()
  await seen(page, '银行卡支付').last().click()
  await page.waitForTimeout(400)
  await button(page, '提交').click()
  await button(page, '确认支付').click()
  await at(page, '/pt/group/details')
}

test('one shopper opens a group, a friend joins it by the link, and both have bought', async () => {
  const [leader, friend] = await Promise.all([shopper('lin'), shopper('gao')])
  await goTo(leader, '/pt/details/details?gid=' + goodsNamed('powerbank').id)
  await leader.locator('.bar-bottom').getByText('拼团').click()
  await leader.getByRole('dialog', { name: '选择规格' }).waitFor()
  // The same words do two things: the first tap opens the choice, and the second one, with the
  // choice open, goes on to the order.
  await leader.locator('.bar-bottom').getByText('拼团').click()
  await payOnline(leader)
  await seen(leader, '邀请好友').waitFor()

  // What follows the # in the leader's address is the route, which the friend opens just as if the
  // link had been sent.
  await goTo(friend, await leader.evaluate(() => location.hash.slice(1)))
  await button(friend, '我要参团').click()
  await button(friend, '确认').click()
  await payOnline(friend)
  await seen(friend, '拼团成功').waitFor()
  await goTo(leader, '/pt/order/order?status=2')
  await leader.locator('article', { hasText: '充电宝' }).first().waitFor()
  expect(await leader.locator('article', { hasText: '充电宝' }).first().textContent()).toContain('拼团成功')
})

test('what is sent back is paid back', async () => {
  const page = await shopper('lin')
  /** As the user centre has it from the shop. */
  const balance = async (): Promise<number> => {
    // The detour makes the user centre open anew, so that it asks the shop again rather than
    // showing what it knew.
    await goTo(page, '/pages/test/test')
    // Listening starts before the page is opened; the other way round, a quick answer could be
    // missed.
    const [answer] = await Promise.all([page.waitForResponse(/user\/index/), goTo(page, '/pages/user/user')])
    return Number((await answer.json()).data.user_info.money)
  }
  const before = await balance()
  await goTo(page, '/pt/order/order?status=2')
  await page.locator('article', { hasText: '咖啡豆' }).first().getByText('订单详情').click()
  await button(page, '申请售后').click()
  await page.getByPlaceholder('请输入退款原因').fill('买重了，没有拆封')
  await button(page, '提交').click()
  await button(page, '确定').click()

  /** The shop answers, and gets parcels, in its own time. */
  const later = () => vi.setSystemTime(Date.now() + 40_000)
  // Forty seconds pass at once for Date in this process. The second call starts from the clock
  // that the first has moved, so the jumps add up. The page hears of neither until it is loaded
  // again.
  later()
  await page.reload()
  await page.locator('article', { hasText: '待买家配送' }).first().click()
  await seen(page, '请选择快递公司').click()
  await expect.poll(async () => (await button(page, '取消').boundingBox())?.y).toBeLessThan(844) // however many carriers there are
  await seen(page, '中通快递').click()
  await page.getByPlaceholder('请填写快递单号').fill('73100244915527')
  await button(page, '确认配送').click()
  await button(page, '确定').click()
  await seen(page, '已配送，待平台确认').waitFor()
  later()
  await page.reload()
  await seen(page, '已同意退货并已退款').waitFor()
  // The difference of two decimal numbers may be off by a tiny fraction, which toBeCloseTo
  // forgives up to half a cent.
  expect(await balance() - before).toBeCloseTo(58)
})

test('an invitation to a lottery counts although the friend\'s browser loads the page again during the login', async () => {
  const [inviter, friend] = await Promise.all([shopper('lin'), openPhone(browser)])
  const lottery_id = goodsNamed('blanket').id
  await goTo(inviter, `/lottery/detail/detail?lottery_id=${lottery_id}`)
  await seen(inviter, '已成功邀请0位好友').waitFor()

  // The friend isn't logged in yet, and the inviter's number stands in the address alone. It has
  // to outlast both the login page and the reload below.
  await friend.goto(`${shop.url}#/lottery/goods/goods?id=${lottery_id}&user_id=1`)
  await button(friend, '点击参与').click()
  await at(friend, '/pages/login/login')
  await friend.reload() // as after a look at the messages
  await friend.getByLabel('用户名/手机号').fill('gao')
  await friend.getByLabel('密码').fill('123456')
  await seen(friend, '登 录').click()
  // Nobody taps to take part a second time: the login itself leads on to what was begun before it.
  await seen(friend, '参加成功，等待开奖').waitFor()

  await inviter.reload()
  await seen(inviter, '已成功邀请1位好友').waitFor()
})
