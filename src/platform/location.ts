import { Capacitor } from '@capacitor/core'
import { settle, within, type Callbacks, type Result } from './callback'
import { openApp, openOutside } from './device'
import { noticeFailure, showLoading } from './feedback'
import { openLayer } from './layer'
import { load } from './load'
import { webRoot } from './site'

export interface Point { latitude: number, longitude: number }
export interface Place extends Point { name: string, address: string }

async function position(): Promise<Point> {
  const { Geolocation } = await import('@capacitor/geolocation')
  const find = async () => {
    const known = await Geolocation.checkPermissions().catch((error: { code?: string }) => {
      if (error.code !== 'UNAVAILABLE') throw error // old browsers don't tell
    })
    // Whoever allows only the approximate place would be asked each time for the precise one.
    const enableHighAccuracy = known?.coarseLocation !== 'granted' || known.location === 'granted'
    return Geolocation.getCurrentPosition({ enableHighAccuracy, timeout: 10_000, maximumAge: 60_000 })
  }
  const { coords } = await within(20_000, find()).catch(error => {
    console.warn(error)
    throw new Error('没有得到您的位置，请打开定位后重试')
  })
  const { latitude, longitude } = coords
  return { latitude, longitude }
}

/** Where the shopper is. */
export function getLocation(callbacks: Callbacks<Point & Result>): void {
  void settle(position().then(found => ({ ...found, errMsg: 'getLocation:ok' })), callbacks)
}

const loadMap = () => import('./map-layer.vue')

/** A place as servers write it: its coordinates may be texts. */
export interface Spot { latitude: number | string, longitude: number | string, name?: string, address?: string }

/** Shows a place on the map, or says why that can't be. */
export function openLocation({ latitude, longitude, name = '', address = '', ...callbacks }: Spot & Callbacks): void {
  const work = async (): Promise<Result> => {
    const place = { latitude: Number(latitude), longitude: Number(longitude), name, address }
    if (!place.latitude || !place.longitude) throw new Error('这个地点没有坐标')
    const { default: MapLayer } = await load(loadMap)
    void openLayer(MapLayer, { place })
    return { errMsg: 'openLocation:ok' }
  }
  void settle(work(), { fail: noticeFailure, ...callbacks })
}

/** Where the map opens for a shopper whose position nobody knows. */
const downtown: Point = { latitude: 31.2213, longitude: 121.4457 }

/** Lets the shopper choose a place on the map. Leaving the map ends in `fail`. */
export function chooseLocation(callbacks: Callbacks<Place & Result>): void {
  const work = async (): Promise<Place & Result> => {
    const { default: MapLayer } = await load(loadMap)
    const { found } = await load(async () => {
      const located = showLoading({ title: '正在定位', mask: true }) // satellites may take some seconds
      return { found: await position().catch(() => undefined).finally(located) }
    })
    const place = await openLayer<Place>(MapLayer, {
      place: { ...found ?? downtown, name: '', address: '' }, choosing: true, near: Boolean(found),
    })
    if (!place) throw new Error('chooseLocation:fail cancel')
    return { ...place, errMsg: 'chooseLocation:ok' }
  }
  void settle(work(), callbacks)
}

/** Hands a place to the phone's own map, which leads there. Where there is none, a web page does. */
export async function navigate({ latitude, longitude, name }: Place): Promise<void> {
  const point = `${latitude},${longitude}`
  const label = encodeURIComponent(name || '目的地')
  const platform = Capacitor.getPlatform()
  if (platform === 'ios') return openOutside(`https://maps.apple.com/?daddr=${point}&q=${label}`)
  if (platform === 'android' && await openApp(`geo:${point}?q=${point}(${label})`)) return
  openOutside(`https://www.openstreetmap.org/directions?to=${point}`)
}

const openStreetMap = Boolean(import.meta.env.VITE_SITE_ROOT) && !import.meta.env.VITE_MAP_TILES

/** Where the map's pictures come from, and whom it owes them to. */
export const tiles = {
  url: import.meta.env.VITE_MAP_TILES || (openStreetMap ? 'https://tile.openstreetmap.org/{z}/{x}/{y}.png' : '/web/tiles/{z}/{x}/{y}.svg'),
  attribution: openStreetMap ? '© <a href="https://www.openstreetmap.org/copyright" target="_blank" rel="noopener">OpenStreetMap</a>' : '',
}

type Street = Partial<Record<'state' | 'city' | 'suburb' | 'road' | 'house_number', string>>

/** The street address of a point, or an empty text where none is known. OpenStreetMap hears of no place on somebody else's map. */
export async function addressAt({ latitude, longitude }: Point): Promise<string> {
  try {
    if (!import.meta.env.VITE_SITE_ROOT) {
      const answer = await fetch(`${webRoot}/index.php?r=sample/address&latitude=${latitude}&longitude=${longitude}`)
      return (await answer.json() as { data?: string }).data ?? ''
    }
    if (!openStreetMap) return ''
    const point = `lat=${latitude}&lon=${longitude}`
    const answer = await fetch('https://nominatim.openstreetmap.org/reverse?format=jsonv2&accept-language=zh-CN&' + point)
    const { address = {} } = await answer.json() as { address?: Street }
    const { state = '', city = '', suburb = '', road = '', house_number = '' } = address
    return state + (city === state ? '' : city) + suburb + road + house_number
  } catch {
    return ''
  }
}
