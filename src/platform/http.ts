import { settle, type Callbacks } from './callback'
import { siteroot } from './site'

export type Fields = Record<string, unknown>

export interface HttpAnswer { statusCode: number, data: unknown }

export interface HttpOptions extends Callbacks<HttpAnswer> {
  url: string
  method?: string
  header?: Record<string, string>
  data?: Fields
  /** "json" reads the body as JSON where it is JSON; anything else leaves it as text. */
  dataType?: string
  /** What is posted reaches the server even where the client is closed meanwhile. */
  keepalive?: boolean
  /**
   * Sending it twice does harm: on a quiet line it waits for a sign of life, unless it has `keepalive`. "alone": meanwhile nothing else is
   * sent there, since the shopper waits for it, too.
   */
  careful?: boolean | 'alone'
}

interface UploadOptions extends Callbacks<HttpAnswer> {
  url: string
  file: Blob
  name: string
  formData?: Fields
  /** Gives the picture up. */
  controller?: AbortController
}

/** Browsers refuse to keep more than 64 kB alive. */
const survivable = 60_000

const patience = 30_000
/** Pictures on a slow network take their time. */
const picturePatience = 120_000

/** Fields as a query or a form body; what isn't there isn't sent, and records travel as JSON. */
export const formText = (fields: Fields): string => Object.entries(fields)
  .filter(([, value]) => value !== undefined && value !== null)
  .map(([name, value]) => [name, typeof value === 'object' ? JSON.stringify(value) : String(value)].map(encodeURIComponent).join('='))
  .join('&')

/** iOS 15 and 16 open no address that has Chinese letters or spaces in it. */
export const plainAddress = (url: string): string => url.replace(/[^!-~]+/g, encodeURIComponent)

/** A shop on a safe line loads nothing over a plain one, though older servers name their own files so. */
const safeAddress = (url: string): string => siteroot.startsWith('https:') ? url.replace(/^http:/, 'https:') : url

/** Whether a request got no answer of the server's since the pages were last told to ask again. */
export const line = { lost: false }

export const givenUp = '图片没有上传'
/** Why a careful request never went out. */
export const unsent = '网络连接失败，请重试'

const brokenOff = (): never => { throw new Error('网络连接中断，请重试') }

/** When the server's last answer had come. */
let answered = 0

async function readText(response: Response, dataType = 'text'): Promise<HttpAnswer> {
  const text = await response.text().catch(brokenOff)
  answered = Date.now()
  let data: unknown = text
  if (dataType === 'json') try { data = JSON.parse(text) } catch { line.lost = true } // a hotel's network has answered
  return { statusCode: response.status, data }
}

/** Whether an address leads to where the page comes from. */
const isOwn = (address: string): boolean => new URL(address, location.href).origin === location.origin

/** Sends a request and reads its answer, for which the server has this long in all. */
async function send<Answer>(
  url: string, init: RequestInit, read: (response: Response) => Promise<Answer>, milliseconds = patience,
  controller = new AbortController(),
): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout>
  // On phones what is posted goes past the web view, where nothing heeds the signal.
  const late = new Promise<never>((_, fail) => {
    timer = setTimeout(() => {
      fail(new Error('服务器响应太慢，请稍后重试'))
      controller.abort()
    }, milliseconds)
    controller.signal.onabort = () => fail(new Error(givenUp))
  })
  const answer = fetch(safeAddress(plainAddress(url)), { ...init, signal: controller.signal })
    .catch(cause => { throw new Error('网络连接失败，请检查网络后重试', { cause }) })
    .then(read)
  return Promise.race([answer, late]).finally(() => clearTimeout(timer)).catch(error => {
    line.lost = true
    throw error
  })
}

/** A restored tab gets what its browser has kept, however old, unless a header forbids that. Another origin would have to allow it. */
const uncached = (address: string): Record<string, string> => isOwn(address) ? { 'cache-control': 'no-cache' } : {}

