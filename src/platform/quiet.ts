/** Waits until nothing has arrived for a moment, so that what comes next takes no time from what the shopper waits for. */
export const quiet = (): Promise<void> => new Promise(done => {
  let timer = setTimeout(end, 500)
  const arrivals = new PerformanceObserver(() => {
    clearTimeout(timer)
    timer = setTimeout(end, 500)
  })
  arrivals.observe({ type: 'resource' })
  function end(): void {
    arrivals.disconnect()
    done()
  }
})
