/*
 * Checks with plain values, and without a page, what a booking's questions start from and which
 * way to pay is picked.
 */
import { expect, test } from 'vitest'
import { openQuestions, payTypeOf } from './questions'

test('a date or a time of the server is the first that can be chosen; others begin now and may be turned back', () => {
  // Months count from 0, so today is 5 March 2026, which the empty date falls back to.
  const { list, earliest } = openQuestions([
    { type: 'date', default: '2026-03-09' }, { type: 'date', default: '' }, { type: 'time', default: '09:30' }, { type: 'time' },
    { type: 'text', default: '2026-03-09' },
  ], new Date(2026, 2, 5))
  expect(list.map(field => field.default)).toEqual(['2026-03-09', '2026-03-05', '09:30', '00:00', '2026-03-09'])
  // The text question holds a date, too, but no pattern belongs to its type, so it limits nothing.
  expect(earliest).toEqual(['2026-03-09', undefined, '09:30', undefined, undefined])
})

// No record at all still means WeChat, even where the phone can't pay; an empty record means
// neither way.
test.each([
  [undefined, 'WECHAT_PAY', 'WECHAT_PAY'], [{ balance: 1, wechat: '1' }, 'WECHAT_PAY', 'BALANCE_PAY'],
  [{ balance: '1', wechat: 0 }, 'BALANCE_PAY', 'BALANCE_PAY'], [{ wechat: 1 }, 'WECHAT_PAY', 'WECHAT_PAY'], [{}, '', ''],
])('of the ways to pay %o it takes "%s", and "%s" where the phone can\'t pay', (option, onPhone, elsewhere) => {
  expect([payTypeOf(option, true), payTypeOf(option, false)]).toEqual([onPhone, elsewhere])
})
