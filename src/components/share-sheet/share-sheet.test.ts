// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { openClient, settled } from '../../../tests/client'

let answer: object
const asked = vi.fn()

/** Answers what a test gives to requests for a poster. */
vi.mock('../../../demo/shop.ts', async load => {
  const real = await load<typeof import('../../../demo/shop.ts')>()
  return { ...real, shop: async (input: URL, init?: RequestInit) => {
    if (!String(input).includes('goods-qrcode')) return real.shop(input, init)
    asked()
    return Response.json(answer)
  } }
})

const tap = async (text: string) => {
  const button = [...document.querySelectorAll('button')].find(({ textContent, ariaLabel }) => [textContent?.trim(), ariaLabel].includes(text))
  if (!button) throw new Error('no button ' + text)
  button.click()
  await settled()
}
const poster = () => document.querySelector<HTMLImageElement>('[alt=海报]')
const open = async () => {
  document.querySelector<HTMLElement>('.poster .close')?.click()
  await tap('分享')
  await tap('生成商品海报')
}

beforeEach(async () => {
  asked.mockClear()
  feedback.modals = []
  await openClient('/pages/goods/goods?id=3')
  await settled()
})

test('a poster is asked for once and can be saved when it has come', async () => {
  answer = { code: 0, msg: '', data: {} }
  await open()
  const save = () => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '保存图片')!
  expect([poster(), save().disabled]).toEqual([null, true])

  answer = { code: 0, msg: '', data: { pic_url: '/poster.png' } }
  await open()
  expect([poster()?.getAttribute('src'), save().disabled]).toEqual(['/poster.png', false])
  await open()
  expect(asked).toHaveBeenCalledTimes(2)
})

test('a refused poster closes its window and says why', async () => {
  answer = { code: 1, msg: '商品已下架', data: null }
  await open()
  expect(feedback.modals.map(({ title, content }) => [title, content])).toEqual([['提示', '商品已下架']])
  answer = { code: 0, msg: '', data: { pic_url: '/poster.png' } }
  await open()
  expect(poster()).not.toBeNull()
})
