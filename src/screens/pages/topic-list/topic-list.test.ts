// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, soon, tap } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import type { PagedList } from '@/core/paged-list'
import { feedback } from '@/platform/feedback'
import type { Page } from '@/platform/page'
import { currentPage, navigateTo } from '@/platform/stack'

test('after a lost connection the topics come back with their kinds', async () => {
  await openClient()
  // The working fetch is kept aside and replaced only after the client has opened, so that just
  // the topic list meets the lost connection and the retry gets real answers.
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  await navigateTo({ url: '/pages/topic-list/topic-list' })
  await soon(() => expect(currentPage()!.$el.textContent).toContain('专题没有加载出来'))
  vi.stubGlobal('fetch', shop)
  await tap('重新加载')
  // The s flag lets the pattern run across line breaks; the kinds have to stand before the topics.
  await soon(() => expect(currentPage()!.$el.textContent).toMatch(/精选.*一只好锅/s))
})

test('only the first page of a kind covers the screen while it loads', async () => {
  await openClient('/pages/topic-list/topic-list')
  // Held only once the page is open, so held[0] is the request that the tap causes.
  const held = holdAnswers('default/topic-list')
  await tap('精选')
  expect(feedback.running).toHaveLength(1)
  await held[0]!.answer()
  const { list } = currentPage() as Page & { list: PagedList<unknown> }
  list.more!() // as the foot of a short list does
  // The second request is still unanswered here, so an empty list of running indicators shows that
  // further pages load without covering the screen.
  await soon(() => expect(held).toHaveLength(2))
  expect(feedback.running).toHaveLength(0)
})
