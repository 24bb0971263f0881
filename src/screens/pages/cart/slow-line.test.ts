// @vitest-environment happy-dom
import { afterAll, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { endpoints } from '../../../../demo/api/cart.ts'
import { cartOf, putIntoCart, removeFromCart } from '../../../../demo/cart.ts'
import { variantsOf } from '../../../../demo/data/goods-details.ts'
import { goodsNamed } from '../../../../demo/data/goods.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { fakePage } from '../../../../tests/fake-page'
import { goodsState } from '@/buying/goods/host'
import { goodsParts } from '@/buying/goods/operations'
import { api } from '@/core/api'
import { equip } from '@/core/main'
import { request } from '@/core/request'
import { logIn } from '@/core/session'
import { pageMethods } from '@/platform/page'
import { runHook } from '@/platform/stack'
import Cart from './cart.vue'
import { allLines, checkedLines, type CartItem } from './lines'

const lin = shoppers[0]!
/**
 * The first three are in the cart at the start of a run; the last can only get there by being
 * added on the way.
 */
const goods = ['cup', 'candle', 'tea', 'orange'].map(goodsNamed)
const longest = 6000
vi.useFakeTimers()
vi.spyOn(console, 'warn').mockImplementation(() => {})
logIn(openSession(lin))
afterAll(() => void vi.useRealTimers())

/** Numbers below 1 that look random and are the same in every run. */
function dice(seed: number): () => number {
  // The state lives in the closure, so every run with the same seed draws the same row.
  // `Math.imul` and `| 0` keep it a 32-bit integer.
  let state = seed
  return () => {
    state = Math.imul(state ^ state >>> 15, 0x2c1b3c6d) + 0x6d2b79f5 | 0
    const mixed = Math.imul(state ^ state >>> 13, 0x5bd1e995)
    // `>>> 0` makes the number unsigned, so that the quotient is at least 0 and stays below 1; an
    // index made from it can't run past the end of a list.
    return ((mixed ^ mixed >>> 15) >>> 0) / 2 ** 32
  }
}

/**
 * Query and body are merged into one record; on a name that is in both, the body wins because it
 * comes later.
 */
const fieldsOf = (input: string, init?: RequestInit): Record<string, string> =>
  Object.fromEntries([...new URL(input, 'http://localhost').searchParams, ...new URLSearchParams(String(init?.body ?? ''))])

/** A shopper does this and that while answers come late, in any order or never. Tells when the shop had another cart than was meant. */
async function shopFor(seed: number): Promise<string[]> {
  const random = dice(seed)
  const faults: string[] = []
  // The yardstick of the run, by `cart_id`: changed when the shopper does something and when the
  // shop has carried out a request, never by what the page shows.
  const meant = new Map<number, { num: number, checked: boolean }>()
  let online = false

  /** What the shop has done counts as meant, whether its answer arrives or not. */
  const follow = () => {
    const lines = cartOf(lin)
    // Only lines that have come or gone are adjusted. A number that differs is left alone, as it
    // may be a change that has not reached the shop yet, or a fault to be found.
    for (const id of meant.keys()) if (!lines.some(({ cart_id }) => cart_id === id)) meant.delete(id)
    for (const { cart_id, num } of lines) if (!meant.has(cart_id)) meant.set(cart_id, { num, checked: false })
  }
  // The shop's cart outlives a run, so what the seed before has left in it must go first.
  removeFromCart(lin, cartOf(lin).map(({ cart_id }) => cart_id))
  for (const each of goods.slice(0, 3)) putIntoCart(lin, { goods_id: each.id, num: 3, attr: variantsOf(each)[0]!.attr })
  follow()

  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    // Drawn anew for the way there and the way back, so a later request can overtake an earlier
    // one in both directions.
    const way = () => new Promise(done => setTimeout(done, online ? 1 : random() * longest))
    // One draw settles the request: below .05 it is lost before the shop acts, from .05 to .1
    // afterwards, and above that it is answered.
    const fate = online ? 1 : random()
    const fields = fieldsOf(input, init)
    const trouble = () => {
      // The same draw picks the kind of failure: .023 gives 2.3 % 2 = 0.3 and a broken connection,
      // .034 gives 1.4 and an error 500.
      if (fate * 100 % 2 < 1) throw new TypeError('Failed to fetch')
      return Response.json({ code: 500, msg: '系统错误' }, { status: 500 })
    }
    await way()
    if (fate < .05) return trouble() // before the shop has done anything
    const before = new Map(cartOf(lin).map(({ cart_id, num }) => [cart_id, num]))
    // Turned into text at once, so that an answer which arrives late tells of the cart as it was
    // when the shop acted.
    const answer = JSON.stringify(endpoints[fields.r!.replace('api/', '')]!(fields, []))
    // Goods added from a goods page raise the number of a line without a step in the cart, so the
    // difference is added to what is meant. Saves from the cart need no such thing: their steps
    // were counted when they were made. Lines that are new are left to `follow`.
    if (fields.r === 'api/cart/add-cart') for (const { cart_id, num } of cartOf(lin)) {
      const line = meant.get(cart_id)
      if (line) line.num += num - before.get(cart_id)!
    }
    follow()
    await way()
    return fate < .1 ? trouble() : new Response(answer)
  })

  const app = createApp(Cart)
  equip(app)
  let atCheckout = false
  // Nothing is opened; the run only notes that the cart wanted to go to the checkout.
  pageMethods.navigateTo = async () => { atCheckout = true }
  app.config.globalProperties.agrees = async () => true
  const cart = app.mount(document.createElement('div')) as InstanceType<typeof Cart>
  const page = fakePage(goodsState('mall'))

  // The sorting is done in place, which is harmless as the callers pass arrays made for this; the
  // order of lines is not compared.
  const text = (lines: Pick<CartItem, 'cart_id' | 'num' | 'checked'>[]) => lines
    .sort((one, other) => Number(one.cart_id) - Number(other.cart_id))
    .map(({ cart_id, num, checked }) => `${cart_id}: ${num} ${checked}`).join()
  const compare = (when: string) => {
    // The ticks are therefore taken from `meant`, and for the shop only lines and numbers can
    // differ.
    const server = text(cartOf(lin).map(line => ({ ...line, checked: meant.get(line.cart_id)?.checked }))) // it keeps no ticks
    const shown = text(allLines(cart))
    const wanted = text([...meant].map(([cart_id, line]) => ({ cart_id, ...line })))
    if (server !== wanted || shown !== wanted) faults.push(`${seed} ${when}: meant ${wanted}, shown ${shown}, bought ${server}`)
  }
  const wait = (most: number) => vi.advanceTimersByTimeAsync(random() * most)
  // The clock is faked, so simply awaiting work that waits for a timer would hang. Time is pushed
  // on in steps until the work is done.
  const end = async (work: Promise<unknown>) => {
    let ended = false
    void work.then(() => { ended = true })
    while (!ended) await vi.advanceTimersByTimeAsync(100)
  }
  const show = (covered: boolean) => {
    // Set before the hook runs, so that the hook finds the cart already covered or uncovered.
    cart.covered = covered
    runHook(cart, covered ? 'onHide' : 'onShow')
  }
  const tick = (line: CartItem) => {
    cart.cartCheck(line)
    // The tick is read back from the line after `cartCheck`, so a tick that the cart refuses is
    // not expected either.
    const own = meant.get(Number(line.cart_id))
    if (own) own.checked = Boolean(line.checked)
  }
  const step = (line: CartItem, by: 'cartAdd' | 'cartLess') => {
    const before = Number(line.num)
    cart[by](line)
    const own = meant.get(Number(line.cart_id))
    // Counts what the line really gained or lost: a step refused at one or at the stock adds 0.
    if (own) own.num += Number(line.num) - before
  }
  // The shares add up to 1. The draw is lowered by one share after another, and the first to bring
  // it below 0 is done: .55 leaves .25, then .05, then falls below, which is a tick.
  const does: [share: number, (line: CartItem) => unknown][] = [
    [.3, line => step(line, 'cartAdd')],
    [.2, line => step(line, 'cartLess')],
    [.1, tick],
    [.25, async () => {
      show(true)
      await wait(3000)
      if (random() < .6) {
        const { id, num } = goods[Math.floor(random() * goods.length)]!
        Object.assign(page, { goods: { id, num, price: 10, attr: [] }, show_attr_picker: true })
        await end(goodsParts.addCart.call(page))
        await wait(3000)
      }
      show(false)
    }],
    [.1, async line => {
      // With nothing ticked there would be nothing to submit.
      if (!checkedLines(cart).length) tick(line)
      atCheckout = false
      await end(cart.cartSubmit())
      // A submit that did not get through proves nothing about the checkout, so nothing is
      // compared.
      if (!atCheckout) return
      compare('at the checkout')
      show(true)
      await wait(longest)
      // Compared again after a while, because late answers must not alter what has been handed to
      // the checkout.
      compare('later at the checkout')
      show(false)
    }],
    [.05, async line => {
      cart.cartEdit()
      // Ticks to buy end when editing starts. The tick below goes straight to the cart and not
      // through `tick`, since it is meant for deletion; the line leaves `meant` once the shop has
      // deleted it.
      for (const each of meant.values()) each.checked = false
      cart.cartCheck(line)
      await cart.cartDelete()
      await vi.advanceTimersByTimeAsync(30_500)
      cart.cartDone()
    }],
  ]

  show(false)
  for (let count = 0; count < 12; count++) {
    await wait(random() < .3 ? 2 * longest : 2000)
    const lines = allLines(cart)
    let which = random()
    // An empty or unloaded cart gives no line here, and the turn passes with nothing but waiting.
    const line = lines[Math.floor(random() * lines.length)]
    if (line) await does.find(([share]) => (which -= share) < 0)?.[1](line)
  }
  show(true)
  // Whatever is still on its way gets time to arrive or fail before the connection turns reliable.
  // One more look at the cart must then set everything right.
  await vi.advanceTimersByTimeAsync(60_000)
  online = true
  show(false)
  await vi.advanceTimersByTimeAsync(1000)
  compare('in the end')
  app.unmount()
  return faults
}

