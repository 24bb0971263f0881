// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { openSession, shoppers } from '../../../../demo/shoppers.ts'
import { openClient, soon, tap } from '../../../../tests/client'
import { address, readRecord } from '@/core/address'
import { logIn } from '@/core/session'
import { feedback } from '@/platform/feedback'
import { currentPage } from '@/platform/stack'

const [lin, , gao] = shoppers
beforeEach(() => { feedback.modals.length = 0 })

async function open(shopper = lin!, oid: number, route: '/pt/group/details' | '/pages/order-group/details' = '/pt/group/details') {
  logIn(openSession(shopper))
  await openClient(address(route, { oid }))
  await soon(() => expect(document.querySelector('.group')).not.toBeNull())
}
const offered = () => [...document.querySelectorAll('.group button')].map(({ textContent }) => textContent).join(' ')

test.each([
  ['takes friends, to a stranger', gao, 20251999, '还剩1人，仅剩', '我要参团'],
  ['takes friends, to a member', lin, 20251999, '还剩1人，仅剩', '邀请好友'],
  ['is complete, to a stranger', gao, 20251997, '拼团成功', ''],
  ['is complete, to a member', lin, 20251997, '拼团成功', '一键开团'],
  ['has run out of time', lin, 20251994, '超过有效时间，拼团失败', ''],
])('a group that %s', async (_, shopper, oid, words, buttons) => {
  await open(shopper, oid)
  expect(document.querySelector('.group p')!.textContent).toContain(words)
  expect(offered()).toBe(buttons)
})

test.each([
  ['cut to the limit', '/pt/group/details', 20251999, '我要参团', 5],
  ['kept, for the shop to decide', '/pages/order-group/details', 20251998, '该商品一键拼', 7],
] as const)('whoever joins says how many; too many are %s', async (_, route, oid, join, num) => {
  await open(gao, oid, route)
  await tap(join)
  const quantity = document.querySelector<HTMLInputElement>('[aria-label=数量]')!
  quantity.value = '7'
  quantity.dispatchEvent(new Event('change'))
  expect(feedback.modals.map(({ content }) => content)).toEqual(['最多只允许购买5件'])
  for (const group of document.querySelectorAll('.groups > *')) group.querySelector('button')!.click()
  await tap('确认')
  await soon(() => expect(currentPage()!.route).toBe('pt/order-submit/order-submit'))
  expect(readRecord(currentPage()!.options.goods_info)).toMatchObject({ type: 'GROUP_BUY_C', parent_id: oid, num })
})
