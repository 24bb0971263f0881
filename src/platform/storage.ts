import { Preferences } from '@capacitor/preferences'
// What it does in browsers would be a request of its own.
import '@capacitor/preferences/dist/esm/web'

/** What the client keeps on the device, by key. Each module adds its own keys to this record. */
export interface Stored {}

/** Values are held as text, so that nobody changes a stored record by changing what was read. */
const texts = new Map<string, string>()
let onFull = (): void => {}
let onFollowed = (): void => {}

/** Reads everything into memory; until then every key reads as empty. Where storage is forbidden, memory is all there is. */
export async function openStorage(whenFull: () => void, /** Another tab has stored something. */ whenFollowed = onFollowed): Promise<void> {
  onFull = whenFull
  onFollowed = whenFollowed
  addEventListener('storage', followOtherTab)
  addEventListener('pageshow', followReturn)
  await readAll()
}

async function readAll(): Promise<void> {
  try {
    const { keys } = await Preferences.keys()
    const stored = await Promise.all(keys.map(key => Preferences.get({ key })))
    texts.clear()
    stored.forEach(({ value }, at) => { if (value !== null) texts.set(keys[at]!, value) })
  } catch (error) {
    console.warn('storage', error)
  }
}

/** Safari brings a page that was left back as it stood, and tells it of nothing that was stored since. */
async function followReturn({ persisted }: PageTransitionEvent): Promise<void> {
  if (!persisted) return
  await readAll()
  onFollowed()
}

/** In browsers the client may be open twice; a login or logout counts in both. */
function followOtherTab({ key, newValue }: StorageEvent): void {
  const name = key?.replace('CapacitorStorage.', '')
  if (!name) texts.clear()
  else if (newValue === null) texts.delete(name)
  else texts.set(name, newValue)
  onFollowed()
}

/** From now on what other tabs store is none of this one's business. */
export const ignoreOtherTabs = (): void => removeEventListener('storage', followOtherTab)

export const storage = {
  /** The stored value, or an empty text where there is none. */
  get<Key extends keyof Stored>(key: Key): Stored[Key] | '' {
    const text = texts.get(key)
    if (text === undefined) return ''
    try {
      return JSON.parse(text) as Stored[Key]
    } catch {
      return ''
    }
  },

  set<Key extends keyof Stored>(key: Key, value: Stored[Key] | undefined): void {
    if (value === undefined) return storage.remove(key)
    const text = JSON.stringify(value)
    if (texts.get(key) === text) return
    texts.set(key, text)
    Preferences.set({ key, value: text }).catch(error => {
      console.warn('storage', key, error)
      onFull()
      onFull = () => {} // once is enough
    })
  },

  remove(key: keyof Stored): void {
    if (texts.delete(key)) Preferences.remove({ key }).catch(error => console.warn('storage', key, error))
  },
}
