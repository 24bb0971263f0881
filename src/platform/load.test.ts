// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { feedback } from './feedback'
import { load } from './load'

test.each([['', false], ['杯子很好看', true]])('who is asked to load the client anew hears what gets lost by it: "%s"', async (text, told) => {
  document.body.innerHTML = '<textarea></textarea>'
  document.querySelector('textarea')!.value = text
  const part = load(() => Promise.reject(new Error('lost'))).catch(({ message }: Error) => message)
  await vi.waitFor(() => expect(feedback.modals).toHaveLength(1), 5000)
  expect(feedback.modals[0]!.content.includes('重新填写')).toBe(told)
  feedback.modals[0]!.answer(false)
  expect(await part).toBe('load:fail cancel')
})
