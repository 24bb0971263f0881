// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { shop } from '../../../../demo/shop.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { changed } from '@/core/changes'
import { feedback } from '@/platform/feedback'
import { currentPage, navigateTo } from '@/platform/stack'
import { storage } from '@/platform/storage'

const shown = () => currentPage()!.$el.textContent as string
/**
 * `requestSubmit` fires the submit event that the page listens to, which a plain `submit()` would
 * not.
 */
const submit = async () => {
  document.querySelector('form')!.requestSubmit()
  await settled()
}

/** What the shop was sent. */
let posted: Record<string, unknown>[] = []
/**
 * Logs in by writing the token before the client starts. Fetch is wrapped only after the page has
 * opened, so `posted` holds what was sent since then. Bodies are read as form fields, which makes
 * every value text.
 */
async function open(username: string, url: string): Promise<void> {
  storage.set('ACCESS_TOKEN', openSession(shoppers.find(shopper => shopper.username === username)!).access_token)
  await openClient(url)
  const answer = globalThis.fetch
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) => {
    if (init?.method === 'POST') posted.push(Object.fromEntries(new URLSearchParams(String(init.body))))
    return answer(input, init)
  })
}
// Both lists outlive a test, and the tests below pick their entries by place.
beforeEach(() => {
  posted = []
  feedback.modals = []
})

test('an application is sent once the rules are accepted, and then waits for its review', async () => {
  await open('new', '/mch/apply/apply')
  await submit()
  // Without the accepted rules nothing may leave the phone, not even an incomplete form.
  expect(feedback.modals.map(({ content }) => content)).toEqual(['请先阅读并同意《入驻协议》。'])
  expect(posted).toEqual([])
  feedback.modals[0]!.answer(true)

  document.querySelector<HTMLElement>('[role=checkbox]')!.click()
  await submit()
  expect(feedback.toast?.title).toBe('请填写联系人')

  // The page's type doesn't tell of its form, hence the cast. Filling it directly passes over the
  // pickers for region and trade.
  const { form } = currentPage() as unknown as { form: object }
  const region = { province_id: 1, city_id: 101, district_id: 10104, address: '巨鹿路 1 号' }
  Object.assign(form, { realname: '新朋友', tel: '13800000002', name: '小山陶社', service_tel: '62480001', mch_common_cat_id: 1, ...region })
  await submit()
  await submit()
  // Four submits have led to two posts: the one before the rules were accepted sent nothing, and
  // the repeated one didn't send the application a second time.
  expect(posted).toHaveLength(2)
  expect(posted[1]).toMatchObject({ name: '小山陶社', district_id: '10104', mch_common_cat_id: '1', form_id: '' })
  feedback.modals[0]!.answer(true)
  await soon(() => expect(shown()).toContain('您的信息已提交，请耐心等待审核。'))
})

test('what was handed in stays in sight when the network comes back', async () => {
  await open('gao', '/mch/apply/apply')
  await soon(() => expect(shown()).toContain('查看提交内容'))
  // The button puts the result aside and shows the form. The reload that follows the network's
  // return must not bring the result back over it.
  document.querySelector<HTMLElement>('.apply-result button')!.click()
  await soon(() => expect(document.querySelector('.apply-result')).toBeNull())
  changed('line')
  await settled()
  expect(document.querySelector('.apply-result')).toBeNull()
})

test('whoever has looked at an application that the mall deletes meanwhile can send another', async () => {
  await open('gao', '/mch/apply/apply')
  await tap('查看提交内容')
  await tap('查看审核结果')
  const answer = globalThis.fetch
  // Only the question for the application gets a new answer, that there is none; the rest still
  // goes to the demo shop.
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) =>
    input.includes('mch/apply') ? Promise.resolve(Response.json({ code: 0, data: { apply: null } })) : answer(input, init))
  changed('meanwhile')
  await soon(() => expect(document.querySelector('.apply-result')).toBeNull())
  // The form must take input again and offer to send, as it does for somebody who never applied.
  expect(document.querySelector('form')!.inert).toBeFalsy()
  expect(document.querySelector('form .btn-main')!.textContent).toBe('提交')
})

test('a refused application starts from what was sent before', async () => {
  await open('lin', '/mch/apply/apply')
  expect(shown()).toContain('审核未通过')
  document.querySelector<HTMLElement>('.apply-result button')!.click()
  await settled()
  // The region and the trade show in words, so more than their ids was carried over from the
  // refused application.
  expect(shown()).toMatch(/上海市静安区.*家居日用/)
  document.querySelector<HTMLElement>('[role=checkbox]')!.click()
  const { form } = currentPage() as unknown as { form: object }
  Object.assign(form, { name: '' })
  await submit()
  expect(feedback.toast?.title).toBe('请填写店铺名称')
  await settled()
  expect(document.querySelector('.apply-result')).toBeNull()
  Object.assign(form, { name: '小满家居' })
  // A reload in the middle of editing must neither bring the refusal back nor replace the name
  // just typed; the submit below sends the form as it stands.
  changed('meanwhile')
  await settled()
  expect(document.querySelector('.apply-result')).toBeNull()
  await submit()
  // The name of the person, the province and the trade were never touched here, so they come from
  // the earlier application.
  expect(posted[1]).toMatchObject({ realname: '林小满', province_id: '1', mch_common_cat_id: '5' })
  await soon(() => expect(shown()).toContain('您的信息已提交，请耐心等待审核。'))

  // Without fake timers this moves the date alone, and timeouts still run. An hour later the demo
  // shop has accepted the application.
  vi.setSystemTime(Date.now() + 3_600_000)
  changed('meanwhile')
  await soon(() => expect(shown()).toContain('审核通过'))
  // The clock must go back, or the later tests would run an hour ahead.
  vi.useRealTimers()
})

test('settings that nobody touched are saved as they were', async () => {
  await open('gao', '/mch/m/setting/setting')
  // Asks the demo shop itself, past the client and its wrapped fetch, so that the comparison rests
  // on what is stored and not on what the page shows.
  const asked = async (route: string) => {
    const { access_token } = openSession(shoppers[2]!)
    return (await shop(`http://localhost/?r=api/${route}&access_token=${access_token}`)).json()
  }
  const before = await asked('mch/user/setting')
  await submit()
  expect(feedback.modals.map(({ content }) => content)).toEqual(['保存成功'])
  // Compares the whole answer, so a field that the form drops or writes otherwise would show.
  expect(await asked('mch/user/setting')).toEqual(before)
})

test('a shop\'s region shows as soon as the list comes that was lost before', async () => {
  await openClient('/pages/test/test')
  // A stored list of districts would keep the page from asking for one, and there would be no
  // answer to lose.
  storage.remove('DISTRICT')
  const lists = holdAnswers('default/district')
  await navigateTo({ url: '/mch/m/setting/setting' })
  await soon(() => expect(lists).toHaveLength(1))
  await lists[0]!.lose()
  await settled()
  expect(shown()).toContain('请选择地区')
  await tap('请选择地区')
  await lists[1]!.answer()
  await settled()
  expect(shown()).not.toContain('请选择地区')
  // One question was lost and one was asked by the tap. The answer to the second serves the
  // region's text as well, without a third.
  expect(lists).toHaveLength(2)
})

test('settings that didn\'t arrive can\'t be saved over the shop\'s own', async () => {
  await open('new', '/mch/m/setting/setting')
  expect(shown()).toContain('您还没有店铺')
  // No form at all means that there is nothing empty to send over what the shop has.
  expect(document.querySelector('form')).toBeNull()
})
