// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled, soon } from '../../../../tests/client'
import { logIn } from '@/core/session'
import { callHook, currentPage, pages } from '@/platform/stack'

/**
 * The login comes before the page under test is opened, so its list is asked for as this shopper.
 * The first card shows that the answer is there.
 */
async function open(url: string): Promise<HTMLElement> {
  await openClient('/pages/test/test')
  logIn(openSession(shoppers[0]!))
  await openClient(url)
  await soon(() => expect(currentPage()!.$el.querySelector('.card')).toBeTruthy())
  return currentPage()!.$el as HTMLElement
}

test('one order at a time shows its goods', async () => {
  const page = await open('/pages/share-order/share-order?status=2')
  const buyers = page.querySelectorAll<HTMLElement>('.buyer')
  // A card counts as unfolded when it has `li` elements. The first three cards are enough for the
  // taps below.
  const unfolded = () => [...page.querySelectorAll('.card')].map(card => card.querySelectorAll('li').length > 0).slice(0, 3)
  // Each pair is the card tapped and the state afterwards: the first opens, the third opens and
  // closes the first, and a second tap on the third closes it again.
  for (const [tapped, shown] of [[0, [true, false, false]], [2, [false, false, true]], [2, [false, false, false]]] as const) {
    buyers[tapped]!.click()
    await settled(0)
    expect(unfolded()).toEqual(shown)
  }
})

test('bonuses go on at the end of the page, under the totals of the first answer', async () => {
  const page = await open('/pages/share-team-order/share-team-order')
  // Kept for comparison: `loadData` takes the totals from page 1 only, so a further page must
  // leave the tabs unchanged.
  const tabs = page.querySelector('.tabs')!.textContent
  expect(tabs).toMatch(/^全部\(\d+\.\d\d元\)未结算\(\d+\.\d\d元\)已结算\(\d+\.\d\d元\)$/)
  callHook(pages.at(-1)!, 'onReachBottom')
  await soon(() => expect(page.querySelectorAll('.card')).toHaveLength(20))
  expect(page.querySelector('.tabs')!.textContent).toBe(tabs)
  // Twenty different texts on twenty cards show that the second request brought new rows and not
  // the first page again.
  expect(new Set([...page.querySelectorAll('.about')].map(({ textContent }) => textContent)).size).toBe(20)
})

test('months have a name, and all of them together another', async () => {
  const page = await open('/pages/share-month-order/share-month-order')
  const [all, month] = [...page.querySelectorAll('header > b')].map(({ textContent }) => textContent)
  expect(all).toBe('全部')
  expect(month).toMatch(/^20\d\d年\d+月$/)
})
