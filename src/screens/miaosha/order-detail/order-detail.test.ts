// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { orders, state } from '../../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { address } from '@/core/address'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, goBack } from '@/platform/stack'

/**
 * Looks for the button anew until one has exactly this text, since the page it belongs to may
 * still be opening.
 */
const tap = async (text: string) => {
  const button = await soon(() => {
    const found = [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === text)
    expect(found).toBeDefined()
    return found!
  })
  button.click()
  await settled()
}
/**
 * Joins the route and the values of its options, without their names, so that one comparison
 * covers both the page and what it was opened with.
 */
const place = () => [currentPage()!.route, ...Object.values(currentPage()!.options)].join(' ')

test('the one goods of an order is exchanged under the order\'s own id', async () => {
  logIn(openSession(shoppers[0]!))
  const { id } = orders.find(order => order.kind === 'flash' && order.state === state.received && !order.commented)!
  await openClient(address('/miaosha/order-detail/order-detail', { id }))
  let posted = new URLSearchParams()
  // The body of the refund request is copied and the request still goes on to the shop. The order
  // therefore really changes there, which the later pages have to show.
  const shop = globalThis.fetch
  globalThis.fetch = (input, init) => {
    if (String(input).endsWith('order/refund')) posted = new URLSearchParams(String(init?.body))
    return shop(input, init)
  }
  await tap('申请售后')
  await soon(() => expect(place()).toBe('miaosha/order-refund/order-refund ' + id))
  await tap('换货')
  const reason = await soon(() => {
    const field = document.querySelector('textarea')
    expect(field).not.toBeNull()
    return field!
  })
  reason.value = '伞骨断了一根'
  // Setting a value from a script fires no input event, so without this one the form would not
  // learn of the text.
  reason.dispatchEvent(new Event('input'))
  await tap('提交')
  // The goods has no id of its own here, so the order's id stands in order_detail_id. Form fields
  // are text, hence String(id) and '2'.
  expect(Object.fromEntries(posted)).toMatchObject({ order_detail_id: String(id), orderType: 'MIAOSHA', type: '2', desc: '伞骨断了一根' })
  feedback.modals[0]!.answer(true)
  await soon(() => expect(place()).toBe('miaosha/order/order 4'))
  await soon(() => expect(document.querySelector('article')?.textContent).toContain('等卖家待处理'))
  // The order page was loaded before the request for exchange, so it has to show the new state on
  // return.
  goBack()
  await soon(() => expect(document.querySelector('.goods')?.textContent).toContain('已申请售后'))
})
