import type { Result } from '@/platform/callback'
import { copyText, getSystemInfo } from '@/platform/device'
import { feedback, here, notice, showLoading, showModal, warning, type Loading, type ModalOptions } from '@/platform/feedback'
import { askEarly, httpRequest, unsent, type Fields, type HttpAnswer, type HttpOptions } from '@/platform/http'
import { holdPage, isSeen, type Asker } from '@/platform/page'
import { clientVersion } from '@/platform/site'
import { holdBack, stayOn } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { readAddress, readRecord } from './address'
import { furnish, openInstead, openLogin, takeOver, waitForReturn } from './ask-login'
import { changed, deeds, type Deed, type Subject } from './changes'
import { redirectTo } from './navigation'
import { takeTurn } from './turns'
import { tellUnanswered } from './unanswered'
import { sameShopper } from './user'

/** What every answer of the server looks like. Some carry further fields beside the data. */
export type Envelope<Data = unknown, Beside = unknown> = {
  code: number, msg: string, data: Data
  /** The server is in trouble, which the client itself tells the shopper. */
  reported?: boolean
} & Partial<Beside>

export interface RequestOptions<Data = unknown, Beside = unknown> extends Omit<HttpOptions, 'success'> {
  success?(answer: Envelope<Data, Beside>): void
  /** A request without an answer shows nothing. */
  noHandlerFail?: boolean
  /** The client asks by itself and goes on whatever comes back: the shopper hears of no trouble on the line or the server. */
  aside?: boolean
  /** Something older shows meanwhile: the shopper hears of trouble on the server in passing. */
  again?: boolean
  /** Shows on the screen until it has ended. */
  loading?: Loading | false
  /** What a refusal says where the server says nothing. */
  refusal?: string
  /** What the page has got to show. Without any of it once the request has ended, the page has `failed`. */
  shows?(): unknown
  /** What it may change on the server, however it ends: pages that show it ask again. Empty: something that no other page shows. */
  changes?: Subject[]
  /** What it does to an entry of a list, which shows that before it has asked again. Without an answer the entry is `unclear`. */
  does?: Deed
  /** Sending it twice does harm: without an answer the shopper is told to look first, and where. */
  once?: string
  /** What the server must know before, each time that the request goes out. */
  after?(): Promise<unknown>
  /** Waits for its turn among what reads or changes the server's cart, and tells then what is sent, or nothing if there is no more need. */
  inTurn?(overtakes: boolean): Fields | undefined
  /** Doesn't wait for its turn. */
  atOnce?: boolean
}

/** What the client says of a fault of the server, whose own words are for those who mend it. */
const inTrouble = '服务器出了点问题，请稍后重试'

/** What every request tells beside its question: who asks, and with which client. */
function signed(data: Fields): Fields {
  const token = storage.get('ACCESS_TOKEN')
  return { ...data, ...(token && { access_token: token }), _version: clientVersion, _platform: getSystemInfo().platform }
}

/** Asks in the name of a page that still opens. */
export const requestEarly = (url: string, data: Fields): void => askEarly(url, signed(data))

/** The same questions that are out at once, and the answer to the latest of them. */
const questions = new Map<unknown, { out: number, answered: number, body?: Envelope }>()
let asked = 0

/** Goes before a question. An answer that a later one has overtaken gives way to it: by then the server knew more. */
function expectAnswer(question: unknown): { newest(body?: Envelope): Envelope | undefined, end(): void } {
  const number = ++asked
  const same = questions.get(question) ?? { out: 0, answered: 0 }
  questions.set(question, same)
  same.out++
  return {
    newest(body) {
      if (number < same.answered) return same.body
      if (body?.code === 0) Object.assign(same, { answered: number, body })
      return body
    },
    end() { if (!--same.out) questions.delete(question) },
  }
}

/**
 * Sends one request. Codes that concern the whole client are answered here and don't reach `success`. An answer belongs to the
 * shopper who asked: where another one has taken the phone since, only `complete` runs.
 */
