import { expect, test, vi } from 'vitest'
import { httpRequest } from './http'

test.each([
  [100, true], [100_000, false],
])('a body of %i characters is carried past the client\'s end: %s', async (length, keepalive) => {
  const fetch = vi.fn(async (_: string, init: RequestInit) => Response.json(init.method))
  vi.stubGlobal('fetch', fetch)
  await new Promise(complete => httpRequest({ url: '/x', method: 'post', data: { text: 'x'.repeat(length) }, keepalive: true, complete }))
  expect(fetch.mock.calls[0]![1].keepalive).toBe(keepalive)
})