test('whatever gets late or lost, the shop has the cart that was meant', async () => {
  const faults: string[] = []
  // The seed stands at the start of a fault, so a failing run can be repeated alone.
  for (let seed = 1; seed <= 300; seed++) faults.push(...await shopFor(seed))
  expect(faults).toEqual([])
})

/** Opens the cart of a shop that answers the questions with these numbers, and no others. */
async function openCart(...answered: number[]) {
  const asked: string[] = []
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) => {
    const fields = fieldsOf(input, init)
    const route = fields.r!.replace('api/', '')
    // `push` returns the new length, so the questions are numbered from 1. One that isn't listed
    // gets a promise that never settles, as with a server that hangs.
    return answered.includes(asked.push(route))
      ? Promise.resolve(Response.json(endpoints[route]!(fields, [])))
      : new Promise(() => {})
  })
  const app = createApp(Cart)
  equip(app)
  const cart = app.mount(document.createElement('div')) as InstanceType<typeof Cart>
  const show = async () => {
    cart.covered = false
    runHook(cart, 'onShow')
    await vi.advanceTimersByTimeAsync(100)
  }
  const leave = () => {
    cart.covered = true
    runHook(cart, 'onHide')
  }
  await show()
  return { asked, cart, show, leave, close: () => app.unmount() }
}

