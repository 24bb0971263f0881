// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef, type VNode } from 'vue'
import Carousel from './carousel.vue'

vi.useFakeTimers()

/** A carousel, and where its slides stand after the next five seconds. */
function carouselOf(...slides: (string | VNode)[]) {
  const items = shallowRef(slides)
  const box = document.createElement('div')
  const slot = ({ item, later }: { item: string | VNode, later: boolean }) => [item, later && h('i', 'later')]
  const app = createApp(() => h(Carousel<string | VNode>, { items: items.value }, slot))
  app.config.globalProperties.rpx = String
  app.mount(box)
  return {
    items, box,
    async places(): Promise<number[]> {
      await vi.advanceTimersByTimeAsync(5000)
      return [...box.querySelectorAll('li')].map(({ style }) => parseInt(/-?\d+/.exec(style.transform)![0]))
    },
  }
}

test('of two slides, one comes from the right and the other stays where it leaves', async () => {
  const { places } = carouselOf('one', 'two')
  // Places grow instead of starting over: the slide that comes next is put 200 further, from 0 to
  // 200 and later from 100 to 300, while the one that leaves keeps its place.
  expect([await places(), await places(), await places()]).toEqual([[0, 100], [200, 100], [200, 300]])
})

test('slides that arrive later turn as well, and one that is left stands still', async () => {
  const { items, places } = carouselOf('one')
  expect(await places()).toEqual([0])
  items.value = ['one', 'two']
  await nextTick()
  expect([await places(), await places()]).toEqual([[0, 100], [200, 100]])
  items.value = ['one']
  await nextTick()
  // Where the last slide stands depends on the turns before, so two readings are compared with
  // each other.
  expect(await places()).toEqual(await places())
})

test('no slide comes up before its picture', async () => {
  const { box, places } = carouselOf('one', h('img'))
  // An own property hides that of the prototype; without configurable, defining it again further
  // down would throw.
  const picture = Object.defineProperty(box.querySelector('img')!, 'complete', { value: false, configurable: true })
  expect(await places()).toEqual([0, -100])
  Object.defineProperty(picture, 'complete', { value: true })
  expect([await places(), await places()]).toEqual([[0, 100], [200, 100]])
})

test('what stands behind a slide without a picture is asked for, too', async () => {
  const { box, places } = carouselOf('one', 'two')
  expect(box.textContent).toContain('later')
  await places()
  await places()
  expect(box.textContent).not.toContain('later')
})

// With the first of three lost, slide 0 stays for two turns, then 1 and 2 alternate and 0 is left
// out. Of two slides there is no other to go to, so the first stays.
test.each([
  ['first of three', [0, 0, 1, 2, 1, 2]],
  ['second of three', [0, 0, 2, 0, 2, 0]],
  ['second of two', [0, 0, 0, 0]],
])('where the %s pictures never answers, the banner goes on with the others after two missed turns', async (which, expected) => {
  const lost = which.startsWith('first') ? 0 : 1
  const { box, places } = carouselOf(...Array.from({ length: which.endsWith('three') ? 3 : 2 }, () => h('img')))
  const row = box.querySelector('ul')!
  for (const [index, slide] of [...row.children].entries()) {
    // A getter, since a picture counts as complete only from when its slide no longer shows
    // 'later'; the lost one never does.
    Object.defineProperty(slide.firstElementChild, 'complete', { get: () => index !== lost && !slide.textContent.includes('later') })
  }
  const shown: number[] = []
  while (shown.length < expected.length) {
    const at = await places()
    // The row is shifted by the negative place of the slide on show, so the index found is that
    // slide's; -0 matches 0 here.
    shown.push(at.indexOf(-parseInt(/-?\d+/.exec(row.style.transform)![0])))
    row.dispatchEvent(new Event('load')) // what has been asked for has come
  }
  expect(shown).toEqual(expected)
})
