// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { api } from '@/core/api'
import type { RequestOptions } from '@/core/request'
import type { GoodsKind } from '@/buying/kinds'
import { fakePage } from '../../../tests/fake-page'
import { goodsState } from './host'
import { goodsParts } from './operations'

let asked: RequestOptions | undefined
vi.mock('@/core/request', () => ({ request: (_: unknown, options: RequestOptions) => { asked = options } }))

const answer = {
  price: '45.00', num: 8, pic: '/blue.png', is_member_price: true, single_price: '52.00',
  miaosha: { price: '19.90', miaosha_num: 3, rest_num: 2, is_member_price: false, pic: '/sale.png' },
}

test.each<[GoodsKind, string, object, object]>([
  ['mall', api.default.goods_attr_info, { goods_id: 7, type: '', group_checked: 0 }, { price: '45.00', num: 8, attr_pic: '/blue.png', is_member_price: true }],
  ['group', api.group.goods_attr_info, { goods_id: 7, group_checked: 4 }, { group_price: '45.00', single_price: '52.00', num: 8 }],
  ['flash', api.default.goods_attr_info, { goods_id: 90, type: 'ms' }, { price: '19.90', num: 3, attr_pic: '/sale.png', is_member_price: false }],
  ['booking', api.book.goods_attr_info, { goods_id: 7 }, { price: '45.00' }],
  ['step', api.default.goods_attr_info, { goods_id: 7, type: '' }, { price: '45.00' }],
])('%s asks for the figures of a choice and shows them', (kind, url, fields, figures) => {
  const page = fakePage({ ...goodsState(kind), id: 90, group_checked: kind === 'group' ? 4 : undefined })
  goodsParts.showGoods.call(page, { id: 7, price: '59.00', num: 20, use_attr: 1, attr_group_list: [{ attr_group_id: 1, attr_list: [{ attr_id: 12 }] }] })
  const group = page.attr_group_list[0]!
  goodsParts.storeAttrClick.call(page, group, group.attr_list[0]!)
  expect(asked).toMatchObject({ url, data: { ...fields, attr_list: [12] } })

  asked!.success!({ code: 0, msg: '', data: answer })
  expect(page.goods).toMatchObject(figures)
  expect(page.miaosha_data?.rest_num).toBe(kind === 'flash' ? 2 : undefined)
})

test('points goods know the figures of a choice by themselves', () => {
  asked = undefined
  const page = fakePage(goodsState('points'))
  const value = { attr_id: 12, attr_name: '蓝' }
  goodsParts.showGoods.call(page, {
    id: 7, price: '9.90', integral: 300, attr_group_list: [{ attr_group_id: 1, attr_list: [value] }], attr: [{ attr_list: [value], num: 5, integral: 500, price: 0, pic: '/blue.png' }],
  })
  const group = page.attr_group_list[0]!
  goodsParts.storeAttrClick.call(page, group, group.attr_list[0]!)
  expect(asked).toBeUndefined()
  expect(page).toMatchObject({ attr_integral: 500, attr_price: '9.90', attr_num: 5, goods: { num: 5, attr_pic: '/blue.png' } })
})
