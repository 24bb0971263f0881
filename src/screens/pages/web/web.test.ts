// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, settled } from '../../../../tests/client'
import { address } from '@/core/address'

test.each([
  ['https://mall-login.example/web/', ['https://mall-login.example/web/']],
  ['/web/pages/service.html', [location.origin + '/web/pages/service.html']],
  ['javascript:alert(1)', []],
])('%s opens beside the client where it is a web page', async (url, beside) => {
  const opened: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) { opened.push(this.href) })
  await openClient(address('/pages/web/web', { url }))
  expect(opened).toEqual(beside)
})

test('a link opens no page that hands the account to whoever made its code', async () => {
  const { $el } = await openClient(address('/pages/web/web', { url: location.origin + '/#/pages/web/login/login?scene=theirs' }))
  await settled()
  expect(location.hash).toMatch(/^#\/pages\/web\/web/)
  expect($el.textContent).toBe('这个网址打不开')
})

test('a web page that was opened in place of the client isn\'t opened once more on the way back', async () => {
  const opened = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  opened.mockClear()
  await openClient('/pages/web/web?url=https://mall-login.example/web/?a=1&opened=2')
  expect(opened).toHaveBeenCalledOnce()
  await openClient(location.hash.slice(1))
  expect(document.querySelector('.page')!.textContent).toContain('打开网页')
  expect(opened).toHaveBeenCalledOnce()
})

test('a link to a page of the client opens that page', async () => {
  await openClient(address('/pages/web/web', { url: location.origin + '/#/pages/search/search?mch_id=3' }))
  await vi.waitFor(() => expect(location.hash).toBe('#/pages/search/search?mch_id=3'))
})
