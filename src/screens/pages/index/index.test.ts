// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { changed } from '@/core/changes'
import { currentPage, navigateBack, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { openClient, settled, soon, tap } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'

let design: object | undefined
/** In place of a design: the server doesn't answer. */
const silence = {}
const loss = {}
const refusal = {}

/** Answers the design that a test gives, and everything else from the sample shop. */
vi.mock('../../../../demo/shop.ts', async load => {
  const real = await load<typeof import('../../../../demo/shop.ts')>()
  return { ...real, shop: async (input: URL, init?: RequestInit) => {
    if (!design || !String(input).includes('default/index')) return real.shop(input, init)
    if (design === loss) throw new TypeError('Failed to fetch')
    return design === silence ? new Promise(() => {}) : Response.json({ code: Number(design === refusal), msg: '', data: design })
  } }
})

const shown = () => document.querySelector('.screen .body')?.textContent ?? ''
const moduleList = (name: string) => ({
  status: 'index', module_list: [{ name: 'single_cat', cat_id: 1 }],
  cat_goods_cols: 2, cat_list: [{ id: 1, name, goods_list: [{ id: 1, name: '杯子' }] }],
})
const popup = { page_id: -1, status: 0, show: 1, list: [{ pic_url: 'x.webp' }] }

beforeEach(() => {
  design = undefined
  storage.remove('PAGE_INDEX_INDEX')
})
afterEach(() => { vi.useRealTimers() })

/** A countdown keeps its figure until the test lets seconds pass. */
const pass = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)

test('the stored design shows before the server answers, without its popups and the time that was left then', async () => {
  const { module_list, ...content } = moduleList('去年的货')
  const miaosha = { rest_time: 3661, times: {} }
  design = { ...content, module_list: [...module_list, { name: 'miaosha' }], miaosha, act_modal_list: [popup] }
  pass(0)
  await openClient()
  expect(shown()).toContain('去年的货')
  expect(shown()).toContain('010101')
  expect(document.querySelector('.act-modal')).toBeTruthy()

  design = silence
  await openClient()
  expect(shown()).toContain('去年的货')
  expect(document.querySelector('.act-modal')).toBeNull()
  expect(document.querySelector('.times')).toBeNull()
})

test('the time that is left shows once the network is back, where the client has started without it', async () => {
  const { module_list, ...content } = moduleList('一直在卖')
  const sale = { ...content, module_list: [...module_list, { name: 'miaosha' }], miaosha: { rest_time: 3661, times: {} } }
  design = sale
  await openClient()
  design = loss
  await openClient()
  expect(document.querySelector('.times')).toBeNull()
  design = sale
  changed('line')
  await settled()
  expect(document.querySelector('.times')).toBeTruthy()
})

test('an answer without a design leaves the home page as it was, also for the next start', async () => {
  design = moduleList('老货架')
  const page = await openClient() as Awaited<ReturnType<typeof openClient>> & { loadData(): void }
  design = { status: null, module_list: null }
  page.loadData()
  await settled()
  expect(shown()).toContain('老货架')
  design = silence
  await openClient()
  expect(shown()).toContain('老货架')
})

test('a sale is over once the home page comes without it, also for the next start, but not where an answer has no design', async () => {
  const content = { module_list: [{ name: 'miaosha' }, { name: 'nav' }], nav_icon_list: [{ name: '全部商品' }] }
  const sale = { ...content, miaosha: { rest_time: 3661, goods_list: [{ id: 1, name: '去年的杯' }] } }
  pass(0)
  for (const [answer, stands, runs] of [[sale, true, true], [{}, true, false], [content, false, false], [silence, false, false]] as const) {
    design = answer
    await openClient()
    expect(shown()).toContain('全部商品')
    expect(shown().includes('去年的杯')).toBe(stands)
    expect(shown().includes('010101')).toBe(runs)
  }
})

