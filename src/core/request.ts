import type { Result } from '@/platform/callback'
import { getSystemInfo, setClipboardData } from '@/platform/device'
import { feedback, hideLoading, showModal, showToast } from '@/platform/feedback'
import { httpRequest, type Fields, type HttpOptions } from '@/platform/http'
import { isLeft, type Page } from '@/platform/page'
import { currentPage, depth, redirectTo, reLaunch } from '@/platform/stack'
import { storage } from '@/platform/storage'
import { clientVersion } from '@/platform/site'
import { central } from './store'

/** What every answer of the server looks like. */
export interface Envelope<Data = any> { code: number, msg: string, data: Data, [beside: string]: any }

export interface RequestOptions<Data = any> extends Omit<HttpOptions, 'success'> {
  success?(answer: Envelope<Data>): void
  /** A request without an answer shows nothing. */
  noHandlerFail?: boolean
}

const warning = '/static/images/icon-warning.png'

/** Sends one request. Codes that concern the whole client are answered here and don't reach `success`. */
export function request<Data = any>(this: unknown, options: RequestOptions<Data>): void {
  const { success, fail, complete, noHandlerFail, data = {}, ...rest } = options
  const token = storage.get('ACCESS_TOKEN')
  const fields: Fields = { ...data, ...(token && { access_token: token }), _version: clientVersion, _platform: getSystemInfo().platform }

  const failed = (failure: Result) => {
    console.warn('request', withoutSecrets(rest.url), failure.errMsg)
    if (!noHandlerFail) showToast({ title: failure.errMsg, image: warning })
    fail?.(failure)
  }

  httpRequest({
    ...rest,
    data: fields,
    success: ({ statusCode, data: body }) => {
      if (!isEnvelope(body)) return failed({ errMsg: '服务器的回答无法识别，请稍后重试' })
      const answer = { ...body, msg: body.msg || (body.code === 0 ? '' : '操作没有成功，请稍后重试'), data: body.data ?? {} } as Envelope<Data>
      if (answer.code === -1) askForLogin(this)
      else if (answer.code === -2) openOnce('/pages/store-disabled/store-disabled')
      else if (answer.code === -3) confirmAndRedirect(answer, this)
      else success?.(answer)
      if (statusCode !== 200 && answer.code === 500) reportError(answer, options)
    },
    fail: failed,
    complete,
  })
}

export const isEnvelope = (body: unknown): body is Envelope => typeof body === 'object' && body !== null && 'code' in body

/** Replaces the page on screen, unless the target is there already. */
function openOnce(url: string): void {
  if ('/' + currentPage()?.route !== url) void redirectTo({ url })
}

/** Leaving the login page always leads somewhere: to the page below, or else to the home page's first view. */
export function openLogin(): void {
  const url = '/pages/login/login'
  if (depth.value > 1 || currentPage()?.route === 'pages/login/login') return openOnce(url)
  central.__currentPage = '/pages/index/index'
  void reLaunch({ url, below: '/pages/index/index' })
}

/** Whether the shopper looks at something else by now: what asked is a closed page, or a view of the home page that isn't showing. */
function isUnseen(asker: unknown): boolean {
  const { home_view } = (asker ?? {}) as Partial<Page>
  if (home_view) return currentPage()?.route !== 'pages/index/index' || !central.__currentPage.includes(home_view)
  return isLeft(asker)
}

function askForLogin(asker: unknown): void {
  hideLoading()
  if (!isUnseen(asker)) openLogin()
}

function confirmAndRedirect({ msg, data }: Envelope, asker: unknown): void {
  if (isUnseen(asker) || feedback.modals.some(({ content }) => content === msg)) return // several requests of a page ask the same
  showModal({
    title: '提示',
    content: msg,
    confirmText: '好的',
    cancelText: '不了',
    showCancel: Boolean(data.cancelUrl),
    success: ({ confirm }) => {
      const url = confirm ? data.confirmUrl : data.cancelUrl
      if (url) void redirectTo({ url })
    },
  })
}

function reportError({ data }: Envelope, { url, method, data: fields }: RequestOptions): void {
  showModal({
    title: '系统错误',
    content: `${data.message ?? ''};\r\n请将错误内容复制发送给我们，以便进行问题追踪。`,
    cancelText: '关闭',
    confirmText: '复制',
    success: ({ confirm }) => {
      if (confirm) setClipboardData({ data: JSON.stringify(withoutSecrets({ data, object: { url, method, data: fields } })) })
    },
  })
}

const secretName = /token|passw|^pass$|pwd|secret|code$|^iv$|encrypted|signature/i
const secretInText = /((?:token|passw\w*|pwd|secret|signature|code)(?:=|%3D|"\s*:\s*"?))[^&#%\s",}]+/gi

/** A copy that can be shown or sent around: no passwords, SMS codes or logins, in addresses neither. */
export function withoutSecrets(value: unknown): unknown {
  if (typeof value === 'string') return value.replace(secretInText, '$1***')
  if (Array.isArray(value)) return value.map(withoutSecrets)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).filter(([name]) => !secretName.test(name)).map(([name, part]) => [name, withoutSecrets(part)]))
}
