// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { cartOf } from '../../../../demo/cart.ts'
import { couponsOf, couponStatus } from '../../../../demo/data/coupons.ts'
import { findGoods } from '../../../../demo/data/goods.ts'
import { ordersOf } from '../../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, there } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { address } from '@/core/address'
import { followPickedAddress } from '@/core/picked-address'
import { logIn } from '@/core/session'
import { listOf } from '@/core/values'
import { feedback } from '@/platform/feedback'
import { currentPage, goBack, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'

const lin = shoppers[0]!
const cup = { goods_id: 1, num: 2 }
/**
 * Builds the address of a checkout with one entry of goods for each seller, given as pairs of
 * seller and goods.
 */
const checkout = (...sellers: [mch_id: number, goods: object][]) =>
  address('/pages/new-order-submit/new-order-submit', { mch_list: sellers.map(([mch_id, goods]) => ({ mch_id, goods_list: [goods] })) })

/**
 * Pages below stay in the document, so the last screen is the one on top.
 */
const screen = () => [...document.querySelectorAll<HTMLElement>('.screen')].at(-1)!
const text = (selector: string) => screen().querySelector(selector)?.textContent?.trim()
const field = (label: string) => screen().querySelector<HTMLInputElement>(`[aria-label="${label}"]`)!

/**
 * Waits until an enabled button contains the label, since buttons appear or unlock as answers come
 * in. The label serves as message when none turns up.
 */
async function tap(label: string): Promise<void> {
  (await soon(() => {
    const button = [...screen().querySelectorAll('button')].find(({ textContent, disabled }) => !disabled && textContent!.includes(label))
    expect(button, label).toBeDefined()
    return button!
  })).click()
  await settled()
}
async function enter(label: string, value: string): Promise<void> {
  await soon(() => expect(field(label), label).toBeTruthy())
  field(label).value = value
  field(label).dispatchEvent(new Event('input'))
  await settled(0)
}
/**
 * Checks the words of the newest modal before it says yes, so that no other question is agreed to
 * by mistake.
 */
async function confirm(content: string): Promise<void> {
  await soon(() => expect(feedback.modals.at(-1)?.content).toBe(content))
  feedback.modals.at(-1)!.answer(true)
  await settled()
}

// A picked address outlives the page in storage and would decide the address of the next test.
beforeEach(async () => {
  feedback.modals.length = 0
  await openClient('/pages/login/login')
  storage.remove('PICKER_ADDRESS')
  logIn(openSession(lin))
})

test('an order of two sellers: entries outlive the address picker, and what was shown is what is paid', async () => {
  // A line of the cart whose goods belong to seller 1, so that the order has two sellers and one
  // of them sells from the cart.
  const orange = cartOf(lin).find(({ goods_id }) => findGoods(goods_id)!.mch_id === 1)!
  // Numbers copied beforehand, because the shop changes these objects in place.
  const before = { money: lin.money, integral: lin.integral, orders: ordersOf(lin).length, stock: findGoods(1)!.num }
  await openClient(checkout([0, cup], [1, { cart_id: orange.cart_id }]))
  await enter('买家留言', '请放门口')
  await tap('支付方式')
  await tap('余额支付')
  await tap('张优惠券可以使用')
  await tap('新朋友见面礼')
  await tap('收货人')
  await tap('林建国')
  await soon(() => expect(text('.address .who')).toContain('林建国'))
  // The picker covered the checkout and the price was worked out anew for the other address; the
  // note has to be there still.
  expect(field('买家留言').value).toBe('请放门口')
  expect(screen().textContent).toContain('-20元')

  // Read off the screen and then compared twice: with the amount in the question and with the
  // money that leaves the balance.
  const shown = Number(text('.bar .price')!.replace('￥', ''))
  await tap('提交')
  await confirm(`是否确定使用余额支付（￥${shown.toFixed(2)}）`)
  await soon(() => expect(currentPage()!.route).toBe('pages/order/order'))
  // New orders stand at the front, so the difference in length cuts out those just placed. There
  // is one per seller, and the note belongs to seller 0 alone.
  const placed = ordersOf(lin).slice(0, ordersOf(lin).length - before.orders)
  expect(placed.map(({ mch_id, address, content }) => [mch_id, address?.name, content])).toEqual([[1, '林建国', ''], [0, '林建国', '请放门口']])
  expect(before.money - lin.money).toBeCloseTo(shown)
  expect(before.integral - lin.integral).toBe(1100)
  expect(findGoods(1)!.num).toBe(before.stock - 2)
  expect(cartOf(lin)).not.toContain(orange)
  expect(couponsOf(lin).filter(own => own.coupon.id === 1).map(couponStatus)).toEqual([1, 1])
})

test('an order that nobody can fetch is not sent', async () => {
  await openClient(checkout([0, cup]))
  await tap('支付方式')
  await tap('货到付款')
  await tap('到店自取')
  expect(screen().querySelector('.address')).toBeNull()
  const before = ordersOf(lin).length
  // Reaches into the state of the page, because the demo shop itself offers a store and the test
  // needs it without one.
  const { mch_list: [seller] } = currentPage() as unknown as { mch_list: { shop: unknown, shop_list: unknown }[] }
  const store = seller!.shop
  // Taps submit, makes sure that no order came of it and returns the complaint. The modal is
  // popped, or the next call would read it again instead of a toast.
  const complaint = async () => {
    await tap('提交')
    expect(ordersOf(lin).length).toBe(before)
    return feedback.modals.pop()?.content ?? feedback.toast?.title
  }
  seller!.shop = false
  expect(await complaint()).toBe('请选择门店')
  seller!.shop = store
  expect(await complaint()).toBe('请填写联系人')
  await enter('联系人', '林小满')
  expect(await complaint()).toBe('请填写联系方式')
  await enter('联系电话', '13800000001')
  const { shop_list } = seller!
  // With no store to choose from, the page can't insist on one. The words of the next modal come
  // from the shop, and no order is counted for this attempt.
  Object.assign(seller!, { shop: false, shop_list: [] })
  await tap('提交')
  await confirm('请选择自提门店') // where there is no store to choose the shop decides
  Object.assign(seller!, { shop: store, shop_list })
  await tap('提交')
  await soon(() => expect(ordersOf(lin)[0]?.pay_type).toBe('HUODAO_PAY'))
  // One order in all, after every complaint above.
  expect(ordersOf(lin).length).toBe(before + 1)
  expect(ordersOf(lin)[0]).toMatchObject({ shop_id: 1, express_price: 0, contact: { name: '林小满' } })
})

test('going back while the price of a new order is on its way leaves it paid on delivery', async () => {
  // A page below the checkout gives goBack somewhere to go.
  await openClient('/pages/address/address')
  const answer = globalThis.fetch
  let tell = () => {}
  // Holds back the order details until tell is called, and cuts the answer to the submission down
  // to the order's id. The page then has to ask for the price separately, which opens the gap that
  // this test needs.
  globalThis.fetch = async (input, init) => {
    if (String(input).includes('order/detail')) await new Promise<void>(done => { tell = done })
    const reply = await answer(input, init)
    if (!String(input).endsWith('order/new-submit')) return reply
    const { data, ...rest } = await reply.json()
    return Response.json({ ...rest, data: { order_id: data.order_id } })
  }
  await navigateTo({ url: checkout([0, cup]) })
  await tap('支付方式')
  await tap('货到付款')
  const before = ordersOf(lin).length
  await tap('提交')
  await soon(() => expect(ordersOf(lin).length).toBe(before + 1))
  await settled()
  // Leaves while the details are still held; tell then releases them to a page that is no longer
  // on top.
  goBack()
  await settled()
  tell()
  await soon(() => expect(currentPage()!.route).toBe('pages/order/order'))
  expect(ordersOf(lin)[0]!.pay_type).toBe('HUODAO_PAY')
})

// The last column is the cart at the end, as goods and number. A refusal brings the three of goods
// 1 back. After a lost answer the order may exist, so they stay out, or they could be bought
// twice.
test.each([
  ['refused', async () => Response.json({ code: 1, msg: '库存不足' }), { 1: 3, 2: 1, 3: 1 }],
  ['lost', async () => { throw new TypeError('Failed to fetch') }, { 2: 1, 3: 1 }],
] as const)('the menu\'s cart leaves with its order, and comes back only if nothing can have been ordered: %s', async (_, end, left) => {
  const line = (goods_id: number, num: number) => ({ goods_id, num, attr: [], goods_name: '' + goods_id, price: '9.90' })
  // Boils the stored cart down to numbers by goods, as in the table above.
  const cart = () => Object.fromEntries(listOf((storage.get('ITEM') || {}).carGoods).map(({ goods_id, num }) => [goods_id, num]))
  storage.set('ITEM', { carGoods: [line(1, 3), line(2, 1)] })
  await openClient(checkout([0, line(1, 3)]) + '&quick=1')
  const answer = globalThis.fetch
  let tell = () => {}
  globalThis.fetch = async (input, init) => {
    if (!String(input).endsWith('order/new-submit')) return answer(input, init)
    await new Promise<void>(done => { tell = done })
    return end()
  }
  await tap('支付方式')
  await tap('货到付款')
  await tap('提交')
  // The ordered line has left while the answer is still held; what wasn't ordered stays.
  expect(cart()).toEqual({ 2: 1 })
  // The shopper adds goods 3 meanwhile. Putting back the whole cart from before the order would
  // lose them, so the refused line has to be added to the cart as it is now.
  storage.set('ITEM', { carGoods: [line(2, 1), line(3, 1)] })
  tell()
  await soon(() => expect(feedback.modals).toHaveLength(1))
  expect(cart()).toEqual(left)
})

test('goods that are gone lead back', async () => {
  await openClient('/pages/address/address')
  await navigateTo({ url: checkout([0, { cart_id: 9999 }]) })
  // No line of the cart has this id, so the shop finds nothing to sell. Agreeing to the message
  // closes the checkout.
  await confirm('商品已失效，请重新选择')
  await soon(() => expect(currentPage()!.route).toBe('pages/address/address'))
})

test('a seller whose goods have gone costs nothing and gets no order, and what was entered waits for their return', async () => {
  await openClient(checkout([0, cup]))
  // The price of the cup by itself, the yardstick for the checkout in which the second seller
  // drops out.
  const alone = await soon(() => there(text('.bar .price'), 'price'))
  await openClient(checkout([0, cup], [1, { goods_id: 33, num: 3 }]))
  await enter('买家留言', '请放门口')
  const answer = globalThis.fetch
  let gone: number[] = []
  // Empties the goods of the sellers named in gone but leaves them a postage of 8.00, which must
  // not enter the total. The list is read at each answer, so loadWithout can change it between
  // loads.
  globalThis.fetch = async (input, init) => {
    const reply = await answer(input, init)
    if (!String(input).includes('new-submit-preview')) return reply
    const { data, ...rest } = await reply.json()
    const mch_list = data.mch_list.map((seller: { mch_id: number }) =>
      gone.includes(seller.mch_id) ? { ...seller, goods_list: [], level_price: '0.00', express_price: '8.00', integral: null } : seller)
    return Response.json({ ...rest, data: { ...data, mch_list } })
  }
  const page = currentPage() as unknown as { getOrderData(): Promise<void>, mch_list: object[] }
  const loadWithout = async (...sellers: number[]) => {
    gone = sellers
    // Loads the preview again in the same page, which is how entries can outlast a seller's
    // absence.
    await page.getOrderData()
    await settled()
  }
  await loadWithout(1)
  expect(text('.bar .price')).toBe(alone)
  await tap('支付方式')
  await tap('余额支付')
  await loadWithout(0, 1)
  // With both sellers gone nothing is left to order, and the button is shut.
  expect(text('.bar .btn:disabled')).toBe('提交')
  await loadWithout(1)
  // Seller 0 is back after a load without goods, and the note is still with it.
  expect(field('买家留言').value).toBe('请放门口')
  await tap('提交')
  await confirm(`是否确定使用余额支付（${alone}）`)
  await soon(() => expect(ordersOf(lin)[0]).toMatchObject({ mch_id: 0, content: '请放门口' }))
})

test('without the postage to a new address nothing can be ordered', async () => {
  await openClient(checkout([0, cup]))
  await enter('买家留言', '请放门口')
  await tap('收货人')
  const answer = globalThis.fetch
  // Fails every request from here on, after the list of addresses has loaded, so the new preview
  // can't come.
  globalThis.fetch = async () => { throw new TypeError('Failed to fetch') }
  await tap('林建国')
  await soon(() => expect(screen().textContent).toContain('结算信息没有更新'))
  // The button that would order now reloads; ordering at the old postage is thus ruled out.
  expect(text('.bar .btn')).toBe('重新加载')
  expect(field('买家留言').value).toBe('请放门口')
  globalThis.fetch = answer
  await tap('重新加载')
  // The choice made while the shop was out of reach is kept and takes effect with the reload.
  await soon(() => expect(text('.address .who')).toContain('林建国'))
  expect(field('买家留言').value).toBe('请放门口')
})

/** Opens a checkout whose preview only tells these fields of its seller. */
async function openWithGaps(...told: string[]): Promise<void> {
  await openClient('/pages/address/address')
  const answer = globalThis.fetch
  globalThis.fetch = async (input, init) => {
    if (!String(input).includes('new-submit-preview')) return answer(input, init)
    const { data } = await (await answer(input, init)).json()
    // Sets each field of the seller to null unless it is named. The sellers then come as an object
    // with the key 2 instead of an array, so the page has to cope with both forms.
    const merchant = Object.entries(data.mch_list[0]).map(([name, value]) => [name, told.includes(name) ? value : null])
    return Response.json({ code: 0, data: { address: null, integral: null, mch_list: { 2: Object.fromEntries(merchant) } } })
  }
  await navigateTo({ url: checkout([0, cup]) })
}

test('gaps in the preview leave a checkout that works', async () => {
  await openWithGaps('mch_id', 'goods_list', 'level_price')
  await tap('到店自取')
  expect(text('.pickup .store')).toBe('暂无门店')
  // The postage is null and adds nothing; the total rests on the price of the goods.
  expect(text('.bar .price')).toBe('￥118.00')
})

test('at a total that misses goods nothing can be ordered', async () => {
  await openWithGaps('mch_id', 'goods_list', 'express_price')
  await soon(() => expect(screen().textContent).toContain('结算信息没有加载出来'))
  // The price of the goods is null here. Counting it as zero would offer them for the postage
  // alone, so no total is shown.
  expect(text('.bar .price')).toBeUndefined()
  expect(text('.bar .btn:disabled')).toBe('提交')
})

test('an address that was deleted on another phone shuts no checkout', async () => {
  await openClient('/pages/address/address')
  const answer = globalThis.fetch
  // Refuses a preview for address 99 and nothing else, so a second try without the picked address
  // succeeds.
  globalThis.fetch = async (input, init) => String(input).includes('new-submit-preview') && String(init?.body).includes('address_id=99')
    ? Response.json({ code: 1, msg: '地址不存在' }) : answer(input, init)
  storage.set('PICKER_ADDRESS', { id: 99, name: '旧' })
  await navigateTo({ url: checkout([0, cup]) })
  await soon(() => expect(text('.address .who')).toContain('林小满'))
  // The pick is forgotten without a question to the shopper, and the checkout falls back to
  // another address.
  expect([feedback.modals, storage.get('PICKER_ADDRESS')]).toEqual([[], ''])
})

test.each([
  ['answer', '漕溪北路'], ['lose', '愚园路'],
] as const)('an address that becomes the default one after another was picked takes the next order: %s', async (end, where) => {
  storage.set('PICKER_ADDRESS', { id: 3, name: '林建国' })
  await openClient('/pages/address/address')
  const held = holdAnswers('user/address-set-default')
  await tap('设为默认')
  // The name in the table is the method that ends the held request: one row delivers the answer,
  // the other loses it, and the street expected at the checkout differs.
  await held[0]![end]()
  await navigateTo({ url: checkout([0, cup]) })
  await soon(() => expect(text('.address')).toContain(where))
})

test('the picked address follows the list', () => {
  storage.set('PICKER_ADDRESS', { id: 3, name: '旧' })
  // The id comes as text here and was stored as a number; both count as the same address, whose
  // new name is taken over.
  followPickedAddress([{ id: '3', name: '新' }])
  expect(storage.get('PICKER_ADDRESS')).toMatchObject({ name: '新' })
  // An address that is missing from the list can't stay picked.
  followPickedAddress([{ id: 4 }])
  expect(storage.get('PICKER_ADDRESS')).toBe('')
})
