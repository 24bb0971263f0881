import { countFrames, draw, middle, shop, slowPhone } from './slow-phone.mjs'

/** Runs in the browser before the client: the sample shop's goods, over and over. */
const enlarge = () => {
  const ask = window.fetch
  const answers = {
    /** 3,000 goods, the last ones ten at a time. */
    'default/goods-list': ({ data }, page) => ({ ...data, page_count: 7, list: more(data.list, page === 1 ? 2940 : 10) }),
    /** 100 categories of 12 goods. */
    'default/cat-goods-list': ({ data }) => ({
      list: Array.from({ length: 100 }, (_, at) => ({ id: at + 1, name: '第' + (at + 1) + '类', goods: more(data.list[0].goods, 12) })),
    }),
  }
  const more = (goods, count) => Array.from({ length: count }, (_, at) => goods[at % goods.length])
  window.fetch = async (address, options) => {
    const name = Object.keys(answers).find(name => String(address).includes(name))
    if (!name) return ask(address, options)
    const url = new URL(address, location)
    const page = Number(url.searchParams.get('page') || 1)
    url.searchParams.delete('page')
    const answer = await (await ask(url, options)).json()
    return Response.json({ ...answer, data: answers[name](answer, page) })
  }
}

async function open(route, ready) {
  const phone = await slowPhone()
  await phone.page.addInitScript(enlarge)
  await phone.page.goto(shop.url + '#' + route)
  await phone.page.locator(ready).first().waitFor({ timeout: 120_000 })
  await phone.page.waitForTimeout(3000)
  return phone
}

/** Milliseconds of the processor's own time until the browser has nothing left to do. */
async function work({ page, session }, act) {
  const spent = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
  }
  const before = await spent()
  await act()
  await page.waitForTimeout(1500)
  return await spent() - before
}

/** A list of 3,000 goods: what its next ten cost, and how it moves under a finger. */
export async function measureList() {
  const phone = await open('/pages/list/list?cat_id=1', '.goods')
  const { page, session } = phone
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const end = () => page.evaluate(() => {
    const screen = document.querySelector('.screen')
    screen.scrollTop = screen.scrollHeight
  })
  await end()
  await page.waitForTimeout(3000)
  const more = []
  while (more.length < 5) more.push(await work(phone, end))
  const still = await work(phone, async () => {})
  await page.evaluate(() => { document.querySelector('.screen').scrollTop = 30_000 })
  await page.waitForTimeout(1000)
  const frames = await countFrames(page, () => draw(phone, 4000, time => ({ x: 195, y: 780 - time })))
  const goods = await page.locator('.goods').count()
  await page.close()
  return { goods, more: middle(more) - still, ...frames }
}

/** A menu of 100 categories: what a tap on a name costs, how far from its heading it lands, and how the menu moves under a finger. */
export async function measureMenu() {
  const phone = await open('/pages/cat/index', '.cat-item')
  const { page } = phone
  const tap = name => page.evaluate(async name => {
    const start = performance.now()
    document.querySelectorAll('.cat-item')[name].click()
    await new Promise(requestAnimationFrame)
    await new Promise(done => setTimeout(done))
    return performance.now() - start
  }, name)
  const taps = []
  let off = 0
  for (const name of [3, 9, 30, 60, 98, 20]) {
    taps.push(await tap(name))
    await page.waitForTimeout(2000)
    const away = await page.evaluate(name => {
      const topOf = element => element.getBoundingClientRect().top
      return Math.abs(topOf(document.querySelectorAll('.content h2')[name]) - topOf(document.querySelector('.content')))
    }, name)
    off = Math.max(off, away)
  }
  const frames = await countFrames(page, () => draw(phone, 4000, time => ({ x: 300, y: 780 - time })))
  await page.close()
  return { tap: middle(taps), off, ...frames }
}
