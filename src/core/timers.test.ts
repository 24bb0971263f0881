import { expect, test, vi } from 'vitest'
import { end } from '@/platform/endings'
import { countdown, timeLeft } from './timers'

test.each([
  [90061, '1天01小时01分01秒', '1天01:01:01', '1天01:01:01'],
  [172805, '2天00小时00分05秒', '2天00:00:05', '2天00:00:05'],
  [86399, '23小时59分59秒', '23:59:59', '23:59:59'],
  [59, '00小时00分59秒', '00:00:59', '00:59'],
  [-5, '00小时00分00秒', '00:00:00', '00:00'],
])('%i seconds', (seconds, content, content_1, content_ms) =>
  expect(timeLeft(seconds)).toMatchObject({ content, content_1, content_ms }))

test('a countdown follows the clock and ends with its page', () => {
  vi.useFakeTimers()
  const page = {}
  const ticks: number[] = []
  countdown(page, 100, left => ticks.push(left))
  vi.advanceTimersByTime(1000)
  vi.setSystemTime(Date.now() + 60_000) // the phone slept
  vi.advanceTimersByTime(1000)
  end(page)
  vi.advanceTimersByTime(5000)
  countdown(page, 100, left => ticks.push(left)) // an answer that came late
  vi.advanceTimersByTime(5000)
  expect(ticks).toEqual([99, 38])
  vi.useRealTimers()
})
