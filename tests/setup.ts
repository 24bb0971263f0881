import { findBrowser } from './browser'

/** The journeys run side by side; a missing browser is installed once, before them. */
export default (): void => void findBrowser()
