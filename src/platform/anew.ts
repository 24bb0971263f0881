import { showLoading, warning } from './feedback'
import { forgetPlaces } from './stack'

/**
 * Loads the client anew where its server can be reached; without a network all that is shown would be gone. Many browsers never ask
 * again for a part that didn't arrive once, and a new version has others.
 */
export async function loadAnew(): Promise<boolean> {
  const loaded = showLoading({ title: '正在加载', mask: true })
  const [reached] = await Promise.all([
    fetch(location.href, { cache: 'no-store' }).then(({ ok }) => ok, () => false),
    new Promise(done => setTimeout(done, 700)), // tidying the history after a question has closed would end the reload
  ])
  if (reached) location.reload()
  else warning('网络连接失败，请检查网络后重试')
  loaded()
  return reached
}

/** Whether fields hold something, which gets lost by that. */
export const isWritten = (): boolean => [...document.querySelectorAll<HTMLInputElement>('input, textarea')].some(({ value }) => value)

/** Does so unasked where nothing written gets lost by it, and at most once a minute: the server may lack a part for good. */
export async function loadAnewUnasked(): Promise<boolean> {
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  const written = isWritten() || document.activeElement?.matches('input, textarea')
  return !written && (start?.type !== 'reload' || performance.now() > 60_000) && loadAnew()
}

/** Begins anew with the home page, whatever gets lost by it: what shows, and what lies below, belong to somebody who has left. */
export async function beginAnew(): Promise<void> {
  document.documentElement.style.visibility = 'hidden'
  await forgetPlaces()
  location.reload()
}
