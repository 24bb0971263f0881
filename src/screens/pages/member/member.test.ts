// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { store } from '../../../../demo/api/store.ts'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, settled } from '../../../../tests/client'
import { logIn } from '@/core/session'

test('one benefit is explained at a time, below its own row', async () => {
  store.buy_member = 0
  logIn(openSession(shoppers[0]!))
  await openClient('/pages/member/member')
  // Returns a pair for each explanation that is open after the tap: the text of the row right
  // above it and its own first four characters. A second open one would show up as another pair.
  const tap = async (title: string) => {
    [...document.querySelectorAll<HTMLElement>('.row button')].find(({ textContent }) => textContent === title)!.click()
    await settled()
    return [...document.querySelectorAll('.row + p')].map(text => [text.previousElementSibling!.textContent, text.textContent!.slice(0, 4)])
  }
  expect(await tap('会员价')).toEqual([[expect.stringContaining('会员价'), '带有“会']])
  expect(await tap('生日礼')).toEqual([[expect.stringContaining('生日礼'), '生日当月']])
  // A second tap on the same title closes it, and nothing else opens.
  expect(await tap('生日礼')).toEqual([])
})
