/*
 * Drives the whole client in a phone-sized browser and checks what shoppers notice: the back
 * button, lost requests, double taps, focus, lists that grow and descriptions made for wide
 * screens. Browser and shop last for the suite, while each test gets a phone of its own that is
 * closed after it. Answers of the shop are mostly real; a test catches a single request where it
 * needs it lost, late or altered, and has to do so before the page asks. Much of the rest is
 * timing, with pauses and held timers standing in for quick or slow fingers.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import type { Browser, Locator, Page } from 'playwright-core'
import { at, button, logIn, openBrowser, openPhone, seen, startShop } from './browser'

let browser: Browser
let shop: Awaited<ReturnType<typeof startShop>>
let page: Page
beforeAll(async () => { [browser, shop] = await Promise.all([openBrowser(), startShop()]) })
afterAll(async () => { await Promise.all([browser?.close(), shop?.close()]) })
// A fresh phone for each test, so that no login, history or route of one reaches the next.
beforeEach(async () => { page = await openPhone(browser) })
/** A page that stays open goes on drawing, and slows down those that come after it. */
afterEach(() => page.context().close())

const open = async (route: string) => {
  // Where the client runs already, only the part after the # changes and it goes on without
  // loading. Tests that want a fresh start go to about:blank first.
  await page.goto(shop.url + '#' + route)
  await page.waitForSelector('.screen > :visible')
}
/**
 * Reads the title once, as it is at this moment. After a step that takes time it has to be polled.
 */
const title = () => page.textContent('header h1')
const screens = () => page.locator('.screen').count()

/** Many browsers never ask again for a part of a page that was lost once; there only the whole client comes anew. */
async function asksAgain(): Promise<boolean> {
  let asked = 0
  // The first request is lost and later ones get an empty script, so a second import succeeds only
  // in a browser that really asks again.
  await page.route('**/lost.js', route => ++asked === 1 ? route.abort() : route.fulfill({ contentType: 'text/javascript', body: '' }))
  await page.goto(shop.url)
  const comes = await page.evaluate<boolean>(`const load = () => import('/lost.js').then(() => true, () => false)
    load().then(loaded => loaded || load())`) // as a text, since Vitest would replace the import
  await page.goto('about:blank') // this client would go on loading ahead
  return comes
}

test('pages lie over one another, and going back leads through them', async () => {
  await open('/pages/login/login')
  await seen(page, '注册账号').click()
  await page.waitForTimeout(400)
  await page.getByLabel('手机号', { exact: true }).fill('13900000009')
  await seen(page, '《注册协议》').click()
  await expect.poll(title).toBe('服务中心')
  await page.goBack()
  await expect.poll(title).toBe('新用户注册')
  // The form was only covered by the agreement, not closed, so what was typed in it is still
  // there.
  expect(await page.getByLabel('手机号', { exact: true }).inputValue()).toBe('13900000009')
  await page.getByLabel('返回').click()
  await expect.poll(title).toBe('登录')
  // Pages that were left are gone from the document, not just hidden.
  expect(await screens()).toBe(1)
  await page.reload()
  await expect.poll(title).toBe('登录')
})

test('a page whose code was lost on its way comes with the next try', async () => {
  const code = /assets\/shop-[^/]+\.js/
  await open('/pages/login/register')
  await page.getByLabel('手机号', { exact: true }).fill('13900000009') // which keeps the client from loading anew by itself
  // The client runs already; only the code of the page that is opened next gets lost.
  await page.route(code, route => route.abort())
  await page.evaluate(() => { location.hash = '/pages/shop/shop' })
  await seen(page, /还没有提交的内容要重新填写/).waitFor()
  await page.unroute(code)
  await button(page, '重试').click()
  await seen(page, 'Tessamo 愚园路店').waitFor()
  expect(await page.title()).toBe('附近')
})

test('a service that a friend has shared opens without the code for lists of orders', async () => {
  const loaded: string[] = []
  // Listening starts before the address is opened, so that the first requests count, too.
  page.on('request', request => loaded.push(request.url()))
  await open('/book/details/details?id=301')
  await page.waitForLoadState('networkidle')
  expect(loaded.filter(url => /\/orders-[\w-]{8}\.js$/.test(url))).toEqual([])
})

test('once the network is back, pages ask again for what got lost, but not for what the shop has refused', async () => {
  const call = '**/web/**article-detail**'
  // Pretends that the network is back and waits for one frame, so that questions which follow from
  // the event have been asked by the time it returns.
  const comeBack = () => page.evaluate(() => new Promise(done => {
    dispatchEvent(new Event('online'))
    requestAnimationFrame(done)
  }))
  // An aborted request has had no answer at all, unlike the refusal that comes from the shop
  // further down. Only the first kind may be repeated.
  await page.route(call, route => route.abort())
  await open('/pages/article-detail/article-detail?id=999')
  await seen(page, '重新加载').waitFor()
  await page.unroute(call)
  await comeBack()
  await seen(page.getByRole('dialog'), '文章不存在或已删除').waitFor()
  let asked = 0
  page.on('request', () => { asked++ })
  // This time the shop has answered, if only with a refusal, so coming back online must not lead
  // to another question.
  await comeBack()
  expect(asked).toBe(0)
})

test('a client that is lost twice on its way says so and comes when it is asked for again', async () => {
  // Two losses use up the first load and the one that the client tries by itself; the third, asked
  // for by a tap, comes through.
  await page.route(/assets\/index-.*js$/, route => route.abort(), { times: 2 })
  // The reload cuts the first navigation short, for which goto may reject. That is expected here.
  await page.goto(shop.url).catch(() => {}) // it loads itself again
  await seen(page, '重新加载').click()
  await page.waitForSelector('.screen > :visible')
})

test('a page opens though each of its files is lost once, and so does a dialog', async ({ skip }) => {
  // In a browser that remembers a lost part for good, the second try could never succeed and the
  // test would say nothing.
  skip(!await asksAgain())
  // Nothing loads ahead while something scrolls.
  await page.addInitScript(() => { setInterval(() => document.body.dispatchEvent(new Event('scroll')), 50) })
  await open('/pages/login/login')
  const lost = new Set<string>()
  await page.route(/assets.*(js|css)$/, route => {
    const url = route.request().url()
    // Adding to a set returns the set, which is truthy, so the right side goes on to abort. A file
    // is thus lost at its first request and let through from the second on.
    return lost.has(url) ? route.continue() : lost.add(url) && route.abort()
  })
  await page.evaluate(() => { location.hash = '/pages/goods/goods?id=1' })
  await seen(page, '立即购买').click()
  await page.getByRole('dialog').waitFor()
  // Makes sure that several different files were really lost on the way; else the page would have
  // opened without any trouble.
  expect(lost.size).toBeGreaterThan(3)
})

test('the client never loads itself anew under somebody who writes', async ({ skip }) => {
  skip(!await asksAgain())
  let lost = 0
  // This part never arrives, however often it is asked for, which would tempt the client to start
  // over while the field is filled in.
  await page.route(/assets\/feedback-layer.*js$/, route => {
    lost++
    return route.abort()
  })
  await page.goto(shop.url + '#/pages/login/login')
  await page.getByLabel('用户名/手机号').fill('13800001111')
  await expect.poll(() => lost, { timeout: 15_000 }).toBeGreaterThan(3) // it has been given up once, and is asked for again
  expect(await page.getByLabel('用户名/手机号').inputValue()).toBe('13800001111')
})

