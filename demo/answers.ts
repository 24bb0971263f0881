import { shopperOf, type Shopper } from './shoppers.ts'

export type Fields = Record<string, string | undefined>
export interface Envelope { code: number, msg: string, data?: unknown, [beside: string]: unknown }

/** One endpoint: takes the request's fields and answers in the server's form. */
export type Endpoint = (fields: Fields, files: File[]) => Envelope
/** Endpoints by their route below "api/", as "order/list". */
export type Endpoints = Record<string, Endpoint>

export const ok = (data: unknown = null, msg = 'success'): Envelope => ({ code: 0, msg, data })
export const refuse = (msg: string, data: unknown = null): Envelope => ({ code: 1, msg, data })

/** An endpoint for shoppers who have logged in. */
export const forShopper = (answer: (shopper: Shopper, fields: Fields, files: File[]) => Envelope): Endpoint =>
  (fields, files) => {
    const shopper = shopperOf(fields.access_token)
    return shopper ? answer(shopper, fields, files) : { code: -1, msg: '请先登录' }
  }

const hasGaps = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && Object.keys(value).length > 0 && Object.keys(value).every(key => /^\d+$/.test(key))

/** What the client hands over as JSON. Ids and quantities may come back as texts, and lists with gaps as records. */
export const readJson = (text: string): unknown => JSON.parse(text, (name, part) =>
  /(^|_)id$|^num$/.test(name) ? Number(part) : hasGaps(part) ? Object.values(part) : part)

export function readList<Item>(text: string | undefined): Item[] {
  const value = readJson(text || '[]')
  return Array.isArray(value) ? value : []
}

/** One page of a list, as the server hands lists out. */
export function pageOf<Item>(items: Item[], page: string | undefined, size = 10) {
  const number = Math.max(1, Number(page) || 1)
  return { list: items.slice((number - 1) * size, number * size), row_count: items.length, page_count: Math.ceil(items.length / size) }
}

/** A moment as shops in China write it, whatever clock this machine follows. */
export const time = (date: Date): string => new Date(date.getTime() + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ')

/** The address of a picture of the sample shop. */
export const picture = (path: string): string => '/web/pictures/' + path
