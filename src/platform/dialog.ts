import { nextTick, watch } from 'vue'
import { useBackButton } from './page'

/** What a dialog covers: all of its page, or of the screen, but the dialog itself and what lies still higher. */
function behind(dialog: HTMLElement): HTMLElement[] {
  const level = (part: Element) => Number(getComputedStyle(part).zIndex) || 0
  const found: HTMLElement[] = []
  for (let part = dialog; part.parentElement && !part.matches('.screen, #app'); part = part.parentElement) {
    for (const other of part.parentElement.children) {
      const shade = other.matches('.van-overlay') // a tap on it closes a popup
      if (other instanceof HTMLElement && other !== part && !other.inert && !shade && level(other) <= level(dialog)) found.push(other)
    }
  }
  return found
}

/**
 * While something lies over a page or the whole screen, it has the focus, what it covers is out of reach, and the back button closes it.
 * Its element, with `role="dialog"`, `aria-modal="true"` and `tabindex="-1"`, is there only as long as it is open.
 */
export function useDialog(
  element: () => HTMLElement | null | undefined,
  close: () => void,
  /** Milliseconds until it appears. */
  delay = 0,
): void {
  useBackButton(() => Boolean(element()), close, delay)
  watch(element, (dialog, _, whenClosed) => {
    if (!dialog) return
    const before = document.activeElement
    const covered = behind(dialog)
    for (const part of covered) part.inert = true
    void nextTick(() => dialog.focus({ preventScroll: true })) // one that opens again is still hidden
    whenClosed(() => {
      for (const part of covered) part.inert = false
      if (before instanceof HTMLElement) before.focus({ preventScroll: true })
    })
  }, { flush: 'post' })
}
