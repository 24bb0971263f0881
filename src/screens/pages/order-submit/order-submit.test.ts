// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { ordersOf } from '../../../../demo/order-book.ts'
import { prizesOf } from '../../../../demo/prizes.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, soon, tap } from '../../../../tests/client'
import { address } from '@/core/address'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'

const text = () => currentPage()!.$el.textContent as string

test('a prize that is fetched costs nothing, whatever payment was chosen for its delivery', async () => {
  const lin = shoppers[0]!
  const { id, prize } = prizesOf(lin, 'pond').find(({ claimed }) => !claimed)!
  const goods_info = prize.type === 4 && { ...prize.gift, num: 1 }
  await openClient('/pages/login/login')
  logIn(openSession(lin))
  await openClient(address('/pages/order-submit/order-submit', { pond_id: id, goods_info }))
  await soon(() => expect(text()).toContain('运费￥10.00'))
  await tap('提交')
  await tap('余额支付')
  await tap('到店自提')
  expect(text()).not.toContain('支付方式')
  await tap('提交')
  await soon(() => expect(feedback.toast).toMatchObject({ title: '提交成功', icon: 'success' }))
  expect(ordersOf(lin)[0]).toMatchObject({ total: 0, express_price: 0, contact: { name: '林小满' } })
})
