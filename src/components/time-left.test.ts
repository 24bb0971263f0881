// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref, toValue, type MaybeRef } from 'vue'
import TimeLeft from './time-left.vue'

// The fake clock also holds `Date` still, so the moment computed in a test and the time read by
// the component agree to the millisecond.
beforeEach(() => { vi.useFakeTimers() })
afterEach(() => { vi.useRealTimers() })

/**
 * `hours` is what remains beside `days`, while `all` counts the hours of those days too.
 */
interface Parts { days: string, hours: string, all: string, mins: string, secs: string }

/**
 * `toValue` runs inside the render function, so a ref given as `until` is tracked and a change
 * reaches the component as a new prop.
 */
const draw = (until: MaybeRef<number>, onOver?: () => void) => {
  const place = document.createElement('p')
  const parts = ({ days, hours, all, mins, secs }: Parts) => `${days}+${hours} = ${all}:${mins}:${secs}`
  const app = createApp(() => h(TimeLeft, { until: toValue(until), onOver }, { default: parts }))
  app.mount(place)
  return { place, app }
}

// 3725 is 3600 + 2 × 60 + 5. 360,000 seconds are 100 hours, or 4 days and 4 hours, so `all` grows
// to three digits. A moment in the past gives zeros, not negative parts.
test.each([[3725, '00+01 = 01:02:05'], [360_000, '04+04 = 100:00:00'], [-5, '00+00 = 00:00:00']])('%i seconds are %s', (seconds, text) => {
  const { place, app } = draw(Date.now() + seconds * 1000)
  expect(place.textContent).toBe(text)
  app.unmount()
})

test('a new moment that has come leaves no second', async () => {
  const until = ref(Date.now() + 5000)
  const { place, app } = draw(until)
  // This moves the clock without running any timer. A component that still counted from its last
  // tick would find 900 ms left.
  vi.setSystemTime(Date.now() + 900)
  until.value = Date.now()
  await nextTick()
  expect(place.textContent).toContain('00:00:00')
  app.unmount()
})

test('a moment that passes is told once, after a second for the server\'s clock', async () => {
  const over = vi.fn()
  const { place, app } = draw(Date.now() + 2000, over)
  vi.advanceTimersByTime(2000)
  await nextTick()
  expect(place.textContent).toContain('00:00:00')
  expect(over).not.toHaveBeenCalled()
  // The loop runs on well after the call is due, so a second call would be counted.
  for (let second = 0; second < 5; second++) {
    vi.advanceTimersByTime(1000)
    await nextTick()
  }
  expect(over).toHaveBeenCalledTimes(1)
  app.unmount()
})