test.each(['/pages/goods/goods?id=1', '/pages/article-detail/article-detail?id=1', '/mch/shop/shop?mch_id=1'])(
  'all that a link to %s needs is on its way before the client runs', async route => {
    let arrive = () => {}
    const held = new Promise<void>(done => { arrive = done })
    let asked = 0
    page.on('request', request => { asked += Number(/assets.*(js|css)$/.test(request.url())) })
    // The client's main script waits, so whatever else is requested meanwhile was asked for by the
    // document itself.
    await page.route(/assets\/index-.*js$/, async request => { await held; await request.continue() })
    await page.goto(shop.url + '#' + route, { waitUntil: 'commit' })
    await expect.poll(() => asked).toBeGreaterThan(5)
    await page.waitForTimeout(500)
    // More than five files show that the page's parts come ahead, fewer than twenty that the rest
    // of the client doesn't come with them.
    expect(asked).toBeLessThan(20)
    // Playwright asks the route added last first, so from here on new requests for code and styles
    // are lost. What the page shows must come from files that were requested before.
    await page.route(/assets.*(js|css)$/, request => request.abort())
    arrive()
    await expect.poll(() => page.textContent('.screen')).toMatch(/Tessamo|￥/)
  },
)

test('another site shows nothing of the client in a frame', async () => {
  await page.setContent(`<iframe src="${shop.url}"></iframe>`)
  // The first frame is the page itself, the second the one in question.
  await expect.poll(() => page.frames()[1]!.url()).toBe('about:blank')
})

test('a login leads to the shop and stays after a restart', async () => {
  await logIn(page, shop.url)
  await open('/pages/user/user')
  await seen(page, '林小满').waitFor()
})

test('a browser that brings a closed client back asks the shop anew', async () => {
  await open('/pages/goods/goods?id=1')
  await page.goto('about:blank')
  await page.goBack()
  await seen(page, '立即购买').waitFor()
  // A transfer size of 0 means that the answer came out of the browser's cache. The set boils the
  // answers down to one word: a single kept one would add a second, and no answer would leave it
  // empty.
  const answers = await page.evaluate(() => performance.getEntriesByType('resource')
    .filter(({ name }) => name.includes('/index.php'))
    .map(answer => (answer as PerformanceResourceTiming).transferSize ? 'new' : 'kept'))
  expect([...new Set(answers)]).toEqual(['new'])
})

test('a page that the browser brings back without the client loads it', async () => {
  let held = true
  // While held is true the handler neither answers nor passes on, so the script's request hangs.
  await page.route('**/assets/index-*.js', route => held ? undefined : route.continue())
  await page.goto(shop.url, { waitUntil: 'commit' })
  await page.locator('#app').waitFor({ state: 'attached' })
  held = false
  // Browsers send this event with persisted set when they bring a page back as it was. The route
  // has been opened just before, so a new request can pass.
  await page.evaluate(() => { dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true })) })
  await seen(page, '购物车').waitFor()
})

test('a tab keeps what its shopper types while they log in again in another one, and nothing once somebody else does', async () => {
  await logIn(page, shop.url)
  await open('/pages/address-edit/address-edit')
  const name = page.locator('input:visible').first()
  await name.fill('林小满')
  // A second tab of the same context shares its storage, and so its login, with the first.
  const other = await page.context().newPage()
  await logIn(other, shop.url)
  await page.waitForTimeout(1000)
  // The same shopper has logged in again, so nothing that was typed may be lost.
  expect(await name.inputValue()).toBe('林小满')
  await logIn(other, shop.url, 'gao')
  await expect.poll(title, { timeout: 10_000 }).toBe('Tessamo 生活馆')
  await page.goBack()
  // Back leads straight out of the client: the history keeps no page of the shopper who was here
  // before.
  expect(page.url()).toBe('about:blank')
})

test('what was changed last in the cart is kept when the client is closed', async () => {
  await logIn(page, shop.url)
  await page.evaluate(() => { location.hash = '/pages/cart/cart' })
  const number = page.locator('.cart .stepper b').last()
  const before = Number(await number.textContent())
  await page.getByLabel('增加').last().click()
  // The client is left right after the tap, with no pause in which a change put off for later
  // could still be sent.
  await page.goto('about:blank')
  await open('/pages/cart/cart')
  await expect.poll(() => number.textContent()).toBe(String(before + 1))
})

test('going back closes what lies over the page first', async () => {
  await logIn(page, shop.url)
  await page.evaluate(() => { location.hash = '/pages/user/user' })
  await seen(page, '清除缓存').click()
  await page.getByRole('dialog').waitFor()
  // What has just opened needs a moment before it takes input; the same pause stands before other
  // steps below.
  await page.waitForTimeout(400)
  await page.goBack()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await page.evaluate(() => location.hash)).toBe('#/pages/user/user')
  // The first step back was spent on the dialog, so it takes a second one to leave the page.
  await page.goBack()
  await page.waitForFunction(() => location.hash.startsWith('#/pages/index/index'))
})

test('the address on show, entered once more, lays no second page over the first', async () => {
  await open('/pages/list/list')
  // A link to the very address that is open, clicked without ever being in the document.
  await page.evaluate(() => Object.assign(document.createElement('a'), { href: location.hash }).click())
  // The state kept in the history is a list with an entry for each page that lies in the stack, so
  // 1 means that no second page was added.
  expect(await page.evaluate(() => (history.state as unknown[]).length)).toBe(1)
})

test.each([
  ['a list', '/pages/list/list', '/pages/list/list'],
  ['a friend\'s link', '/pages/goods/goods?id=3&user_id=5', 'about:blank'],
])('"back" closes what lies over a goods and then leaves it, and the client goes nowhere by itself: from %s', async (_, route, before) => {
  await open(route)
  // From the list, the goods opens by a tap and has a page below it. A friend's link opens it
  // directly, with nothing of the client underneath.
  if (route === before) await seen(page, '双层隔热玻璃杯').click()
  await button(page, '立即购买').click()
  const choice = page.getByRole('dialog')
  await choice.waitFor()
  await page.waitForTimeout(400)
  // Browsers would pass over the list, but only for their own button, and iPhones show the list's picture while the client goes on.
  await page.evaluate(() => { history.pushState = history.go = () => {} })
  await page.goBack()
  await choice.waitFor({ state: 'detached' })
  await page.waitForTimeout(400)
  // The first step back has closed the dialog alone; the second, below, leaves the goods.
  expect(page.url()).toContain('/pages/goods/goods?id=3')
  await page.goBack()
  await expect.poll(() => page.url()).toContain(before)
})

test('"back" leads through the pages above another tab, also typed ones, then to the tab, and then to the home view', async () => {
  await open('/pages/index/index')
  await button(page, '关闭').click()
  await button(page, '分类').click()
  for (const route of ['/pages/search/search', '/pages/goods/goods?id=3']) {
    await page.evaluate(route => { location.hash = route }, route)
    // Home view and category tab make two entries, the search makes three and the goods four.
    // Waiting for the number keeps the second address from being set before the first has been
    // dealt with.
    await expect.poll(() => page.evaluate(() => (history.state as unknown[] | null)?.length)).toBe(route.includes('search') ? 3 : 4)
  }
  await button(page, '立即购买').click()
  await page.getByRole('dialog').waitFor()
  await page.waitForTimeout(400)
  // From now on the client can add no entries, so the way back has to work with those that are
  // there.
  await page.evaluate(() => { history.pushState = () => {} })
  await page.goBack()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  for (const name of ['搜索', '分类', 'Tessamo 生活馆']) {
    await page.waitForTimeout(400)
    await page.goBack()
    await expect.poll(title).toBe(name)
  }
})

test('what comes up before the first tap adds nothing to the history: Safari would pass over the next page there', async () => {
  await page.goto(shop.url)
  await page.locator('.act-modal').waitFor()
  await page.waitForTimeout(400)
  // The popup has come by itself, and still the home page is the only entry.
  expect(await page.evaluate(() => (history.state as unknown[]).length)).toBe(1)
})

