import { markRaw, nextTick } from 'vue'
import { holdPage, isSeen, type Asker } from '@/platform/page'
import { keepPlace, nextScroll, partInSight } from '@/platform/sight'
import { layerInFront } from '@/platform/stack'
import { deeds } from './changes'
import { hasJustSubmitted, request, type Envelope, type RequestOptions } from './request'
import { pauseAfter } from './timers'
import { figureOf, isSame, listOf, type Figure, type List } from './values'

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
  /** The entries as their pages brought them. */
  parts: Item[][]
  /** What was asked, so that another question is recognised. */
  question?: string
  /** Counts the questions, so that a late answer to an earlier one is recognised. */
  run: number
  /** Counts how often the list was loaded again. */
  turn: number
  /** How many deeds its entries know. */
  deeds: number
}

/** An empty list, or one whose first page came along with something else. */
export const pagedList = <Item>(first?: Item[]): PagedList<Item> => ({
  items: first ?? [], parts: markRaw(first ? [first] : []), page: first ? 1 : 0, loading: false, ended: false, run: 0, turn: 0,
  deeds: deeds.length,
})

interface Paging<Item, Data, Beside = unknown> {
  request(page: number): RequestOptions<Data, Beside>
  /** Some answers carry the list beside their data. */
  items(data: Data, beside: Partial<Beside>): List<Item> | undefined
  /** How many pages there are, where the server counts them. Otherwise an empty one ends the list. */
  pages?(data: Data): Figure | null | undefined
  /** A full page: one after the first that holds fewer entries is the last one. */
  size?: number
  /** What tells entries apart. They change pages whenever the list grows or shrinks before them. */
  id?: (item: Item) => unknown
  /** Whether an entry still belongs to the list after a deed. */
  holds?: (item: Item) => boolean
  /** Tells one list from another, where requests also carry what changes by itself, such as the shopper's place. */
  question?: unknown
  /** Asks where a request alone doesn't do. */
  ask?: typeof request
}

/** Entries as they are after what the client has done since they were asked for. */
function afterDeeds<Item, Data, Beside>(items: Item[], known: number, { id, holds, request }: Paging<Item, Data, Beside>): Item[] {
  const { url } = request(1)
  return deeds.slice(known).filter(({ rows }) => rows === url).reduce((items, deed) => items.flatMap(item => {
    if (!isSame(id?.(item) as Figure, deed.id)) return item
    const now = { ...item, ...deed.now }
    return deed.now && (holds?.(now) ?? true) ? now : []
  }), items)
}

/** Takes a page into the list, in place of what it held before. */
function take<Item, Data, Beside>(
  asker: Asker, list: PagedList<Item>, paging: Paging<Item, Data, Beside>, page: number, answer: Envelope<Data, Beside>, known: number,
): void {
  const { id, items, pages, size = 0 } = paging
  const { parts, items: before } = list
  if (page > parts.length + 1) return // the list has become shorter meanwhile
  const fresh = listOf(items(answer.data, answer))
  if (id) {
    const ids = new Set(fresh.map(id).filter(known => known !== undefined).map(String))
    parts.forEach((part, at) => { parts[at] = part.filter(item => !ids.has(String(id(item)))) })
  }
  parts[page - 1] = afterDeeds(fresh, known, paging)
  const last = fresh.length === 0 || (page > 1 && fresh.length < size) || page >= (figureOf(pages?.(answer.data)) ?? Infinity)
  if (last) parts.length = page
  if (last || page >= list.page) Object.assign(list, { page, ended: last })
  list.items = parts.flat()
  keepPlace(asker)
  const moved = id && before.some((item, at) => at in list.items && id(item) !== id(list.items[at]!))
  // The finger may be on its way to what stood there.
  if ((moved || (!before.length && hasJustSubmitted())) && isSeen(asker) && !layerInFront(asker)) holdPage()
}

