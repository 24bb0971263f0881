// @vitest-environment happy-dom
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { fakePage } from '../../tests/fake-page'
import { feedback } from '@/platform/feedback'
import { deeds } from './changes'
import { loadMore, pagedList, reload } from './paged-list'

/** Requests that wait for their answer, by the page they ask for. */
let waiting: { page: string, answer(body: object): Promise<void> }[]
beforeEach(() => {
  waiting = []
  // Each request stays open until a test answers it, so its index in `waiting` is the order of
  // asking. A test can thus answer late, or in another order.
  vi.stubGlobal('fetch', (url: string) => new Promise<Response>(done => waiting.push({
    page: new URL(url, 'http://a').searchParams.get('page')!,
    answer: async body => {
      done(Response.json(body))
      // The answer is read and taken into the list asynchronously. This short wait lets that
      // finish before the test looks at the list.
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
  // A code other than 0 leaves the page unarrived: `page` stays 1 and `retry` is set, which asks
  // for page 2 once more.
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
  // The first answer had no count, so its limit was Infinity. Here page 2 reaches the count of 2,
  // which ends the list although the page has an entry.
  await waiting[1]!.answer({ code: 0, data: { list: [2], page_count: 2 } })
  expect(list.ended).toBe(true)
})

test('a refusal can end a list, too, also one that asks by itself', async () => {
  const list = pagedList<number>()
  // `success` also hears refusals. Page 2 is beyond the last one that arrived, so `aside` doesn't
  // hold it back, and it sets `ended` before loadMore would offer a retry.
  const request = (page: number) => ({ ...paging.request(page), aside: true, success: () => { list.ended = page > 1 } })
  const ending = { ...paging, request }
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
  // No page had arrived before the reload, so that started over and raised `run`. This answer
  // still belongs to the earlier run and mustn't replace the 7.
  await waiting[0]!.answer({ code: 0, data: { list: [1] } })
  expect(list).toMatchObject({ items: [7], page: 1, loading: false })
})

test('an entry that new ones have pushed on to the next page shows once', async () => {
  const list = pagedList<number>()
  const telling = { ...paging, id: (item: number) => item }
  loadMore('client', list, telling)
  await waiting[0]!.answer({ code: 0, data: { list: [1, 2, 3] } })
  loadMore('client', list, telling)
  // The newer answer wins: 3 is taken out of the first page's part, which keeps 1 and 2, and stays
  // in the second's.
  await waiting[1]!.answer({ code: 0, data: { list: [3, 4] } })
  expect(list.items).toEqual([1, 2, 3, 4])
})

/** A page that shows ten pages of two entries each, and its screen, of which the shopper sees the beginning. */
async function openLongList() {
  const screen = document.createElement('div')
  screen.className = 'screen'
  const sizes = { scrollTop: 0, clientHeight: 100, scrollHeight: 4000 }
  // happy-dom lays nothing out, so the sizes are set by hand on the element itself. They must be
  // writable for `scrollTo` to move the screen.
  Object.entries(sizes).forEach(([name, value]) => Object.defineProperty(screen, name, { value, writable: true }))
  const page = fakePage({ $el: screen.appendChild(document.createElement('div')) })
  const list = pagedList<number>()
  const telling = { ...paging, id: (item: number) => item }
  for (let number = 1; number <= 10; number++) {
    loadMore(page, list, telling)
    // Taking the answered request out leaves `waiting` empty in the end, so that `asked` tells
    // only what a test causes.
    await waiting.shift()!.answer({ code: 0, data: { list: [number * 2 - 1, number * 2] } })
  }
  const scrollTo = async (top: number) => {
    screen.scrollTop = top
    screen.dispatchEvent(new Event('scroll'))
    await nextTick()
  }
  return { page, list, telling, scrollTo }
}
const asked = () => waiting.map(({ page }) => Number(page))

test('what is loaded again stays in its place, and what the shopper sees comes first', async () => {
  const { page, list, telling, scrollTo } = await openLongList()
  await scrollTo(2200)
  reload(page, list, telling)
  await nextTick()
  // Page 1 is asked for wherever the shopper is. The screen begins at 2200 of 4000, which is 11 of
  // 20 entries and so within page 6; the part in sight reaches into the pages on either side.
  expect(asked()).toEqual([1, 5, 6, 7])
  await waiting[2]!.answer({ code: 0, data: { list: [12, 13] } }) // 11 has gone
  // 13 has moved up into page 6 and so leaves page 7, which keeps 14 until its own answer comes.
  expect(list.items).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 12, 13, 14, 15, 16, 17, 18, 19, 20])
  await Promise.all([0, 1, 3].map(at => waiting[at]!.answer({ code: 0, data: { list: [at + 30] } })))
  await scrollTo(3600)
  expect(asked().slice(4)).toEqual([9, 10])
  // An empty page 9 cuts off all parts behind it, so 17 to 20 go. Page 8 was never in sight, and
  // its 15 and 16 stay as they were.
  await waiting[4]!.answer({ code: 0, data: {} })
  await waiting[5]!.answer({ code: 0, data: {} })
  expect(list).toMatchObject({ items: [30, 3, 4, 5, 6, 7, 8, 31, 12, 13, 33, 15, 16], ended: true })
})

test('a page that is just loading still comes, and one that fails leaves all as it is', async () => {
  const list = pagedList<number>()
  loadMore('client', list, paging)
  await waiting[0]!.answer({ code: 0, data: { list: [1, 2] } })
  loadMore('client', list, paging)
  // The question is the same and something shows, so the list is renewed without raising `run`.
  // That is why the answer for page 2, still on its way, is accepted below.
  reload('client', list, paging)
  await nextTick()
  await waiting[2]!.answer({ code: 1 })
  await waiting[1]!.answer({ code: 0, data: { list: [3, 4] } })
  expect(list).toMatchObject({ items: [1, 2, 3, 4], page: 2, loading: false })
  expect(list.retry).toBeUndefined()
  // This raises `turn`, which ends the earlier renewal that is still pausing after its failure.
  // Page 2 has arrived meanwhile, so it is renewed too.
  reload('client', list, paging)
  await nextTick()
  expect(asked().slice(3)).toEqual([1, 2])
})

test('a page that got lost is asked for anew, ever more rarely and in silence, and nothing slips through', async () => {
  const { page, list, telling, scrollTo } = await openLongList()
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const answer = async (...bodies: object[]) => {
    for (const body of bodies) void waiting.shift()!.answer(body)
    await vi.advanceTimersByTimeAsync(10)
  }
  reload(page, list, telling)
  await nextTick()
  await answer({ code: 0, data: { list: [21, 22] } }) // these are new
  await scrollTo(200)
  for (const pause of [5000, 10_000]) {
    expect(asked()).toContain(2)
    // A body without a `code` of 0 counts as a page that didn't arrive.
    await answer(...waiting.map(() => []))
    expect(feedback.toast).toBeNull()
    await scrollTo(210)
    // Nothing may go out until almost the whole pause is over, not even because of the scrolling.
    // By twice the pause the next try must be there.
    await vi.advanceTimersByTimeAsync(pause - 100)
    expect(asked()).toEqual([])
    await vi.advanceTimersByTimeAsync(pause + 100)
  }
  // After a failure every page counts as old again, also page 1, which had arrived. With 22 gone,
  // 1 moves up from page 2 to page 1: asking for page 2 alone would bring 2 and 3, and 1 would be
  // missing.
  expect(asked()).toEqual([1, 2])
  await answer({ code: 0, data: { list: [21, 1] } }, { code: 0, data: { list: [2, 3] } }) // 22 has gone
  expect(list.items.slice(0, 4)).toEqual([21, 1, 2, 3])
})

test('what was done to an entry shows before the list has asked again, and in answers that don\'t know it yet', async () => {
  type Order = { id: number, sent?: number }
  const orders = (...ids: number[]) => ({ code: 0, data: { list: ids.map(id => ({ id })) } })
  const list = pagedList<Order>()
  const unsent = {
    ...paging, items: (data: { list?: Order[] }) => data.list, id: ({ id }: Order) => id, holds: ({ sent }: Order) => !sent,
  }
  reload('client', list, unsent)
  await waiting[0]!.answer(orders(1, 2, 3))
  reload('client', list, unsent)
  await nextTick()
  // The id is a string here and a number in the list, and still matches. Once sent, 2 no longer
  // passes `holds`; the deed for other rows leaves 3 alone.
  deeds.push({ rows: '/list', id: '2', now: { sent: 1 } }, { rows: '/others', id: 3 })
  reload('client', list, unsent)
  expect(list.items).toEqual([{ id: 1 }, { id: 3 }])
  // This was asked before the deeds, so they are applied to its answer and 2 stays out. The next
  // request went out after them, and its answer is taken as it is.
  await waiting[1]!.answer(orders(1, 2, 3))
  expect(list.items).toEqual([{ id: 1 }, { id: 3 }])
  await waiting[2]!.answer(orders(1, 2, 3)) // it has come back
  expect(list.items).toHaveLength(3)
  // A deed without `now` removes its entry. With no entry left and the list not ended, the reload
  // starts over, so that it shows as loading and not as empty.
  deeds.push(...[1, 2, 3].map(id => ({ rows: '/list', id })))
  reload('client', list, unsent)
  expect(list).toMatchObject({ items: [], loading: true, ended: false })
})

test('another question clears the list', async () => {
  const list = pagedList<number>()
  const about = (word: string) => ({ ...paging, request: (page: number) => ({ url: '/list', data: { page, word } }) })
  loadMore('client', list, about('茶'))
  await waiting[0]!.answer({ code: 0, data: { list: [1, 2] } })
  reload('client', list, about('茶'))
  expect(list.items).toEqual([1, 2])
  // Questions are compared as they stand for page 1, so the word alone makes the difference here.
  reload('client', list, about('米'))
  expect(list).toMatchObject({ items: [], loading: true })
})
