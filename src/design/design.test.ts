/*
 * Checks which popups of a design come up, how the latest purchase reads and how countdowns run.
 * countdownsIn has no clock: the tests hand update the seconds passed since the start, and it
 * writes the time left into the same records that time_all holds, where they are read back.
 */
import { expect, test } from 'vitest'
import { blocksOf, countdownsIn, popupsOf, popupsToShow, purchaseBubble } from './design'
import type { Countdowns } from './records'

test('popups show once while the client runs, unless they are meant to show each time', () => {
  const shown = new Set<string>()
  const list = [{ page_id: 1, status: 0 }, { page_id: 1, status: '0' }, { page_id: 2, status: 1 }, { page_id: 4 }]
  // Popups are taken from the last one on, so of two for page 1 the later stays; in the second
  // round only status 1 gets past the pages in shown.
  expect(popupsToShow(list, shown)).toEqual(list.slice(1))
  expect(popupsToShow(list, shown)).toEqual([list[2]])
})

test('popups that are switched off or have no picture stay out of the way', () => {
  const list = [{ pic_url: 'x.webp' }]
  const good = { show: '1', list }
  const act_modal_list = { 0: { show: 0, list }, 1: null, 2: { show: 1, list: [{}] }, 3: { show: 1 }, 7: good }
  expect(popupsOf({ act_modal_list })).toEqual([good])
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
  const time_all = { miaosha_2: { param: { list: [{ goods_list: [{ time_list: { d: 0, h: '00', m: '01', s: '05' } }, {}] }] } } }
  const blocks = blocksOf({ template: { 0: { type: 'goods' }, 2: { type: 'miaosha' } }, time_all })
  const { longest, update } = countdownsIn(blocks)
  const text = () => time_all.miaosha_2.param.list[0]!.goods_list[0]!.time_list as { content_ms?: string }
  // 1 minute and 5 seconds; the goods without a time adds nothing.
  expect(longest).toBe(65)
  update(6)
  expect(text().content_ms).toBe('00:59')
  update(90)
  expect(text().content_ms).toBe('00:00')
})

test('an activity that has begun counts down to its end', () => {
  const param: Countdowns = { start_time: 60, end_time: '3660', time_list: { m: '01' } }
  const { longest, update } = countdownsIn(blocksOf({ template: [{ type: 'time' }], time_all: { time_0: { param } } }))
  expect(longest).toBe(3660)
  update(59)
  expect(param).toMatchObject({ start_time: 60, time_list: { content: '00小时00分01秒' } })
  // Both runs write to one record: the wait of 60 seconds ends with 0, then the run from 60 to
  // 3660 overwrites it with its full hour.
  update(60)
  expect(param).toMatchObject({ start_time: 0, time_list: { content: '01小时00分00秒' } })
})
