import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'
import { watch } from 'vue'
import { overAll } from './dialog'

const isLight = (part: HTMLElement): boolean => {
  const [red = 0, green = 0, blue = 0] = getComputedStyle(part).color.match(/\d+/g)?.map(Number) ?? []
  return red + green + blue > 382
}

/** Clock and battery lie over the client's upper bar, or over what covers it, and take the colour of the text there. */
export function matchClock(bar: () => HTMLElement | null, colors: () => unknown): void {
  if (!Capacitor.isNativePlatform()) return
  const match = () => {
    const header = bar()
    if (!header) return
    const top = overAll.at(-1) ?? header
    const reaches = parseFloat(getComputedStyle(header).paddingTop) > 0 // else the light window lies there, as with older web views
    const light = reaches && (top.offsetTop > 0 || isLight(top)) // what lies further down has a dark shade
    void SystemBars.setStyle({ bar: SystemBarType.StatusBar, style: light ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
  }
  // Android tells late how much room they take.
  watch(bar, header => { if (header) new ResizeObserver(match).observe(header, { box: 'border-box' }) }, { flush: 'post' })
  watch([colors, () => overAll.at(-1)], match, { flush: 'post' })
}
