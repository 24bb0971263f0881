// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { openClient, settled } from '../../../../../tests/client'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'

const open = () => openClient('/pages/integral-mall/register/index')
const text = () => document.querySelector('.page')!.textContent!
const tap = async (label: string) => {
  document.querySelector<HTMLElement>(`[aria-label^="${label}"]`)!.click()
  await settled()
}
const label = (date: Date) => `${date.getMonth() + 1}月${date.getDate()}日`
const today = new Date()
const otherDay = new Date(today.getFullYear(), today.getMonth(), today.getDate() === 1 ? 2 : 1)

beforeEach(() => { storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token) })

test('nobody signs in for another day', async () => {
  await open()
  await tap(label(otherDay))
  await tap('签到')
  expect(feedback.toast?.title).toBe('日期不对哦')
  expect(shoppers[0]!.integral).toBe(3260)
})

test('a sign-in counts at once, also when the calendar answers late', async () => {
  const page = await open() as unknown as { explain(): void }
  const shop = globalThis.fetch
  let held = () => {}
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    const answer = await shop(input, init)
    if (input.includes('explain')) await new Promise<void>(done => { held = done })
    return answer
  })
  page.explain()
  await settled()
  await tap(label(today))
  await tap('签到')
  held()
  await settled()
  expect(document.querySelector('[role=dialog]')!.textContent).toBe('连续签到7天今日获得10+20积分知道咯')
  expect(text()).toContain('已连续签到7天')
  expect(document.querySelector(`[aria-label="${label(today)}，已签到"]`)).not.toBeNull()
  expect(shoppers[0]!.integral).toBe(3290)
})
