import type { Result } from '@/platform/callback'
import { uploadFile, type Fields } from '@/platform/http'
import { chooseImage } from '@/platform/images'
import { api } from './api'
import { isEnvelope, type Envelope } from './request'

interface Upload {
  url?: string
  name?: string
  data?: Fields
  start?(file: File): void
  success?(answer: Envelope<{ url?: string }>): void
  error?(text: string): void
  complete?(): void
}

/** Sends one picture to the server. */
function uploadPicture(file: Blob, upload: Omit<Upload, 'start'>): void {
  const { url = api.default.upload_image, name = 'image', data, success, error, complete } = upload
  uploadFile({
    url, file, name, formData: data,
    success: ({ statusCode, data: text }) => {
      if (statusCode !== 200) return error?.(`上传错误：${statusCode}；${text}`)
      let answer: unknown
      try { answer = JSON.parse(String(text)) } catch { /* a web page of a proxy */ }
      if (isEnvelope(answer)) success?.({ ...answer, data: answer.data ?? {} })
      else error?.('上传错误：服务器的回答无法识别')
    },
    fail: ({ errMsg }: Result) => error?.(errMsg),
    complete,
  })
}

/** Sends pictures side by side. Gives their addresses in the same order, or nothing where one of them didn't arrive. */
export async function uploadPictures(files: Blob[]): Promise<string[] | undefined> {
  const urls = await Promise.all(files.map(file => new Promise<string>(done => {
    let url = ''
    uploadPicture(file, {
      success: ({ code, data }) => { if (code === 0) url = data.url ?? '' },
      complete: () => done(url),
    })
  })))
  return urls.every(Boolean) ? urls : undefined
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
      fail: () => {
        error?.('请选择文件')
        complete?.()
      },
    })
  },
}
