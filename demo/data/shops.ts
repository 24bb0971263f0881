/*
 * Turns a table of stores into the records that the client gets, and sorts them by distance on
 * request. Ids are positions in the table counted from 1, and services refer to them, so new
 * stores belong at the end.
 */
import { picture } from '../answers.ts'

type Row = [
  name: string, mobile: string, address: string, latitude: string, longitude: string,
  score: number, photos: string, hours: string, words: string,
]
/**
 * Photos are names separated by spaces. Each row needs at least one, because the first becomes the
 * store's main picture.
 */
const rows: Row[] = [
  ['Tessamo 愚园路店', '021-62489907', '上海市静安区愚园路 608 号', '31.2213', '121.4457', 5, 'shop-1 shop-3 living', '10:00-21:30',
    '第一家店，开在老洋房的底楼。楼下是锅碗瓢盆和香薰，楼上有一张长桌，周六下午教手冲，周日下午教插花。'],
  ['Tessamo 大学路店', '021-65120538', '上海市杨浦区大学路 86 号', '31.3046', '121.5108', 4, 'shop-2 fruit story-6', '9:00-22:00',
    '有一整面水果墙，每天早上七点到货。不知道挑哪个，就让店员切一块给您尝。'],
  ['Tessamo 武康路店', '021-64370216', '上海市徐汇区武康路 378 号', '31.2069', '121.4383', 5, 'shop-3 story-4 kitchen', '10:00-21:00',
    '家具和灯都摆成家里的样子，可以坐，可以躺，可以关了大灯试试台灯。带上户型图，我们陪您一起摆。'],
  ['Tessamo 衡山路茶室', '021-64338125', '上海市徐汇区衡山路 811 号', '31.2018', '121.4409', 5, 'story-3 tea-time', '13:00-23:00',
    '只有六张桌子。点一壶茶可以坐一下午，喝到喜欢的，走的时候带一罐。'],
  ['Tessamo 世纪大道店', '021-58351076', '上海市浦东新区世纪大道 1192 号 B1 层', '31.2287', '121.5176', 4, 'kitchen desk', '10:00-22:00',
    '地铁站里的小店，下班顺路取货最方便。'],
  ['Tessamo 七宝店', '021-54863320', '上海市闵行区七莘路 3655 号 2 层', '31.1553', '121.3497', 4, 'living story-5', '10:00-22:00',
    '地毯和毯子最全的一家，可以光脚进来试。'],
  ['Tessamo 平江路店', '0512-67541192', '苏州市姑苏区平江路 118 号', '31.3167', '120.6330', 5, 'tea-time story-1', '9:30-21:00',
    '门口就是河。店里有只猫，叫“包邮”。'],
  ['Tessamo 湖滨店', '0571-87063418', '杭州市上城区湖滨路 36 号', '30.2553', '120.1634', 3, 'story-5 bath', '10:00-21:30',
    '刚刚开张，东西还在上架，有什么想要的请告诉我们。'],
]

/** Places where shoppers can look around and fetch their orders. */
export const shops = rows.map(([name, mobile, address, latitude, longitude, score, photos, shop_time, words], index) => {
  const pic_list = photos.split(' ').map(photo => picture(`scenes/${photo}.webp`))
  const content = `<p>${words}</p><p style="margin-top:12px">自提订单请带上核销码，我们为您保留 7 天。</p>`
  return { id: index + 1, name, mobile, address, latitude, longitude, score, pic_url: pic_list[0]!, pic_list, shop_time, content }
})

type Shop = typeof shops[number]

/** The shops by their distance from a point, or in their own order where nobody knows the point. */
export function shopsNear(latitude = '', longitude = '') {
  // Kilometres on a flat map: a degree of latitude is about 111 km, one of longitude about 95 km
  // around 31 degrees north, where these stores are. A hundredth of a degree both ways gives about
  // 1.46, shown as '1.5km'. Much farther north or south the 95 would no longer fit.
  const away = (shop: Shop) =>
    Math.hypot((Number(latitude) - Number(shop.latitude)) * 111, (Number(longitude) - Number(shop.longitude)) * 95)
  const row = ({ pic_list, content, ...shop }: Shop) => shop
  // Without a latitude the distance is the number -1, whereas otherwise it is a text such as
  // '350m'.
  if (!latitude) return shops.map(shop => ({ ...row(shop), distance: -1 }))
  // `map` makes a new array first, so sorting leaves the shared `shops` in the order of their ids.
  return shops.map(shop => ({ shop, km: away(shop) })).sort((one, other) => one.km - other.km)
    .map(({ shop, km }) => ({ ...row(shop), distance: km < 1 ? Math.round(km * 1000) + 'm' : km.toFixed(1) + 'km' }))
}
