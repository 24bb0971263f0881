// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openClient, settled, soon } from '../../../../tests/client'
import { callHook, pages } from '@/platform/stack'

/**
 * One boolean for each card, true where it holds a video element. [true, false, false, false]
 * means that the first film of four plays.
 */
const films = () => [...document.querySelectorAll('article')].map(card => card.querySelector('video') !== null)

test('one film plays at a time: the first by itself, then the one that is tapped, until it fails or the page is covered', async () => {
  await openClient('/pages/video/video-list')
  await soon(() => expect(films()).toEqual([true, false, false, false]))
  // The film that starts by itself is silent; the one that is tapped has sound.
  expect(document.querySelector('video')!.muted).toBe(true)
  document.querySelectorAll('article')[2]!.querySelector('button')!.click()
  await settled()
  expect(films()).toEqual([false, false, true, false])
  const film = document.querySelector('video')!
  expect(film.muted).toBe(false)
  // A failed film gives way to its card and no other film takes over.
  film.dispatchEvent(new Event('error'))
  await settled()
  expect(films()).toEqual([false, false, false, false])
  document.querySelector('article')!.querySelector('button')!.click()
  await settled()
  // The spy sits on this very element, so it has to be set after the film starts and before the
  // page is hidden.
  const pause = vi.spyOn(document.querySelector('video')!, 'pause')
  callHook(pages.at(-1)!, 'onHide')
  expect(pause).toHaveBeenCalled()
})
