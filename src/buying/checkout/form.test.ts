/*
 * Checks when a form counts as complete and what a tap does to its options, for both shapes in
 * which options arrive: in `default_list`, or for bookings in `default` itself.
 */
import { expect, test } from 'vitest'
import { formComplaint, optionsOf, selectOption, type FormField, type FormOption } from './form'

const time: FormField = { type: 'time', required: 1, default: '09:00' }
const options = (): FormOption[] => [{ name: '甲', is_selected: 0 }, { name: '乙', is_selected: '1' }, { name: '丙', is_selected: 0 }]

// The third row has a text in `default`, yet a checkbox counts as answered only by a marked
// option. With `is_form` 0 even an incomplete form brings no complaint.
test.each<[string, FormField[], boolean]>([
  ['a text', [{ type: 'text', required: 1, default: '' }], false],
  ['a picture', [{ type: 'uploadImg', required: '1' }], false],
  ['an option', [{ type: 'checkbox', required: 1, default: 'x', default_list: [{ is_selected: 0 }] }], false],
  ['an option of a booking', [{ type: 'radio', required: 1, default: [{ name: '甲', selected: false }] }], false],
  ['nothing', [{ type: 'radio', required: 1, default: [{ name: '甲', selected: '1' }] }, time], true],
  ['nothing', [{ type: 'radio', required: 1, default_list: options() }, { type: 'text', required: 0 }, time], true],
])('%s is missing', (_, list, complete) => {
  expect(formComplaint({ is_form: 1, name: '安装信息', list })).toBe(complete ? undefined : '请填写安装信息，加‘*’为必填项')
  expect(formComplaint({ is_form: 0, list })).toBeUndefined()
})

test('a booking\'s options stand in the answer itself and are marked in its own way', () => {
  const field: FormField = { type: 'radio', default: [{ name: '甲', selected: 1 }, { name: '乙' }] }
  // The tap changes the option objects in place, so the field itself shows the result.
  selectOption(field, optionsOf(field)[1]!)
  expect(field.default).toEqual([{ name: '甲', selected: false }, { name: '乙', selected: true }])
})

// The second option starts out marked: a radio field clears it, a checkbox field keeps it beside
// the new one, and a text field ignores the tap.
test.each<[FormField['type'], number[]]>([
  ['radio', [1, 0, 0]], ['checkbox', [1, 1, 0]], ['text', [0, 1, 0]],
])('a tap on an option of a %s field', (type, selected) => {
  const default_list = options()
  selectOption({ type, default_list }, default_list[0]!)
  expect(default_list.map(({ is_selected }) => Number(is_selected))).toEqual(selected)
})