test('a dialog keeps the focus until it closes; a sheet on a bar leaves the bar in reach', async () => {
  await logIn(page, shop.url)
  /** Where the Tab key leads, once round the page. */
  const reached = async () => {
    const names = new Set<string>()
    // Twenty-five presses are meant to lead once round what can be reached. An element without
    // text adds an empty name, and the set drops repeated ones.
    for (let press = 0; press < 25; press++) {
      await page.keyboard.press('Tab')
      names.add(await page.evaluate(() => document.activeElement?.textContent?.trim() ?? ''))
    }
    return names
  }
  await open('/pages/goods/goods?id=1')
  await seen(page, '加入购物车').click()
  await page.getByRole('dialog', { name: '选择规格' }).waitFor()
  const inPicker = await reached()
  // The values of the choice and the button on the bar can be reached, a button of the page behind
  // them can't.
  expect([inPicker.has('燕麦白'), inPicker.has('立即购买'), inPicker.has('查看全部')]).toEqual([true, true, false])

  await page.evaluate(() => { location.hash = '/pages/user/user' })
  const logOut = seen(page, '退出登录')
  await logOut.click()
  await page.getByRole('dialog', { name: '退出登录' }).waitFor()
  // Only short names are compared, which leaves out elements whose text is that of a whole area.
  // Sorting makes the order of the Tab key irrelevant.
  expect([...await reached()].filter(name => name.length < 10).sort()).toEqual(['取消', '确定'])
  await seen(page, '取消').click()
  expect(await logOut.evaluate(button => button === document.activeElement)).toBe(true)
})

test('a page that a sheet led to is heard by its title, and adds no entry for which iPhones would keep the sheet\'s picture', async () => {
  await logIn(page, shop.url)
  await open('/pages/goods/goods?id=25')
  const buy = page.getByRole('button', { name: '立即购买' })
  await buy.press('Enter')
  await page.getByRole('dialog', { name: '选择规格' }).waitFor()
  await page.route(/index\.php/, route => setTimeout(() => route.continue(), 400)) // it loads for longer than the title waits
  const entries = () => page.evaluate(() => history.length)
  // Counted with the sheet open, so the page that follows may not make the history any longer than
  // it is now.
  const before = await entries()
  await buy.press('Enter')
  await expect.poll(title).toBe('结算')
  // The focus goes to the new heading, from where a screen reader starts to read.
  await expect.poll(() => page.locator('h1:focus').count()).toBe(1)
  await at(page, '/pages/new-order-submit/new-order-submit')
  expect(await entries()).toBe(before)
})

test('pictures over the whole screen close without a touch, too', async () => {
  await open('/pages/goods/goods?id=1')
  const preview = page.getByRole('dialog', { name: '图片预览' })
  // Two ways to close are tried one after the other, and the picture is opened anew for each.
  for (const close of [() => preview.getByLabel('关闭').click(), () => page.keyboard.press('Escape')]) {
    await page.locator('.screen img').first().click()
    await preview.waitFor()
    await page.waitForTimeout(400)
    await close()
    await preview.waitFor({ state: 'detached' })
  }
})

test('what buyers and merchants write keeps its lines', async () => {
  const lines = '第一行\n第二行'
  // One answer fits three pages: each takes the fields that it knows from it and ignores the
  // others.
  const data = { list: [{ content: lines, reply_content: lines }], refund_desc: lines, desc: lines }
  await page.route(/(comment-list|refund-detail)&/, route => route.fulfill({ json: { code: 0, data } }))
  for (const route of [
    '/pages/goods/goods?id=1', '/pages/order-refund-detail/order-refund-detail?id=1', '/mch/m/order-refund/order-refund?id=1',
  ]) {
    await page.goto('about:blank')
    await open(route)
    if (route.includes('goods')) await page.getByRole('tab', { name: '评价' }).click()
    const texts = page.locator(':is(p, dd):not(.glimpse *)', { hasText: '第一行' })
    await texts.first().waitFor()
    // innerText gives the words as they are drawn, line breaks included. textContent would contain
    // the break even where the page runs both lines together.
    for (const text of await texts.allInnerTexts()) expect(text).toContain(lines)
  }
})

test.each([
  ['/pages/goods/goods?id=1', '立即购买', '雾蓝', '立即购买'],
  ['/pages/quick-purchase/index/index', '选规格', '中杯', '加入购物车'],
])('a choice that is asked for comes into sight: %s', async (route, opens, value, buy) => {
  await open(route)
  await button(page, opens).first().click()
  const groups = page.locator('section:has(> h3 + [aria-pressed])').filter({ visible: true })
  // The added space pushes the second group out of sight, so that it can only be seen after
  // scrolling.
  await groups.first().evaluate(({ style }) => { style.paddingBottom = '100vh' }) // as many values take
  await button(page, value).click()
  const next = groups.nth(1).locator('button').first()
  const inSight = () => next.evaluate(element => {
    const { left, top, width, height } = element.getBoundingClientRect()
    return element.contains(document.elementFromPoint(left + width / 2, top + height / 2))
  })
  // Without this, a group that had been in sight from the start would pass the check below as
  // well.
  expect(await inSight()).toBe(false)
  // A value is chosen in the first group only, so the purchase can't go on and has to lead to the
  // group that lacks one.
  await button(page, buy).click()
  await expect.poll(inSight).toBe(true)
})

