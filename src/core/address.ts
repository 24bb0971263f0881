import type { Query } from '@/platform/page'
import type { Route } from '@/routes'

/** A screen of the client, with or without a query. */
export type Address = `/${Route}` | `/${Route}?${string}`

/** A query's text, without the leading "?". What isn't there isn't written; records travel as JSON. */
const toQuery = (fields: Record<string, unknown>): string => Object.entries(fields)
  .filter(([, value]) => value !== undefined && value !== null)
  .map(([name, value]) => `${name}=${encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : String(value))}`)
  .join('&')

/** An address with a query behind it, of a screen or anywhere on the web. */
export const withQuery = (base: string, fields: Record<string, unknown>): string => {
  const query = toQuery(fields)
  return query ? `${base}?${query}` : base
}

export const address = (route: `/${Route}`, fields: Record<string, unknown> = {}): Address => withQuery(route, fields) as Address

/** An address that others wrote: the server, a link, a code. Where it leads nowhere, a screen says so. */
export const readAddress = (url: string): Address => '/' + url.trim().replace(/^\/+/, '') as Address

/** The same page again: its query is still encoded as it came. */
export const sameAddress = ({ route, options }: { route: string, options: Query }): Address => {
  const query = Object.entries(options).map(([name, value]) => `${name}=${value ?? ''}`).join('&')
  return readAddress(query ? `${route}?${query}` : route)
}

/** A text or a web address from a query, also one that came unencoded. */
export function readText(value: string | undefined): string {
  if (!value || value.includes('://')) return value ?? ''
  try {
    return decodeURIComponent(value)
  } catch {
    return value
  }
}

/** A JSON record from a query, also one that came unencoded; undefined where it can't be read. */
export function readRecord<Value>(value: string | undefined): Value | undefined {
  const text = value && /^[[{"]/.test(value) ? value : readText(value)
  try {
    return JSON.parse(text) as Value
  } catch {
    return undefined
  }
}

interface Scene { uid?: string, gid?: string, oid?: string, mch_id?: string }

/** What a scanned code carries, as "uid:7,gid:12". A number alone is no such record, but an id. */
export function readScene(scene: string | undefined): Scene {
  const known = ['uid', 'gid', 'oid', 'mch_id']
  const pairs = readText(scene).split(/[,&]/).map(pair => pair.split(/[:=]/).map(part => part.trim()))
  return Object.fromEntries(pairs.filter(([name = '', value]) => known.includes(name) && value))
}
export const isId = (scene: string | undefined): scene is string => /^\d+$/.test(scene ?? '')
