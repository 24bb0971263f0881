// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { decide } from '../../../demo/after-sales.ts'
import { afterSales, type AfterSale } from '../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../tests/client'
import { holdAnswers } from '../../../tests/held-shop'
import { address } from '@/core/address'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'

// The session has to be there before a page is opened, as the record belongs to this shopper.
beforeEach(() => logIn(openSession(shoppers[0]!)))
const open = (id: number) => openClient(address('/pages/order-refund-detail/order-refund-detail', { id }))
const text = () => document.querySelector('.page')!.textContent

/** Enters how the goods of a return go back, which the shop has agreed to. */
async function enterParcel(): Promise<AfterSale> {
  // Type 1 is needed, since the text awaited below is given for returns and not for exchanges.
  const request = afterSales.find(({ order, type }) => order.kind === 'mall' && order.shopper === shoppers[0]!.id && type === 1)!
  // The tests share the demo data, and an earlier one may have sent or refused this request, so it
  // is put back to undecided before the shop agrees.
  Object.assign(request, { status: 0, is_user_send: 0 })
  decide(request, true)
  await open(request.id)
  await soon(() => expect(text()).toContain('已同意退货，请及时配送'))
  await tap('请选择快递公司')
  feedback.sheets[0]!.choose(0)
  const number = document.querySelector<HTMLInputElement>('[name=express_no]')!
  number.value = 'SF1401'
  // Setting value from a script fires no event; without this one the page wouldn't learn of the
  // number.
  number.dispatchEvent(new Event('input'))
  return request
}

test('a return shows how it stands, and the shopper tells how the goods go back', async () => {
  await enterParcel()
  await tap('确认配送')
  feedback.modals[0]!.answer(true)
  await soon(() => expect(text()).toContain('快递单号：SF1401'))
})

test('a parcel without its number isn\'t told of', async () => {
  await enterParcel()
  const held = holdAnswers('order/refund-send')
  const number = document.querySelector<HTMLInputElement>('[name=express_no]')!
  // A blank counts as no number. The express company is already chosen, so the message asks for
  // the number alone.
  number.value = ' '
  number.dispatchEvent(new Event('input'))
  await tap('确认配送')
  expect(feedback.toast?.title).toBe('请填写快递单号')
  // The check comes before the request, so nothing may have reached the shop.
  expect(held).toHaveLength(0)
})

test('a parcel that the shop has noted shows although the answer got lost', async () => {
  await enterParcel()
  const held = holdAnswers('order/refund-send')
  await tap('确认配送')
  // The answer is dropped after the request was made. The page then loads the record again, and
  // that is how the number gets to be shown.
  await held[0]!.lose()
  await soon(() => expect(text()).toContain('快递单号：SF1401'))
  expect(feedback.modals[0]!.content).toContain('可能已经提交')
})

test('what the shop has decided meanwhile shows, and what was typed stays', async () => {
  const request = await enterParcel()
  // Nothing has been decided yet: loading anew replaces order_refund, while the typed number lies
  // in a field of its own and must stay.
  changed('meanwhile')
  await settled()
  expect(document.querySelector<HTMLInputElement>('[name=express_no]')!.value).toBe('SF1401')
  // The shop takes back its agreement, so the record now has to show the refusal.
  decide(request, false)
  changed('meanwhile')
  await soon(() => expect(text()).toContain('已拒绝退货'))
})

test('a record that the shop refuses doesn\'t show', async () => {
  // No record is shown for this id, so the page must say so instead of staying empty.
  await open(1)
  await soon(() => expect(text()).toContain('没有找到这张售后单'))
})
