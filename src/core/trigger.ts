type Listener = (parameter?: unknown) => void

const listeners = new Map<string, Map<string, Listener>>()

/** Named events of the whole client. `login` runs after a login and when the client comes to the front with a shopper. */
export const trigger = {
  add(event: 'login', name: string, listener: Listener): void {
    if (!listeners.has(event)) listeners.set(event, new Map())
    listeners.get(event)!.set(name, listener)
  },
  run(event: 'login', completion?: () => void, parameter?: unknown): void {
    listeners.get(event)?.forEach(listener => listener(parameter))
    completion?.()
  },
}
