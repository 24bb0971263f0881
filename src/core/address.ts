import { withQuery, type Fields } from '@/platform/http'
import type { Query } from '@/platform/page'
import type { Route } from '@/routes'
import type { Figure } from './values'

/** A screen of the client, with or without a query. One member a route: with two, some more screens are too many for TypeScript. */
export type Address = `/${Route}${string}`

export const address = (route: `/${Route}`, fields: Fields = {}): Address => withQuery(route, fields) as Address

/** An address that others wrote, maybe as a number: the server, a link, a code. Where it leads nowhere, a screen says so. */
export const readAddress = (url: string): Address => '/' + String(url).trim().replace(/^\/+/, '') as Address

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

/** A JSON record from a query, also one that came unencoded, or from which a browser has encoded some signs. */
export function readRecord<Value>(value: string | undefined): Value | undefined {
  for (const text of [value ?? '', readText(value)]) {
    try {
      return JSON.parse(text) as Value
    } catch { /* the other way, then */ }
  }
}

interface Scene { uid?: string, gid?: string, oid?: string, mch_id?: string }

/** What a scanned code carries, as "uid:7,gid:12". A number alone is no such record, but an id. */
export function readScene(scene: string | undefined): Scene {
  const known = ['uid', 'gid', 'oid', 'mch_id']
  const pairs = readText(scene).split(/[,&]/).map(pair => pair.split(/[:=]/).map(part => part.trim()))
  return Object.fromEntries(pairs.filter(([name = '', value]) => known.includes(name) && value))
}

/** Whether what an address carries is an id. Links come from strangers, and servers refuse what is longer. */
export const isId = (value: unknown): value is Figure => /^[1-9]\d{0,19}$/.test(String(value))
