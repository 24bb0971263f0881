// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp, h } from 'vue'
import { definePage } from '@/platform/page'
import RichText from './rich-text.vue'

// Browsers offer elements with an `id`, and some with a `name`, as properties of `window`. A map
// needs its name, since `usemap="#ways"` refers to it. Seventeen signs are just the length of its
// opening tag.
test('no text of the shop\'s makes variables of the browser\'s, and areas of pictures keep their names', () => {
  const place = document.createElement('div')
  const html = '<p id="androidBridge">茶</p><img name="webkit" src="/1.png" usemap="#ways"><map name="ways"><area href="/"></map>'
  createApp(definePage({ render: () => h(RichText, { html }) })).mount(place)
  expect(place.textContent).toBe('茶')
  expect([...place.querySelectorAll('[id], [name]')].map(({ outerHTML }) => outerHTML.slice(0, 17))).toEqual(['<map name="ways">'])
})
