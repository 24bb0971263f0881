// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openClient, settled, soon } from '../../tests/client'
import { readAddress } from '@/core/address'
import { navigateTo } from '@/core/navigation'
import { storage } from '@/platform/storage'

/** What is asked of one endpoint from now on. The answer may be a network that fails. */
function listen(endpoint: string, { offline = false } = {}): URLSearchParams[] {
  const asked: URLSearchParams[] = []
  const send = globalThis.fetch
  globalThis.fetch = async (input, init) => {
    const { searchParams } = new URL(String(input), 'http://localhost')
    if (searchParams.get('r') !== 'api/' + endpoint) return send(input, init)
    asked.push(searchParams)
    if (offline) throw new TypeError('offline')
    return send(input, init)
  }
  return asked
}

test.each([
  ['/pages/index/index', 'default/index'],
  ['/pages/index/index?page_id=2', 'default/index'],
  ['/pages/goods/goods?id=1', 'default/goods'],
  ['/pages/goods/goods?scene=uid%3A5%2Cgid%3A2', 'default/goods'],
])('%s asks its first question as soon as it opens, once and in the shopper\'s name', async (url, endpoint) => {
  await openClient('/pages/login/login')
  storage.set('ACCESS_TOKEN', 'lin')
  const asked = listen(endpoint)
  const opened = navigateTo('client', { url: readAddress(url) })
  expect(asked.map(fields => fields.get('access_token'))).toEqual(['lin'])
  await opened
  await settled()
  expect(asked).toHaveLength(1)
})

test('a page whose first question failed early says so, and asks again when it is told to', async () => {
  await openClient('/pages/login/login')
  const asked = listen('default/goods', { offline: true })
  await navigateTo('client', { url: '/pages/goods/goods?id=1' })
  await soon(() => expect(document.body.textContent).toContain('商品没有加载出来'))
  expect(asked).toHaveLength(1)
  document.querySelector<HTMLElement>('.screen:last-child .btn')!.click()
  expect(asked).toHaveLength(2)
})

test('an address that leads to no screen says so, whatever it is called', async () => {
  await openClient('/__proto__')
  expect(document.body.textContent).toContain('没有找到这个页面')
})
