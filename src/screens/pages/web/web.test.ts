// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { address } from '@/core/address'
import { logIn } from '@/core/session'
import { pageRecord } from '@/core/share'
import { central } from '@/core/store'

// The second column lists what gets opened. A path without a host is completed with the origin of
// the client; a javascript: address opens nothing.
test.each([
  ['https://mall-login.example/web/', ['https://mall-login.example/web/']],
  ['/web/pages/service.html', [location.origin + '/web/pages/service.html']],
  ['javascript:alert(1)', []],
])('%s opens beside the client where it is a web page', async (url, beside) => {
  const opened: string[] = []
  // A function and not an arrow, because this has to be the clicked link. Its href is already the
  // full address.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) { opened.push(this.href) })
  await openClient(address('/pages/web/web', { url }))
  expect(opened).toEqual(beside)
})

test('a link opens no page that hands the account to whoever made its code', async () => {
  const { $el } = await openClient(address('/pages/web/web', { url: location.origin + '/#/pages/web/login/login?scene=theirs' }))
  // Nothing is expected to move, so the test waits first; a jump to the login page would otherwise
  // come after the checks.
  await settled()
  expect(location.hash).toMatch(/^#\/pages\/web\/web/)
  expect($el.textContent).toBe('这个网址打不开')
})

test('a web page that was opened in place of the client isn\'t opened once more on the way back', async () => {
  const opened = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  // Other tests spy on the same prototype method, and spying again can return that spy with its
  // earlier calls. These would spoil the count.
  opened.mockClear()
  // The link carries opened=2 from the start and still opens once.
  await openClient('/pages/web/web?url=https://mall-login.example/web/?a=1&opened=2')
  expect(opened).toHaveBeenCalledOnce()
  // Opens the address that the client has left in the hash, as a reload or the way back would. The
  // page then offers a button and opens nothing by itself.
  await openClient(location.hash.slice(1))
  expect(document.querySelector('.page')!.textContent).toContain('打开网页')
  expect(opened).toHaveBeenCalledOnce()
})

// The same kind of address in three spellings: plain, with a query of its own, and that second one
// encoded whole, where each % has become %25.
test.each([
  'https://mall-login.example/web/', 'https://mall-login.example/web/?cat=%E8%8C%B6&page=2',
  'https%3A%2F%2Fmall-login.example%2Fweb%2F%3Fcat%3D%25E8%258C%25B6%26page%3D2',
])('the tab that leads to a web page stays lit while that is open beside the client, and after: %s', async web => {
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  const new_url = '/pages/web/web?url=' + web
  // The first round opens the link of the tab, the second the address that the client has made of
  // it. The tab keeps new_url both times, so the comparison has to see through the difference.
  for (let url = new_url, times = 0; times < 2; times++, url = location.hash.slice(1)) {
    await openClient(url)
    central._navbar = { navs: [{ new_url, text: '官网' }] }
    await settled()
    expect(document.querySelector('[aria-current=page]')?.textContent).toContain('官网')
  }
})

test('a link to a page of the client opens that page', async () => {
  await openClient(address('/pages/web/web', { url: location.origin + '/#/pages/search/search?mch_id=3' }))
  await soon(() => expect(location.hash).toBe('#/pages/search/search?mch_id=3'))
})

test('the link of a web page doesn\'t name who shares it', async () => {
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  // Somebody has to be logged in, or there would be no sharer to leave out.
  logIn(openSession(shoppers[0]!))
  const path = address('/pages/web/web', { url: 'https://mall-login.example/web/?a=1' })
  await openClient(path)
  expect(pageRecord()?.path).toBe(path)
})
