/** Waits until nothing has arrived or moved for a moment, so that what comes next takes no time from what the shopper waits for or does. */
export const quiet = (): Promise<void> => new Promise(done => {
  let timer = setTimeout(end, 500)
  const wait = () => {
    clearTimeout(timer)
    timer = setTimeout(end, 500)
  }
  const arrivals = new PerformanceObserver(wait)
  arrivals.observe({ type: 'resource' })
  const moves = ['touchmove', 'scroll']
  const { body } = document // a test may be over before the moment is
  moves.forEach(move => body.addEventListener(move, wait, { capture: true, passive: true }))
  function end(): void {
    arrivals.disconnect()
    moves.forEach(move => body.removeEventListener(move, wait, { capture: true }))
    done()
  }
})
