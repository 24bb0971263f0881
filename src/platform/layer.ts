import { createApp, h, ref, watch, type Component } from 'vue'
import { useDialog } from './dialog'
import { feedback } from './feedback'

/** How long a layer may take to leave the screen. */
const leaving = 350

/**
 * Draws a dialog over the page until it closes. It gets the property `show` and answers by the event `close`;
 * the back button closes it without an answer, and so does another page.
 */
export function openLayer<Answer = void>(component: Component, props: Record<string, unknown> = {}): Promise<Answer | undefined> {
  const place = document.querySelector('.app')!.appendChild(document.createElement('div'))
  place.style.zIndex = '2001' // without a level of its own it would count as a part of the page
  const show = ref(false)
  return new Promise(done => {
    const onClose = (answer?: Answer) => {
      if (!show.value) return
      show.value = false
      setTimeout(() => {
        app.unmount()
        place.remove()
      }, leaving)
      done(answer)
    }
    const app = createApp({
      setup() {
        watch(() => feedback.page, () => onClose())
        useDialog(() => show.value ? place.querySelector<HTMLElement>('[role=dialog]') : null, () => onClose())
        return () => h(component, { ...props, show: show.value, onClose })
      },
    })
    app.mount(place)
    show.value = true // so that it comes in with its transition
  })
}
