import { shop } from '../demo/shop.ts'

interface Held {
  /** The request's fields. */
  fields: Record<string, string>
  answer(): Promise<void>
  /** The shop has done what it was asked, but nobody hears of it. */
  lose(): Promise<void>
}

/** The sample shop, but its answers to one endpoint wait until the test lets them go. */
export function holdAnswers(route: string): Held[] {
  const held: Held[] = []
  const arrived = () => new Promise<void>(next => setTimeout(next, 10))
  globalThis.fetch = (input, init) => {
    const url = new URL(String(input), 'http://localhost')
    const reply = shop(url, { ...init, signal: null })
    if (url.searchParams.get('r') !== 'api/' + route) return reply
    return new Promise((done, fail) => held.push({
      fields: Object.fromEntries(url.searchParams),
      answer: async () => {
        done(await reply)
        await arrived()
      },
      lose: async () => {
        await reply
        fail(new TypeError('Failed to fetch'))
        await arrived()
      },
    }))
  }
  return held
}
