// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { openClient, settled, soon } from '../../../tests/client'

let answer: object | Promise<object>
const asked = vi.fn()

/** Answers what a test gives to requests for a poster. */
vi.mock('../../../demo/shop.ts', async load => {
  const real = await load<typeof import('../../../demo/shop.ts')>()
  return { ...real, shop: async (input: URL, init?: RequestInit) => {
    if (!String(input).includes('goods-qrcode')) return real.shop(input, init)
    asked()
    return Response.json(await answer)
  } }
})

const tap = async (text: string) => {
  const buttons = [...document.querySelectorAll('button')]
  const button = buttons.find(({ textContent, ariaLabel }) => [textContent?.trim(), ariaLabel].includes(text))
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

const drawn = { code: 0, msg: '', data: { pic_url: '/poster.png' } }

test('a poster is asked for once and can be saved when it has come', async () => {
  let draw = (_: object) => {}
  answer = new Promise<object>(done => { draw = done })
  await open()
  const save = () => [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === '保存图片')!
  expect([poster(), save().disabled]).toEqual([null, true])
  draw(drawn)
  await settled()
  expect([poster()?.getAttribute('src'), save().disabled]).toEqual(['/poster.png', false])
  await open()
  expect(asked).toHaveBeenCalledTimes(1)
})

test.each([
  [{ code: 1, msg: '商品已下架', data: null }, '商品已下架'],
  [{ code: 0, msg: 'success', data: {} }, '海报没有生成，请稍后重试'],
])('a poster that doesn\'t come closes its window and says why', async (refusal, why) => {
  answer = refusal
  await open()
  expect(feedback.modals.map(({ title, content }) => [title, content])).toEqual([['提示', why]])
  await soon(() => expect(document.querySelector('.poster:not([style*="display: none"])')).toBeNull())
  answer = drawn
  await open()
  expect(poster()).not.toBeNull()
})
