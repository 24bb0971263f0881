// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../../tests/client'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'
import { storage } from '@/platform/storage'

/**
 * Looked up at each call, because the page may show no form at all; then this is null.
 */
const form = () => document.querySelector('form')

test('an address is saved once, however often the form is sent', async () => {
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
  const page = await openClient('/pages/address-edit/address-edit')
  const region = { province: { id: 1, name: '' }, city: { id: 1, name: '' }, district: { id: 1, name: '' } }
  // Fills the page's data directly instead of going through the fields and the picker.
  Object.assign(page, { name: '林小满', mobile: '13800000001', detail: '愚园路 1 号', district: region })
  const fetch = vi.fn(async () => Response.json({ code: 0, msg: '保存成功' }))
  // Replaced only once the page is open, so the count below has nothing in it from the loading.
  vi.stubGlobal('fetch', fetch)
  // The waits grow from 0 to 20, so the repeats come at different moments after the first. None
  // may reach fetch again or add a second modal, though the first modal is never answered.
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
  // fetch rejects with a TypeError when the connection fails, which doesn't tell whether the
  // server had already got the address. The shopper is therefore told that it may have been saved.
  vi.stubGlobal('fetch', async () => { throw new TypeError('lost') })
  // Staying comes first, since looking leaves the page. The second round also proves that the form
  // can be sent again after a lost answer.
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
  // Awaited only after fetch is wrapped, so that the request for the address already fails while
  // the page opens.
  const open = openClient('/pages/address-edit/address-edit?id=1')
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    if (String(input).includes('address-detail')) throw new TypeError('offline')
    return shop(input, init)
  })
  await open
  await settled()
  expect(form()).toBeNull()
  // With the shop back, the button in the notice must load the address and bring the form.
  vi.stubGlobal('fetch', shop)
  document.querySelector<HTMLElement>('.no-data-tip button')!.click()
  await settled()
  expect(form()!.querySelector('input')!.value).toBe('林小满')
})

test('a city without districts takes the place of an older region, and opens again', async () => {
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
  const turnTo = async (name: string) => {
    [...document.querySelectorAll<HTMLElement>('.van-picker-column__item')].find(({ textContent }) => textContent === name)!.click()
    await settled()
  }
  await openClient('/pages/address-edit/address-edit?id=2')
  await tap('徐汇区')
  // The province goes first because the cities to choose from depend on it. 东莞市 has no districts,
  // so the empty district nowhere takes the third place.
  for (const name of ['广东省', '东莞市']) await turnTo(name)
  await tap('确认')
  form()!.requestSubmit()
  await soon(() => expect(feedback.modals.at(-1)?.content).toBe('保存成功'))

  await openClient('/pages/address-edit/address-edit?id=2')
  // Trimmed because the empty district leaves a space at the end. regionOf accepts the empty id
  // whatever district id was saved, which is how the region is found again.
  expect(document.querySelector('.region b')!.textContent.trim()).toBe('广东省 东莞市')
  await tap('东莞市')
  await turnTo('江苏省')
  await tap('取消')
  await tap('东莞市')
  // 深圳市 can be found only if cancelling has put the picker back to 广东省; had 江苏省 stayed, its cities
  // would be listed. The district isn't tapped, so the first one is taken.
  await turnTo('深圳市')
  await tap('确认')
  expect(document.querySelector('.region b')!.textContent).toBe('广东省 深圳市 罗湖区')
})

test('a shop that has merged districts refuses the old one, and the phone asks which there are now', async () => {
  storage.set('ACCESS_TOKEN', openSession(shoppers[0]!).access_token)
  await openClient('/pages/address-edit/address-edit?id=1')
  const shop = globalThis.fetch
  const merged = [{ id: 1, name: '上海市', list: [{ id: 101, name: '上海市', list: [{ id: 999, name: '大静安区' }] }] }]
  // Each save is refused, and the districts come merged from now on; other requests still reach
  // the shop.
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) =>
    String(input).includes('address-save') ? Response.json({ code: 1, msg: '请重新选择地区' })
    : String(input).includes('default/district') ? Response.json({ code: 0, data: merged }) : shop(input, init))
  form()!.requestSubmit()
  await soon(() => expect(feedback.toast?.title).toBe('请重新选择地区'))
  // getDistrictData hands over the list kept on the device as long as there is one. 大静安区 can
  // therefore show only if the refusal has made the page ask the server again.
  await tap('静安区')
  await tap('确认')
  expect(document.querySelector('.region b')!.textContent).toBe('上海市 上海市 大静安区')
})
