// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openClient, settled } from '../../../../tests/client'
import { holdAnswers } from '../../../../tests/held-shop'
import { callHook, pages } from '@/platform/stack'

const shops = () => [...document.querySelectorAll('.panel h3')].map(({ textContent }) => textContent)

test('a search starts anew in the same category, whatever was still on its way', async () => {
  const page = await openClient('/mch/shop-list/shop-list?cat_id=2')
  expect(shops()).toEqual(['半日茶咖'])
  // From here the answers are kept back, so that the test decides in which order they arrive.
  const held = holdAnswers('mch/shop-list')
  callHook(pages.at(-1)!, 'onReachBottom')
  Object.assign(page, { typed: ' 果园 ' })
  document.querySelector('form')!.requestSubmit()
  await settled()
  // The next page of the old list is still open when the search asks for page 1, with the blanks
  // around the keyword trimmed.
  expect(held.map(({ fields: { keyword, cat_id, page } }) => [keyword, cat_id, page])).toEqual([['', '2', '2'], ['果园', '2', '1']])
  // The newer answer comes first; the older one must then neither add shops nor bring back 半日茶咖.
  await held[1]!.answer()
  await held[0]!.answer()
  expect(shops()).toEqual([])
  expect(document.querySelector('.no-data-tip')!.textContent).toContain('没有店铺了')
})
