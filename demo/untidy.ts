import type { Endpoint, Fields } from './answers.ts'

/** How often each kind of disorder strikes: 0 never, 1 always. */
const usual = {
  /** A list has gaps, and comes as a record. */
  gaps: .3,
  /** An empty list comes as a record, a text or nothing, an empty record as a list. */
  empties: .5,
  /** Numbers come as text, the answers' codes, too, and text that looks like a number as one. */
  figures: .4,
  /** Flags come as numbers, texts or booleans. */
  flags: .6,
  /** Prices come with words and separators. */
  prices: .3,
  /** Fields are null or missing. Ids always come. */
  missing: .05,
  /** The server leaves out every 0, false, empty text and null, except states that are told by a 0. All its answers do, or none. */
  zeros: .5,
  /** The operator has designed the home page anew. */
  designs: .3,
  /** There is no network, a hotel's page in its place, or a fault of the server. */
  failures: .05,
  /** How many seconds the slowest answer takes. Later questions may be answered first. */
  seconds: 2,
  /** How many seconds after the phone the shop hears of a payment at the latest. */
  payments: 10,
}
type Kind = keyof typeof usual

let seed = 0
let disorder: Partial<typeof usual> = usual
/** How often each endpoint has been asked: no two answers look the same. */
const asked = new Map<string, number>()

/** "7" is a seed: the same one always makes the same mess. "7 gaps flags=1" makes these kinds of it only, "0" none. */
export function setDisorder(wish = '0'): void {
  const [first, ...kinds] = wish.split(' ')
  const wished = kinds.map(kind => kind.split('=') as [Kind, string?])
  seed = Number(first)
  disorder = kinds.length ? Object.fromEntries(wished.map(([kind, much]) => [kind, Number(much ?? usual[kind])])) : usual
  asked.clear()
}
setDisorder(process.env.UNTIDY)

/** A number from 0 to 1, always the same for one seed and place. */
function dice(place: string): number {
  let hash = seed
  for (const letter of place) hash = Math.imul(hash ^ letter.charCodeAt(0), 0x5bd1e995) ^ hash >>> 13
  hash = Math.imul(hash ^ hash >>> 15, 0x2c1b3c6d)
  return (hash >>> 8) / 2 ** 24
}
const strikes = (kind: Kind, place: string): boolean => dice(place + kind) < (disorder[kind] ?? 0)

/** How many milliseconds later than the phone the shop hears of a payment. */
export const delayOf = (payment: string): number => seed && dice(payment) * (disorder.payments ?? 0) * 1000

const pick = <Form>(place: string, forms: Form[]): Form => forms[Math.floor(dice(place) * forms.length)]!

const isFlag = (name: string, value: unknown): boolean =>
  /^(is_(?!distributor)|use_|disabled|show|ms_next)/.test(name) && [0, 1, true, false].includes(value as number)

const isPrice = (name: string, value: unknown): value is string => /price/.test(name) && /^\d+\.\d\d$/.test(String(value))

const priceForms = (price: string): string[] =>
  ['￥' + price, `${price}-${(Number(price) * 2).toFixed(2)}`, price.replace(/\B(?=(\d{3})+\.)/, ','), price + '起']

/** States and figures that 0 stands for, beside ids and codes. */
const state = new RegExp('(^|_)(id|code|status|type|payment|p_price|flag|style|layout|top|fill|max_num|use_attr'
  + '|is_offline|is_open|is_goods|is_negotiable|cut_thread)$')

/** An answer without what stands for nothing. */
const withoutZeros = (answer: unknown): unknown => JSON.parse(JSON.stringify(answer, (name, value: unknown) => {
  const isNothing = value === null || value === '' || value === false || Number(value) === 0 && typeof value !== 'object'
  return isNothing && !/^\d*$/.test(name) && !state.test(name) ? undefined : value
}))

/** A value of an answer as old servers write it. The place names it within all answers. */
function scrawl(value: unknown, name: string, place: string): unknown {
  if (/^(code|access_token)$/.test(name) && typeof value === 'string') return value
  if (isFlag(name, value)) return strikes('flags', place) ? pick(place, value ? [1, '1', true] : [0, '0', false]) : value
  if (isPrice(name, value) && strikes('prices', place)) return pick(place, priceForms(value))
  if (typeof value === 'number') return strikes('figures', place) ? String(value) : value
  if (typeof value === 'string') return /^-?(0|[1-9]\d{0,14})(\.\d+)?$/.test(value) && strikes('figures', place) ? Number(value) : value
  if (typeof value !== 'object' || value === null) return value
  if (Array.isArray(value)) return scrawlList(value, place)
  const fields = Object.entries(value)
  if (!fields.length) return strikes('empties', place) ? [] : value
  return Object.fromEntries(fields.flatMap(([name, part]) => {
    const at = `${place}/${name}`
    if (!/(^|_)(id|code|token|msg)$/.test(name) && strikes('missing', at)) return pick(at, [[], [[name, null]]])
    return [[name, scrawl(part, name, at)]]
  }))
}

function scrawlList(list: unknown[], place: string): unknown {
  if (!list.length) return strikes('empties', place) ? pick<unknown>(place, [{}, null, '']) : list
  const items = list.map((item, at) => scrawl(item, '', `${place}/${at}`))
  const step = /template|time_all/.test(place) ? 1 : 2 // countdowns find their goods by these places
  return strikes('gaps', place) ? Object.fromEntries(items.map((item, at) => [at * step, item])) : items
}

const webPage = (words: string, status: number): Response =>
  new Response(`<html><h1>${words}</h1></html>`, { status, headers: { 'content-type': 'text/html' } })
/** As many frameworks report it, whose code 0 means nothing. */
const fault = (): Response => Response.json({ name: 'Internal Server Error', message: '数据库没有回答', code: 0, status: 500 }, { status: 500 })
const noNetwork = (): never => { throw new DOMException('Failed to fetch', 'NetworkError') }

/** An endpoint's answer as it comes from an old server over a bad line. A lost answer doesn't mean that nothing was done. */
export async function untidy(answer: Endpoint, fields: Fields, files: File[]): Promise<Response> {
  if (!seed) return Response.json(answer(fields, files))
  const route = fields.r ?? ''
  const count = (asked.get(route) ?? 0) + 1
  asked.set(route, count)
  const place = `${route} ${count}`
  const redesigned = route.endsWith('default/index') && fields.page_id === '-1' && strikes('designs', place)
  const reply = answer(redesigned ? { ...fields, page_id: pick(place, ['1', '2', '4']) } : fields, files)
  await new Promise(done => setTimeout(done, dice(place + 'seconds') * (disorder.seconds ?? 0) * 1000))
  if (strikes('failures', place)) {
    return pick(place, [noNetwork, fault, () => webPage('欢迎使用酒店网络', 200), () => webPage('502 Bad Gateway', 502)])()
  }
  return Response.json(scrawl(strikes('zeros', '') ? withoutZeros(reply) : reply, '', place))
}
