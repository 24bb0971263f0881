import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'
import { watch } from 'vue'
import { overAll } from './dialog'

const isLight = (color: string): boolean => {
  const [red = 0, green = 0, blue = 0] = color.match(/\d+/g)?.map(Number) ?? []
  return red + green + blue > 382
}

/** Clock and battery take the colour of the text on the client's upper bar, or can be read on the ground of what covers it. */
export function matchClock(bar: () => HTMLElement | null, colors: () => unknown): void {
  if (!Capacitor.isNativePlatform()) return
  const match = () => {
    const header = bar()
    if (!header) return
    const cover = overAll.at(-1)
    const reaches = parseFloat(getComputedStyle(header).paddingTop) > 0 // else the light window lies there, as with older web views
    const light = reaches && (cover
      ? cover.offsetTop > 0 || !isLight(getComputedStyle(cover).backgroundColor) // what lies further down, or is clear, has a dark shade
      : isLight(getComputedStyle(header).color))
    void SystemBars.setStyle({ bar: SystemBarType.StatusBar, style: light ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
  }
  // Android tells late how much room they take.
  watch(bar, header => { if (header) new ResizeObserver(match).observe(header, { box: 'border-box' }) }, { flush: 'post' })
  watch([colors, () => overAll.at(-1)], match, { flush: 'post' })
}
