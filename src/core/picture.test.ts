// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { httpRequest } from '@/platform/http'
import { changed } from './changes'
import { backdrop, picture, unlessLost, watchPictures } from './picture'
import { central } from './store'

const jia = '/pictures/jia.png'

test('our own signs stand in for what the table misses and for files that are lost, but only for what matters', async () => {
  watchPictures()
  expect(picture('store', 'jia')).toBeUndefined()
  central.__wxapp_img = { store: { jia: { url: jia }, jian: null, bg: { url: '' } }, pond: { pond: { pond_head: { url: '/head.png' } } } }
  expect(picture('store', 'jia')).toBe(jia)
  expect(picture('pond', 'pond', 'pond_head')).toBe('/head.png')
  // The sign that stands in is not there at once, so the first calls may still find nothing.
  await vi.waitFor(() => expect(picture('store', 'jian')).toMatch(/^data:image/), 60_000)
  expect(picture('store', 'bg')).toBeUndefined()
  expect(backdrop(picture('store', 'bg'))).toBeUndefined()

  const shown = document.body.appendChild(document.createElement('img'))
  shown.setAttribute('src', jia)
  // This event doesn't bubble. A listener further up hears of the lost file only in the capture
  // phase.
  shown.dispatchEvent(new Event('error'))
  expect(picture('store', 'jia')).toMatch(/^data:image/)
  // Back online, a file that was lost gets another chance, so its own address is given out again.
  dispatchEvent(new Event('online'))
  expect(picture('store', 'jia')).toBe(jia)
})

/** The pictures that are loaded out of sight. */
const pictures: HTMLImageElement[] = []
beforeEach(() => {
  pictures.length = 0
  // `new` yields the object that a constructor returns, so the code under test gets a plain
  // element that the test can reach as well. An arrow function couldn't be called with `new`.
  vi.stubGlobal('Image', function () { return pictures[pictures.push(document.createElement('img')) - 1] })
})

test.each([true, false])('a lost picture is tried again, out of sight, and comes into its place if it is there (%s)', there => {
  vi.useFakeTimers()
  // What is known about lost pictures outlives a single test, so each run needs addresses of its
  // own.
  const [shown, ahead] = [`/shown-${there}.png`, `/ahead-${there}.png`]
  const place = document.body.appendChild(document.createElement('img'))
  place.setAttribute('src', shown)
  place.dispatchEvent(new Event('error'))
  // Spying begins after the address was first set, so that only a renewed setting counts.
  const asksAnew = vi.spyOn(place, 'setAttribute')
  backdrop(ahead)
  pictures[0]!.onerror!(new Event('error'))
  expect([unlessLost(shown), unlessLost(ahead)]).toEqual([undefined, undefined])

  vi.advanceTimersByTime(10_000)
  // The first picture is the backdrop's own attempt. After ten seconds one try for each address
  // follows, in the order in which they were lost.
  expect(pictures.slice(1).map(picture => picture.getAttribute('src'))).toEqual([shown, ahead])
  for (const picture of pictures.slice(1)) picture[there ? 'onload' : 'onerror']!(new Event(''))
  expect(asksAnew).toHaveBeenCalledTimes(Number(there))
  expect([unlessLost(shown), backdrop(ahead)]).toEqual(there ? [shown, { backgroundImage: `url("${ahead}")` }] : [undefined, undefined])
  if (there) {
    place.dispatchEvent(new Event('error'))
    vi.advanceTimersByTime(60_000)
    // The picture came out of sight but fails again in its place. That starts no further try: one
    // attempt and two tries make three.
    expect(pictures).toHaveLength(3)
  }
  vi.useRealTimers()
})

test('a picture that the shop lacks is tried less and less often, wherever it is wanted, and once at each return', async () => {
  vi.useFakeTimers()
  const url = '/missing.png'
  const lose = () => {
    for (let places = 0; places < 3; places++) {
      const place = document.body.appendChild(document.createElement('img'))
      place.setAttribute('src', url)
      place.dispatchEvent(new Event('error'))
    }
  }
  const tries = () => pictures.filter(picture => picture.getAttribute('src') === url)
  // Lets the time pass, fails the latest try and tells how many there have been so far.
  const triesAfter = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000)
    tries().at(-1)!.onerror!(new Event('error'))
    return tries().length
  }
  lose()
  // Each pause is twice the one before. Three places lack the picture, yet they share one try each
  // time.
  expect([10, 20, 40, 80, 160].map(triesAfter)).toEqual([1, 2, 3, 4, 5])
  lose()
  changed('meanwhile')
  await nextTick()
  // After `changed`, one try goes out at once, the sixth. When that fails too, even 1000 seconds
  // bring no other.
  expect([0, 1000].map(triesAfter)).toEqual([6, 6])

  // A picture that loads in its place clears its record, so the next loss begins again with the
  // pause of ten seconds.
  document.querySelector(`[src="${url}"]`)!.dispatchEvent(new Event('load'))
  expect(unlessLost(url)).toBe(url)
  lose()
  expect(triesAfter(10)).toBe(7)
  vi.useRealTimers()
})

test('a text on a picture has its ground colour until the picture has come', () => {
  // The first call finds nothing to show but starts loading the picture, which `pictures[0]` then
  // stands for.
  expect(backdrop('/coupon.png')).toBeUndefined()
  pictures[0]!.onload!(new Event('load'))
  expect(backdrop('/coupon.png')).toEqual({ backgroundImage: 'url("/coupon.png")' })
})

test('pictures that were on their way when the page was left are asked for once it is back, by an address that was gone', () => {
  const place = document.body.appendChild(document.createElement('img'))
  place.setAttribute('src', '/left.png')
  backdrop('/left-behind.png')
  const addresses: (string | null)[] = []
  // The replacement notes which address the element has at the moment when a new one is set. Null
  // means that the old one was removed first.
  vi.spyOn(place, 'setAttribute').mockImplementation(() => { addresses.push(place.getAttribute('src')) })
  // `persisted` marks a page that the browser brings back from its cache instead of loading it.
  dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  expect(addresses).toEqual([null])
  expect(pictures.filter(picture => picture.getAttribute('src') === '/left-behind.png')).toHaveLength(2)
})

test('a picture waits while something is sent that browsers would send again for its sake', async () => {
  let answer = (_: Response): void => {}
  // The request stays open until `answer` is called, so the test decides how long the picture has
  // to wait.
  vi.stubGlobal('fetch', () => new Promise<Response>(done => { answer = done }))
  const order = new Promise(complete => httpRequest({ url: '/order', method: 'POST', careful: 'alone', complete }))
  await nextTick()
  backdrop('/beside.png')
  expect(pictures).toEqual([])
  answer(new Response('{}'))
  await order
  // The picture that was held back is not dropped: it is loaded once the order has its answer.
  await vi.waitFor(() => expect(pictures).toHaveLength(1))
})
