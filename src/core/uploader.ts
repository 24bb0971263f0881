import type { Result } from '@/platform/callback'
import { warning } from '@/platform/feedback'
import { givenUp, uploadFile, type Fields } from '@/platform/http'
import { chooseImage } from '@/platform/images'
import { isSeen, type Asker } from '@/platform/page'
import { closeOnBack, currentPage, stayOn } from '@/platform/stack'
import { api } from './api'
import { envelopeOf, type Envelope } from './request'

interface Upload {
  url?: string
  name?: string
  data?: Fields
  start?(file: File): void
  success?(answer: Envelope<{ url?: string }>): void
  error?(text: string): void
  complete?(): void
}

/** Sends one picture to the server. Unlike an order it can be given up: "back" ends it, and what was typed stays. */
function uploadPicture(file: Blob, upload: Omit<Upload, 'start'>): void {
  const { url = api.default.upload_image, name = 'image', data, success, error, complete } = upload
  const page = currentPage()
  const controller = new AbortController()
  const release = closeOnBack(() => {
    setTimeout(stayOn(page), 700) // many press twice
    controller.abort()
  }, page)
  uploadFile({
    url, file, name, formData: data, controller,
    success: ({ statusCode, data: text }) => {
      if (statusCode !== 200) return error?.(`上传错误：${statusCode}；${text}`)
      let data: unknown
      try { data = JSON.parse(String(text)) } catch { /* a web page of a proxy */ }
      const answer = envelopeOf({ statusCode, data })
      if (answer) success?.({ ...answer, data: answer.data ?? {} })
      else error?.('上传错误：服务器的回答无法识别')
    },
    fail: ({ errMsg }: Result) => error?.(errMsg),
    complete() {
      release()
      complete?.()
    },
  })
}

/** Where the server keeps what has arrived, so that another attempt sends only the rest. */
const arrived = new WeakMap<Blob, string>()

/**
 * Sends pictures one after the other, so that on a slow line each has the whole of it.
 * Gives their addresses, or nothing as soon as one of them doesn't arrive or the shopper has left the page.
 */
export async function uploadPictures(asker: Asker, files: Blob[]): Promise<string[] | undefined> {
  const urls: string[] = []
  for (const file of files) {
    let reason = '图片没有上传成功，请重试'
    const url = arrived.get(file) ?? await new Promise<string>(done => {
      let url = ''
      uploadPicture(file, {
        success: ({ code, msg, data }) => {
          if (code === 0) url = data.url ?? ''
          else reason = msg || reason
        },
        error: text => { if (text === givenUp) reason = text },
        complete: () => done(url),
      })
    })
    if (url) arrived.set(file, url)
    else if (isSeen(asker)) warning(reason)
    if (!url || !isSeen(asker)) return undefined
    urls.push(url)
  }
  return urls
}

/** Lets the shopper pick one picture and sends it. */
export const uploader = {
  upload({ start, error, complete, ...rest }: Upload): void {
    chooseImage({
      count: 1,
      success: ({ tempFiles: [file] }) => {
        if (!file) {
          error?.('请选择文件')
          return complete?.()
        }
        start?.(file)
        uploadPicture(file, { ...rest, error, complete })
      },
      fail: ({ errMsg }) => {
        error?.(errMsg.endsWith('cancel') ? '请选择文件' : errMsg)
        complete?.()
      },
    })
  },
}
