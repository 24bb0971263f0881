import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  /** What the shopper searched for, oldest first. */
  interface Stored { SEARCH_HISTORY_LIST: { keyword: string }[] }
}

const kept = 20
const stored = () => storage.get('SEARCH_HISTORY_LIST') || []

/** Newest first, each keyword once. */
export const readHistory = (): string[] => [...new Set(stored().map(({ keyword }) => keyword).reverse())]

export const addToHistory = (keyword: string): void => storage.set('SEARCH_HISTORY_LIST', [...stored(), { keyword }].slice(-kept))

export const clearHistory = (): void => storage.remove('SEARCH_HISTORY_LIST')
