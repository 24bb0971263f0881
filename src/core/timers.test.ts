/*
 * Checks how remaining seconds turn into text, how a server's count becomes an end on the phone's
 * clock, and how a countdown copes with a clock that jumps and a page that ends.
 */
import { expect, test, vi } from 'vitest'
import { end } from '@/platform/endings'
import { countdown, endOf, timeLeft } from './timers'

test.each([
  [90061, '1天01小时01分01秒', '1天01:01:01', '1天01:01:01'],
  [172805, '2天00小时00分05秒', '2天00:00:05', '2天00:00:05'],
  [86399, '23小时59分59秒', '23:59:59', '23:59:59'],
  [59, '00小时00分59秒', '00:00:59', '00:59'],
  [-5, '00小时00分00秒', '00:00:00', '00:00'],
])('%i seconds', (seconds, content, content_1, content_ms) =>
  expect(timeLeft(seconds)).toMatchObject({ content, content_1, content_ms }))

// In the second row the moment is 49 h 50 min away and the server counts 2 h, so the 47 h 50 min
// between them round to 2 days.
test.each([
  ['the server has counted it', { days: '00', hours: '00', mins: '11', secs: '05' }, [2026, 1, 1, 12, 1, 5], 665],
  ['it leaves out the days', { hours: 2, mins: 0, secs: 0 }, [2026, 1, 3, 13, 50], 2 * 86_400 + 7200],
  ['it is over', { hours: 0, mins: 0, secs: 0 }, [2026, 1, 1, 12, 5], 0],
  ['only the moment is told', '', [2026, 1, 1, 12, 1], 60],
])('the time left on a phone whose clock is wrong: %s', (_, left, parts, seconds) => {
  vi.useFakeTimers({ now: new Date(2026, 0, 1, 12) })
  expect(Math.max(0, endOf(left, parts) - Date.now()) / 1000).toBe(seconds)
  vi.useRealTimers()
})

test('a countdown follows the clock and ends with its page', () => {
  vi.useFakeTimers()
  const page = {}
  const ticks: number[] = []
  countdown(page, 100, left => ticks.push(left))
  vi.advanceTimersByTime(1000)
  // This moves the clock without firing the interval, so the next tick finds 62 s gone and tells
  // 38.
  vi.setSystemTime(Date.now() + 60_000) // the phone slept
  vi.advanceTimersByTime(1000)
  end(page)
  vi.advanceTimersByTime(5000)
  countdown(page, 100, left => ticks.push(left)) // an answer that came late
  vi.advanceTimersByTime(5000)
  expect(ticks).toEqual([99, 38])
  vi.useRealTimers()
})
