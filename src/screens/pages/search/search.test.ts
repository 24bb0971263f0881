// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { holdAnswers } from '../../../../tests/held-shop'
import { openClient, settled } from '../../../../tests/client'
import { changed } from '@/core/changes'
import { callHook, navigateTo, pages } from '@/platform/stack'
import { addToHistory, clearHistory, readHistory } from './history'

const cards = () => [...document.querySelectorAll('.goods .name')].map(({ textContent }) => textContent)

/**
 * The `input` event has to come before the submit, so that the page knows the new keyword when it
 * searches.
 */
async function search(keyword: string): Promise<void> {
  const input = document.querySelector<HTMLInputElement>('.search input')!
  input.value = keyword
  input.dispatchEvent(new Event('input'))
  document.querySelector('form')!.dispatchEvent(new Event('submit'))
  await settled()
}

test('results of an earlier keyword never join those of a later one', async () => {
  await openClient('/pages/search/search')
  // Held requests are answered by hand, in the order of their index, which lets a test decide
  // which answer comes in first.
  const held = holdAnswers('default/search')
  await search('耳机')
  await search('脐橙')
  await held[1]!.answer()
  const found = cards()
  expect(found[0]).toContain('脐橙')
  // The answer for the first keyword arrives after that of the second and must not change the
  // list.
  await held[0]!.answer()
  expect(cards()).toEqual(found)
})

test('spaces around a keyword are none of it, and alone search for nothing', async () => {
  await openClient('/pages/search/search')
  const held = holdAnswers('default/search')
  for (const typed of ['  ', ' 脐橙 ']) await search(typed)
  // Two searches were typed, but the one made of blanks sent no request.
  expect(held.map(({ fields }) => fields.keyword)).toEqual(['脐橙'])
  expect(readHistory()[0]).toBe('脐橙')
})

test('further pages keep the scope of their search and end with the last one', async () => {
  await openClient('/pages/search/search')
  const held = holdAnswers('default/search')
  await search('餐厨')
  await held[0]!.answer()
  document.querySelector<HTMLElement>('.pull-down')!.click()
  await settled()
  // Another scope is picked without submitting, so the search that is already running has to keep
  // its own `defaultCat` on the further pages.
  document.querySelectorAll<HTMLElement>('.pull-down-list button')[1]!.click()
  // Index 0 was the first page, so counting starts at 1. The loop ends when reaching the bottom
  // sends no further request.
  for (let answered = 1; ; answered++) {
    callHook(pages.at(-1)!, 'onReachBottom')
    await settled()
    if (!held[answered]) break
    await held[answered]!.answer()
  }
  // With a single page the checks below would hold without proving anything.
  expect(held.length).toBeGreaterThan(1)
  expect(new Set(held.map(({ fields }) => fields.defaultCat)).size).toBe(1)
  expect(held.map(({ fields }) => Number(fields.page))).toEqual(held.map((_, index) => index + 1))
  expect(cards()).toHaveLength(new Set(cards()).size)
})

test('what can be searched comes once the network is back', async () => {
  await openClient('/pages/test/test')
  const held = holdAnswers('default/cats')
  await navigateTo({ url: '/pages/search/search' })
  await settled()
  await held[0]!.lose()
  expect(document.querySelector('.pull-down')).toBeNull()
  // The first request was lost, and this signal makes the page ask again, which is the request at
  // index 1.
  changed('line')
  await settled()
  await held[1]!.answer()
  expect(document.querySelector('.pull-down')).toBeTruthy()
})

test('the history keeps the last twenty searches', () => {
  clearHistory()
  // 21 words for 20 places push out 词1, so the newest is 词21 and the oldest 词2.
  for (let number = 1; number <= 21; number++) addToHistory('词' + number)
  expect(readHistory()).toHaveLength(20)
  expect([readHistory()[0], readHistory().at(-1)]).toEqual(['词21', '词2'])
  // 词5 is now stored twice, since adding only appends. Reading drops the older of the two.
  addToHistory('词5')
  expect(readHistory().filter(word => word === '词5')).toHaveLength(1)
})
