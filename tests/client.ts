import HistoryItemList from 'happy-dom/lib/history/HistoryItemList.js'
import { afterAll, vi } from 'vitest'
import { nextTick, type App } from 'vue'
import { shop } from '../demo/shop.ts'
import { getStoreData } from '@/core/config'
import type { Page } from '@/platform/page'
import { currentPage } from '@/platform/stack'
import { openStorage } from '@/platform/storage'
import { startClient } from '@/start'

/** In browsers, an entry that replaces another one leaves those that lie ahead. */
HistoryItemList.prototype.replace = function (entry) {
  this.items[this.items.indexOf(this.currentItem)] = entry
  this.currentItem = entry
}

let app: App | undefined

/** Code that is still on its way must find the test's world standing. */
afterAll(async () => {
  app?.unmount()
  await vi.dynamicImportSettled()
})

/** Starts the client on the sample shop, in happy-dom, with a page open. */
export async function openClient(url = '/pages/index/index'): Promise<Page> {
  globalThis.fetch = (input, init) => shop(new URL(String(input), 'http://localhost'), { ...init, signal: null })
  app?.unmount()
  await openStorage(() => {})
  await getStoreData()
  history.replaceState(null, '', '#' + url) // once the last client has written its own
  document.body.innerHTML = '<div id="app"></div>'
  app = await startClient()
  await settled()
  return currentPage()!
}

/** Waits until answers and code that are on their way have reached the screen. */
export async function settled(milliseconds = 30): Promise<void> {
  await vi.dynamicImportSettled()
  await new Promise(done => setTimeout(done, milliseconds))
  await nextTick()
}

/** Waits until a check holds. Pages load their code when first opened, which takes its time on a busy machine. */
export const soon = <Value>(check: () => Value): Promise<Value> => vi.waitFor(check, 60_000)

/** What a test looks for, which may still be on its way: `soon` tries again. */
export function there<Found>(found: Found | null | undefined, name: string): Found {
  if (!found) throw new Error(`There is no "${name}"`)
  return found
}

/** Taps the last button that ends in these words; a price may stand before them. */
export async function tap(words: string): Promise<void> {
  const buttons = () => [...document.querySelectorAll('button')]
  const button = await soon(() => there(buttons().findLast(({ textContent }) => textContent!.trim().endsWith(words)), words))
  button.click()
  await settled(60)
}
