// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, soon, tap } from '../../../../tests/client'
import { currentPage, navigateTo } from '@/platform/stack'

test('after a lost connection the topics come back with their kinds', async () => {
  await openClient()
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  await navigateTo({ url: '/pages/topic-list/topic-list' })
  await soon(() => expect(currentPage()!.$el.textContent).toContain('专题没有加载出来'))
  vi.stubGlobal('fetch', shop)
  await tap('重新加载')
  await soon(() => expect(currentPage()!.$el.textContent).toMatch(/精选.*一只好锅/s))
})
