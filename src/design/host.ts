import { usePage, type Page } from '@/platform/page'
import type { designMethods, designState } from './designed-page'

type State = ReturnType<typeof designState>
type Methods = typeof designMethods
/** The page that shows a design, as its blocks see it. */
export interface BlockHost extends Page, State, Methods {}

/** The page that a block stands on. */
export const useHost = (): BlockHost => usePage<BlockHost>('loadData')
