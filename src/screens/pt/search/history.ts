import { storage } from '@/platform/storage'
import { listOf, type List } from '@/core/values'

declare module '@/platform/storage' {
  /** What the shopper searched for among the goods of group buying, newest first. */
  interface Stored { HISTORY_INFO: List<string> }
}

const kept = 20

export const readHistory = (): string[] => listOf(storage.get('HISTORY_INFO'))

export function addToHistory(keyword: string): string[] {
  const history = [keyword, ...readHistory()].slice(0, kept)
  storage.set('HISTORY_INFO', history)
  return history
}

export const clearHistory = (): void => storage.remove('HISTORY_INFO')
