import type { Address } from '@/core/records'
import { storage } from '@/platform/storage'

/** One of the shopper's delivery addresses. */
export interface AddressRecord extends Address { /** The whole address as one text. */ address?: string, is_default?: number | string }

/** The address that was picked for orders follows the list: it changes with its record there and goes with it. */
export function followPickedAddress(list: AddressRecord[]): void {
  const picked = storage.get('PICKER_ADDRESS')
  if (picked) storage.set('PICKER_ADDRESS', list.find(({ id }) => String(id) === String(picked.id)))
}
