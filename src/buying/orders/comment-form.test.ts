// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../demo/shoppers.ts'
import { openClient, settled, soon, tap } from '../../../tests/client'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage, goBack, navigateTo } from '@/platform/stack'
import type CommentForm from './comment-form.vue'

// Leaving the page must end the whole chain in commentSubmit: the upload under way, the pictures
// after it and the comment itself.
test('a comment whose form the shopper leaves while its pictures are on their way isn\'t sent', async () => {
  logIn(openSession(shoppers[0]!))
  const page = await openClient('/pages/order-comment/order-comment?id=20250994') as InstanceType<typeof CommentForm>
  // The goods come by a request of their own after the page has opened, so no row can be filled in
  // before this.
  await soon(() => expect(page.goods_list).not.toEqual([]))
  // The file is what gets uploaded; the path only goes along in the row as pic_list.
  page.goods_list[0]!.pictures = ['one.png', 'two.png'].map(name => ({ path: 'blob:' + name, file: new File(['.'], name) }))
  const shop = globalThis.fetch
  const posted: string[] = []
  // Does nothing until the first upload is asked for; the stub then puts in the function that
  // answers it, so the test decides when the picture arrives.
  let arrive = () => {}
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) => {
    if (init?.method === 'POST') posted.push(input)
    return input.includes('upload-image')
      ? new Promise(done => { arrive = () => done(Response.json({ code: 0, data: { url: '/one.png' } })) })
      : shop(input, init)
  })
  await tap('提交')
  await navigateTo({ url: '/pages/store-disabled/store-disabled' })
  arrive()
  await settled()
  // The one POST is the first picture's. Neither 'two.png' nor the comment followed it, though the
  // upload was answered with success after the shopper had left.
  expect(posted).toHaveLength(1)
  expect(feedback.loading).toBeNull()
  expect(page.sending).toBe(false)
})

// Here the upload never answers, so only "back" can end the wait.
test('"back" gives up pictures that are on their way, and leaves the form, however often it is pressed', async () => {
  logIn(openSession(shoppers[0]!))
  const page = await openClient('/pages/order-comment/order-comment?id=20250994') as InstanceType<typeof CommentForm>
  await soon(() => expect(page.goods_list).not.toEqual([]))
  Object.assign(page.goods_list[0]!, { content: '很好看', pictures: [{ path: 'blob:one.png', file: new File(['.'], 'one.png') }] })
  // Kept before the stub replaces it, so that requests other than uploads still get their usual
  // answers.
  const shop = globalThis.fetch
  // On phones nothing heeds the signal.
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) => input.includes('upload-image') ? new Promise(() => {}) : shop(input, init))
  await tap('提交')
  // Both presses come before anything has settled. Each must count as handled without closing the
  // page, which is why the form is still the current page below.
  expect([goBack(), goBack()]).toEqual([true, true])
  await settled()
  expect([currentPage(), page.sending, feedback.loading]).toEqual([page, false, null])
  expect(page.goods_list[0]!.content).toBe('很好看')
  expect(feedback.toast?.title).toBe('图片没有上传')
})

// A rejected fetch leaves open whether the server has stored the comment, so the shopper is told
// to look before sending it again.
test('whoever gets no answer to a comment is led to the order, where it shows', async () => {
  logIn(openSession(shoppers[0]!))
  const page = await openClient('/pages/order-comment/order-comment?id=20250994') as InstanceType<typeof CommentForm>
  await soon(() => expect(page.goods_list).not.toEqual([]))
  const shop = globalThis.fetch
  // The pattern wants 'order/comment' to end the address or to be followed by '&', so a longer
  // route name that merely starts like it still reaches the shop.
  vi.stubGlobal('fetch', (input: string, init?: RequestInit) =>
    /order\/comment(&|$)/.test(input) ? Promise.reject(new TypeError('Failed to fetch')) : shop(input, init))
  await tap('提交')
  await soon(() => expect(feedback.modals[0]?.content).toContain('可能已经提交。请先核对订单'))
  // Agreeing runs the look step of commentSubmit, which opens the list of finished orders, here
  // status 3.
  feedback.modals[0]!.answer(true)
  await soon(() => expect(location.hash).toBe('#/pages/order/order?status=3'))
})

test('a picture that doesn\'t arrive stops the comment; without it the others are sent', async () => {
  logIn(openSession(shoppers[0]!))
  const page = await openClient('/pages/order-comment/order-comment?id=20250994') as InstanceType<typeof CommentForm>
  await soon(() => expect(page.goods_list).not.toEqual([]))
  const posted: URLSearchParams[] = []
  const shop = globalThis.fetch
  vi.stubGlobal('fetch', async (input: string, init?: RequestInit) => {
    // Notes the comment's body and then lets the request through, so the shop really answers it.
    if (/order\/comment(&|$)/.test(input)) posted.push(new URLSearchParams(String(init?.body)))
    if (!input.includes('upload-image')) return shop(input, init)
    const { name } = (init!.body as FormData).get('image') as File
    return Response.json(name === 'lost.png' ? { code: 1, msg: '图片太大' } : { code: 0, data: { url: '/uploads/' + name } })
  })

  const [goods] = page.goods_list
  goods!.content = '回购第四次'
  goods!.pictures = ['one.png', 'lost.png', 'two.png'].map(name => ({ path: 'blob:' + name, file: new File(['.'], name) }))
  await tap('提交')
  expect(feedback.toast?.title).toBe('图片太大')
  expect(feedback.loading).toBeNull()
  // It is all or nothing: 'one.png' alone doesn't get a comment sent.
  expect(posted).toEqual([])

  // Index 1 is the second of the three pictures, 'lost.png'.
  document.querySelectorAll<HTMLElement>('[aria-label=删除图片]')[1]!.click()
  await tap('提交')
  await soon(() => expect(feedback.modals[0]?.content).toContain('评价成功'))
  // The rows travel as JSON text in one form field. The score is still the 3 that loadGoods gave,
  // and the addresses keep the order of the pictures.
  expect(JSON.parse(posted[0]!.get('goods_list')!)[0]).toMatchObject({
    score: 3, content: '回购第四次', uploaded_pic_list: ['/uploads/one.png', '/uploads/two.png'],
  })
})
