/*
 * Replaces uploadFile with one that notes each file's name and answers, fails or refuses by it,
 * then checks what uploadPictures sends again and what it tells the shopper.
 */
import { expect, test, vi } from 'vitest'
import type { Callbacks } from '@/platform/callback'
import type { HttpAnswer } from '@/platform/http'

/** What reaches the server, what the line loses, and what the shop refuses. */
const sent: string[] = []
let lost = ''
let refused = ''
vi.mock('@/platform/http', async load => ({
  ...await load<object>(),
  async uploadFile({ file, success, fail, complete }: { file: File } & Callbacks<HttpAnswer>) {
    sent.push(file.name)
    await Promise.resolve()
    // A success carries its code as the text '0', while uploadPictures compares with the number 0,
    // so this also relies on envelopeOf converting it.
    if (file.name === lost) fail?.({ errMsg: '网络连接失败' })
    else if (file.name === refused) success?.({ statusCode: 200, data: '{"code":1,"msg":"图片不能超过 2MB"}' })
    else success?.({ statusCode: 200, data: JSON.stringify({ code: '0', msg: '', data: { url: '/' + file.name } }) })
    complete?.({ errMsg: '' })
  },
}))
const { uploadPictures } = await import('./uploader')
const { feedback } = await import('@/platform/feedback')

test('after a lost picture, another attempt sends only what has not arrived', async () => {
  const files = ['a', 'b', 'c'].map(name => new File([], name))
  lost = 'b'
  expect(await uploadPictures('client', files)).toBeUndefined()
  // The loop ends at b, so c isn't tried; splice also empties the record for the second attempt.
  expect(sent.splice(0)).toEqual(['a', 'b'])
  lost = ''
  expect(await uploadPictures('client', files)).toEqual(['/a', '/b', '/c'])
  // The address of a is remembered by its File object, so the same objects must be passed again.
  expect(sent).toEqual(['b', 'c'])
})

test('a picture that the shop refuses says why, and a lost one that another attempt may do', async () => {
  for (const name of ['d', 'e']) {
    [refused, lost] = ['d', 'e']
    await uploadPictures('client', [new File([], name)])
    expect(feedback.toast?.title).toBe(name === refused ? '图片不能超过 2MB' : '图片没有上传成功，请重试')
  }
})
