// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'
import { storage } from '@/platform/storage'

const form = () => document.querySelector('form')

test('an address is saved once, however often the form is sent', async () => {
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
  const page = await openClient('/pages/address-edit/address-edit')
  const region = { province: { id: 1, name: '' }, city: { id: 1, name: '' }, district: { id: 1, name: '' } }
  Object.assign(page, { name: '林小满', mobile: '13800000001', detail: '愚园路 1 号', district: region })
  const fetch = vi.fn(async () => Response.json({ code: 0, msg: '保存成功' }))
  vi.stubGlobal('fetch', fetch)
  for (let count = 0; count < 3; count++) {
    form()!.requestSubmit()
    await settled(count * 10)
  }
  expect(fetch).toHaveBeenCalledOnce()
  expect(feedback.modals).toHaveLength(1)
})

test('a new address without an answer may be saved: the shopper can look, or stay with what was typed', async () => {
  const page = await openClient('/pages/address-edit/address-edit')
  Object.assign(page, { name: '林小满', mobile: '13800000001' })
  vi.stubGlobal('fetch', async () => { throw new TypeError('lost') })
  for (const look of [false, true]) {
    form()!.requestSubmit()
    await settled()
    expect(feedback.modals.at(-1)!.content).toContain('可能已经提交')
    expect(form()!.querySelector('input')!.value).toBe('林小满')
    feedback.modals.at(-1)!.answer(look)
    await settled()
  }
  await soon(() => expect(currentPage()!.route).toBe('pages/address/address'))
})

test('an address that didn\'t arrive offers no empty form', async () => {
  const open = openClient('/pages/address-edit/address-edit?id=1')
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    if (String(input).includes('address-detail')) throw new TypeError('offline')
    return shop(input, init)
  })
  await open
  await settled()
  expect(form()).toBeNull()
  vi.stubGlobal('fetch', shop)
  document.querySelector<HTMLElement>('.no-data-tip button')!.click()
  await settled()
  expect(form()!.querySelector('input')!.value).toBe('林小满')
})
