// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient } from '../../../../tests/client'
import { address } from '@/core/address'

test.each([
  ['https://mall-login.example/web/', ['https://mall-login.example/web/'], undefined],
  ['/web/pages/service.html', [], 'allow-scripts allow-forms allow-popups allow-modals'],
  ['javascript:alert(1)', [], undefined],
])('%s: only the operator\'s own pages stand inside the client', async (url, beside, sandbox) => {
  const opened: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) { opened.push(this.href) })
  vi.spyOn(console, 'error').mockImplementation(() => {}) // frames stay empty here
  const { $el } = await openClient(address('/pages/web/web', { url }))
  expect(opened).toEqual(beside)
  expect($el.querySelector('iframe')?.getAttribute('sandbox')).toBe(sandbox)
})

test('a link to a page of the client opens that page', async () => {
  await openClient(address('/pages/web/web', { url: location.origin + '/#/pages/search/search?mch_id=3' }))
  await vi.waitFor(() => expect(location.hash).toBe('#/pages/search/search?mch_id=3'))
})
