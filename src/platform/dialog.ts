import { nextTick, ref, type Ref, shallowReactive, watch } from 'vue'
import { useBackButton } from './page'

/** How many dialogs keep a part out of reach. */
const covers = new WeakMap<HTMLElement, number>()

function cover(part: HTMLElement, more: 1 | -1): void {
  const count = (covers.get(part) ?? 0) + more
  covers.set(part, count)
  part.inert = count > 0
}

/** What a dialog covers: all of its page, or of the screen, but the dialog itself and what lies still higher. */
function behind(dialog: HTMLElement): HTMLElement[] {
  const level = (part: Element) => Number(getComputedStyle(part).zIndex) || 0
  /** Of two equally high parts the later one lies on top. */
  const isHigher = (other: Element) =>
    (level(other) - level(dialog) || (dialog.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING)) > 0
  const found: HTMLElement[] = []
  for (let part = dialog; part.parentElement && !part.matches('.screen, #app'); part = part.parentElement) {
    for (const other of part.parentElement.children) {
      if (!(other instanceof HTMLElement) || other === part) continue
      if (other.matches('.van-overlay, [role=alert]')) continue // a tap on the shade closes a popup, and messages are heard
      const reachable = !other.inert || covers.get(other)
      if (reachable && !isHigher(other)) found.push(other)
    }
  }
  return found
}

/** What holds the focus, the latest last, what it covers, and where the focus was before. */
const holders: { dialog: HTMLElement, covered: HTMLElement[], before: Element | null }[] = []

const focusOn = (part: Element | null | undefined): void => { if (part instanceof HTMLElement) part.focus({ preventScroll: true }) }

/** While something takes the whole attention, it has the focus, and what it covers is out of reach, also for the keyboard. */
export function holdFocus(element: () => HTMLElement | null | undefined): void {
  watch(element, (dialog, _, whenClosed) => {
    if (!dialog) return
    const holder = { dialog, covered: behind(dialog), before: document.activeElement }
    for (const part of holder.covered) cover(part, 1)
    for (const higher of holders) { // it has come up below that one, and waits for the focus
      if (!behind(higher.dialog).includes(dialog)) continue
      cover(dialog, 1)
      higher.covered.push(dialog)
    }
    holders.push(holder)
    void nextTick(() => focusOn(dialog)) // one that opens again is still hidden
    whenClosed(() => {
      holders.splice(holders.indexOf(holder), 1)
      for (const part of holder.covered) cover(part, -1)
      for (const other of holders) if (dialog.contains(other.before)) other.before = holder.before
      const now = document.activeElement
      const goneOn = now && now !== document.body && !dialog.contains(now) // to the next dialog, or to another page
      if (goneOn) return
      focusOn(holders.findLast(other => !other.dialog.closest('[inert]'))?.dialog)
      focusOn(holder.before) // unless it has gone or lies under another dialog
    })
  }, { flush: 'post' })
}

/** The dialogs that lie over the whole screen, the latest last. */
export const overAll = shallowReactive<HTMLElement[]>([])

/**
 * While something lies over a page or the whole screen, it holds the focus, and the back button or the Escape key closes it.
 * Its element, with `role="dialog"`, `aria-modal="true"` and `tabindex="-1"`, is there only as long as it is open.
 * The result tells whether a tap beside it closes it, too: at first that is the second one of a slow double tap.
 */
export function useDialog(
  element: () => HTMLElement | null | undefined,
  close: () => void,
  /** Milliseconds until it appears. */
  delay = 0,
): Readonly<Ref<boolean>> {
  const closesBeside = ref(false)
  useBackButton(() => Boolean(element()), close, delay)
  holdFocus(element)
  watch(element, (dialog, _, whenClosed) => {
    closesBeside.value = false
    if (!dialog) return
    const timer = setTimeout(() => { closesBeside.value = true }, delay + 700)
    if (!dialog.closest('.screen')) overAll.push(dialog)
    whenClosed(() => {
      clearTimeout(timer)
      if (overAll.includes(dialog)) overAll.splice(overAll.indexOf(dialog), 1)
    })
  }, { flush: 'post' })
  watch(element, dialog => { if (dialog) dialog.onkeydown = ({ key }) => { if (key === 'Escape') close() } }, { flush: 'post' })
  return closesBeside
}
