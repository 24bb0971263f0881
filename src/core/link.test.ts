/*
 * Checks where links from the server lead, by recording the addresses that reach the platform's
 * navigation instead of opening pages. The list of opened addresses is shared and emptied before
 * each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakePage } from '../../tests/fake-page'

const opened: string[] = []
const open = async ({ url }: { url: string }) => { opened.push(url) }
vi.mock('@/platform/stack', async original => ({ ...await original<object>(), navigateTo: open, redirectTo: open }))
/**
 * Imported only here because the mock's factory uses open, which must exist by the time the module
 * and its imports load.
 */
const { openLink, openTextLink } = await import('./link')

const here = fakePage({})
beforeEach(() => { opened.length = 0 })

test.each([
  [' /pages/list/list?cat_id=1', '/pages/list/list?cat_id=1'],
  [' https://mall.example/?a=1&b=2', '/pages/web/web?url=https%3A%2F%2Fmall.example%2F%3Fa%3D1%26b%3D2'],
])('a link with a space before it leads where it should: "%s"', (url, expected) => {
  openLink(here, { url })
  openTextLink(here, url)
  expect(opened).toEqual([expected, expected])
})

test('a link whose address is no text leads to its page, or nowhere', () => {
  for (const url of [null, 0, 7, []]) {
    // An address that isn't a string counts as empty, so page_url takes its place; the call below
    // has none and opens nothing. Eight calls thus give four entries.
    openLink(here, { url, page_url: '/pages/list/list' } as never)
    openLink(here, { url } as never)
  }
  expect(opened).toEqual(Array(4).fill('/pages/list/list'))
})

const nowhere = ['javascript:alert(1)', '#top', 'pages/no/such', '', ' /pages/web/login/login?scene=theirs']
test.each(nowhere)('a text\'s link to "%s" opens nothing', href => {
  openTextLink(here, href)
  expect(opened).toEqual([])
})
