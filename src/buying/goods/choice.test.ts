/*
 * Follows a choice from the raw goods record to the finished combination. Groups and combinations
 * are generated from short lists of names, and the marks are read back as names, so a row can be
 * read without ids. The taps change one list in place, so their order matters.
 */
import { expect, test } from 'vitest'
import { choose, findCombination, openChoice, readChoice } from './choice'
import { readGoods, type AttrGroup } from './records'

/**
 * Ids are unique across groups: in the first two-group goods 蓝 is 1 and M is 101.
 */
const groups = (...lists: string[][]) => lists.map((names, group) => ({
  attr_group_id: group, attr_group_name: '组' + group,
  attr_list: names.map((attr_name, value) => ({ attr_id: group * 100 + value, attr_name })),
}))

/** Every combination of one value per group; those that are named are sold out. */
function combinations(of: ReturnType<typeof groups>, ...soldOut: string[]) {
  // Starts from one empty combination and extends it by each value of each group, so three groups
  // of two make eight. A sold-out one is named by its values in the order of the groups, such as
  // '蓝 M'.
  const all = of.reduce<{ attr_id: number, attr_name: string }[][]>(
    (found, { attr_list }) => found.flatMap(attr => attr_list.map(value => [...attr, value])), [[]])
  return all.map(attr_list => ({ attr_list, num: soldOut.includes(attr_list.map(({ attr_name }) => attr_name).join(' ')) ? 0 : 9 }))
}

/** Taps values by their names, one after another, as the picker lets the shopper do it. */
function tap(goods: ReturnType<typeof readGoods>, list: AttrGroup[], ...names: string[]): void {
  // The group is found by the value's name alone, so no name may occur in two groups.
  for (const name of names) {
    const group = list.find(({ attr_list }) => attr_list.some(({ attr_name }) => attr_name === name))!
    choose(list, group, group.attr_list.find(({ attr_name }) => attr_name === name)!, goods.attr)
  }
}
const named = (list: AttrGroup[], mark: 'checked' | 'attr_num_0') =>
  list.flatMap(({ attr_list }) => attr_list).filter(value => value[mark]).map(({ attr_name }) => attr_name).join(' ')

const two = groups(['红', '蓝'], ['S', 'M'])
const three = groups(['红', '蓝'], ['S', 'M'], ['棉', '麻'])

// In the row with all chosen, 红 is marked because 红 M 棉 is sold out, and 麻 because 蓝 M 麻 is. After
// 蓝 alone in three groups, two are still open, so no value could complete the choice and nothing
// is marked.
test.each([
  ['the rest of a choice decides what is sold out', two, ['蓝 M'], ['蓝'], '蓝', 'M'],
  ['a second tap gives a value up', two, ['蓝 M'], ['蓝', '蓝'], '', ''],
  ['a chosen value is never marked', two, ['蓝 M'], ['蓝', 'S'], '蓝 S', 'M'],
  ['another value of the group takes its place', two, ['蓝 M'], ['蓝', 'S', '红'], '红 S', ''],
  ['two open groups leave everything open', three, ['蓝 M 麻'], ['蓝'], '蓝', ''],
  ['the last open group is marked', three, ['蓝 M 麻'], ['蓝', 'M'], '蓝 M', '麻'],
  ['with all chosen, each group is judged by the others', three, ['蓝 M 麻', '红 M 棉'], ['蓝', 'M', '棉'], '蓝 M 棉', '红 麻'],
  ['a goods with one group tells its stock by itself', groups(['大', '小']), ['小'], ['大'], '大', ''],
])('%s', (_, attr_group_list, soldOut, taps, checked, marked) => {
  const attr = combinations(attr_group_list, ...soldOut)
  // Combinations may come as a list or as JSON text, and both must behave alike. Each round opens
  // a fresh copy of the groups, so no tap carries over.
  for (const form of [attr, JSON.stringify(attr)]) {
    const goods = readGoods({ id: 1, attr: form })
    const list = openChoice(attr_group_list, goods.attr, false)
    tap(goods, list, ...taps)
    expect([named(list, 'checked'), named(list, 'attr_num_0')]).toEqual([checked, marked])
  }
})

test('a choice is complete once each group that has values has one, and names its combination', () => {
  const goods = readGoods({ id: 1, attr: combinations(two, '蓝 M') })
  // The group without values is dropped on opening; otherwise the choice could never be complete.
  const list = openChoice([...two, { attr_group_name: '空' }], goods.attr, false)
  tap(goods, list, 'M')
  expect(readChoice(list)).toBeUndefined()
  tap(goods, list, '蓝')
  // M was tapped first, yet the ids come in the order of the groups.
  expect(readChoice(list)!.map(({ attr_id }) => attr_id)).toEqual([1, 101])
  expect(findCombination(list, goods.attr)?.num).toBe(0)
})

test('a goods without attributes has its only value chosen', () => {
  // Only the first value of the first group is chosen by itself.
  expect(readChoice(openChoice(groups(['默认']), [], true))).toMatchObject([{ attr_id: 0 }])
})

test.each([undefined, '', 'null', '{}', '[1'])('combinations written as %j count as none', attr => {
  expect(readGoods({ attr }).attr).toEqual([])
})

// Objects with numbered keys stand for lists here, and their empty entries are dropped.
test('lists with gaps and figures as text make the same goods', () => {
  const goods = readGoods({
    id: '1', price: '59.00', num: null, pic_list: { 1: { pic_url: '/1.png' }, 3: null }, service_list: { 2: '包邮' },
    attr: { 4: { attr_list: [{ attr_id: '101' }, { attr_id: '1' }], num: '0', price: '' } },
  })
  const list = openChoice({ 0: two[0]!, 2: null, 5: { ...two[1]!, attr_list: { 7: two[1]!.attr_list[1]! } } }, goods.attr, false)
  tap(goods, list, '蓝')
  // The combination lists its ids as text and in reverse, '101' before '1', and must still be
  // found for 蓝 and M.
  expect(named(list, 'attr_num_0')).toBe('M')
  tap(goods, list, '蓝', 'M')
  expect(goods).toMatchObject({ pic_list: ['/1.png'], cover_pic: '/1.png', service_list: ['包邮'], attr: [{ price: '59.00' }] })
  expect(goods.num).toBeUndefined()
})
