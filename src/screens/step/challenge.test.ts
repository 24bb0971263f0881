/*
 * Checks how a challenge's day and log status turn into a phase and a result, all against one
 * fixed day, so that the outcome doesn't hang on the clock.
 */
import { expect, test } from 'vitest'
import { dayKey, phaseOf, resultOf, type Challenge } from './challenge'

const today = '20260309'

// Short parts are padded, so 2026-3-9 gives 20260309, and a time after the date is cut off.
test.each([
  ['2026.03.09', today], ['2026-3-9', today], ['2026-03-09 00:00:00', today], [undefined, ''],
])('%s is the day "%s"', (date, key) => { expect(dayKey(date)).toBe(key) })

// Entries may come as an object with numbered keys, and the status as a string.
test.each<[string, Challenge['log'], Challenge['log_status'], string]>([
  ['2026-03-10', [], 3, 'open'], ['2026.03.10', [{}], 3, 'joined'], ['2026-03-08', [], '', 'open'],
  ['2026.03.09', [], 3, 'closed'], ['2026-03-09', [{}], 3, 'running'], ['2026-03-09', { 0: {} }, '2', 'submitted'],
])('a challenge on %s, entries %j and status %s: %s', (open_date, log, log_status, phase) => {
  expect(phaseOf({ open_date, log, log_status }, today)).toBe(phase)
})

// Status 3 means failure only once the day is over: on the 9th it still runs, on the 8th it was
// missed.
test.each([
  ['2026-03-10', 1, '未开始'], ['2026-03-09', 2, '待结算'], ['2026-03-08', '1', '已结算'], ['2026-03-08', 3, '未达标'],
  ['2026-03-09', 3, '进行中'], ['2026-03-09', 0, undefined], [undefined, 1, undefined],
])('taking part on %s with status %s: %s', (open_date, log_status, result) => {
  expect(resultOf({ open_date, log_status }, today)).toBe(result)
})
