import { storage } from '@/platform/storage'
import type { Recipient } from './records'
import { isSame } from './values'

/** The address that was picked for orders follows the list: it changes with its record there and goes with it. */
export function followPickedAddress(list: Recipient[]): void {
  const picked = storage.get('PICKER_ADDRESS')
  if (picked) storage.set('PICKER_ADDRESS', list.find(({ id }) => isSame(id, picked.id)))
}
