import { api } from '@/core/api'
import { request } from '@/core/request'
import { isSame, listOf, type Figure, type List } from '@/core/values'
import type { Asker } from '@/platform/page'
import { storage } from '@/platform/storage'

export interface District { id: number | string, name: string }
interface City extends District { list?: District[] }
export interface Province extends District { list?: City[] }

/** Provinces as the server writes them. */
type Answer = List<District & { list?: List<District & { list?: List<District> }> }>

/** A district with what it lies in. */
export interface Region { province: District, city: District, district: District }

/** Stands where there is nothing to choose: some cities have no districts. */
export const nowhere: District = { id: '', name: '' }

/** The region that has these ids. */
export function regionOf(
  provinces: Province[], { province_id, city_id, district_id }: { province_id?: Figure, city_id?: Figure, district_id?: Figure },
): Region | null {
  const find = <Part extends District>(list: Part[] | undefined, id: Figure | undefined) =>
    list?.find(part => part.id === nowhere.id || isSame(part.id, id))
  const province = find(provinces, province_id)
  const city = find(province?.list, city_id)
  const district = find(city?.list, district_id)
  return province && city && district ? { province, city, district } : null
}

declare module '@/platform/storage' {
  interface Stored { /** Provinces, cities and districts, asked for once. */ DISTRICT: Province[] }
}

/** Provinces with something to choose in each part. */
function readProvinces(answer: Answer): Province[] {
  const parts = <Part extends District>(list: List<Part> | undefined): Part[] => {
    const told = listOf(list)
    return told.length ? told : [nowhere as Part]
  }
  return listOf(answer).map(province =>
    ({ ...province, list: parts(province.list).map(city => ({ ...city, list: parts(city.list) })) }))
}

/** Hands over the provinces; the device keeps them. Without an answer nothing happens, and the next call asks again. */
export function getDistrictData(asker: Asker, then: (provinces: Province[]) => void, /** An older list shows. */ again = false): void {
  const kept = storage.get('DISTRICT')
  if (kept) return then(kept)
  request<Answer>(asker, {
    url: api.default.district,
    again,
    loading: { title: '正在加载', mask: true },
    success: ({ code, data }) => {
      const provinces = readProvinces(data)
      if (code !== 0 || !provinces.length) return
      storage.set('DISTRICT', provinces)
      then(provinces)
    },
  })
}
