// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { fakePage } from '../../../tests/fake-page'
import { showCode } from './code'

// Without offline_qrcode showCode has to ask the server, so the stubbed answer, which has no url,
// decides.
test('an answer without the code is no success', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 0, msg: 'success', data: {} }))
  showCode(fakePage({ kind: 'mall' as const, qrcode: '' }), { order_no: '7' })
  // showCode returns before the answer is in, hence the wait.
  await vi.waitFor(() => expect(feedback.modals.map(({ content }) => content)).toEqual(['没有找到核销码，请稍后重试']))
})