test('however many people are at a bargain, their faces leave room for their number', async () => {
  await page.route(/bargain\/index&/, async route => {
    // The real answer is fetched and only the people of its first goods are replaced, so the rest
    // of the page stays as usual.
    const answer = await (await route.fetch()).json()
    answer.data.goods_list[0].user_list = Array(12).fill({ avatar_url: '/static/images/avatar.png' })
    await route.fulfill({ json: answer })
  })
  await open('/bargain/list/list')
  const people = page.locator('.people').first()
  await expect.poll(() => people.locator('img').count()).toBe(12)
  // A row whose content is wider than itself would have a larger scrollWidth. Equal widths mean
  // that twelve faces leave nothing cut off.
  expect(await people.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
})

test('what opens over a page can be used and closed on a phone that lies sideways', async () => {
  await page.setViewportSize({ width: 640, height: 360 })
  /** Without any scrolling, which would also move what no finger can. */
  const inReach = (control: Locator) => expect.poll(() => control.evaluate(element => {
    const { left, top, width, height } = element.getBoundingClientRect()
    return element.contains(document.elementFromPoint(left + width / 2, top + height / 2))
  }), { timeout: 10_000 }).toBe(true)
  await logIn(page, shop.url, 'new')
  await open('/pages/quick-purchase/index/index')
  await button(page, '选规格').first().click()
  await inReach(button(page, '中杯'))
  await inReach(button(page, '加入购物车'))

  await open('/mch/shop/shop?mch_id=1')
  await button(page, /立即领取/).first().click()
  await inReach(button(page, '立即使用'))
  await inReach(button(page, '关闭'))
  await button(page, '关闭').click()

  await open('/pt/details/details?gid=1')
  await seen(page, /人拼团/).first().waitFor() // the page before has such a button, too
  await button(page, /快捷/).click()
  await inReach(page.getByRole('dialog', { name: '快捷导航' }).getByLabel('首页'))
})

test('while something is submitted, the keyboard reaches nothing else, and goes on where it was', async () => {
  await logIn(page, shop.url)
  await open('/pages/address-edit/address-edit?id=1')
  let answer = () => {}
  await page.route(/address-save/, async route => {
    // Until the request has arrived, calling answer does nothing, and only then does it get the
    // function that lets the shop reply.
    await new Promise<void>(done => { answer = done })
    await route.fulfill({ json: { code: 1, msg: '地址太短' } })
  })
  const save = page.getByRole('button', { name: '保存' })
  await takesTaps(save)
  await save.press('Enter')
  // The form counts as busy once this shows; the presses below would otherwise still find it open.
  await page.getByRole('status').filter({ hasText: '正在保存' }).waitFor()
  for (let press = 0; press < 10; press++) {
    await page.keyboard.press('Tab')
    // Neither the header nor the page may hold the focus while the shop is at work, whichever way
    // ten presses lead.
    expect(await page.evaluate(() => document.activeElement?.closest('header, main'))).toBeNull()
  }
  answer()
  // The shop has refused, so the shopper has to try again and finds the focus on the button where
  // it was before.
  await expect.poll(() => save.evaluate(button => button === document.activeElement)).toBe(true)
})

/**
 * Between the taps of a double tap a busy machine may take its time: the page's animations and timers wait until the result is called.
 * Its clock goes on, since Vue ignores taps on what has appeared in the same millisecond.
 */
async function holdMoments(): Promise<() => Promise<void>> {
  const animations = await page.context().newCDPSession(page)
  // A rate of 0 stands still and 1 is the usual speed. The command goes over Chromium's own
  // protocol.
  const run = (playbackRate: number) => animations.send('Animation.setPlaybackRate', { playbackRate })
  await animations.send('Animation.enable')
  await run(0)
  const timers = await page.evaluateHandle(() => {
    const { setTimeout } = window
    const held: Parameters<typeof setTimeout>[] = []
    // New timers are only noted with their arguments. Those that were started before this line run
    // on.
    window.setTimeout = ((...timer: typeof held[0]) => held.push(timer)) as typeof setTimeout
    return () => {
      window.setTimeout = setTimeout
      // A held timer begins with its whole delay now: one of 400 ms goes off 400 ms after the
      // release, however long it was held.
      for (const timer of held) setTimeout(...timer)
    }
  })
  return async () => {
    await run(1)
    await timers.evaluate(start => start())
  }
}

/** Waits until a tap would hit it. */
const takesTaps = (target: Locator): Promise<void> => target.click({ trial: true })

test('a double tap on the way back leads back once', async () => {
  await open('/pages/quick-purchase/index/index')
  await page.evaluate(() => { location.hash = '/pages/goods/goods?id=2' })
  await expect.poll(title).toBe('商品详情')
  await takesTaps(page.getByLabel('返回'))
  const goOn = await holdMoments()
  // Taps at a fixed point rather than on the button, since the second one must land in the same
  // place, whatever lies there by then.
  await page.touchscreen.tap(24, 22)
  await expect.poll(title).toBe('菜单')
  // The page has changed but its timers stand still, so this tap comes at the earliest moment that
  // a quick finger could manage.
  await page.touchscreen.tap(24, 22)
  await goOn()
  await page.waitForTimeout(400)
  expect(await title()).toBe('菜单')
})

test('a double tap puts one piece into the quick cart, also where its second tap hits the plus that comes up', async () => {
  await open('/pages/goods/goods?id=2&quick=1')
  await takesTaps(page.locator('.title .btn'))
  // Measured before the first tap, because the button gives way to others after it.
  const add = await page.locator('.title .btn').boundingBox()
  // Close to the right edge, where the plus comes up.
  const tap = () => page.touchscreen.tap(add!.x + add!.width - 8, add!.y + add!.height / 2)
  const goOn = await holdMoments()
  await tap()
  const number = page.locator('.title input')
  await number.waitFor()
  await tap()
  await goOn()
  // Had the second tap counted, the field would show 2.
  expect(await number.inputValue()).toBe('1')
})

test('a double tap on "less" takes the last piece out of the quick cart and leads nowhere', async () => {
  await open('/pages/quick-purchase/index/index')
  await page.getByLabel('增加').first().click()
  const less = page.getByLabel('减少').first()
  await takesTaps(less)
  const place = await less.boundingBox()
  const tap = () => page.touchscreen.tap(place!.x + place!.width / 2, place!.y + place!.height / 2)
  const goOn = await holdMoments()
  await tap()
  await less.waitFor({ state: 'detached' })
  // The button is gone, so this tap falls on whatever has taken its place and must not open it.
  await tap()
  await goOn()
  await page.waitForTimeout(400)
  expect(await title()).toBe('菜单')
})

test('a double tap that closes a dialog hits nothing behind it', async () => {
  let rounds = 0
  // The route may stand in the address with its slash written plainly or as %2F; both are caught.
  await page.route(/pond(%2F|\/)lottery/, route => {
    rounds++
    return route.fulfill({ json: { code: 1, msg: '今天的奖品发完了' } })
  })
  await logIn(page, shop.url)
  await open('/pond/pond/pond')
  const start = page.getByRole('button', { name: '抽奖' })
  await start.click()
  await seen(page, '今天的奖品发完了').waitFor()
  await takesTaps(seen(page, '确定'))
  const { x, y, width, height } = (await seen(page, '确定').boundingBox())!
  const goOn = await holdMoments()
  await page.mouse.dblclick(x + width / 2, y + height / 2, { delay: 40 })
  await goOn()
  await page.waitForTimeout(500)
  // The first click closes the dialog and the second falls on the page behind. A second round
  // would mean that it hit the start button.
  expect(rounds).toBe(1)
  await start.click()
  // The guard against the double tap must wear off: an ordinary click later on starts a round
  // again.
  await expect.poll(() => rounds).toBe(2)
})

test('a list that has moved takes no tap for a moment, but scrolls', async () => {
  await logIn(page, shop.url)
  await open('/pages/order/order')
  const orders = page.locator('article').filter({ visible: true })
  const first = await orders.first().textContent()
  let answer = () => {}
  const held = new Promise<void>(done => { answer = done })
  await page.route(/order(%2F|\/)list/, async route => {
    const response = await route.fetch()
    const json = await response.json() as { data: { list: object[] } }
    // The answer to the next request lacks its first order, so those below it move up by one
    // place. Since it is held back, the test decides when that happens.
    json.data.list.shift()
    await held
    await route.fulfill({ response, json })
  })
  await page.evaluate(() => { location.hash = '/pages/user/user' })
  await expect.poll(title).toBe('我的')
  // Coming back to the list makes it ask the shop again, and this request is the one that waits.
  await page.goBack()
  await expect.poll(title).toBe('订单列表')
  await takesTaps(orders.first())
  // The result is left unused on purpose of the test: as long as timers are held, the moment
  // without taps doesn't pass by itself.
  await holdMoments()
  answer()
  await expect.poll(() => orders.first().textContent()).not.toBe(first)
  // The tap falls on an order that has just moved under the finger. The title at the end shows
  // that it opened nothing.
  await page.touchscreen.tap(195, 200)
  await page.mouse.move(195, 400)
  await page.mouse.wheel(0, 300)
  await expect.poll(() => orders.first().evaluate(order => order.closest('.screen')!.scrollTop)).toBeGreaterThan(0)
  expect(await title()).toBe('订单列表')
})

test('an order in sight stays there when another one comes above it, also where the browser doesn\'t see to that', async () => {
  await logIn(page, shop.url)
  // Turns off the browser's own way of keeping the place, and the next line makes it say so when
  // it is asked. Both last, as the list below is opened without loading the client anew.
  await page.addStyleTag({ content: '* { overflow-anchor: none }' })
  await page.evaluate(() => { CSS.supports = () => false })
  let newest = 20
  await page.route(/order(%2F|\/)list/, async route => {
    const part = Number(/[?&]page=(\d+)/.exec(route.request().url())?.[1] ?? 1)
    // With 20 as the newest, the first part holds 20 to 11, the second 10 to 1 and the third
    // nothing. Once it is 21, they hold 21 to 12, 11 to 2 and 1, so order 11 passes from the first
    // part to the second.
    const list = Array.from({ length: 10 }, (_, at) => newest - 10 * (part - 1) - at).filter(id => id > 0)
      .map(order_id => ({ order_id, order_no: 1000 + order_id }))
    if (part > 1) await new Promise(done => setTimeout(done, 200)) // the page may be closed by then
    await route.fulfill({ json: { code: 0, data: { list } } })
  })
  await open('/pages/order/order')
  const orders = page.locator('article').filter({ visible: true })
  await orders.last().scrollIntoViewIfNeeded()
  await expect.poll(() => orders.count()).toBe(20)
  const order = orders.filter({ hasText: '1011' }) // the last one of the first part
  // Puts the top of this order at the top of the window by scrolling as far as it lies below it.
  await order.evaluate(order => { order.closest('.screen')!.scrollTop += order.getBoundingClientRect().top })
  const place = async () => (await order.boundingBox())!.y
  const before = await place()
  newest++
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await orders.filter({ hasText: '1021' }).waitFor()
  await order.waitFor() // it comes back with the second part
  // A precision of -1 allows a difference of less than 5 px.
  expect(await place()).toBeCloseTo(before, -1)
})

test.each([
  ['/bargain/goods/goods?goods_id=9', 'bargain/goods', false],
  ['/bargain/order-list/order-list', 'bargain/order-list', true],
])('on a return to the client lists show what others have done, while goods ask for nothing: %s', async (route, endpoint, asks) => {
  await logIn(page, shop.url)
  await open(route)
  // The first questions have to be over, so that those counted below come from the return alone.
  await page.waitForLoadState('networkidle')
  let asked = false
  page.on('request', request => { asked ||= new URL(request.url()).searchParams.get('r') === 'api/' + endpoint })
  // The event that browsers send when a tab is hidden or shown; here it arrives while the page is
  // visible, as after a return.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.waitForTimeout(500)
  await expect.poll(() => asked).toBe(asks)
})

test.each([
  ['/pages/order/order', 'order/list', 2, '订单号'],
  ['/pages/favorite/favorite', 'user/favorite-list', 2, '￥'],
  ['/pages/integral-mall/index/index', 'integral/goods-list', 1, '商品没有加载出来'],
])('whoever rests at the end of a list that doesn\'t come asks for it once: %s', async (route, list, missing, text) => {
  await page.setViewportSize({ width: 390, height: 560 })
  await logIn(page, shop.url)
  let refused = 0
  await page.route(url => url.searchParams.get('r') === 'api/' + list, async route => {
    // Parts before the missing one pass, the others are refused: with 2 the first part arrives and
    // the list breaks off after it, with 1 it has nothing from the start.
    if (Number(new URL(route.request().url()).searchParams.get('page')) < missing) return route.continue()
    refused++
    await page.waitForTimeout(250)
    await route.fulfill({ json: { code: 1, msg: '' } })
  })
  await open(route)
  await seen(page, text).first().waitFor()
  await page.waitForTimeout(500)
  // Refusals from opening the page don't count; what matters is how often somebody at the end
  // causes another one.
  refused = 0
  await page.mouse.move(195, 400)
  // Eight turns of 2000 px press on against the end for about a second, during which a list that
  // asked at each turn would collect several refusals.
  for (let turn = 0; turn < 8; turn++) {
    await page.mouse.wheel(0, 2000)
    await page.waitForTimeout(100)
  }
  await page.waitForTimeout(1000)
  expect(refused).toBe(1)
})

/** Each part of a goods list holds so many, all named by its number. */
async function sellInParts(size: number): Promise<void> {
  await page.route(url => url.searchParams.get('r') === 'api/default/goods-list', async route => {
    const url = new URL(route.request().url())
    const part = url.searchParams.get('page')
    // Whichever part is asked for, the goods of the first one are fetched, so parts never run out.
    url.searchParams.set('page', '1')
    const answer = await (await route.fetch({ url: url.href })).json()
    // The part is a text, so adding joins the two: the goods at 0 and 1 of part 2 get the ids 20
    // and 21, those of part 3 begin with 30. No two parts share an id while they hold at most ten.
    answer.data.list = answer.data.list.slice(0, size).map((goods: object, at: number) => ({ ...goods, id: part! + at, name: '第' + part }))
    await route.fulfill({ json: answer })
  })
}

test('the next part of a list is on its way before somebody reaches the end, however short the parts are', async () => {
  await sellInParts(4)
  await open('/pages/list/list?cat_id=1')
  await seen(page, '第2').first().waitFor({ state: 'attached' }) // one part doesn't fill the screen
  for (let part = 3; part < 6; part++) {
    await page.evaluate(() => {
      const screen = document.querySelector('.screen')!
      // Stops 100 px short of the end. The next part has to come nonetheless, for each of three
      // parts in a row.
      screen.scrollTop = screen.scrollHeight - screen.clientHeight - 100
    })
    await seen(page, '第' + part).first().waitFor({ state: 'attached' })
  }
})

test('a list that waits behind a tab goes on in time for somebody who comes from the end of another one', async () => {
  await sellInParts(9)
  await page.route(url => url.searchParams.get('r') === 'api/default/store', async route => {
    const answer = await (await route.fetch()).json()
    // Only this field of the shop's real answer changes.
    answer.data.store.cat_style = 6
    await route.fulfill({ json: answer })
  })
  await logIn(page, shop.url)
  await button(page, /关闭/).click()
  await page.getByText('第1').first().waitFor({ state: 'attached' })
  // Far more than the page is high; the browser stops at its end.
  await page.evaluate(() => document.querySelector('.screen')!.scrollTo(0, 20_000))
  await page.waitForTimeout(500)
  await seen(page, '分类').last().click()
  // Nobody scrolls after changing tabs, so the second part has to be asked for by the list itself
  // once it comes into view near its end.
  await page.getByText('第2').first().waitFor({ state: 'attached' })
})

test('a menu that still glides when a goods opens lights the same category on the way back', async () => {
  await open('/pages/cat/index')
  const list = page.locator('.columns .content')
  await list.evaluate(list => {
    const glide = () => {
      list.scrollTop++
      // A hidden list has no height, which ends the gliding once the goods covers it.
      if (list.clientHeight) requestAnimationFrame(glide)
    }
    glide()
    // Clicked in the same breath, so the list is still on the move when the goods opens.
    list.querySelector<HTMLElement>('.name')!.click()
  })
  await list.waitFor({ state: 'hidden' })
  await page.goBack()
  await list.waitFor()
  expect(await button(page, '餐厨').getAttribute('aria-pressed')).toBe('true')
})

test('what has just opened takes no tap: neither its answers nor the shade around it', async () => {
  await logIn(page, shop.url)
  await open('/pages/address/address')
  const remove = seen(page, '删除').first()
  await remove.tap()
  const { x, y, width, height } = (await seen(page, '确定').boundingBox())!
  // The dialog was opened only to learn where its answer lies, and is closed again before the real
  // attempt.
  await seen(page, '取消').tap()
  await takesTaps(remove)
  let goOn = await holdMoments()
  await remove.tap()
  // Hits the spot of the confirming button at once after opening. The question must still be there
  // afterwards, with nothing deleted.
  await page.touchscreen.tap(x + width / 2, y + height / 2)
  await goOn()
  await page.waitForTimeout(400)
  await seen(page, '确认删除改收货地址？').waitFor()
  await seen(page, '取消').tap()

  await open('/pages/user/user')
  await takesTaps(seen(page, '清除缓存'))
  goOn = await holdMoments()
  await seen(page, '清除缓存').tap()
  // A tap high up on the screen, on the shade above the sheet, which closes it at any later
  // moment.
  await page.touchscreen.tap(195, 100)
  await goOn()
  await page.waitForTimeout(400)
  const sheets = () => page.getByRole('dialog').count()
  expect(await sheets()).toBe(1)
  // Taps again at each try until the sheet is gone, since the moment in which it takes none has to
  // pass first.
  await expect.poll(() => page.touchscreen.tap(195, 100).then(sheets)).toBe(0)
})

test('a page that comes into sight takes no tap at first', async () => {
  await open('/pages/web/login/login?scene=1')
  const allow = button(page, '允许登录')
  await takesTaps(allow)
  // Both looks and the event between them happen in one go inside the page, so no timer can end
  // the pause before the second look.
  expect(await allow.evaluate(button => {
    const { x, y, width, height } = button.getBoundingClientRect()
    const isHit = () => document.elementFromPoint(x + width / 2, y + height / 2) === button
    const before = isHit()
    document.dispatchEvent(new Event('visibilitychange'))
    return [before, isHit()]
  })).toEqual([true, false])
  // The pause is short: the same button can be tapped again later.
  await takesTaps(allow)
})

/** Opens a goods that the shop describes so. */
async function openDescribed(detail: string): Promise<void> {
  await page.route(/default\/goods&|default\/goods$/, async route => {
    const answer = await (await route.fetch()).json()
    // The rest of the goods stays as the shop has it; only the description is replaced. The route
    // is in place before the page opens.
    await route.fulfill({ json: { ...answer, data: { ...answer.data, detail } } })
  })
  await open('/pages/goods/goods?id=1')
}

test('a text makes no variable of the browser\'s, also where it reads as something else the second time', async () => {
  await openDescribed('<p>茶</p><form><math><mtext></form><form><mglyph><style></math><img name="androidBridge" src="/1.png">')
  await page.locator('.rich-text').getByText('茶').waitFor()
  // Browsers offer an element with a name as a property of window. This markup nests so that
  // reading it, writing it out and reading it again gives another tree, and the name must not get
  // through in either.
  expect(await page.evaluate(() => 'androidBridge' in window)).toBe(false)
})

test('texts that the server made for wide screens lose nothing at the sides', async () => {
  const picture = '<img src="/web/pictures/logo.webp" width="395">'
  const column = `<p style="width: 300px">${'字'.repeat(40)}</p>`
  const detail = `
    <div style="width: 790px">${picture}${picture}</div><table width="790"><tr><td>${picture}</td><td>${picture}</td></tr></table>
    <p style="min-width: 900px">宽</p><p style="white-space: nowrap">${'不换行'.repeat(30)}</p><pre>${'0123456789'.repeat(9)}</pre>
    <div style="position: relative; left: 50%; width: 790px; margin-left: -395px">居中</div>
    <div style="margin: 0 -200px">出血</div><p style="padding: 0 20px 0 380px">留白</p>
    <table><tr><th nowrap>${'表头'.repeat(20)}</th><th>末尾</th></tr></table>
    <table><tr><td>${column}</td><td>${column}</td></tr></table>
    <table><tr><td><div style="display: flex; width: 16cm">${column.repeat(2)}</div></td></tr></table>
    <table style="table-layout: fixed; width: 790px"><tr>${'<td width="131">104.0</td>'.repeat(6)}</tr></table>
    <h3 style="margin-left: 50%; transform: translateX(-50%)">居中的标题</h3><p style="margin-left: 30%; width: 400px">靠右</p>
    <img src="/web/pictures/logo.webp" width="790" usemap="#ways"><map name="ways">
      <area shape="rect" coords="0,0,395,790" href="https://example.com"><area shape="rect" coords="395,0,790,790" href="/pages/article-list/article-list">
    </map>`
  await openDescribed(detail)
  const text = page.locator('.rich-text')
  await seen(text, '末尾').waitFor()
  const frames = page.locator('.rich-text, .frame:has(p)')
  // Three areas are measured: the text itself and the two frames with paragraphs in them. A
  // difference of 0 means that nothing sticks out to the right.
  expect(await frames.evaluateAll(frames => frames.map(({ clientWidth, scrollWidth }) => scrollWidth - clientWidth))).toEqual([0, 0, 0])
  expect((await text.locator('td').last().boundingBox())!.x).toBeLessThan(340)
  // What sticks out on the left can't be reached by scrolling, so no part may begin before the
  // edge of the screen.
  expect(await text.locator('*').evaluateAll(parts => parts.filter(part => part.getBoundingClientRect().left < 0).length)).toBe(0)
  await page.getByText('末尾').scrollIntoViewIfNeeded()
  expect((await page.getByText('末尾').boundingBox())!.x).toBeLessThan(390)
  // On a phone the picture is at most 390 px wide, so its halves meet at 195 or before and 250
  // lies in the right one. Had the areas kept their size, 250 would be less than 395 and lead to
  // the left address.
  await text.locator('[usemap]').click({ position: { x: 250, y: 100 } })
  await expect.poll(title).toBe('服务中心')
})

test('figures in a table stay whole, long words break there, and words stay in their box', async () => {
  const cells = '<td><b style="word-break: break-all">104.0</b></td>'.repeat(12)
  await openDescribed(`<table width="100%"><tr>${cells}</tr></table>
    <table><tr><td>网址</td><td>${'https://mall.example/'.repeat(5)}</td></tr></table>
    <table style="table-layout: fixed">${`<tr>${'<td style="padding: 8px 15px"><i>104.0</i></td>'.repeat(7)}</tr>`.repeat(2)}</table>
    <div style="height: 20px">${'很多字'.repeat(20)}</div><p>下一行</p>
    <div style="height: 60px; writing-mode: vertical-rl">${'竖排'.repeat(9)}</div>
    <div style="height: 60px">${'<img src="/web/pictures/logo.webp" width="300" height="60">'.repeat(2)}</div><p>末行</p>`)
  const text = page.locator('.rich-text')
  await seen(text, '下一行').waitFor()
  const sizes = text.locator('.frame').last()
  expect(await sizes.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
  // An inline element has one rectangle for each line it takes. Two rows of seven figures give
  // fourteen ones, so none is broken.
  expect(await sizes.locator('i').evaluateAll(figures => figures.map(figure => figure.getClientRects().length))).toEqual(Array(14).fill(1))
  const boxes = await text.locator('b, div[style], p').evaluateAll(parts => parts.map(part => {
    const words = document.createRange()
    // A range measures the words themselves, which may reach beyond the box whose height the text
    // has set.
    words.selectNodeContents(part)
    // The sides of a rectangle are getters that spreading would pass over; toJSON turns them into
    // plain fields.
    return { lines: words.getClientRects().length, end: words.getBoundingClientRect().bottom, ...part.getBoundingClientRect().toJSON() }
  }))
  expect(boxes.slice(0, 12).map(({ lines }) => lines)).toEqual(Array(12).fill(1))
  expect(await text.locator('.frame').nth(1).evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
  // In the order of the document the twelve bold figures come first, and these five boxes follow.
  const [box, next, upright, pictures, last] = boxes.slice(12)
  // Twenty pixels can't hold the words on a phone, so the box must have grown, or they would run
  // into the next line.
  expect(box.end).toBeLessThanOrEqual(next.top)
  expect(pictures.end).toBeLessThanOrEqual(last.top)
  // Upright words depend on the height that was set for them, so this box keeps its 60 px.
  expect(upright.height).toBe(60)
})

test('whoever comes back from the comments finds the beginning of the description', async () => {
  await openDescribed('<p>茶</p>'.repeat(60))
  const first = page.locator('.rich-text p').first()
  await first.scrollIntoViewIfNeeded()
  for (const name of ['评价', '商品详情']) {
    await page.getByRole('tab', { name }).click()
    await page.waitForTimeout(400)
  }
  // The first paragraph was scrolled to before the tabs were changed. It has to lie below the
  // upper edge again, not somewhere above it.
  expect(await first.evaluate(text => text.getBoundingClientRect().y)).toBeGreaterThan(0)
})

test('a table of sizes shows all its columns on narrow phones, and words around it stay as large as they are', async () => {
  const names = ['尺码 SIZE', '衣长 LENGTH', '肩宽 SHOULDER', '胸围 BUST', '袖长 SLEEVE', '腰围 WAIST', '臀围 HIPS']
  // The argument is the rest of the opening tag: a lone bracket gives a plain cell, while more
  // behind it puts a paragraph with its own padding around the words.
  const sizes = (cell: string) => [names, ...Array<string[]>(3).fill(Array(7).fill('104.5'))]
    .map(row => `<tr>${row.map(words => `<td ${cell}<i>${words}</i></td>`).join('')}</tr>`).join('')
  await openDescribed(`<table width="750" border="1" cellpadding="8">${sizes('>')}</table>
    <table style="table-layout: fixed; width: 0px"><colgroup>${'<col width="100">'.repeat(7)}</colgroup>${sizes('>')}</table>
    <table width="100%">${sizes('><p style="padding: 5px 10%">')}</table>
    <table style="display: inline-block">${sizes('>')}</table>
    <table style="width: 100%; margin: 10px"><tr><td>重量</td><td align="right"><i>104.5</i></td></tr></table>
    <table><tr><td nowrap><b>${'很多字'.repeat(20)}</b></td><td nowrap><i>104.5</i></td></tr></table>
    <table width="790" cellpadding="9"><tr><td><b>${'很多字'.repeat(20)}</b><table border="1">${sizes('>')}</table></td></tr></table>
    <table width="750"><tr><td><p style="position: relative"><img src="/web/pictures/logo.webp" width="750">
      <a style="position: absolute; left: 600px">立即购买</a></p><b>${'很多字'.repeat(20)}</b></td></tr></table>`)
  const text = page.locator('.rich-text')
  await text.locator('i').first().waitFor()
  // The window grows and shrinks again, so a table that was fitted once has to be fitted anew both
  // ways.
  for (const width of [360, 390, 360]) {
    await page.setViewportSize({ width, height: 800 })
    await expect.poll(() => text.locator('i').evaluateAll(parts => parts.filter(part => {
      const isBroken = part.textContent === '104.5' && part.getClientRects().length > 1
      // Counts figures that break into two lines or end beyond their frame; poll waits until none
      // is left.
      return isBroken || part.getBoundingClientRect().right > part.closest('.frame')!.getBoundingClientRect().right
    }).length)).toBe(0)
  }
  for (const words of await text.locator('b').all()) {
    const [right, height] = await words.evaluate(words => [words.getBoundingClientRect().right, words.getClientRects()[0]!.height])
    expect(right).toBeLessThan(360)
    // The words around the tables must not be shrunk along with them, so their lines stay higher
    // than 14 px.
    expect(height).toBeGreaterThan(14)
  }
})

test('a missing picture makes no table wider than the phone', async () => {
  const picture = '<img src="/web/pictures/missing.webp" width="750" height="450" alt="">'
  await openDescribed(`<table width="750"><tr><td>${picture}<b>${'很多字'.repeat(20)}</b></td></tr></table>`)
  // The mark shows that the picture has failed, and only then is the width worth measuring.
  await page.locator('.rich-text [data-broken]').waitFor({ state: 'attached' })
  expect((await page.locator('.rich-text b').boundingBox())!.width).toBeLessThan(390)
})

test('links over a picture in a table, coloured grounds and small signs keep their shape', async () => {
  const picture = '<img src="/web/pictures/logo.webp" width="790">'
  const square = 'width: 28px; height: 28px'
  await openDescribed(`<table width="790">
      <tr><td style="position: relative">${picture}<a href="/" style="position: absolute; top: 9px; ${square}">&nbsp;</a></td></tr>
      <tr><td>${picture}<div style="background: red; ${square}"></div></td></tr>
    </table>
    <b style="display: inline-block; min-width: 28px; height: 28px">1</b>
    <div style="display: flex"><b style="${square}">2</b><p>${'步骤'.repeat(40)}</p></div>
    <table><tr><td><img src="/web/pictures/logo.webp" style="${square}"></td>${`<td>${'步骤'.repeat(40)}</td>`.repeat(2)}</tr></table>`)
  // Five parts match: the link, the coloured ground, both signs and the small picture. Each was
  // given 28 by 28 px, and a link or sign that scaled with the table would differ.
  const parts = page.locator('.rich-text').locator('a, td div, b, img[style]')
  await parts.last().waitFor()
  expect(await parts.evaluateAll(parts => parts.map(part => {
    const { width, height } = part.getBoundingClientRect()
    return [width, height]
  }))).toEqual(Array(5).fill([28, 28]))
})

test.each([
  ['coloured boxes', 180, '<table><tr>', '<td><div style="height: 180px; background: red">', 3],
  ['a narrow column', 80, '', '<div style="float: left; width: 15%">', 1],
  ['a column beside words', 80, `<div style="display: flex; align-items: start"><p>${'字'.repeat(99)}</p>`, '<div>', 1],
])('pictures in %s leave no holes there, and cover nothing beside it', async (_, size, row, column, count) => {
  const picture = `<img src="/web/pictures/logo.webp" style="width: ${size}px; height: ${size}px">`
  await openDescribed(row + `${column}${picture}</div>`.repeat(count))
  await expect.poll(() => page.locator('.rich-text img').evaluateAll(pictures => pictures.map(picture => {
    const [{ width, height }, around] = [picture.getBoundingClientRect(), picture.parentElement!.getBoundingClientRect()]
    // Adds up by how much the box around a picture differs from it in width and height. A hole
    // left beside or below it makes the sum larger than 0.
    return Math.round(Math.abs(around.width - width) + Math.abs(around.height - height))
  }))).toEqual(Array(count).fill(0))
})

test.each([
  ['', ''], ['width="790" height="800"', 'height="400"'], ['style="width: 790px; height: 800px"', 'style="height: 400px"'],
  ['width="790" height="800" background="/ground.png"', 'height="400" style="background: url(/ground.png)"'],
])('a picture that was cut in slices stays whole in a table with %j and rows with %j', async (table, row) => {
  const picture = (width: number) =>
    `<img ${row && `width="${width}"`} src="data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' width='${width}' height='400' />">`
  const slices = `<tr ${row}><td ${row}>${picture(150)}&nbsp;<br></td><td>${picture(400)}</td><td>${picture(240)}</td></tr>`
  // The slices are 150 + 400 + 240 = 790 wide and two rows of 400 are 800 high, just the size that
  // the table states in the cases where it states one.
  await openDescribed(`<table ${table} cellspacing="0" cellpadding="0">${slices.repeat(2)}</table>`)
  const whole = page.locator('.rich-text table')
  await expect.poll(() => whole.locator('.coming').count()).toBe(0)
  const covered = await whole.evaluate(table => {
    const areaOf = ({ clientWidth, clientHeight }: Element) => clientWidth * clientHeight
    // The areas of the pictures are summed and divided by that of the table. A seam between slices
    // takes away from the sum, so only a picture without gaps comes to 1.
    return [...table.querySelectorAll('img')].reduce((sum, picture) => sum + areaOf(picture), 0) / areaOf(table)
  })
  expect(covered).toBeCloseTo(1)
})

test('the pictures of a long description load as the shopper comes to them; those that no phone can load take no room', async () => {
  let asked = 0
  await page.route(/photo-\d+/, async route => {
    asked++
    await route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg" width="800" height="1200" />' })
  })
  // Addresses that lead into somebody's own computer or a closed tab, and elements without an
  // address: no phone can load these.
  const lost = '<img src="file:///C:/1.png"><img src="blob:https://mall.example/1"><img><video src="blob:https://mall.example/2"></video>'
  const ways = ['src="data:," data-src', 'src', 'data-src']
  // The three ways take turns: photo 0 has a placeholder with the real address beside it, photo 1
  // the usual attribute, photo 2 only the one for late loading.
  await openDescribed(lost + Array.from({ length: 40 }, (_, at) => `<img ${ways[at % 3]}="/photo-${at}">`).join(''))
  await expect.poll(() => asked).toBeGreaterThan(0)
  await page.waitForTimeout(1000)
  expect(asked).toBeLessThan(10)
  // Exactly the forty photos are left, so the elements that can't load were taken out of the text.
  expect(await page.locator('.rich-text').locator('img, video').count()).toBe(40)
  await page.locator('.rich-text img').last().scrollIntoViewIfNeeded()
  // 800 by 1200 gives 585 px of height at 390 px of width; more than 500 shows that the last photo
  // has come and fills the row.
  await expect.poll(() => page.locator('.rich-text img').last().evaluate(picture => picture.clientHeight)).toBeGreaterThan(500)
})

test('a film in a text can be started after it was lost, whichever way the text names it', async () => {
  const url = '/web/pictures/video/tea.mp4'
  let lost = 0
  // The first two requests fail, one for each film, and those that follow go through.
  await page.route(/tea\.mp4/, route => lost++ < 2 ? route.abort() : route.continue())
  await openDescribed(`<video src="${url}"></video><video><source src="${url}?2"></video>`)
  await expect.poll(() => lost).toBe(2)
  const films = page.locator('.rich-text video')
  // State 1 means that a source has been chosen and nothing is being loaded, so a film that gave
  // up for lack of a source would show another number.
  await expect.poll(() => films.evaluateAll((films: HTMLVideoElement[]) => films.map(({ networkState }) => networkState))).toEqual([1, 1])
  // Play settles only once a film runs, and rejects if it can't. Muted films may start without a
  // tap.
  await films.evaluateAll((films: HTMLVideoElement[]) => Promise.all(films.map(film => Object.assign(film, { muted: true }).play())))
})

test('words in sight stay there when a picture comes above them, also where the browser doesn\'t see to that', async () => {
  let arrive = () => {}
  const held = new Promise<void>(done => { arrive = done })
  await page.route('**/late', async route => {
    await held
    await route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg" width="800" height="2000" />' })
  })
  await openDescribed(`<img src="/late"><p>茶</p>${'<p>很多字</p>'.repeat(50)}`)
  await page.addStyleTag({ content: '* { overflow-anchor: none }' })
  await page.evaluate(() => { CSS.supports = () => false })
  const words = page.locator('.rich-text p').first()
  // Moves the words to the upper edge, so the picture that is still to come lies wholly above what
  // the shopper reads.
  await words.evaluate(words => { words.closest('.screen')!.scrollTop += words.getBoundingClientRect().top })
  const place = async () => (await words.boundingBox())!.y
  const before = await place()
  arrive()
  await page.locator('.coming').waitFor({ state: 'detached' })
  // At 390 px of width the picture is 975 px high, yet the words may move by less than 5 px.
  expect(await place()).toBeCloseTo(before, -1)
})

test('leaving the login opens the home page, also by the browser\'s back button', async () => {
  await open('/pages/order/order')
  // Orders need a login, which opens in their place.
  await expect.poll(title).toBe('登录')
  await page.goBack()
  await page.waitForFunction(() => location.hash.startsWith('#/pages/index/index'))
  await expect.poll(title).toBe('Tessamo 生活馆')
})

test.each([['收藏', '商品详情'], ['购物车', 'Tessamo 生活馆']])(
  'whoever has tapped %s and goes back before the login has come gets none until the next tap', async (name, left) => {
    let arrive = () => {}
    const held = new Promise<void>(done => { arrive = done })
    // The code of the login page is held back, which leaves time to go back before it shows.
    await page.route(/assets\/login-.*js$/, async route => { await held; await route.continue() })
    await open('/pages/goods/goods?id=1')
    const wish = button(page, name)
    await wish.click()
    await page.getByLabel('返回').click()
    arrive()
    await page.waitForTimeout(1000)
    // The code has arrived by now, but the shopper has gone on, so no login may open over the page
    // they are on.
    expect(await title()).toBe(left)
    // Sent straight to the button, whatever may cover it, since a click would wait for a popup to
    // go.
    await wish.dispatchEvent('click') // a popup may have come up before it
    await expect.poll(title).toBe('登录')
  },
)

test('a sheet that stays open below another page leaves it the back button', async () => {
  await logIn(page, shop.url)
  await open('/pages/goods/goods?id=1')
  await seen(page, '加入购物车').click()
  const sheet = page.locator('.van-popup').filter({ visible: true })
  await sheet.waitFor()
  await page.evaluate(() => { location.hash = '/pages/search/search' })
  await expect.poll(title).toBe('搜索')
  await page.goBack()
  await expect.poll(title).toBe('商品详情')
  // The step back was meant for the search page, and the sheet beneath it is still open. The next
  // step closes the sheet.
  await sheet.waitFor()
  await page.goBack()
  await sheet.waitFor({ state: 'hidden' })
  expect(await title()).toBe('商品详情')
  // The search still lies ahead in the history after the sheet has closed, and coming back from it
  // finds the goods without trouble.
  await page.goForward()
  await expect.poll(title).toBe('搜索')
  await page.goBack()
  await expect.poll(title).toBe('商品详情')
  expect(await page.title()).toBe('粗陶手冲咖啡杯 240ml') // so that tabs can be told apart
})

test('the client runs where the browser forbids storage', async () => {
  // Even reading the property throws here, as it does in browsers where storage is forbidden. The
  // script runs before those of the client.
  await page.addInitScript(() => Object.defineProperty(window, 'localStorage', { get() { throw new DOMException('', 'SecurityError') } }))
  await logIn(page, shop.url)
  await open('/pages/user/user')
  await seen(page, '林小满').waitFor()
})

test('an address from outside cannot bring a login along', async () => {
  await open('/pages/login/forget?access_token=stolen&x=1')
  // Only the token is taken out; the other parameter stays.
  expect(await page.evaluate(() => location.hash)).toBe('#/pages/login/forget?x=1')
  // %61 stands for the letter a, so the name has to be recognised after decoding, too. Nothing
  // else follows, and the question mark goes as well.
  await page.evaluate(() => { location.hash = '/pages/login/login?%61ccess_token=stolen' })
  await expect.poll(() => page.evaluate(() => location.hash)).toBe('#/pages/login/login')
})

test.each([
  ['/', '专享优惠券'],
  ['/pages/no/such', '没有找到这个页面'],
  ['/pages/cart/cart-line', '没有找到这个页面'],
  ['/pages/goods/goods?id=%E0%A4%A&&=&x', undefined],
])('a broken address %s never leaves an empty screen', async (address, text) => {
  const faults: string[] = []
  page.on('pageerror', error => faults.push(String(error)))
  await open(address)
  // The last case has no text to look for: its escape breaks off halfway, which decodeURIComponent
  // rejects. There it is enough that something shows and no script fails.
  if (text) await seen(page, text).waitFor()
  expect(faults).toEqual([])
})

test('upright and flat photos leave the cards of a list their shape', async () => {
  let sides = [0, 0]
  await page.route('**/pictures/goods/**', route => {
    // Upright and flat take turns: the first request finds 0 and gets 300 by 900, the next finds
    // 300 and gets 900 by 300, then it starts over.
    sides = [[300, 900], [900, 300]][Number(sides[0] === 300)]!
    const body = `<svg xmlns="http://www.w3.org/2000/svg" width="${sides[0]}" height="${sides[1]}"/>`
    return route.fulfill({ body, contentType: 'image/svg+xml' })
  })
  await open('/pages/list/list')
  const shapes = () => page.locator('.cover').evaluateAll(covers => covers.slice(0, 4).map(cover => {
    const { width, height } = cover.getBoundingClientRect()
    // Until a picture has loaded its natural width is 0. The word in place of a number keeps the
    // poll waiting, so that an empty square can't pass.
    return cover.querySelector('img')!.naturalWidth ? Math.round(width - height) : 'no picture'
  }))
  await expect.poll(shapes).toEqual([0, 0, 0, 0])
})

test('what a first visit has missed of the tab bar comes while its page stays open, the number on the cart, too', async () => {
  const [bar, cart] = ['**default/navbar**', '**cart/list**']
  for (const question of [bar, cart]) await page.route(question, route => route.abort())
  await logIn(page, shop.url)
  // Time for the first attempts to fail, so that what comes later has been asked for again.
  await page.waitForTimeout(1000)
  await page.unroute(bar)
  await page.locator('.navbar').waitFor({ timeout: 60_000 })
  await page.waitForTimeout(3000)
  // The bar is on show while the cart's number is still missing. It has to follow by itself,
  // without another page being opened.
  await page.unroute(cart)
  await page.locator('.navbar b').waitFor()
})

test('a page that is a tab ends above the tab bar', async () => {
  const navs = ['/pages/index/index', '/pages/shop/shop', '/pages/video/video-list'].map(new_url => ({ new_url, text: new_url }))
  await page.route('**default/navbar**', route => route.fulfill({ json: { code: 0, data: { navs } } }))
  for (const { new_url } of navs.slice(1)) {
    await page.goto('about:blank')
    await open(new_url)
    await page.locator('.navbar').waitFor()
    const distance = () => page.evaluate(() => {
      const screen = document.querySelector('.screen')!
      screen.scrollTop = screen.scrollHeight
      const end = [...screen.querySelectorAll('.end')].find(({ textContent }) => textContent === '没有更多了')
      // The space between the end of the list and the bar, with the page scrolled down fully.
      // Without the words at the end there is no number yet, and the poll goes on.
      return end && screen.querySelector('.navbar')!.getBoundingClientRect().top - end.getBoundingClientRect().bottom
    })
    // One pixel is left for rounding; a list that ran on below the bar would give a clearly
    // negative number.
    await expect.poll(distance).toBeGreaterThan(-1)
  }
})
