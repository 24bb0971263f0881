import { onBeforeUnmount, onMounted, type ShallowRef } from 'vue'
import { every } from '@/core/timers'

/**
 * Lays out the far parts of a page in steps while it stands still, so that a finger needn't wait for them.
 * A page that is hidden forgets it, or else everything would have to be laid out at once when it comes back.
 */
export function layOutAhead(page: object, root: Readonly<ShallowRef<HTMLElement | null>>, far: string): void {
  let stop = () => {}
  let place: number | undefined
  const parts = () => [...root.value?.querySelectorAll<HTMLElement>(far) ?? []]
  const put = (part: HTMLElement, contain: string, contentVisibility: string) => Object.assign(part.style, { contain, contentVisibility })

  function step(): void {
    const before = place
    place = root.value?.getBoundingClientRect().top
    if (place !== before) return
    const all = parts()
    const next = all.find(({ style }) => !style.contentVisibility)
    if (next) put(next, 'content', 'visible')
    else if (all.length) stop()
  }
  const sight = new IntersectionObserver(entries => {
    stop()
    if (entries.at(-1)!.isIntersecting) stop = every(page, 80, step)
    else parts().forEach(part => put(part, '', ''))
  })
  onMounted(() => sight.observe(root.value!))
  onBeforeUnmount(() => sight.disconnect())
}