test('whoever turns again to a cart whose first list hangs gets it, and once', async () => {
  const { asked, cart, show, leave, close } = await openCart(2)
  expect(cart.loaded).toBe(false)
  leave()
  await show()
  expect(cart.loaded).toBe(true)
  await vi.advanceTimersByTimeAsync(60_000)
  // The minute before this leaves room for a repeated question, which would show up as a third
  // entry.
  expect(asked).toEqual(['cart/list', 'cart/list'])
  close()
})

test('a cart that was left as it was holds up nothing that is put into it', async () => {
  const { asked, show, leave, close } = await openCart(1)
  for (let look = 0; look < 3; look++) {
    leave()
    await show()
  }
  leave()
  request('client', { url: api.cart.add_cart, inTurn: () => ({}) })
  await vi.advanceTimersByTimeAsync(20_000)
  // Of the four looks, the first was answered and the second hangs; the others ask nothing more,
  // and the goods still get through to the shop.
  expect(asked).toEqual(['cart/list', 'cart/list', 'cart/add-cart'])
  close()
})

test('what is ticked stays so however long the shopper rests and wherever they look meanwhile, and keeps no shop busy', async () => {
  // The numbers 0 to 19, so the first nineteen questions are answered; 0 matches none.
  const { asked, cart, show, leave, close } = await openCart(...Array(20).keys())
  const ticked = () => checkedLines(cart).map(({ cart_id }) => cart_id)
  cart.cartCheck(allLines(cart)[0]!)
  const chosen = ticked()
  await vi.advanceTimersByTimeAsync(120_000)
  cart.cartAdd(allLines(cart)[0]!)
  await vi.advanceTimersByTimeAsync(120_000)
  expect(ticked()).toEqual(chosen)
  leave()
  await vi.advanceTimersByTimeAsync(1000)
  const before = asked.length
  await show()
  expect(ticked()).toEqual(chosen)
  await vi.advanceTimersByTimeAsync(600_000)
  // Ten minutes in an open cart bring no question beyond the one list asked for on return.
  expect(asked.slice(before)).toEqual(['cart/list'])
  close()
})

