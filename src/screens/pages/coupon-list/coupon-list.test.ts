// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, soon } from '../../../../tests/client'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { navigateTo } from '@/platform/stack'

interface Offer { id: number, discount_type: number, is_receive: number }

test('a coupon that the shopper has got elsewhere, or without hearing of it, is no longer offered', async () => {
  await openClient()
  const shopper = openSession(shoppers[1]!)
  logIn(shopper)
  await openClient('/pages/coupon-list/coupon-list')
  const buttons = () => [...document.querySelectorAll<HTMLElement>('.receive')]
  await soon(() => expect(buttons().length).toBeGreaterThan(1))
  const open = buttons().length

  const shop = globalThis.fetch
  // Asks the shop directly with the shopper's token and so past the page, whose list goes on
  // offering a coupon that has been received meanwhile.
  const ask = async (question: string) =>
    (await shop(`/web/index.php?r=api/${question}&access_token=${shopper.access_token}`)).json()
  const { data } = await ask('default/coupon-list')
  // The first coupon of type 2 that is still open has to be the one behind the page's first
  // button, as that button is tapped next.
  const first = data.list.find(({ discount_type, is_receive }: Offer) => discount_type === 2 && !is_receive)
  await ask('coupon/receive&id=' + first.id)
  buttons()[0]!.click()
  await soon(() => expect(feedback.toast?.title).toBe('您已经领过这张券了'))
  await soon(() => expect(buttons()).toHaveLength(open - 1))

  // The request reaches the shop and only its answer is lost. The coupon is thus received although
  // the page sees a failure, and its button must go all the same, which leaves two fewer than at
  // the start.
  globalThis.fetch = async (input, init) => {
    const answer = await shop(input, init)
    if (String(input).includes('coupon/receive')) throw new TypeError('Failed to fetch')
    return answer
  }
  buttons()[0]!.click()
  await soon(() => expect(buttons()).toHaveLength(open - 2))
})

test('where there are coupons by rate only, which aren\'t offered here, the page says that there are none', async () => {
  await openClient()
  // The only coupon is of type 1, so the list isn't empty, yet nothing in it can be shown.
  globalThis.fetch = () => Promise.resolve(Response.json({ code: 0, data: { list: [{ id: 1, discount_type: 1, discount: 8.5 }] } }))
  await navigateTo({ url: '/pages/coupon-list/coupon-list' })
  await soon(() => expect(document.body.textContent).toContain('暂无优惠券'))
})
