/** Learns whether something that may change the cart is still to be answered. */
type Start = (end: () => void, overtakes: boolean) => void

const waiting: (() => void)[] = []
let out = 0
/** What may change the cart and is out or waits for its turn. */
let changing = 0

/**
 * What reads or changes the server's cart goes out one at a time, in the order of the taps: the server takes the whole cart at once, so
 * what overtakes something else would undo it. An answer that may never come holds nobody up for more than 20 s.
 */
export function takeTurn(start: Start, { atOnce = false, changes = [] }: { atOnce?: boolean, changes?: unknown[] }): void {
  const change = changes.length ? 1 : 0
  changing += change
  const go = () => {
    out++
    const end = () => {
      if (!timer) return
      clearTimeout(timer)
      timer = undefined
      changing -= change
      if (!--out) waiting.shift()?.()
    }
    let timer: ReturnType<typeof setTimeout> | undefined = setTimeout(end, 20_000)
    start(end, changing > change)
  }
  if (out && !atOnce) waiting.push(go)
  else go()
}