// The columns are the questions answered, the numbers left in the shop and the questions asked.
// The cup starts at 1 and the phone adds one; the cart's own step makes it 3, except in the last
// row, where the list hangs and the change is not sent.
test.each([
  ['before a change', [1, 2, 3], [3], ['cart/list', 'cart/list', 'cart/cart-edit']],
  ['after a change', [1, 2, 3], [3], ['cart/list', 'cart/list', 'cart/cart-edit']],
  ['before a change that waits for news of that', [1], [2], ['cart/list', 'cart/list']],
])('what a phone does to a cart that lies open on a computer stays: %s there', async (when, answered, numbers, questions) => {
  const [cup, candle] = goods.map(each => ({ goods_id: each.id, num: 1, attr: variantsOf(each)[0]!.attr }))
  removeFromCart(lin, cartOf(lin).map(({ cart_id }) => cart_id))
  for (const each of [cup!, candle!]) putIntoCart(lin, each)
  const { asked, cart, leave, close } = await openCart(...answered)
  const phone = async () => {
    await vi.advanceTimersByTimeAsync(300_000)
    putIntoCart(lin, cup!)
    // Taking out the second line shows that a save from the computer doesn't bring it back.
    removeFromCart(lin, [cartOf(lin)[1]!.cart_id])
  }
  if (when.startsWith('before')) await phone()
  cart.cartAdd(cart.cart_list[0]!)
  await vi.advanceTimersByTimeAsync(100)
  if (when.startsWith('after')) await phone()
  // The document counts as hidden while the cart is left, and only for that long.
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  leave()
  await vi.advanceTimersByTimeAsync(100)
  hidden.mockRestore()
  expect([cartOf(lin).map(({ num }) => num), asked]).toEqual([numbers, questions])
  close()
  await vi.advanceTimersByTimeAsync(20_000) // the next cart waits for no answer of this one
})

test('what is ticked to be deleted is never saved as what is ticked to be bought, however long the cart lies open', async () => {
  const { asked, cart, close } = await openCart(1, 2)
  cart.cartEdit()
  cart.cartCheck(allLines(cart)[0]!)
  await vi.advanceTimersByTimeAsync(70_000)
  // No `cart/cart-edit` among the questions means that the tick was not sent, and the line is
  // still ticked after the second list.
  expect([asked, checkedLines(cart)]).toEqual([['cart/list', 'cart/list'], [allLines(cart)[0]]])
  close()
})
