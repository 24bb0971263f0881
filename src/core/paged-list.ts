import type { Asker } from '@/platform/page'
import { request, type RequestOptions } from './request'
import { figureOf, listOf, type Figure, type List } from './values'

/** A list that the server hands out in pages. It belongs to the page that shows it. */
export interface PagedList<Item> {
  items: Item[]
  /** The last page that has arrived. */
  page: number
  loading: boolean
  /** There is nothing more to ask for. */
  ended: boolean
  /** Asks again for a page that didn't arrive. */
  retry?: () => void
  /** Asks for the next page. */
  more?: () => void
  /** Counts the reloads, so that a late answer to an earlier one is recognised. */
  run: number
}

export const pagedList = <Item>(): PagedList<Item> => ({ items: [], page: 0, loading: false, ended: false, run: 0 })

interface Paging<Item, Data, Beside = unknown> {
  request(page: number): RequestOptions<Data, Beside>
  /** Some answers carry the list beside their data. */
  items(data: Data, beside: Partial<Beside>): List<Item> | undefined
  /** How many pages there are, where the server counts them. Otherwise an empty one ends the list. */
  pages?(data: Data): Figure | null | undefined
  /** A full page: one after the first that holds fewer entries is the last one. */
  size?: number
  /** What tells entries apart, where new ones push others on to the next page while the list shows. */
  id?: (item: Item) => unknown
  /** Asks where a request alone doesn't do. */
  ask?: typeof request
}

/** Asks for the next page, unless one is on its way or the list has ended. */
export function loadMore<Item, Data, Beside = unknown>(asker: Asker, list: PagedList<Item>, paging: Paging<Item, Data, Beside>): void {
  if (list.loading || list.ended) return
  const { run } = list
  const page = list.page + 1
  let arrived = false
  const current = () => list.run === run
  const options = paging.request(page)
  list.loading = true
  list.retry = undefined
  list.more = () => loadMore(asker, list, paging)
  const { ask = request } = paging
  ask<Data, Beside>(asker, {
    ...options,
    success: answer => {
      if (!current()) return
      if (answer.code === 0) {
        arrived = true
        const more = listOf(paging.items(answer.data, answer))
        const { id } = paging
        const added = id ? more.filter(item => !list.items.some(known => id(known) === id(item))) : more
        list.items = page === 1 ? more : [...list.items, ...added]
        list.page = page
        const short = page > 1 && more.length < (paging.size ?? 0)
        list.ended = more.length === 0 || short || page >= (figureOf(paging.pages?.(answer.data)) ?? Infinity)
      }
      options.success?.(answer)
    },
    complete: result => {
      if (current()) {
        list.loading = false
        if (!arrived && !list.ended) list.retry = list.more
      }
      options.complete?.(result)
    },
  })
}

/** Starts again at the first page. What is shown stays until the answer comes, unless it is to be cleared. */
export function reload<Item, Data, Beside = unknown>(
  asker: Asker, list: PagedList<Item>, paging: Paging<Item, Data, Beside>, { clear = true } = {},
): void {
  Object.assign(list, { page: 0, loading: false, ended: false, run: list.run + 1 })
  if (clear) list.items = []
  loadMore(asker, list, paging)
}

/** Asks again for all pages that are shown. They stay until the new ones have come, so that the shopper's place in the list does, too. */
export function refresh<Item, Data, Beside = unknown>(asker: Asker, list: PagedList<Item>, paging: Paging<Item, Data, Beside>): void {
  const fresh = pagedList<Item>()
  const { page: upTo } = list
  const run = ++list.run
  const restart = () => refresh(asker, list, paging)
  Object.assign(list, { loading: true, retry: undefined })
  const next = () => loadMore(asker, fresh, {
    ...paging,
    request(page) {
      const options = paging.request(page)
      return {
        ...options,
        complete(result) {
          options.complete?.(result)
          if (list.run !== run) return
          if (fresh.retry) Object.assign(list, { loading: false, retry: restart })
          else if (fresh.page < upTo && !fresh.ended) next()
          else Object.assign(list, { ...fresh, run, more: () => loadMore(asker, list, paging) })
        },
      }
    },
  })
  next()
}