export function request<Data = unknown, Beside = unknown>(asker: Asker, options: RequestOptions<Data, Beside>): void {
  const complete = endBoth(asker, options)
  const { after, inTurn, shows } = options
  if (shows && asker !== 'client') asker.failed = false
  const isTheirs = sameShopper()
  if (inTurn) takeTurn((end, overtakes) => {
    const data = isTheirs() ? inTurn(overtakes) : undefined
    if (data) return send(asker, { ...options, data }, complete, end)
    complete({ errMsg: 'request:fail needless' })
    end()
  }, options)
  else if (after) void after().then(() => send(asker, options, complete))
  else send(asker, options, complete)
}

function send<Data, Beside>(
  asker: Asker, options: RequestOptions<Data, Beside>, complete: NonNullable<HttpOptions['complete']>, endTurn?: () => void,
): void {
  const {
    success, fail, noHandlerFail, aside, again = Boolean(options.shows?.()), loading, refusal = '操作没有成功，请稍后重试', changes = [],
    does, once, careful = once !== undefined || Boolean(options.changes), data = {}, ...rest
  } = options
  const isTheirs = sameShopper()
  const fields = signed(data)
  const loaded = loading ? showLoading(loading) : undefined
  const { newest, end } = expectAnswer(changes.length ? {} : rest.url + JSON.stringify(fields)) // each change has an answer of its own
  let goesOn = false
  const note = (refusal?: string) => {
    if (asker === 'client') return
    const needless = aside || (noHandlerFail && !options.shows) // the page does without it, or says why itself
    if (refusal === undefined) delete asker.refusals[rest.url]
    else if (!needless || rest.url in asker.refusals) asker.refusals[rest.url] = refusal
  }

  const tellFault = (fault: Envelope<Fault>) => {
    if (aside || !isSeen(asker)) return
    if (again) warning(inTrouble)
    else reportError(fault, options)
  }

  const failed = (failure: Result, fault?: Envelope<Fault>) => {
    if (!isTheirs()) return
    if (once !== undefined && failure.errMsg === unsent) return void notice(unsent) // the next tap may send it
    if (does) deeds.push({ ...does, now: { unclear: true } })
    note('')
    console.warn('request', withoutSecrets(rest.url), failure.errMsg)
    const tells = !noHandlerFail && !aside
    if (fault) tellFault(fault)
    else if (tells && once === undefined) warning(failure.errMsg)
    if (tells && once !== undefined) void tellUnanswered(once)
    fail?.(failure)
  }

  httpRequest({
    ...rest,
    data: fields,
    careful,
    success: told => {
      const body = newest(envelopeOf(told))
      if (!body) return failed({ errMsg: '服务器的回答无法识别，请稍后重试' })
      if (!isTheirs()) return
      const data = body.data ?? {}
      const fault = told.statusCode !== 200 && body.code === 500 ? { ...body, data } : undefined
      // It may have come after the work was done, and a page has got nothing to show.
      if (fault && (once !== undefined || options.changes || options.shows)) return failed({ errMsg: inTrouble }, fault)
      const said = body.msg === 'success' ? '' : body.msg // what some servers put where they have nothing to say
      const msg = fault ? inTrouble : said || (body.code === 0 ? '' : refusal)
      const answer = { ...body, msg, data, reported: Boolean(fault) } as Envelope<Data, Beside>
      note(answer.code === 0 ? undefined : answer.code > 0 && !fault && said || '')
      if (answer.code === 0) furnish(asker)
      if (answer.code === 0 && does) deeds.push(does)
      if (answer.code === -1) goesOn = askForLogin(asker, { ...options, complete }, fields.access_token)
      else if (answer.code === -2) openInstead('/pages/store-disabled/store-disabled')
      else if (answer.code === -3) confirmAndRedirect(answer as Envelope<Choice>, asker)
      else success?.(answer)
      if (fault) tellFault(fault)
    },
    fail: failed,
    complete: result => {
      end()
      loaded?.()
      changed(...changes)
      if (!goesOn) complete(result)
      endTurn?.()
    },
  })
}

