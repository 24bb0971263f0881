// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, settled, soon } from '../../../../../tests/client'
import { currentPage, goBack } from '@/platform/stack'

// The chosen tab has to survive the visit to another page, while its goods are asked for again on
// return.
test('a chosen category stays while the shopper looks at a goods, and shows how its goods stand now', async () => {
  await openClient('/pages/integral-mall/index/index')
  const category = () => document.querySelector('[role=tab][aria-selected=true]')!.textContent!.trim()
  ;[...document.querySelectorAll<HTMLElement>('[role=tab]')].find(({ textContent }) => textContent!.includes('家纺'))!.click()
  await settled()
  const goods = () => [...document.querySelectorAll<HTMLElement>('.grid button')].map(({ textContent }) => textContent)
  expect(goods()).toHaveLength(2)

  document.querySelector<HTMLElement>('.grid button')!.click()
  await soon(() => expect(currentPage()!.route).toBe('pages/integral-mall/goods-info/index'))
  // Replaced only now that the goods page is open, so the first list came from the sample shop and
  // just the reload meets the new one. Other requests still go through.
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => input.includes('goods-list')
    ? Response.json({ code: 0, data: { list: [{ id: 1, name: '新到的毯子' }] } }) : shop(input, init))
  goBack()
  await settled()
  expect(category()).toBe('家纺')
  // One new goods in place of the two from before shows that the list was replaced, neither kept
  // nor added to.
  expect(goods()).toEqual([expect.stringContaining('新到的毯子')])
})