const get = (address: string, dataType: string, headers?: Record<string, string>): Promise<HttpAnswer> =>
  send(address, { headers: { ...uncached(address), ...headers } }, response => readText(response, dataType))

/** An address with more fields in its query, of a screen or anywhere on the web. */
export const withQuery = (url: string, fields: Fields): string => {
  const query = formText(fields)
  return query ? url + (url.includes('?') ? '&' : '?') + query : url
}

/** Whether the server may not hear a browser that shows the client. Apps post past the web view, to another origin. */
const isQuiet = (url: string): boolean =>
  (Date.now() - answered > 8000 || !navigator.onLine) && !document.hidden && location.protocol === 'https:' && isOwn(url)

let sign: Promise<unknown> | undefined

/**
 * With HTTP/2, browsers send once more by themselves what goes out on a line that has been quiet for 10 s and stays so, orders, too. So
 * something harmless goes first there, and any answer to it will do, also by the new line that browsers take after 10 s.
 */
const signOfLife = (): Promise<unknown> => sign ??=
  send(location.href, { method: 'HEAD', cache: 'no-store', redirect: 'manual' }, readText, 20_000)
    .catch(() => { throw new Error(unsent) }).finally(() => { sign = undefined })

/** What is sent alone, until it has ended: on a quiet line anything else would make the browser send it again. */
let delicate: Promise<unknown> | undefined

/** Runs what makes the browser itself ask the server, once nothing is out that is sent alone. */
export const afterDelicate = (ask: () => void): void => delicate ? void delicate.then(ask) : ask()

/** Answers that were asked for before their page was there, by address. */
const early = new Map<string, Promise<HttpAnswer>>()

/** Asks now what a page is about to ask. Its request takes over what has become of it, also a failure. */
export function askEarly(url: string, data: Fields): void {
  const address = withQuery(url, data)
  const answer = get(address, 'json')
  answer.catch(() => {}) // the page hears of it
  early.set(address, answer)
  setTimeout(() => early.delete(address), patience)
}

export function httpRequest(
  { url, method = 'GET', header, data = {}, dataType = 'json', keepalive, careful, ...callbacks }: HttpOptions,
): void {
  const type = header?.['content-type'] ?? 'application/x-www-form-urlencoded'
  const go = async () => {
    if (method.toUpperCase() === 'GET') {
      const address = withQuery(url, data)
      const answer = early.get(address) ?? get(address, dataType, header)
      early.delete(address)
      return answer
    }
    const body = type.includes('json') ? JSON.stringify(data) : formText(data)
    return send(url, {
      method: method.toUpperCase(), headers: { ...header, 'content-type': type }, body, keepalive: keepalive && body.length < survivable,
    }, response => readText(response, dataType))
  }
  const work = async () => {
    if (!keepalive && isQuiet(url)) await delicate
    if (careful && !keepalive && (sign || isQuiet(url))) await signOfLife()
    const answer = go()
    if (careful === 'alone') delicate = answer.catch(() => {})
    return answer
  }
  void settle(work(), callbacks)
}

export function uploadFile({ url, file, name, formData = {}, controller, ...callbacks }: UploadOptions): void {
  const work = async () => {
    const body = new FormData()
    for (const [field, value] of Object.entries(formData)) body.append(field, String(value))
    body.append(name, file, file instanceof File ? file.name : 'picture.jpg')
    return send(url, { method: 'POST', body }, response => readText(response), picturePatience, controller)
  }
  void settle(work(), callbacks)
}

/** Fetches a file; `tempFilePath` stays readable as long as the client runs. */
export function downloadFile({ url, ...callbacks }: { url: string } & Callbacks<{ tempFilePath: string, statusCode: number }>): void {
  const work = send(url, {}, async response => {
    if (!response.ok) throw new Error(`服务器没有给出文件（${response.status}）`)
    return { statusCode: response.status, tempFilePath: URL.createObjectURL(await response.blob().catch(brokenOff)) }
  }, picturePatience)
  void settle(work, callbacks)
}
