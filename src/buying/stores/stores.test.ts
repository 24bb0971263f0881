// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, settled, soon } from '../../../tests/client'
import { callHook, pages } from '@/platform/stack'

const asked: { page: string, keyword: string }[] = []

/** A town with five pages of stores. */
vi.mock('../../../demo/shop.ts', async load => {
  const real = await load<typeof import('../../../demo/shop.ts')>()
  return { ...real, shop: async (input: URL, init?: RequestInit) => {
    if (!String(input).includes('shop-list')) return real.shop(input, init)
    const { page = '1', keyword = '' } = Object.fromEntries(new URL(input).searchParams)
    asked.push({ page, keyword })
    return Response.json({ code: 0, msg: '', data: { list: [{ id: keyword + page, name: `${keyword}店${page}` }], page_count: '5' } })
  } }
})
vi.mock('@/platform/location', () => ({
  getLocation: ({ fail, complete }: Record<'fail' | 'complete', (() => void) | undefined>) => { fail?.(); complete?.() },
}))

test('the pages of a search carry the word that was searched for, and a refresh forgets it', async () => {
  await openClient('/pages/shop/shop')
  await soon(() => expect(document.querySelector('h2')).not.toBeNull())
  const bottom = async () => {
    callHook(pages.at(-1)!, 'onReachBottom')
    await settled()
  }
  const type = (word: string) => {
    const input = document.querySelector('input')!
    input.value = word
    input.dispatchEvent(new Event('input'))
  }
  await bottom()
  type('茶')
  document.querySelector('form')!.dispatchEvent(new Event('submit'))
  await settled()
  type('茶室')
  await bottom()
  expect([...document.querySelectorAll('h2')].map(({ textContent }) => textContent)).toEqual(['茶店1', '茶店2'])
  callHook(pages.at(-1)!, 'onPullDownRefresh')
  await settled()
  expect(document.querySelector('input')!.value).toBe('')
  expect(asked.map(({ page, keyword }) => keyword + page)).toEqual(['1', '2', '茶1', '茶2', '1'])
})
