/**
 * Waits until nothing has arrived or moved for a moment, so that what comes next takes no time from what the shopper waits for or
 * does. The moment is counted in parts: while the phone is busy, none of them passes.
 */
export const quiet = (): Promise<void> => new Promise(done => {
  let parts = 0
  const timer = setInterval(() => { if (++parts === 5) end() }, 100)
  const wait = () => { parts = 0 }
  const arrivals = new PerformanceObserver(wait)
  arrivals.observe({ type: 'resource' })
  const moves = ['touchmove', 'scroll']
  const { body } = document // a test may be over before the moment is
  moves.forEach(move => body.addEventListener(move, wait, { capture: true, passive: true }))
  function end(): void {
    clearInterval(timer)
    arrivals.disconnect()
    moves.forEach(move => body.removeEventListener(move, wait, { capture: true }))
    done()
  }
})
