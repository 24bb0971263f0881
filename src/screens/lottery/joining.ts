import type { Figure } from '@/core/values'
import { getUser } from '@/core/user'

/** Who has joined which lottery since the client was started, or is about to, with the entry that comes of it. */
const joined = new Map<string, Promise<Figure | undefined>>()
const keyOf = (lottery_id: string): string => [getUser()?.id, lottery_id].join()

/** The shopper's entry, once an answer that is out has come. Other pages may still offer to join. */
export const entryIn = async (lottery_id: string): Promise<Figure | undefined> => joined.get(keyOf(lottery_id))

/** Notes that the shopper joins. The returned function takes the entry, or nothing where there is none. */
export function join(lottery_id: string): (entry: Figure | undefined) => void {
  const key = keyOf(lottery_id)
  let end: (entry: Figure | undefined) => void
  joined.set(key, new Promise(done => { end = done }))
  return entry => {
    if (!entry) joined.delete(key)
    end(entry)
  }
}
