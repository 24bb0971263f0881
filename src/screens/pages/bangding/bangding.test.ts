// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { addShopper, openSession } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../../tests/client'
import { logIn } from '@/core/session'
import { currentPage, navigateTo } from '@/platform/stack'

/**
 * Searches stay inside the current page, so that nothing on another page of the stack can match.
 */
const page = () => currentPage()!.$el as HTMLElement

/** Somebody without a number has just logged in; the shop is in trouble at first. */
async function open(): Promise<void> {
  await openClient('/pages/index/index')
  logIn(openSession(addShopper({})))
  // The home page has loaded by now. Everything that the binding page asks for while it opens gets
  // a 500, and then the shop is put back so that a retry can succeed.
  const answer = globalThis.fetch
  globalThis.fetch = async () => Response.json({ code: 500, msg: '系统错误' }, { status: 500 })
  await navigateTo({ url: '/pages/bangding/bangding?login=1' })
  await settled()
  globalThis.fetch = answer
}

test('a server in trouble lets nobody through without the number that must be bound', async () => {
  await open()
  // A failed answer must not be taken for a number that is already bound, so the page stays open.
  expect(currentPage()!.route).toBe('pages/bangding/bangding')
  await tap('重新加载')
  await soon(() => expect(page().textContent).toContain('获取验证码'))
})

test('a corrected number gets its code at once, and none of them a second one', async () => {
  await open()
  await tap('重新加载')
  // The codes are read from what is logged, where each text holds the number it went to. The spy
  // also keeps them out of the test's output.
  const sent = vi.spyOn(console, 'log').mockImplementation(() => {})
  const codes = () => sent.mock.calls.map(([text]) => /1\d{10}/.exec(text)![0])
  const ask = async (number: string) => {
    const field = page().querySelector<HTMLInputElement>('[placeholder=输入手机号]')!
    field.value = number
    field.dispatchEvent(new Event('input'))
    await settled()
    page().querySelector<HTMLElement>('.ask')!.click()
    await settled()
  }
  // The second number gets its code although the first one's wait still runs. Going back to either
  // sends nothing, so each number has a wait of its own.
  for (const number of ['13900000011', '13900000012', '13900000011', '13900000012']) await ask(number)
  expect(codes()).toEqual(['13900000011', '13900000012'])
  expect(page().querySelector('.ask')!.textContent).toMatch(/^\d\d S$/)
  sent.mockRestore()
})