/**
 * How a request ended: with an answer, without one, or with nothing left to do, since the client itself has dealt with the
 * answer, as by opening the login, or another shopper has taken the phone.
 */
export type End<Data, Beside = unknown> = Envelope<Data, Beside> | 'lost' | 'handled'

/** Sends one request and waits for its end. */
export const ask = <Data = unknown, Beside = unknown>(
  asker: Asker, options: Omit<RequestOptions, 'success' | 'fail' | 'complete'>,
): Promise<End<Data, Beside>> => new Promise(done => {
  let end: End<Data, Beside> = 'handled'
  request<Data, Beside>(asker, {
    ...options,
    success: answer => { end = answer },
    fail: () => { end = 'lost' },
    complete: () => done(end),
  })
})

const submitting = new Set<Asker>()
let submitted = 0

/** Whether the tap that has submitted something may still be followed by its second one. */
export const hasJustSubmitted = (): boolean => Date.now() - submitted < 1000

/** Sends something that must not be sent twice: until it has ended nothing else can be done, and the page can't be left. */
export async function submit<Data = unknown, Beside = unknown>(
  asker: Asker, options: Parameters<typeof ask>[1], title = '正在提交',
): Promise<End<Data, Beside>> {
  if (submitting.has(asker)) return 'handled' // a second tap, before anything on the screen says so
  submitting.add(asker)
  const ended = [showLoading({ title, mask: true }), stayOn(asker === 'client' ? undefined : asker)]
  const { changes, noHandlerFail } = options
  const end = await ask<Data, Beside>(asker, { once: changes || noHandlerFail ? '' : undefined, ...options, careful: 'alone' })
  if (end === 'lost') {
    for (const seconds of [5, 20, 60]) setTimeout(changed, seconds * 1000, 'late') // a slow server may be at it still
    holdBack() // for what warns of sending it twice
  }
  for (const release of ended) release()
  submitting.delete(asker)
  submitted = Date.now()
  if (isSeen(asker)) holdPage()
  return end
}

/**
 * What the server answers, its code as a number. A web page in its place is no answer, nor is a fault with the code of a success. Other
 * faults have the code 500: many frameworks tell of them without `msg`, and number them as they like.
 */
export function envelopeOf({ statusCode, data: body }: HttpAnswer): Envelope | undefined {
  if (typeof body !== 'object' || body === null || !('code' in body)) return
  const code = /^-?\d+$/.test(String(body.code)) ? Number(body.code) : body.code
  if (code === 0 && statusCode >= 400) return
  const isFault = statusCode >= 500 && !('msg' in body && body.msg)
  return { ...body, code: isFault ? 500 : code } as Envelope
}

/**
 * Opens the login for a page whose request was refused without one. What the page wanted to know is asked again once the shopper
 * is back; what it was to submit waits for another tap. Tells whether the request goes on.
 */
function askForLogin<Data, Beside>(asker: Asker, options: RequestOptions<Data, Beside>, token: unknown): boolean {
  if (asker === 'client' || asker.$.isUnmounted) return false // nobody waits for the answer
  const seen = isSeen(asker)
  if (seen && token !== (storage.get('ACCESS_TOKEN') || undefined)) { // the shopper has logged in since
    request(asker, options)
    return true
  }
  // Some servers refuse whoever brings an ended login even what strangers may see, and the next login, too.
  if (seen) storage.remove('ACCESS_TOKEN')
  const waits = !seen || openLogin(asker)
  if (!waits || submitting.has(asker) || options.changes?.length) return false
  const complete = endBoth(asker, options)
  waitForReturn(asker, questionOf(options), {
    again: () => request(asker, { ...options, complete }),
    end: () => complete({ errMsg: 'request:fail login' }),
  })
  return true
}

const questionOf = ({ url, data }: Pick<RequestOptions, 'url' | 'data'>): string => url + JSON.stringify(data ?? {})