test('a list of modules takes the place of a list of blocks', async () => {
  const coupon_list = [{ id: 1, discount_type: 2, sub_price: '10', receive_content: '领取' }]
  design = { status: 'diy', template: [{ type: 'integral', param: { is_coupon: 1, coupon_list } }] }
  const page = await openClient() as Awaited<ReturnType<typeof openClient>> & { loadData(): void }
  await soon(() => expect(shown()).toContain('10'))
  design = moduleList('新货架')
  page.loadData()
  await settled()
  expect(shown()).toContain('新货架')
  expect(document.querySelector('.diy')).toBeNull()
})

test('the category that the shopper has turned to stays when the page loads again, and no popup comes back', async () => {
  const list = ['水果', '茶'].map(name => ({ name, goods_list: [{ name: name + '礼盒' }] }))
  const coupon_list = [{ id: 1, discount_type: 2, sub_price: '10', receive_content: '领取' }]
  const template = [{ type: 'goods', param: { is_cat: 1, name: 1, list, cat_index: 0 } }, { type: 'integral', param: { coupon_list } }]
  design = { status: 'diy', template, act_modal_list: [{ ...popup, status: 1 }] }
  await openClient()
  await soon(() => expect(shown()).toContain('水果礼盒'))
  document.querySelector<HTMLElement>('.act-modal button')!.click()
  await tap('茶')
  expect(shown()).toContain('茶礼盒')
  changed('coupons')
  await settled(100)
  expect(shown()).toContain('茶礼盒')
  expect(document.querySelector('.act-modal')).toBeNull()
})

test('the flash sale counts on when a refresh fails', async () => {
  design = { status: 'index', module_list: [{ name: 'miaosha' }], miaosha: { rest_time: '3661' } }
  pass(0)
  const page = await openClient() as Awaited<ReturnType<typeof openClient>> & { refreshDesign(): void }
  await soon(() => expect(shown()).toContain('010101'))
  design = refusal
  page.refreshDesign()
  await settled()
  pass(2)
  await soon(() => expect(shown()).toContain('010059'))
})

const goods = (name: string) => [{ name, pic: 'x.webp', page_url: '/miaosha/details/details' }]
test.each([
  ['modules', (name: string) => ({ module_list: [{ name: 'miaosha' }], miaosha: { rest_time: 1, goods_list: goods(name) } })],
  ['blocks', (name: string) => ({
    status: 'diy', template: [{ type: 'miaosha', param: { name: 1, list: [{ goods_list: goods(name) }] } }],
    time_all: { miaosha_0: { param: { list: [{ goods_list: [{ time_list: { s: '01' } }] }] } } },
  })],
])('a sale in %s gives way to the next once it has ended and the shopper sees it, which asks for no third at once', async (_, sale) => {
  design = sale('昨夜的杯')
  pass(0)
  await openClient()
  await soon(() => expect(shown()).toContain('昨夜的杯'))
  void navigateTo({ url: '/pages/search/search' })
  await soon(() => expect(currentPage()?.route).toBe('pages/search/search'))
  design = sale('今早的杯')
  pass(1)
  await settled(2500)
  expect(shown()).toContain('昨夜的杯')
  await navigateBack()
  await soon(() => expect(shown()).toContain('今早的杯'))
  design = sale('午后的杯')
  pass(1)
  await settled(2500)
  expect(shown()).toContain('今早的杯')
})

test('a view hears when the shopper turns to it and away from it, also by other pages', async () => {
  const { central } = await openClient()
  const carts = holdAnswers('cart/list')
  const cart = '/pages/cart/cart'
  central.__currentPage = cart
  await soon(() => expect(carts).toHaveLength(1))
  void navigateTo({ url: '/pages/search/search' })
  await soon(() => expect(currentPage()?.route).toBe('pages/search/search'))
  await carts[0]!.answer()
  await navigateBack()
  await soon(() => expect(carts).toHaveLength(2))
  central.__currentPage = '/pages/index/index'
  await settled()
  central.__currentPage = cart
  await soon(() => expect(carts).toHaveLength(3))
})

