// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { holdAnswers } from '../../../../tests/held-shop'
import { openClient, settled, soon } from '../../../../tests/client'
import { storage } from '@/platform/storage'
import { callHook, pages } from '@/platform/stack'

const cards = () => [...document.querySelectorAll('.goods .name')].map(({ textContent }) => textContent)
/**
 * Throws where no sort item contains the text, so a wrong name fails at the tap.
 */
const tap = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('.sort-item')].find(({ textContent }) => textContent!.includes(text))!.click()
/**
 * Calls the hook on the page on top, since nothing scrolls in this environment.
 */
const reachBottom = async () => {
  callHook(pages.at(-1)!, 'onReachBottom')
  await settled()
}

test('pages follow one another until an empty one', async () => {
  await openClient('/pages/list/list?cat_id=1')
  expect(cards()).toHaveLength(10)
  const held = holdAnswers('default/goods-list')
  await reachBottom()
  await reachBottom()
  // The second reach came while page 2 was still on its way, and sent no request of its own.
  expect(held.map(({ fields }) => fields.page)).toEqual(['2'])
  await held[0]!.answer()
  expect(cards()).toHaveLength(11)
  await reachBottom()
  await held[1]!.answer()
  await reachBottom()
  // Page 2 brought one item and page 3 none. After the empty page a further reach asks for
  // nothing.
  expect(held).toHaveLength(2)
  expect(document.body.textContent).not.toContain('该类目暂无内容')
})

test('each tap on the price turns the order round, and the last choice decides what shows', async () => {
  await openClient('/pages/list/list?goods_id=1,2,3')
  const held = holdAnswers('default/goods-list')
  for (const text of ['综合', '价格', '价格', '价格', '销量', '价格']) tap(text)
  await settled()
  // Six taps, five requests: the first tap sends none. The price alternates between 0 and 1, and
  // starts again at 0 after the sales were chosen in between.
  expect(held.map(({ fields: { sort, sort_type, goods_id, page } }) => [sort, sort_type, goods_id, page].join(' '))).toEqual(
    ['2 0', '2 1', '2 0', '3 -1', '2 0'].map(order => order + ' 1,2,3 1'))
  // The newest answer arrives first, so each older one that follows must not replace its goods.
  for (const { answer } of held.toReversed()) await answer()
  expect(cards()).toEqual(['粗陶手冲咖啡杯 240ml', '双层隔热玻璃杯 两只装', '日式侧把急须壶 单人泡茶壶'])
})

test('another page can turn the list to a category', async () => {
  storage.set('LIST_PAGE_OPTIONS', { cat_id: 33 })
  storage.set('LIST_PAGE_RELOAD', true)
  await openClient('/pages/list/list?cat_id=1')
  await soon(() => expect(cards()).toEqual(['手工编织羊毛地毯 140×200cm']))
  // Both entries are used up by the one opening; left in place they would turn the list again next
  // time.
  expect([storage.get('LIST_PAGE_RELOAD'), storage.get('LIST_PAGE_OPTIONS')]).toEqual(['', ''])
})
