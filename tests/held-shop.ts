import { shop } from '../demo/shop.ts'

export interface Held { /** The request's fields. */ fields: Record<string, string>, answer(): Promise<void> }

/** The sample shop, but its answers to one endpoint wait until the test lets them go. */
export function holdAnswers(route: string): Held[] {
  const held: Held[] = []
  globalThis.fetch = (input, init) => {
    const url = new URL(String(input), 'http://localhost')
    const reply = shop(url, { ...init, signal: null })
    if (url.searchParams.get('r') !== 'api/' + route) return reply
    return new Promise(done => held.push({
      fields: Object.fromEntries(url.searchParams),
      answer: async () => {
        done(await reply)
        await new Promise(next => setTimeout(next, 10))
      },
    }))
  }
  return held
}
