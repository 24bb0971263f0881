// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import MenuColumns from './menu-columns.vue'

// The sections begin at 0, 320 and 340 px. At 318 the first is still chosen, at 320 the second
// begins exactly, and 500 is past the third. Without `follow` the choice stays at 1.
test.each([
  [true, 0, 1], [true, 318, 1], [true, 320, 2], [true, 500, 3], [false, 500, 1],
])('the names follow (%s) the other column at %i px', async (follow, scrollTop, expected) => {
  const chosen = ref(1)
  const sections = [1, 2, 3].map(id => ({ id, name: '第' + id, goods: [] }))
  const place = document.createElement('div')
  createApp(() => h(MenuColumns, {
    sections, follow, modelValue: chosen.value, 'onUpdate:modelValue': id => { chosen.value = Number(id) },
  })).mount(place)
  const content = place.querySelector('.content')!
  const tops = [0, 320, 340]
  // happy-dom computes no layout, so the offsets the component reads have to be defined by hand,
  // before the scroll event.
  content.querySelectorAll('section').forEach((section, at) => Object.defineProperty(section, 'offsetTop', { value: tops[at] }))
  Object.defineProperties(content, { clientHeight: { value: 700 }, scrollTop: { value: scrollTop } })
  content.dispatchEvent(new Event('scroll'))
  await nextTick()
  expect(place.querySelector('.active')!.textContent).toBe('第' + expected)
})
