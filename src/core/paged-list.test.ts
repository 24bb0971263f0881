// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { loadMore, pagedList, refresh, reload } from './paged-list'

/** Requests that wait for their answer, by the page they ask for. */
let waiting: { page: string, answer(body: object): Promise<void> }[]
beforeEach(() => {
  waiting = []
  vi.stubGlobal('fetch', (url: string) => new Promise<Response>(done => waiting.push({
    page: new URL(url, 'http://a').searchParams.get('page')!,
    answer: async body => {
      done(Response.json(body))
      await new Promise(next => setTimeout(next, 5))
    },
  })))
})

const paging = { request: (page: number) => ({ url: '/list', data: { page } }), items: (data: { list?: number[] }) => data.list }

test('pages come one at a time, a refused one is asked again, an empty one ends the list', async () => {
  const list = pagedList<number>()
  loadMore('client', list, paging)
  loadMore('client', list, paging)
  expect(waiting).toHaveLength(1)
  await waiting[0]!.answer({ code: 0, data: { list: [1, 2] } })
  loadMore('client', list, paging)
  await waiting[1]!.answer({ code: 1, msg: '稍后再试' })
  list.retry!()
  expect(waiting.map(({ page }) => page)).toEqual(['1', '2', '2'])
  await waiting[2]!.answer({ code: 0, data: {} })
  loadMore('client', list, paging)
  expect(waiting).toHaveLength(3)
  expect(list).toMatchObject({ items: [1, 2], ended: true, loading: false })
})

test('the last page that the server counts ends the list; without a count an empty one does', async () => {
  const list = pagedList<number>()
  const counted = { ...paging, pages: ({ page_count }: { list?: number[], page_count?: number }) => page_count }
  loadMore('client', list, counted)
  await waiting[0]!.answer({ code: 0, data: { list: [1] } })
  expect(list.ended).toBe(false)
  loadMore('client', list, counted)
  await waiting[1]!.answer({ code: 0, data: { list: [2], page_count: 2 } })
  expect(list.ended).toBe(true)
})

test('a refusal can end a list, too', async () => {
  const list = pagedList<number>()
  const ending = { ...paging, request: (page: number) => ({ ...paging.request(page), success: () => { list.ended = page > 1 } }) }
  loadMore('client', list, ending)
  await waiting[0]!.answer({ code: 0, data: { list: [1] } })
  loadMore('client', list, ending)
  await waiting[1]!.answer({ code: 1 })
  loadMore('client', list, ending)
  expect(waiting).toHaveLength(2)
  expect(list.retry).toBeUndefined()
})

test('a late answer to what was asked before a reload is dropped', async () => {
  const list = pagedList<number>()
  loadMore('client', list, paging)
  reload('client', list, paging)
  await waiting[1]!.answer({ code: 0, data: { list: [7] } })
  await waiting[0]!.answer({ code: 0, data: { list: [1] } })
  expect(list).toMatchObject({ items: [7], page: 1, loading: false })
})

test('an entry that new ones have pushed on to the next page shows once', async () => {
  const list = pagedList<number>()
  const telling = { ...paging, id: (item: number) => item }
  loadMore('client', list, telling)
  await waiting[0]!.answer({ code: 0, data: { list: [1, 2, 3] } })
  loadMore('client', list, telling)
  await waiting[1]!.answer({ code: 0, data: { list: [3, 4] } })
  expect(list.items).toEqual([1, 2, 3, 4])
})

test('a refresh asks for all pages that show, and keeps them until it has them', async () => {
  const list = pagedList<number>()
  loadMore('client', list, paging)
  await waiting[0]!.answer({ code: 0, data: { list: [1, 2] } })
  loadMore('client', list, paging)
  await waiting[1]!.answer({ code: 0, data: { list: [3] } })
  refresh('client', list, paging)
  await waiting[2]!.answer({ code: 0, data: { list: [2, 3] } })
  expect(list.items).toEqual([1, 2, 3])
  await waiting[3]!.answer({ code: 0, data: { list: [4] } })
  expect(list).toMatchObject({ items: [2, 3, 4], page: 2, loading: false })
  refresh('client', list, paging)
  await waiting[4]!.answer({ code: 1 })
  expect(list.items).toEqual([2, 3, 4])
  list.retry!()
  await waiting[5]!.answer({ code: 0, data: { list: [] } })
  expect(list).toMatchObject({ items: [], ended: true })
  expect(waiting.map(({ page }) => page)).toEqual(['1', '2', '1', '2', '1', '1'])
})
