// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { shop } from '../../../../demo/shop.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { changed } from '@/core/changes'
import { reLaunch } from '@/core/navigation'
import { central } from '@/core/store'
import { currentPage } from '@/platform/stack'
import { storage } from '@/platform/storage'

/**
 * Waits for the route, because the redirects follow an answer of the shop and not the call itself.
 */
const at = (route: string) => soon(() => expect(currentPage()!.route).toBe(route))

test('a shop that has opened again lets in whoever comes back, or starts the client there', async () => {
  await openClient('/pages/test/test')
  storage.remove('STORE_CONFIG') // as for whoever first came while it was closed
  central.store = null
  // From here each request is answered with code -2, which leads the client to the page of the
  // closed shop.
  globalThis.fetch = async () => Response.json({ code: -2 })
  await reLaunch('client', { url: '/pages/index/index' })
  await at('pages/store-disabled/store-disabled')
  // The page asks again on this signal, but stays as long as the answer is the same.
  changed('meanwhile')
  await settled()
  expect(currentPage()!.route).toBe('pages/store-disabled/store-disabled')

  // The demo shop answers again. The base is needed because `new URL` throws on a relative
  // address.
  globalThis.fetch = (input, init) => shop(new URL(String(input), 'http://localhost'), { ...init, signal: null })
  changed('meanwhile')
  await at('pages/index/index')
  await soon(() => expect(central.store).toBeTruthy())

  // Starting directly on this page must lead on as well, without any signal.
  await openClient('/pages/store-disabled/store-disabled')
  await at('pages/index/index')
})
