/*
 * Feeds small hand-made account records to menuItems and orderCells and compares what comes back
 * as short strings, without a page or a server.
 */
import { expect, test } from 'vitest'
import { menuItems, orderCells, type MenuEntry, type UserCentre } from './centre'

/**
 * By default nothing stands in the way of the entry: distribution has a level, the style is the
 * list and the menu is on. Keys in more replace these whole. The null at 4 has to be dropped by
 * menuItems, or reading its id would throw.
 */
const centre = (entry: MenuEntry, more: Partial<UserCentre> = {}): UserCentre =>
  ({
    menus: { 3: { open_type: 'navigator', name: '条目', ...entry }, 4: null },
    share_setting: { level: '1' }, style: { menu: '0' }, wallet: { is_menu: '1' }, ...more,
  })
const someone = (is_distributor: number) => ({ user_info: { id: 1, access_token: '', is_distributor } })

test.each<[string, UserCentre, string | undefined]>([
  ['a shopper may apply', centre({ id: 'fenxiao' }, someone(0)), 'apply 成为分销商'],
  ['a distributor opens the centre', centre({ id: 'fenxiao' }, someone(1)), 'share 条目'],
  ['without distribution there is no entry', centre({ id: 'fenxiao' }, { share_setting: { level: 0 } }), undefined],
  ['the list offers the WeChat binding to everybody', centre({ id: 'update_wechat' }), 'wechat 条目'],
  ['the grid only to somebody logged in', centre({ id: 'update_wechat' }, { style: { menu: 1 } }), undefined],
  ['customer service stands in the grid only', centre({ open_type: 'contact' }), undefined],
  ['an address is an ordinary entry', centre({ id: 'address', url: '/pages/address/address' }), 'open 条目'],
  ['what nobody knows shows nothing', centre({ open_type: 'shake' }), undefined],
])('%s', (_, record, expected) => {
  // An empty menu leaves item undefined, and that is what the rows without an entry expect.
  const [item] = menuItems(record)
  expect(item && `${item.action} ${item.text}`).toBe(expected)
})

test('only orders that wait for something are counted', () => {
  // status_3 has 9 orders but shows no number, since only statuses 0 to 2 are counted. A zero
  // shows none either.
  const cells = orderCells({ status_1: { text: '备货中' } }, { status_0: '2', status_1: 0, status_3: 9 }, ['待付款', '待配送', '待收货', '已完成', '售后'])
  expect(cells.map(({ text, count }) => `${text}${count || ''}`)).toEqual(['待付款2', '备货中', '待收货', '已完成', '售后'])
})
