// @vitest-environment happy-dom
import { existsSync } from 'node:fs'
import { beforeEach, expect, test } from 'vitest'
import { shareSetting } from '../../../../demo/data/distribution.ts'
import { addShopper, openSession, type Shopper } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { changed } from '@/core/changes'
import { logIn } from '@/core/session'
import { getUser } from '@/core/user'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { labels } from './labels'

const text = () => currentPage()!.$el.textContent as string

/**
 * Takes the first button that contains the label, and throws at once where there is none, so a
 * test has to wait for the screen beforehand.
 */
async function tap(label: string): Promise<void> {
  [...currentPage()!.$el.querySelectorAll('button')].find(({ textContent }) => textContent.includes(label))!.click()
  await settled()
}

/**
 * Kept outside `open` so that a test can change the shop's record of the shopper after the login.
 */
let shopper: Shopper
/** Opens a screen for somebody new to the shop. */
async function open(url: string, more: Partial<Shopper> = {}): Promise<void> {
  await openClient('/pages/test/test')
  // A new shopper for each opening keeps an application made in one test from deciding the next.
  shopper = addShopper({ nickname: '周一', ...more })
  logIn(openSession(shopper))
  await openClient(url)
  await settled()
}

// The tests read the question at index 0, so those of an earlier test have to go.
beforeEach(() => { feedback.modals = [] })

test('a tap makes a distributor where the shop doesn\'t look at applications', async () => {
  // The setting is shared by all tests here, so each one that depends on it sets it first. With 2,
  // `apply` notes the shopper as a distributor (1) and calls `accepted` without leaving the page.
  shareSetting.share_condition = 2
  await open('/pages/share/index')
  await tap('立即前往')
  expect(feedback.modals[0]!.title).toBe('申请成为分销商')
  feedback.modals[0]!.answer(true)
  await soon(() => expect(text()).toContain('可提现佣金0.00元'))
  expect(getUser()!.is_distributor).toBe(1)
})

test('where it looks at them, the tap leads to the waiting, also the next time', async () => {
  // With 0, `apply` notes the shopper as 2 after the request and goes on to the page of the
  // application.
  shareSetting.share_condition = 0
  await open('/pages/share/index')
  await tap('立即前往')
  feedback.modals[0]!.answer(true)
  await soon(() => expect(text()).toContain('请等待审核'))
  await openClient('/pages/share/index')
  // No question is answered this time: `is_distributor` is 2 by now, which isn't zero, so `apply`
  // goes straight to that page.
  await tap('立即前往')
  await soon(() => expect(text()).toContain('请等待审核'))
})

test('who is no distributor any more gets the invitation', async () => {
  await open('/pages/share/index', { is_distributor: 1 })
  expect(text()).toContain('周一')
  shopper.is_distributor = 0
  await openClient('/pages/share/index')
  await soon(() => expect(text()).toContain('您还不是分销商。请先提交申请！'))
  expect(getUser()!.is_distributor).toBe(0)
})

test('a refusal that doesn\'t tell who is a distributor leaves everybody what they are', async () => {
  await open('/pages/share/index', { is_distributor: 1 })
  // The refusal carries no `is_distributor`, and `changed` makes the open page ask again. Taking
  // the missing value for 0 would turn a distributor into none.
  globalThis.fetch = async () => Response.json({ code: 1, msg: '服务器忙' })
  changed('roles')
  await soon(() => expect(feedback.toast?.title).toBe('服务器忙'))
  expect(getUser()!.is_distributor).toBe(1)
})

test('missing words and icons of the operator have usual ones in their place', async () => {
  // Covers three ways to lack something: a name without an icon, an entry that is null, and keys
  // that aren't there at all.
  storage.set('CUSTOM', { menus: { team: { name: '伙伴' } }, words: { already_presented: { name: '到手了' }, pending_money: null } })
  await open('/pages/share-money/share-money', { is_distributor: 1 })
  expect(text()).toContain('到手了0.00元待打款佣金0.00元')
  const { menus } = labels()
  expect(menus.team.name).toBe('伙伴')
  // Usual icons get their path from the key, so each key of the menus needs an image of that name
  // under `public`.
  expect(Object.values(menus).filter(({ icon }) => !existsSync('public' + icon))).toEqual([])
})

test('an application says what it lacks, in the order of its fields, and is sent once', async () => {
  shareSetting.share_condition = 1
  await open('/pages/add-share/index')
  const form = currentPage()!.$el.querySelector('form') as HTMLFormElement
  // Fills in just the fields it is given and leaves the others, so the calls below build on one
  // another. The old toast is cleared first, and the message may come as a toast or as the content
  // of a modal; undefined means that there was neither.
  const says = async (entries: { name?: string, mobile?: string }): Promise<string | undefined> => {
    Object.assign(feedback, { toast: null })
    for (const [name, value] of Object.entries(entries)) {
      const input = form.querySelector<HTMLInputElement>(`[name=${name}]`)!
      input.value = value
      input.dispatchEvent(new Event('input'))
    }
    form.requestSubmit()
    await settled()
    return feedback.toast?.title ?? feedback.modals.pop()?.content
  }
  expect(await says({})).toBe('请填写姓名！')
  expect(await says({ name: '周一' })).toBe('请填写联系方式！')
  expect(await says({ mobile: '138000000' })).toBe('手机号格式不正确')
  // Spaces in the number are accepted, so the next complaint is about the agreement.
  expect(await says({ mobile: '138 0000 0009' })).toBe('请先阅读并确认分销申请协议！！')
  await tap('我已经阅读')
  // Submits twice without waiting in between, as a double tap would, and the second one must not
  // bring up a message.
  form.requestSubmit()
  expect(await says({})).toBeUndefined()
  await soon(() => expect(text()).toContain('谢谢您的支持，请等待审核！'))
  expect(getUser()!.is_distributor).toBe(2)
})
