// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openSession, shoppers } from '../../../../../demo/shoppers.ts'
import { openClient, soon, tap } from '../../../../../tests/client'
import { readText } from '@/core/address'
import { goBack } from '@/core/navigation'
import { logIn } from '@/core/session'
import { getUser } from '@/core/user'
import { currentPage } from '@/platform/stack'

test('the official account is bound on the page that the server names, and the shopper stays who they are', async () => {
  // Keeps the test environment from following the link by which the web page opens.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  await openClient()
  logIn(openSession(shoppers[0]!))
  // Noted before the binding, to show afterwards that the account wasn't exchanged for another.
  const { access_token } = getUser()!
  await openClient('/pages/web/authorization/authorization')
  await tap('绑定公众号')
  await soon(() => expect(currentPage()!.route).toBe('pages/web/web'))
  expect(readText(currentPage()!.options.url)).toBe('/web/pages/official-account.html')
  expect(getUser()!.access_token).toBe(access_token)
  // The way back skips the authorization page and ends on the index page, so nobody lands on the
  // binding again.
  goBack()
  await soon(() => expect(currentPage()!.route).toBe('pages/index/index'))
})