/** Asks for one page, a new one or one that shows, and tells whether it has come. */
function askFor<Item, Data, Beside>(
  asker: Asker, list: PagedList<Item>, paging: Paging<Item, Data, Beside>, page: number, then: (arrived: boolean) => void,
): void {
  const { run } = list
  const known = deeds.length
  const { ask = request } = paging
  const options = paging.request(page)
  let arrived = false
  ask<Data, Beside>(asker, {
    ...options,
    again: list.page > 0,
    success: answer => {
      if (list.run !== run) return
      if (answer.reported) return options.fail?.({ errMsg: answer.msg })
      if (answer.code === 0) {
        arrived = true
        take(asker, list, paging, page, answer, known)
      }
      // Why a page that already shows didn't come anew is nobody's question.
      if (arrived || page > list.page || !options.aside) options.success?.(answer)
    },
    complete: result => {
      if (list.run === run) then(arrived)
      options.complete?.(result)
    },
  })
}

/** Asks for the next page, unless one is on its way or the list has ended. */
export function loadMore<Item, Data, Beside = unknown>(asker: Asker, list: PagedList<Item>, paging: Paging<Item, Data, Beside>): void {
  if (list.loading || list.ended) return
  const more = () => loadMore(asker, list, paging)
  Object.assign(list, { loading: true, retry: undefined, more })
  list.question ??= questionOf(paging)
  askFor(asker, list, paging, list.page + 1, arrived => {
    list.loading = false
    if (!arrived && !list.ended) list.retry = more
  })
}

function questionOf<Item, Data, Beside>(paging: Paging<Item, Data, Beside>): string {
  const { url, data } = paging.request(1)
  return JSON.stringify(paging.question ?? [url, data])
}

/**
 * Asks anew. The answer to another question begins at its first page. Where the question is the same, all that shows stays in
 * its place until something newer comes for it.
 */
export function reload<Item, Data, Beside = unknown>(asker: Asker, list: PagedList<Item>, paging: Paging<Item, Data, Beside>): void {
  const question = questionOf(paging)
  if (list.page && list.question === question) {
    list.parts.forEach((part, at) => { list.parts[at] = afterDeeds(part, list.deeds, paging) })
    Object.assign(list, { items: list.parts.flat(), deeds: deeds.length })
    keepPlace(asker)
    if (list.items.length || list.ended) return void renew(asker, list, paging)
  }
  Object.assign(list, pagedList(), { question, run: list.run + 1, turn: list.turn + 1 })
  loadMore(asker, list, paging)
}

/**
 * Asks again for what the shopper sees, and for the rest once it comes near. The first page often tells more than its entries. What got
 * lost is asked for anew, ever more rarely, and nobody hears of that.
 */
async function renew<Item, Data, Beside>(asker: Asker, list: PagedList<Item>, paging: Paging<Item, Data, Beside>): Promise<void> {
  const turn = ++list.turn
  const all = () => new Set(Array.from({ length: list.page + Number(list.loading) }, (_, at) => at + 1))
  let old = all()
  let failures = 0
  let quiet: Partial<RequestOptions<Data, Beside>> = { loading: false }
  await nextTick() // a page that has just come up has no size yet
  for (let wanted = [1, ...pagesInSight(asker, list)]; old.size && list.turn === turn; wanted = pagesInSight(asker, list)) {
    const pages = [...old].filter(page => wanted.includes(page))
    if (!pages.length) {
      await nextScroll(asker)
      continue
    }
    pages.forEach(page => old.delete(page))
    const quietly = { ...paging, request: (page: number) => ({ ...paging.request(page), ...quiet }) }
    const arrived = await Promise.all(pages.map(page => new Promise<boolean>(done => askFor(asker, list, quietly, page, done))))
    quiet = { loading: false, aside: true, fail: undefined }
    if (!arrived.includes(false)) continue
    old = all() // meanwhile entries may change over to the pages beside it
    await new Promise(done => setTimeout(done, pauseAfter(failures++)))
  }
}

function pagesInSight<Item>(asker: Asker, { parts, items }: PagedList<Item>): number[] {
  const { from, to } = partInSight(asker)
  let end = 0
  return parts.flatMap(({ length }, at) => {
    const start = end
    end += length
    return start <= to * items.length && end >= from * items.length ? at + 1 : []
  })
}
