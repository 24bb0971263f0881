import { api } from '@/core/api'
import { request } from '@/core/request'
import { listOf, type List } from '@/core/values'
import type { Asker } from '@/platform/page'
import { storage } from '@/platform/storage'

export interface District { id: number | string, name: string }
interface City extends District { list?: District[] }
export interface Province extends District { list?: City[] }

/** Provinces as the server writes them. */
type Answer = List<District & { list?: List<District & { list?: List<District> }> }>

/** A district with what it lies in. */
export interface Region { province: District, city: District, district: District }

declare module '@/platform/storage' {
  interface Stored { /** Provinces, cities and districts, asked for once. */ DISTRICT: Province[] }
}

/** Hands over the provinces; the device keeps them. Without an answer nothing happens, and the next call asks again. */
export function getDistrictData(asker: Asker, then: (provinces: Province[]) => void): void {
  const kept = storage.get('DISTRICT')
  if (kept && kept.length) return then(kept)
  request<Answer>(asker, {
    url: api.default.district,
    loading: { title: '正在加载', mask: true },
    success: ({ code, data }) => {
      const provinces = listOf(data).map(province =>
        ({ ...province, list: listOf(province.list).map(city => ({ ...city, list: listOf(city.list) })) }))
      if (code !== 0 || !provinces.length) return
      storage.set('DISTRICT', provinces)
      then(provinces)
    },
  })
}
