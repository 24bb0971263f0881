// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import Carousel from './carousel.vue'

test('of two slides, one comes from the right and the other stays where it leaves', async () => {
  vi.useFakeTimers()
  const box = document.createElement('div')
  const app = createApp(() => h(Carousel<string>, { items: ['one', 'two'] }))
  app.config.globalProperties.rpx = String
  app.mount(box)
  const seen: number[][] = []
  for (const _ of [1, 2, 3]) {
    vi.advanceTimersByTime(5000)
    await nextTick()
    seen.push([...box.querySelectorAll('li')].map(({ style }) => parseInt(/-?\d+/.exec(style.transform)![0])))
  }
  expect(seen).toEqual([[0, 100], [200, 100], [200, 300]])
})
