import { expect, test } from 'vitest'
import { countdownsIn, popupsToShow, purchaseBubble } from './design'

test('popups show once while the client runs, unless they are meant to show each time', () => {
  const shown = new Set<string>()
  const popup = (id: string, page_id: number, status: number | string | undefined, show: number | string = 1) => ({ id, page_id, status, show })
  const list = [popup('first', 1, 0), popup('last of its page', 1, '0'), popup('always', 2, 1), popup('never', 3, 1, '0'), popup('without status', 4, undefined)]
  const ids = () => popupsToShow(list, shown).map(item => (item as typeof list[number]).id)
  expect(ids()).toEqual(['last of its page', 'always', 'without status'])
  expect(ids()).toEqual(['always'])
})

test.each([
  [45, '45秒'], [60, '1分0秒'], [125, '2分5秒'], [300, '5分0秒'], [3600, '0秒'],
])('a purchase %i seconds ago reads %s', (age, text) => expect(purchaseBubble({}, age).time).toBe(text))

test.each([
  ['林小满呀', '上海市静安区愚', '林小满呀', '上海市静安区愚'],
  ['林小满呀呀', '上海市静安区愚园', '林小满呀...', '上海市静安区愚...'],
])('long names and addresses of buyers are cut', (user, address, name, place) =>
  expect(purchaseBubble({ user, address }, 5)).toMatchObject({ user: name, address: place }))

test('countdowns of blocks follow the time that has passed and end at nothing', () => {
  const all = { miaosha_0: { param: { list: [{ goods_list: [{ time_list: { d: 0, h: '00', m: '01', s: '05' } }, {}] }] } }, miaosha_1: undefined }
  const { longest, update } = countdownsIn(all)
  const text = () => all.miaosha_0.param.list[0]!.goods_list[0]!.time_list as { content_ms?: string }
  expect(longest).toBe(65)
  update(6)
  expect(text().content_ms).toBe('00:59')
  update(90)
  expect(text().content_ms).toBe('00:00')
})