/** What a page asks once more takes the place of the same question that still waits for a login there, and ends both. */
function endBoth(
  asker: Asker, options: Pick<RequestOptions, 'url' | 'data' | 'complete' | 'shows'>,
): NonNullable<RequestOptions['complete']> {
  const endOlder = asker === 'client' ? undefined : takeOver(asker, questionOf(options))
  return result => {
    if (options.shows && asker !== 'client') asker.failed = !options.shows()
    options.complete?.(result)
    endOlder?.()
  }
}

/** Several requests of a page may say the same; the shopper answers once. */
function askOnce(modal: ModalOptions): void {
  if (!here(feedback.modals).some(({ content }) => content === modal.content)) showModal(modal)
}

interface Choice { confirmUrl?: string, cancelUrl?: string }

function confirmAndRedirect({ msg, data }: Envelope<Choice>, asker: Asker): void {
  if (!isSeen(asker)) return
  askOnce({
    title: '提示',
    content: msg,
    confirmText: '好的',
    cancelText: '不了',
    showCancel: Boolean(data.cancelUrl),
    success: ({ confirm }) => {
      const url = confirm ? data.confirmUrl : data.cancelUrl
      if (url) void redirectTo(asker, { url: readAddress(url) })
    },
  })
}

interface Fault { message?: string }

function reportError({ data, msg }: Envelope<Fault>, { url, method, data: fields }: RequestOptions): void {
  const report = JSON.stringify(withoutSecrets({ data, object: { url, method, data: fields } }))
  askOnce({
    title: '系统错误',
    content: `${withoutLogin(String(data.message || msg || inTrouble))};\r\n请将错误内容复制发送给我们，以便进行问题追踪。`,
    cancelText: '关闭',
    confirmText: '复制',
    success: ({ confirm }) => { if (confirm) void copyText(report) },
  })
}

const secretName = /token|passw|^pass$|pwd|secret|code$|^iv$|encrypted|signature/i
/** Who somebody is, where they live, and what they typed. Custom forms keep answers as `default`. */
const personalName = /(name|mobile|phone|tel|address|detail|account|content|desc|itude)$|^(province|city|district|default|words|keyword)$/i
const secretInText = new RegExp(
  '((?:token|passw\\w{0,9}|pwd|secret|signature|code|name|mobile|phone|tel|address|detail|account|content)'
  + '(?:=|%3D|`?\\s*=\\s*(?=[\'"])|\\\\*"\\s*:\\s*))'
  + '(?:(\\\\*")[^"]*|(\')[^\']*|(?:[^&#%\\s",}]|%(?!2[36]))+)', 'gi')
/** What servers quote from a request, as in a failed command for their database. */
const quoted = /(['"])[^'"\n\u0080-\uffff]*[\u0080-\uffff][^'"\n]*\1/g
/** Phones, bank cards and identity cards. Numbers of orders begin with the year. */
const personalNumber = /(^|\D)((86)?1[3-9]\d{9}|62\d{14,17}|(?!20)[1-8]\d{5}(19|20)\d{9}[\dx])(?!\d)/gi

/** The shopper's own login goes wherever it stands: servers quote it, too. */
function withoutLogin(text: string): string {
  const token = storage.get('ACCESS_TOKEN')
  return token ? text.split(token).join('***') : text
}

/** A copy that can be shown or sent around: no passwords, SMS codes or logins, and nothing of a person, in texts neither. */
export function withoutSecrets(value: unknown): unknown {
  if (typeof value === 'string') {
    const record = readRecord(value)
    if (typeof record === 'object' && record) return JSON.stringify(withoutSecrets(record))
    return withoutLogin(value).replace(secretInText, '$1$2$3***').replace(quoted, '$1***$1').replace(personalNumber, '$1***')
  }
  if (Array.isArray(value)) return value.map(withoutSecrets)
  if (typeof value !== 'object' || value === null) return value
  const harmless = Object.entries(value).filter(([name]) => !secretName.test(name) && !personalName.test(name))
  return Object.fromEntries(harmless.map(([name, part]) => [name, withoutSecrets(part)]))
}
