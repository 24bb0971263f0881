import { expect, test } from 'vitest'
import { settle } from './callback'
import { feedback, noticeFailure } from './feedback'

test('a plug-in that fails without a word hasn\'t succeeded', async () => {
  await settle(Promise.reject(new Error()), { fail: noticeFailure })
  expect(feedback.modals.map(({ content }) => content)).toEqual(['操作没有成功，请稍后重试'])
})
