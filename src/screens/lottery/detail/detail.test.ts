// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { address } from '@/core/address'
import { navigateTo } from '@/core/navigation'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { currentPage, navigateBack } from '@/platform/stack'

const [lin, friend] = shoppers

// The goods page reports the inviter at once, and that first report stays unanswered here. Joining
// reports him again through `tellInvitation`, as `reports[1]`; when its answer is lost, it goes
// once more as `reports[2]`, and only after that does the shopper join.
test('a friend joins a lottery only once the shop knows who has invited him', async () => {
  logIn(openSession(friend!))
  // A page without a lottery comes first, so that answers are already held when the lottery's
  // pages begin to ask.
  await openClient('/pages/test/test')
  const reports = holdAnswers('lottery/clerk')
  await navigateTo('client', { url: address('/lottery/goods/goods', { id: 2, user_id: lin!.id }) })
  await soon(() => expect(reports).toHaveLength(1))
  await navigateTo('client', { url: '/lottery/detail/detail?lottery_id=2' })
  await soon(() => expect(currentPage()!.route).toBe('lottery/detail/detail'))
  await settled()
  expect(document.body.textContent).not.toContain('参加成功')
  await reports[1]!.lose()
  await soon(() => expect(reports).toHaveLength(3))
  expect(document.body.textContent).not.toContain('参加成功')
  await reports[2]!.answer()
  await soon(() => expect(document.body.textContent).toContain('参加成功'))
})

/** Opens the page that joins a lottery. Its questions wait for their answers. */
async function join(shopper: typeof lin, lottery_id: number): Promise<ReturnType<typeof holdAnswers>> {
  logIn(openSession(shopper!))
  await openClient('/pages/test/test')
  const asked = holdAnswers('lottery/detail')
  await navigateTo('client', { url: address('/lottery/detail/detail', { lottery_id }) })
  await soon(() => expect(asked).toHaveLength(1))
  return asked
}

test('a lottery is joined once, also when its page is left and opened anew meanwhile, or loaded again afterwards', async () => {
  const asked = await join(lin, 2)
  // Neither a reload nor a second visit may ask again while the first answer is out: `entryIn`
  // waits for the entry that the first visit is about to get.
  changed('orders')
  await settled()
  await navigateBack()
  await navigateTo('client', { url: '/lottery/detail/detail?lottery_id=2' })
  await settled()
  expect(asked).toHaveLength(1)
  await asked[0]!.answer()
  await soon(() => expect(asked).toHaveLength(2))
  // The second question names the entry and a lottery of 0, so it reads what came of joining and
  // doesn't join again.
  expect(asked[1]!.fields).toMatchObject({ lottery_id: '0', id: expect.stringMatching(/[1-9]/) })
  await asked[1]!.answer()
  await soon(() => expect(document.body.textContent).toContain('您的幸运码为'))
  // The address now carries the entry's id in place of the lottery's, so opening it anew shows the
  // entry.
  const joined = location.hash.slice(1)
  expect(joined).toMatch(/^\/lottery\/detail\/detail\?id=\d+$/)
  await openClient(joined)
  await soon(() => expect(document.body.textContent).toContain('您的幸运码为'))
})

test('who may have joined without an answer joins again on a tap alone', async () => {
  const asked = await join(friend, 3)
  // The shop may have taken the shopper in although its answer got lost. So neither the network's
  // return nor another reload repeats the question.
  await asked[0]!.lose()
  await soon(() => expect(document.body.textContent).toContain('抽奖没有加载出来重新参加'))
  changed('line', 'meanwhile')
  await settled()
  expect(asked).toHaveLength(1)
  await tap('重新参加')
  expect(asked).toHaveLength(2)
})

test('whoever the shop doesn\'t let into a lottery reads why', async () => {
  logIn(openSession(friend!))
  await openClient('/pages/test/test')
  // From here on every request is refused with these words, which the page has to show next to its
  // button.
  globalThis.fetch = async () => Response.json({ code: 1, msg: '活动已结束' })
  await navigateTo('client', { url: '/lottery/detail/detail?lottery_id=4' })
  await soon(() => expect(document.body.textContent).toContain('活动已结束重新参加'))
})
