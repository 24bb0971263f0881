import { storage } from '@/platform/storage'

/** What the shopper has entered on the open checkout, while another page or a sheet lies over it. Each checkout keeps its own fields. */
export type CheckoutInputs = Record<string, unknown>

declare module '@/platform/storage' {
  interface Stored { INPUT_DATA: CheckoutInputs }
}

export const keepInputs = (inputs: CheckoutInputs): void => storage.set('INPUT_DATA', inputs)
export const keptInputs = <Inputs extends object>(): Partial<Inputs> => (storage.get('INPUT_DATA') || {}) as Partial<Inputs>
export const dropInputs = (): void => storage.remove('INPUT_DATA')
