// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { payTypes } from '../../../../demo/data/distribution.ts'
import { withdrawalsOf } from '../../../../demo/distribution.ts'
import { withdraw, withdrawalsOf as merchantsWithdrawals } from '../../../../demo/merchant-account.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, goBack, navigateTo } from '@/platform/stack'

const lin = shoppers[0]!
const input = (name: string) => document.querySelector<HTMLInputElement>(`[name=${name}]`)!
const type = (name: string, value: string) => {
  input(name).value = value
  // A value set by script fires no event, so the page would not learn of it otherwise.
  input(name).dispatchEvent(new Event('input'))
}
/**
 * Unlike `submit()`, this checks the fields and fires the submit event that the page can listen
 * to.
 */
const submit = () => document.querySelector('form')!.requestSubmit()
async function choose(method: string): Promise<void> {
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === method)!.click()
  await settled(0)
}

beforeEach(async () => {
  // The dialogs are kept outside the page, so those of the test before would still be first in the
  // list.
  feedback.modals = []
  await openClient('/pages/test/test')
  logIn(openSession(lin))
  await openClient('/pages/cash/cash')
  await settled()
})

test('a method keeps its number beside a hidden one, and a withdrawal is sent once', async () => {
  // The demo's methods are shared by the tests, which is why the last line of this one shows the
  // method again.
  payTypes[1]!.is_show = 0
  await openClient('/pages/cash/cash')
  await settled()
  const before = withdrawalsOf(lin).length
  await choose('银行卡')
  type('cash', '20.50')
  for (const [name, value] of [['name', '林小满'], ['bank_name', '招商银行'], ['mobile', '6225 8801']] as const) type(name, value)
  submit()
  // Sent again before the first has been answered, and once more below while the dialog is open;
  // all three may make only one withdrawal.
  submit()
  await soon(() => expect(feedback.modals[0]?.content).toBe('申请成功，请等待审核'))
  submit()
  await settled()
  expect(withdrawalsOf(lin)).toHaveLength(before + 1)
  // The latest withdrawal comes first. Its type 2 is the place in the full list of methods;
  // counted among the visible ones, with entry 1 hidden, it would be 1.
  expect(withdrawalsOf(lin)[0]).toMatchObject({ amount: 20.5, type: 2, bank_name: '招商银行' })
  // Only the answer to the dialog leads on to the list of withdrawals.
  feedback.modals[0]!.answer(true)
  await soon(() => expect(currentPage()!.$el.textContent).toContain('提现 20.50'))
  payTypes[1]!.is_show = 1
})

test('what was typed is still there after a look at another page; each method has its own account', async () => {
  await choose('银行卡')
  type('mobile', '6225 8801')
  await navigateTo({ url: '/pages/cash-detail/cash-detail' })
  goBack()
  await settled()
  expect(input('mobile').value).toBe('6225 8801')
  await choose('微信')
  expect(input('mobile').value).toBe('')
  const { type: last, mobile } = withdrawalsOf(lin)[0]!
  await choose(payTypes[last]!.name)
  // The method of the latest withdrawal starts with the account used then; what is typed over it
  // below must outlast a change to another method and back.
  expect(input('mobile').value).toBe(mobile)
  type('mobile', '6225 0000')
  await choose('微信')
  await choose(payTypes[last]!.name)
  expect(input('mobile').value).toBe('6225 0000')
})

test('a request that gets no answer warns of a second one, on fresh figures', async () => {
  // Taken before the stub replaces it, as the stub would call itself otherwise.
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    // The request is passed on first and fails only afterwards: the withdrawal has been made, but
    // the page sees a lost connection.
    const answer = await fetch(url, init)
    if (url.includes('share/apply')) throw new TypeError('connection lost')
    return answer
  })
  const balance = () => Number(document.querySelector('.balance b')!.textContent)
  const before = balance()
  await choose('余额')
  type('cash', '10')
  submit()
  // The balance falls by 10 although the page was told of a failure, so it must have been fetched
  // anew.
  await soon(() => expect(balance()).toBeCloseTo(before - 10))
  expect(feedback.modals[0]!.content).toMatch('可能已经提交')
  expect(feedback.loading).toBeNull()
})

test('a refusal waits until it is read, and the withdrawal can be sent again', async () => {
  const { fetch } = globalThis
  // The first application takes the only refusal out of the list; the second finds it empty and
  // goes through to the demo shop.
  const refusals = ['今天的提现额度已用完']
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) =>
    url.includes('share/apply') && refusals.length ? Response.json({ code: 1, msg: refusals.pop() }) : fetch(url, init))
  await choose('余额')
  type('cash', '10')
  for (const said of ['今天的提现额度已用完', '提现成功，已转入余额']) {
    submit()
    await soon(() => expect(feedback.modals[0]?.content).toBe(said))
    // The dialog has to be answered before the next round, or the old text would still be first.
    feedback.modals[0]!.answer(true)
  }
  await soon(() => expect(currentPage()!.route).toBe('pages/cash-detail/cash-detail'))
})

test.each([
  ['distributor', '/pages/cash-detail/cash-detail', lin, () => withdrawalsOf(lin)],
  ['merchant', '/mch/m/cash-log/cash-log', shoppers[2]!, () => merchantsWithdrawals(1)],
])('a %s sees what has been decided meanwhile about a withdrawal', async (_, page, shopper, withdrawals) => {
  withdraw(1, 1)
  logIn(openSession(shopper))
  const { $el } = await openClient(page)
  const rows = () => [...$el.querySelectorAll('li')].filter(({ textContent }) => textContent.includes('待审核'))
  // Pending rows must be seen first; otherwise the count of 0 at the end would also hold for a
  // page that has not loaded yet.
  await soon(() => expect(rows()).not.toHaveLength(0))
  for (const withdrawal of withdrawals()) Object.assign(withdrawal, { status: 2, running: false })
  // The records were changed behind the page's back, so this call is what gives it a reason to ask
  // again.
  changed('meanwhile')
  await soon(() => expect(rows()).toHaveLength(0))
})
