/** What stops by itself when its owner, a page or a part of one, is gone. Nothing begins afterwards. */
const endings = new WeakMap<object, Set<() => void>>()
const ended = new WeakSet<object>()

/** Runs `stop` when the owner ends. Returns an earlier stop. */
export function stopWith(owner: object, stop: () => void): () => void {
  if (ended.has(owner)) stop()
  const own = endings.get(owner) ?? new Set()
  endings.set(owner, own.add(stop))
  return () => {
    own.delete(stop)
    stop()
  }
}

export function end(owner: object): void {
  ended.add(owner)
  endings.get(owner)?.forEach(stop => stop())
}
