// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { orders, payOrder } from '../../../../demo/order-book.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'

const text = () => document.querySelector('.page')!.textContent!

/**
 * Answers the modal that is first in line after checking its text. An answered one leaves the
 * list, so calls in a row meet one modal after the other.
 */
async function answer(content: string, confirm = true): Promise<void> {
  expect(feedback.modals[0]?.content).toBe(content)
  feedback.modals[0]!.answer(confirm)
  await settled()
}

const [lin, clerk] = ['lin', 'clerk'].map(name => shoppers.find(({ username }) => username === name)!)

test('a card that came with a paid order is over once a clerk has taken it', async () => {
  // Paying the order with the coffee beans is what brings the card. It happens before the page
  // opens, so the first load already has it.
  payOrder(orders.find(({ state, lines }) => state === 0 && lines.some(({ name }) => name.includes('咖啡豆')))!, 'WECHAT_PAY')
  logIn(openSession(lin!))
  await openClient('/pages/card/card')
  const card = document.querySelector('article')!
  expect(card.textContent).toContain('手冲体验课')
  card.querySelector<HTMLElement>('.code')!.click()
  await settled()
  expect(document.querySelector<HTMLImageElement>('.window img')!.src).toContain('data:image')

  const { access_token } = openSession(clerk!)
  // The clerk takes card 703 by a request of their own, of which the open page learns nothing. It
  // still lists the card until closing the code's window makes it load again.
  await fetch(`/web/index.php?r=api/user/card-clerk&user_card_id=703&access_token=${access_token}`)
  expect(text()).toContain('春茶品鉴会')
  document.querySelector<HTMLElement>('.window img')!.click()
  await settled()
  expect(text()).not.toContain('春茶品鉴会')

  logIn(openSession(clerk!))
  // The scene begins with 704 but goes on with words. Reading only the leading digits would ask
  // about a real card, so the whole text has to be refused.
  await openClient('/pages/card-clerk/card-clerk?scene=704%20%E5%B7%B2%E9%80%80')
  await answer('这不是卡券的二维码') // no words of a link stand in the question
  const opened = '/pages/card-clerk/card-clerk?scene=704'
  await openClient(opened)
  // Saying no leads home and leaves the card as it was, so the same link can ask again below.
  await answer('卡券 704 是否核销？', false)
  await soon(() => expect(currentPage()!.route).toBe('pages/index/index'))
  await openClient(opened)
  await answer('卡券 704 是否核销？')
  await answer('核销成功')
  await soon(() => expect(currentPage()!.route).toBe('pages/index/index'))

  logIn(openSession(lin!))
  await openClient('/pages/card/card')
  expect(text()).not.toContain('手冲体验课')
  await openClient('/pages/card/card?status=2')
  // A match needs the name with the label of the time of use right behind it, so only cards that
  // have been taken count.
  expect(text().match(/手冲体验课使用时间：/g)).toHaveLength(2)
})
