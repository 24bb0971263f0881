// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { backdrop, picture, watchPictures } from './picture'
import { central } from './store'

const jia = '/pictures/jia.png'

test('our own signs stand in for what the table misses and for files that are lost, but only for what matters', async () => {
  watchPictures()
  expect(picture('store', 'jia')).toBeUndefined()
  central.__wxapp_img = { store: { jia: { url: jia }, jian: null, bg: { url: '' } }, pond: { pond: { pond_head: { url: '/head.png' } } } }
  expect(picture('store', 'jia')).toBe(jia)
  expect(picture('pond', 'pond', 'pond_head')).toBe('/head.png')
  await vi.waitFor(() => expect(picture('store', 'jian')).toMatch(/^data:image/))
  expect(picture('store', 'bg')).toBeUndefined()
  expect(backdrop(picture('store', 'bg'))).toBeUndefined()

  const shown = document.body.appendChild(document.createElement('img'))
  shown.setAttribute('src', jia)
  shown.dispatchEvent(new Event('error'))
  expect(picture('store', 'jia')).toMatch(/^data:image/)
  dispatchEvent(new Event('online'))
  expect(picture('store', 'jia')).toBe(jia)
})

test('a text on a picture has its ground colour until the picture has come', () => {
  const pictures: HTMLImageElement[] = []
  vi.stubGlobal('Image', function () { return pictures[pictures.push(document.createElement('img')) - 1] })
  expect(backdrop('/coupon.png')).toBeUndefined()
  pictures[0]!.onload!(new Event('load'))
  expect(backdrop('/coupon.png')).toEqual({ backgroundImage: 'url("/coupon.png")' })
})
