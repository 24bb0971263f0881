/**
 * What the oldest web views lack, Chromium 80 and iOS 15.0. `index.html` loads it before the client, and only where something is missing.
 * It holds all that TypeScript's `lib` of ES2021 to ES2023 lets the client use.
 */
import 'core-js/modules/es.array.at.js'
import 'core-js/modules/es.array.find-last.js'
import 'core-js/modules/es.array.find-last-index.js'
import 'core-js/modules/es.array.to-reversed.js'
import 'core-js/modules/es.array.to-sorted.js'
import 'core-js/modules/es.array.to-spliced.js'
import 'core-js/modules/es.array.with.js'
import 'core-js/modules/es.object.has-own.js'
import 'core-js/modules/es.promise.any.js'
import 'core-js/modules/es.string.at-alternative.js'
import 'core-js/modules/es.string.replace-all.js'
import styles from './styles/old-phones.css?inline'

const style = document.createElement('style')
style.textContent = styles
document.head.append(style)

// Before the client's own, so that of two equal rules the client's wins. The methods asked for came with the same versions as the rules.
const shapes = CSS.supports('aspect-ratio: 1')
for (const [version, reached] of [[84, 'WeakRef' in window], [88, shapes]] as const) {
  if (reached) continue
  const link = document.createElement('link')
  link.rel = 'stylesheet'
  link.href = `/before-${version}.css`
  document.head.prepend(link)
}

if (!('inert' in HTMLElement.prototype)) {
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) { return this.hasAttribute('inert') },
    set(this: HTMLElement, value: boolean) { this.toggleAttribute('inert', value) },
  })
}

/** A picture can't be kept in shape by its style sheet alone. */
document.addEventListener('load', ({ target }) => {
  if (shapes || !(target instanceof HTMLImageElement)) return
  const ratio = Number(getComputedStyle(target).getPropertyValue('--ratio'))
  if (ratio) target.style.height = `${target.clientWidth / ratio}px`
}, true)