test('a new version is looked for once, also where the shopper turns to another view at once', async () => {
  const { central } = await openClient()
  const held = holdAnswers('default/update-app')
  central.__currentPage = '/pages/user/user'
  await soon(() => expect(held).toHaveLength(1))
  await settled(600)
  expect(held).toHaveLength(1)
})

test('"首页" leads from a design that somebody shared to the shop\'s own', async () => {
  const page = await openClient('/pages/index/index?page_id=1')
  expect(page.navigation_bar.title).toBe('送礼不费心')
  page.goHome()
  await soon(() => expect(currentPage()?.navigation_bar.title).toBe('Tessamo 生活馆'))
  expect(location.hash).toBe('#/pages/index/index')
})

test('a double tap receives a coupon once', async () => {
  await openClient()
  const held = holdAnswers('coupon/receive')
  const coupon = document.querySelector<HTMLElement>('.coupon')!
  coupon.click()
  coupon.click()
  await settled()
  expect(held).toHaveLength(1)
})

test.each([
  ['refused', refusal], ['empty', { info: '送礼' }],
])('a page whose design was %s offers to ask again', async (_, answer) => {
  design = answer
  await openClient('/pages/diy/index?page_id=1')
  await soon(() => expect(shown()).toContain('页面没有加载出来'))
  design = moduleList('新货架')
  document.querySelector<HTMLElement>('.body .btn')!.click()
  await soon(() => expect(shown()).toContain('新货架'))
})

test('gaps and wrong types in a design leave the blocks around them standing', async () => {
  const complaints = vi.spyOn(console, 'error')
  const odd = [null, 'text', {}, { goods_list: [null, { price_content: 5 }] }]
  const param = { is_cat: 1, is_goods: 1, is_coupon: 1, price: 1, time: 1, list: odd, coupon_list: odd, nav_list: [odd, null] }
  const kinds = ['goods', 'integral', 'mch', 'miaosha', 'rubik', 'time', 'video', 'topic', 'nav', 'link', 'line']
  const template = [param, 'text', null].flatMap(param => kinds.map(type => ({ type, param })))
  const end = { type: 'link', param: { name: '到底了' } }
  design = { status: 'diy', time_all: { time_0: null }, act_modal_list: [null, popup, { show: 1 }], template: [...template, end] }
  await openClient('/pages/diy/index?page_id=1')
  await soon(() => expect(shown()).toContain('到底了'))
  expect(complaints).not.toHaveBeenCalled()
  complaints.mockRestore()
})

test('lists with gaps keep their goods, each with its own countdown', async () => {
  const goods = (name: string) => ({ name, page_url: '/pages/goods/goods' })
  const list = { 1: { name: '早场', goods_list: [goods('晨杯')] }, 4: { name: '晚场', goods_list: { 2: goods('晚灯'), 5: goods('夜烛') } } }
  const times = { 2: { time_list: { m: '01' } }, 5: { time_list: { m: '05' } } }
  design = {
    status: 'diy',
    template: { 3: { type: 'miaosha', param: { list, cat_index: 4, name: 1, time: 1 } } },
    time_all: { miaosha_3: { param: { list: { 4: { goods_list: times } } } } },
  }
  await openClient('/pages/diy/index?page_id=1')
  await soon(() => expect([...document.querySelectorAll('.goods')].map(card => card.textContent)).toEqual(['01:00晚灯', '05:00夜烛']))
})

test.each([5, 6])('a design that nobody finished (%i) shows what it can', async page_id => {
  const complaints = vi.spyOn(console, 'error')
  const page = await openClient('/pages/diy/index?page_id=' + page_id)
  await settled(300) // a page is drawn in steps
  await vi.dynamicImportSettled()
  expect(page.navigation_bar.title).toMatch('还没')
  expect(shown()).not.toMatch(/undefined|null|NaN/)
  expect(complaints).not.toHaveBeenCalled()
  complaints.mockRestore()
})
