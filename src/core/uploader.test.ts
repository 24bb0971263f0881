import { expect, test, vi } from 'vitest'
import type { Callbacks } from '@/platform/callback'
import type { HttpAnswer } from '@/platform/http'

/** What reaches the server, and what the line loses. */
const sent: string[] = []
let lost = ''
vi.mock('@/platform/http', () => ({
  async uploadFile({ file, success, fail, complete }: { file: File } & Callbacks<HttpAnswer>) {
    sent.push(file.name)
    await Promise.resolve()
    if (file.name === lost) fail?.({ errMsg: '网络连接失败' })
    else success?.({ statusCode: 200, data: JSON.stringify({ code: '0', msg: '', data: { url: '/' + file.name } }) })
    complete?.({ errMsg: '' })
  },
}))
const { uploadPictures } = await import('./uploader')

test('after a lost picture, another attempt sends only what has not arrived', async () => {
  const files = ['a', 'b', 'c'].map(name => new File([], name))
  lost = 'b'
  expect(await uploadPictures('client', files)).toBeUndefined()
  expect(sent.splice(0)).toEqual(['a', 'b'])
  lost = ''
  expect(await uploadPictures('client', files)).toEqual(['/a', '/b', '/c'])
  expect(sent).toEqual(['b', 'c'])
})
