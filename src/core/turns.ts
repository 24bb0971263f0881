/** Learns whether something else is still out. */
type Start = (end: () => void, overtakes: boolean) => void

const waiting: Start[] = []
let out = 0

/**
 * What reads or changes the server's cart goes out one at a time, in the order of the taps: the server takes the whole cart at once, so
 * what overtakes something else would undo it. An answer that may never come holds nobody up for more than 20 s.
 */
export function takeTurn(start: Start, { atOnce = false } = {}): void {
  if (out && !atOnce) return void waiting.push(start)
  out++
  const end = () => {
    if (!timer) return
    clearTimeout(timer)
    timer = undefined
    if (--out) return
    const next = waiting.shift()
    if (next) takeTurn(next)
  }
  let timer: ReturnType<typeof setTimeout> | undefined = setTimeout(end, 20_000)
  start(end, out > 1)
}
