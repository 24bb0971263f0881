import { forShopper, ok, refuse, type Endpoints } from '../answers.ts'
import { districts, findRegion, type Region } from '../data/districts.ts'
import { inOneLine, type Address } from '../order-book.ts'
import type { Shopper } from '../shoppers.ts'
import { streetAt } from '../tile.ts'

interface Kept extends Address { shopper: number, region: Region }

let last = 0
type Place = [province: string, city: string, district: string, detail: string]
const address = (shopper: number, name: string, mobile: string, [province, city, district, detail]: Place): Kept =>
  ({ id: ++last, shopper, name, mobile, province, city, district, detail, region: findRegion(province, city, district)! })

const book: Kept[] = [
  address(1, '林小满', '13800000001', ['上海市', '上海市', '静安区', '愚园路 172 弄 9 号 302 室']),
  address(1, '林小满', '13800000001', ['上海市', '上海市', '徐汇区', '漕溪北路 398 号汇智大厦 1806 室']),
  address(1, '林建国', '13957100023', ['浙江省', '杭州市', '西湖区', '文三路 259 号翠苑二区 11 幢 401']),
  address(1, '周苗', '18209510066', ['宁夏回族自治区', '银川市', '金凤区', '正源北街 88 号湖畔嘉苑 6 号楼 1203']),
  address(3, '高远山', '13816620417', ['上海市', '上海市', '青浦区', '公园路 99 弄 3 号 501']),
]
/** The default address, by shopper. */
const defaults = new Map([[1, 1], [3, 5]])

const addressesOf = ({ id }: Shopper): Kept[] => book.filter(({ shopper }) => shopper === id)

const record = ({ shopper, region, ...address }: Kept) => ({
  ...address, city_id: region.city.id, address: inOneLine(address), is_default: Number(defaults.get(shopper) === address.id),
})

const find = (shopper: Shopper, id: string | undefined): Kept | undefined => addressesOf(shopper).find(address => String(address.id) === id)

/** The address that an order goes to: the one that the shopper picked, or else the default one. */
export function deliveryAddress(shopper: Shopper, id: string | undefined): ReturnType<typeof record> | undefined {
  const found = find(shopper, id || String(defaults.get(shopper.id)))
  return found && record(found)
}

export const endpoints: Endpoints = {
  'sample/address': ({ latitude, longitude }) => ok(streetAt(Number(latitude), Number(longitude))),

  'default/district': () => ok(districts),
  'user/address-list': forShopper(shopper => ok({ list: addressesOf(shopper).map(record) })),
  'user/address-detail': forShopper((shopper, { id }) => {
    const found = find(shopper, id)
    if (!found) return refuse('没有找到这个地址')
    const { name, mobile, detail, region } = found
    const short = ({ id, name }: Region['city']) => ({ id, name })
    return ok({
      id: found.id, name, mobile, detail,
      district: { province: short(region.province), city: short(region.city), district: short(region.district) },
    })
  }),
  'user/address-save': forShopper((shopper, { address_id, name, mobile, province_id, city_id, district_id, detail }) => {
    const region = findRegion(province_id, city_id, district_id)
    if (!name?.trim()) return refuse('请填写收货人')
    if (!mobile?.trim()) return refuse('请填写联系电话')
    if (!region) return refuse('请选择所在地区')
    if (!detail?.trim()) return refuse('请填写详细地址')
    const { province, city, district } = region
    const saved = address(shopper.id, name.trim(), mobile.trim(), [province.name, city.name, district.name, detail.trim()])
    if (address_id) {
      const found = find(shopper, address_id)
      if (!found) return refuse('没有找到这个地址')
      Object.assign(found, saved, { id: found.id })
    } else {
      if (!addressesOf(shopper).length) defaults.set(shopper.id, saved.id)
      book.push(saved)
    }
    return ok(null, '保存成功')
  }),
  'user/address-set-default': forShopper((shopper, { address_id }) => {
    if (!find(shopper, address_id)) return refuse('没有找到这个地址')
    defaults.set(shopper.id, Number(address_id))
    return ok(null, '操作成功')
  }),
  'user/address-delete': forShopper((shopper, { address_id }) => {
    const found = find(shopper, address_id)
    if (!found) return refuse('没有找到这个地址')
    book.splice(book.indexOf(found), 1)
    if (defaults.get(shopper.id) === found.id) defaults.set(shopper.id, addressesOf(shopper)[0]?.id ?? 0)
    return ok(null, '删除成功')
  }),
}
