import type { Page } from '@/platform/page'

/** A page that nobody draws, for rules that only need its data. */
export const fakePage = <Data extends object>(data: Data, closed = false): Page & Data =>
  ({ $: { isUnmounted: closed }, $parent: null, covered: false, route: '', options: {}, refusals: {}, ...data }) as unknown as Page & Data
